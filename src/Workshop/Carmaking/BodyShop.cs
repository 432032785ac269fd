using Orvo.Game.Base;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What a triangle of the skin belongs to.</summary>
/// <param name="Panel">Its panel's number: a seam runs wherever two of them meet. Below 0 are panels that belong to no single area.</param>
/// <param name="Area">The index of the area that it was drawn with.</param>
internal readonly record struct Region(Slot Slot, int Panel, Look Look, int Area)
{
    /// <summary>The openings over the wheels.</summary>
    public const int WheelArch = -100;
    /// <summary>The openings in the body's upper side, below the cabin and over a load bed.</summary>
    public const int Tub = -101;
    /// <summary>The strip in front of the windscreen.</summary>
    public const int Cowl = -102;

    public const int NoArea = -1;
}

/// <summary>How finely a car is made: into how many pieces its skin is cut along the nose, a side and the tail, and across the upper side.</summary>
/// <param name="Fine">Whether it gets all that is only seen from near, such as seams and an inside.</param>
internal sealed record Detail(int Nose, int Side, int Tail, int Upper, bool Fine)
{
    public static readonly Detail Full = new(10, 32, 9, 8, true);
    public static readonly Detail Low = new(4, 7, 4, 2, false);

    /// <summary>For streets full of other people's cars.</summary>
    public static readonly Detail Street = new(3, 5, 3, 1, false);
}

/// <summary>Cuts a car's shells along its seams and makes a part of each piece.</summary>
internal sealed partial class BodyShop
{
    /// <summary>How far the glass of a lamp keeps away from the panels around it.</summary>
    private const float LampGap = 0.003f;

    /// <summary>How far a seam shades either of its panels.</summary>
    private const float SeamWidth = 0.011f;

    /// <summary>How thick the pillars, the roof and the frames of windows are.</summary>
    private const float FrameDepth = 0.012f;

    /// <summary>Cars for rough ground have black plastic where others have stickers, so the pictures on their sides lie this much higher.</summary>
    private const float Cladding = 0.26f;

    private readonly CarDesign design;
    private readonly Detail detail;
    private readonly int variant;
    private readonly Solid[] parts;
    private readonly BodyShell bodyShell;
    private readonly BodyShell cabinShell;
    private readonly Sheet body;
    private readonly Sheet cabin;
    private readonly List<Region> bodyRegions;
    private readonly List<Region> cabinRegions;

    /// <summary>The areas that were drawn on each sheet: <see cref="Region.Area"/> is an index into them.</summary>
    private readonly Dictionary<Sheet, List<Area>> drawn = [];

    private readonly List<(Vector3 From, Vector3 To)>[] seamLines = [.. Enum.GetValues<Slot>().Select(_ => new List<(Vector3, Vector3)>())];

    /// <param name="variant">0 makes the stock parts, higher numbers the others of every slot.</param>
    public BodyShop(CarDesign design, Detail detail, int variant = 0)
    {
        design = design with { Body = WithRaisedHood(design, variant) };
        (this.design, this.detail, this.variant) = (design, detail, variant);
        parts = [.. Enum.GetValues<Slot>().Select(_ => new Solid(design.Trim.Rugged ? Cladding : 0))];
        var wheels = design.Wheels;
        bodyShell = new BodyShell(design.Body, [.. new[] { true, false }.Select(front =>
        {
            var (z, _, radius, _) = wheels.Axle(front);
            return new Flare(z, radius, radius + wheels.Gap, wheels.Out, wheels.Spread, wheels.Hard);
        })]);
        cabinShell = new BodyShell(design.Cabin);
        (body, bodyRegions) = Draw(bodyShell, [.. Panels(), .. Openings()], detail);
        OpenBody(body, bodyRegions);
        if (design.Bed is [var from, var to, var half, _])
        {
            bodyRegions.Add(new Region(Slot.Base, Region.Tub, Look.Hole, Region.NoArea));
            var hole = bodyRegions.Count - 1;
            body.Mark(View.Top, Outline.Rounded([[-0.3f, from], [half, from], [half, to], [-0.3f, to]], 0.02f), _ => hole);
        }
        foreach (var front in new[] { true, false })
        {
            var (z, track, radius, _) = wheels.Axle(front);
            Hole(body, bodyRegions, Outline.Arch(new Vector2(z, radius), radius + wheels.Gap, detail.Fine ? 16 : 7), from: track - 0.16f);
        }
        (cabin, cabinRegions) = Draw(cabinShell, [.. RoofPanel(), .. design.Windows], detail);
        if (!detail.Fine) return;
        body.Refine();
        body.Thin();
        cabin.Thin();
    }

    public IReadOnlyList<Solid> Parts => parts;

    /// <summary>The body's, then the cabin's.</summary>
    public IReadOnlyList<BodyShell> Shells => [bodyShell, cabinShell];

    public Solid this[Slot slot] => parts[(int)slot];

    public BodyShop Build()
    {
        Skin(body, bodyRegions);
        Skin(cabin, cabinRegions);
        // There is only one body, so it comes with the stock parts.
        if (variant == 0)
        {
            Wells();
            Underside();
            RunningGear();
            if (detail.Fine)
            {
                Inside();
                EngineBay();
            }
            else InsideFromAfar();
            LoadBed();
        }
        if (detail.Fine) AddLining(this[Slot.Roof], Lining(region => region.Slot == Slot.Roof), Swatch.Lining);
        Trim();
        Extras();
        PopUpLamps();
        return this;
    }

    // The big panels in the order in which they cover each other. They are drawn on past all ends of the car: 9 m along it lies beyond any.
    private IEnumerable<Area> Panels()
    {
        var seams = design.Seams;
        yield return Box(View.Side, Slot.FrontWings, seams.Front, 9);
        yield return Box(View.Top, Slot.FrontWings, seams.Front, 9);
        yield return Box(View.Side, Slot.RearWings, -9, seams.Rear);
        yield return Box(View.Top, Slot.RearWings, -9, seams.Rear);
        if (seams.Sill > 0) yield return new Area
        {
            View = View.Side,
            Panel = Slot.Sides,
            Round = 0,
            Points = [[design.Wheels.Front, -1], [design.Wheels.Front, seams.Sill], [design.Wheels.Rear, seams.Sill], [design.Wheels.Rear, -1]]
        };
        if (seams.FrontBumper.Length > 0) yield return new Area
        {
            View = View.Wrap,
            Panel = Slot.Front,
            Round = 0.03f,
            Points = [[design.Wheels.Front, -1], .. seams.FrontBumper, [9, seams.FrontBumper[^1][1]], [9, -1]]
        };
        if (seams.RearBumper.Length > 0) yield return new Area
        {
            View = View.Wrap,
            Panel = Slot.Rear,
            Round = 0.03f,
            Points = [[design.Wheels.Rear, -1], .. seams.RearBumper, [-9, seams.RearBumper[^1][1]], [-9, -1]]
        };

        static Area Box(View view, Slot slot, float from, float to) => new()
        {
            View = view,
            Panel = slot,
            Round = 0,
            Points = view == View.Top ? [[-2, from], [2, from], [2, to], [-2, to]] : [[from, -1], [to, -1], [to, 3], [from, 3]],
        };
    }

    /// <summary>Builds only the outside, for parked and passing cars that nobody enters.</summary>
    public BodyShop BuildOutside()
    {
        Skin(body, bodyRegions);
        Skin(cabin, cabinRegions);
        LoadBed();
        Trim();
        return this;
    }

    private IEnumerable<Area> RoofPanel()
    {
        if (design.SoftTop is [var pillar, var header])
        {
            // Cloth, or a hard top in the car's paint.
            var top = variant == 1 ? Look.Paint : Look.Black;
            yield return new Area { View = View.Wrap, Panel = Slot.Roof, Look = top, Round = 0, Points = [[pillar, -1], [pillar, 3], [-9, 3], [-9, -1]] };
            yield return new Area { View = View.Top, Panel = Slot.Roof, Look = top, Round = 0, Points = [[-1, header], [2, header], [2, -9], [-1, -9]] };
        }
        if (design.Seams.Roof is not [var front, var rear, var half]) yield break;
        yield return new Area { View = View.Top, Panel = Slot.Roof, Round = 0.04f, Points = [[-1, front], [half, front], [half, rear], [-1, rear]] };
    }

    private (Sheet, List<Region>) Draw(BodyShell shell, List<Area> areas, Detail detail)
    {
        var sheet = new Sheet(shell, Grid.Around(detail.Nose, detail.Side, detail.Tail), Grid.Up(shell.Design, detail.Upper, detail.Fine));
        if (detail.Fine) Score(sheet);
        // The first region is the painted skin that no area covers.
        var regions = new List<Region> { default };
        var known = new Dictionary<Region, int> { [default] = 0 };
        for (var i = 0; i < areas.Count; i++)
        {
            var area = areas[i];
            // Doors and boot lids, which belong to the base, are drawn only where their seams can be seen.
            if (!detail.Fine && area.Panel == Slot.Base) continue;
            // From afar only large roundings are left.
            var isRound = detail.Fine || area.Round > 0.07f;
            var piecesOfCorner = !isRound ? 1 : !detail.Fine ? 2 : IsLamp(area.Look) && area.Round > 0.05f ? 6 : 3;
            var outline = Outline.Rounded(area.Points, isRound ? area.Round : 0, piecesOfCorner);
            sheet.Mark(area.View, detail.Fine && area.Panel == Slot.Hood ? outline.Split(0.09f) : outline, Label);
            // A door goes on over the shoulder up to the window.
            var crossings = Shoulder(shell.Design, area.Points).ToList();
            if (area.View == View.Side && area.Panel == Slot.Base && crossings.Count > 1)
            {
                var (rear, front) = (crossings.Min(), crossings.Max());
                sheet.Mark(View.Top, new Outline([new(-1, rear), new(2, rear), new(2, front), new(-1, front)]), Label);
            }

            int Label(int old)
            {
                var under = regions[old];
                // Indicators and reversing lights are drawn only inside a lamp, even if their outline goes beyond it.
                if (area.Look is Look.Indicator or Look.Reverse && !IsLamp(under.Look)) return old;
                // A wing is drawn as two areas, from the side and from above, which are one panel.
                var region = area.Panel is { } slot ? new Region(slot, slot is Slot.FrontWings or Slot.RearWings ? -(int)slot : i + 1, area.Look, i)
                    : under with { Look = area.Look, Area = i };
                if (IsLamp(area.Look))
                {
                    // Each lamp is a panel, too. The 1000 keeps its number apart from those of the other panels.
                    var lamps = area.Look == Look.HeadLamp ? Slot.HeadLights : Slot.RearLights;
                    region = new Region(lamps, IsLamp(under.Look) ? under.Panel : 1000 + i, area.Look, i);
                }
                if (known.TryGetValue(region, out var index)) return index;
                regions.Add(region);
                return known[region] = regions.Count - 1;
            }
        }
        drawn[sheet] = areas;
        return (sheet, regions);
    }

    /// <summary>
    /// Where a shape that is drawn from the side goes on over the shoulder: the distances along the car at which its lines cross the edge.
    /// </summary>
    private static IEnumerable<float> Shoulder(ShellDesign shell, float[][] points)
    {
        for (var i = 0; i < points.Length; i++)
        {
            var (from, to) = (points[i], points[(i + 1) % points.Length]);
            var (below, above) = (from[1] - shell.Edge[from[0]], to[1] - shell.Edge[to[0]]);
            if (below < 0 != above < 0) yield return Maths.Lerp(from[0], to[0], below / (below - above));
        }
    }

    /// <summary>
    /// Scores rings around the wheels, where the skin begins to swell, is steepest and lies level again: without edges there, reflections would tear.
    /// </summary>
    private void ScoreArches(Sheet sheet)
    {
        const int Pieces = 22;
        var wheels = design.Wheels;
        foreach (var front in new[] { true, false })
            foreach (var share in (ReadOnlySpan<float>)[1, (1 + wheels.Hard) / 2, wheels.Hard])
            {
                var (z, _, radius, _) = wheels.Axle(front);
                var ring = radius + wheels.Gap + wheels.Spread * share;
                sheet.Score(View.Side, [.. Enumerable.Range(0, Pieces + 1).Select(i =>
                {
                    var (sin, cos) = MathF.SinCos(MathF.PI * (i * 1.2f / Pieces - 0.1f));
                    return new Vector2(z + cos * ring, radius + sin * ring);
                })]);
            }
    }

    // A crease needs an edge on either side of it, and its flanks one more each to bend at.
    private void Score(Sheet sheet)
    {
        if (sheet.Shell == bodyShell) ScoreArches(sheet);
        foreach (var crease in sheet.Shell.Design.Creases)
        {
            var pieces = (int)MathF.Ceiling((crease.Line.To - crease.Line.From) / 0.08f);
            foreach (var side in (ReadOnlySpan<float>)[-Crease.Half, Crease.Half, -0.45f * crease.Low, 0.45f * crease.High])
            {
                var line = Enumerable.Range(0, pieces + 1).Select(i => Maths.Lerp(crease.Line.From, crease.Line.To, i / (float)pieces))
                    .Select(z => new Vector2(z, crease.Line[z] + side));
                sheet.Score(crease.Top ? View.Top : View.Side, [.. crease.Top ? line.Select(point => new Vector2(point.Y, point.X)) : line]);
            }
        }
    }

    /// <summary>Where the parts of a slot meet their neighbours.</summary>
    public IReadOnlyList<(Vector3 From, Vector3 To)> Seams(Slot slot) => seamLines[(int)slot];

    // Opens both sides over a wheel. What lies nearer to the middle of the car than "from" stays closed.
    private static void Hole(Sheet sheet, List<Region> regions, Outline outline, float from)
    {
        regions.Add(new Region(Slot.Base, Region.WheelArch, Look.Hole, Region.NoArea));
        sheet.Mark(View.Side, outline, _ => regions.Count - 1, place => place.X > from);
    }

    private static bool IsLamp(Look look) => look is Look.HeadLamp or Look.TailLamp or Look.Indicator or Look.Reverse;

    private void Skin(Sheet sheet, List<Region> regions)
    {
        var owners = sheet.Owners();
        var areas = drawn[sheet];
        for (var label = 0; label < regions.Count; label++)
        {
            var region = regions[label];
            if (region.Look == Look.Hole) continue;
            // Lamps are made separately for each side, everything else as one piece over the middle.
            (bool Left, bool Right)[] pieces = IsLamp(region.Look) && sheet.Labels.Contains(label) ? [(false, true), (true, false)] : [(true, true)];
            foreach (var (left, right) in pieces)
            {
                var patch = Patch.From(sheet, l => l == label, left, right, owners);
                if (patch.IsEmpty) continue;
                var part = this[region.Slot];
                Close(patch, region, regions, part);
                switch (region.Look)
                {
                    case Look.Paint: part.Add(patch, Finish.Paint); break;
                    case Look.Glass: part.Add(patch, Finish.Glass); break;
                    // Black trim is polished around the windows. On the body it is dull, and so is a soft top.
                    case Look.Black: part.Add(patch, sheet == cabin && design.SoftTop.Length == 0 ? Swatch.Screen : Swatch.Plastic); break;
                    case Look.Chrome: part.Add(patch, Swatch.Chrome); break;
                    case Look.Grille: Grille(part, patch, regions, areas[region.Area]); break;
                    default: Lamp(part, patch, region, areas[region.Area]); break;
                }
            }
        }
    }

    /// <summary>How a panel ends at an edge: it goes on in the next one, a seam is painted there, or its metal is folded inwards around an opening.</summary>
    private enum Edge { Joined, Seam, Fold }

    private static Edge Meeting(Region region, Patch patch, (int, int) edge, List<Region> regions)
    {
        if (!patch.Beyond.TryGetValue(edge, out var label)) return Edge.Fold;
        var other = regions[label];
        // The walls of cabin and load bed begin right at their openings.
        if (other.Panel == Region.Tub || region.Look == Look.Grille && other.Look == Look.Grille) return Edge.Joined;
        if (other.Look == Look.Hole) return Edge.Fold;
        return other.Panel == region.Panel ? Edge.Joined : Edge.Seam;
    }

    // Closes a panel's edges. Panels meet without a gap under a painted line; where one of them opens, both get edges as thick as metal.
    private void Close(Patch patch, Region region, List<Region> regions, Solid part)
    {
        if (!detail.Fine) return;
        var edges = patch.Edges();
        var seams = edges.Where(edge => Meeting(region, patch, edge, regions) == Edge.Seam).ToList();
        foreach (var (from, to) in seams) seamLines[(int)region.Slot].Add((patch.Places[from], patch.Places[to]));
        if (region.Look != Look.Glass) part.Line(patch, Straightened(patch, seams), IsLamp(region.Look) ? 0.007f : SeamWidth);
        if (IsLamp(region.Look))
        {
            // Slivers that this turns over are kept: without them the lamp would get an edge where there is none.
            foreach (var (point, inwards) in patch.Inward(seams)) patch.Places[point] += inwards * LampGap;
        }
        // The pillars that stay when a soft top is folded away close against their own lining.
        var isBarePillar = design.SoftTop.Length > 0 && regions == cabinRegions && region.Slot == Slot.Base;
        var opening = isBarePillar ? seams : [.. seams.Where(edge => ShowsMetal(region) || ShowsMetal(regions[patch.Beyond[edge]]))];
        var inward = patch.Inward(opening);
        var groove = new Patch();
        Fold(groove, patch, opening, (point, normal) => isBarePillar ? -normal * FrameDepth
            : -normal * 0.010f - Vector3.Normalize(inward[point] + normal * 1e-4f) * 0.004f);
        // A lamp brings its own walls.
        if (region.Look != Look.Glass && !IsLamp(region.Look)) AddBlack(groove);

        void AddBlack(Patch edge)
        {
            if (regions == cabinRegions) AddLining(part, edge, Swatch.Black);
            else part.Add(edge, Swatch.Black);
        }

        // Around lamps and panels that open, the thickness of the metal is seen.
        bool ShowsMetal(Region side) => IsLamp(side.Look) || Hinge(side.Slot) is not null;

        // An open bonnet is seen from below, too.
        if (region.Slot == Slot.Hood && region.Look is Look.Paint) part.Add(patch.Moved(-0.012f).Turned(), Finish.Paint);

        // The frame of a window is as thick as the pillar.
        if (region.Look != Look.Glass)
        {
            var frame = new Patch();
            List<(int, int)> windows = [.. edges.Where(edge => patch.Beyond.TryGetValue(edge, out var label) && regions[label].Look == Look.Glass)];
            Fold(frame, patch, windows, (_, normal) => -normal * FrameDepth);
            AddBlack(frame);
            if (region.Look == Look.Paint) part.Line(patch, Straightened(patch, windows), 0.014f);
        }

        var free = edges.Where(edge => Meeting(region, patch, edge, regions) == Edge.Fold).ToList();
        if (region.Look is not (Look.Paint or Look.Black)) return;
        var lip = new Patch();
        // The lip of a wheel arch goes straight across the car, out of the wheel's way.
        var arch = free.Where(edge => patch.Beyond.ContainsKey(edge)).SelectMany(edge => new[] { edge.From, edge.To }).ToHashSet();
        Fold(lip, patch, free, (point, normal) => arch.Contains(point) ? new Vector3(-0.028f * MathF.Sign(patch.Places[point].X), 0, 0) : -normal * 0.028f);
        if (region.Look == Look.Paint) part.Add(lip, Finish.Paint);
        else part.Add(lip, Swatch.Plastic);
    }

    /// <summary>Adds a strip of surface that leads from some edges of a patch to where they are moved.</summary>
    /// <param name="to">How far a point is moved, by its index and its normal.</param>
    private static void Fold(Patch into, Patch patch, List<(int From, int To)> edges, Func<int, Vector3, Vector3> to)
    {
        var known = new Dictionary<int, (int Near, int Far)>();
        var inward = patch.Inward(edges);
        foreach (var (from, next) in edges)
        {
            if (!inward.ContainsKey(from) || !inward.ContainsKey(next)) continue;
            var (a, b) = (Point(from), Point(next));
            into.Quad(a.Near, a.Far, b.Far, b.Near);
        }
        into.Wound();

        (int Near, int Far) Point(int point)
        {
            if (known.TryGetValue(point, out var pair)) return pair;
            var (place, normal) = (patch.Places[point], patch.Normals[point]);
            var outwards = inward[point].LengthSquared() < 1e-6f ? normal : -Vector3.Normalize(inward[point]);
            return known[point] = (into.Add(place, Vector3.Normalize(outwards + normal * 0.6f)), into.Add(place + to(point, normal), outwards));
        }
    }
}
