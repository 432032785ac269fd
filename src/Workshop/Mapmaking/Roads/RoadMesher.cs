namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>Turns roads into meshes: asphalt with its lines and wear, kerbs, pavements and shoulders, and the solid surfaces that carry cars.</summary>
internal sealed partial class RoadMesher(RoadNet net, Pavement pavement, MeshBook book)
{
    /// <summary>Metres after which the asphalt's picture repeats.</summary>
    private const float Grain = 4.5f;

    /// <summary>Metres from the edge to the middle of its line.</summary>
    private const float EdgeOfLine = 0.45f;
    private static readonly Color Red = Color.Hex("#C9352C"), White = Color.Hex("#EEE9DD");

    /// <summary>The ends of streets that have a crosswalk.</summary>
    private readonly Vector3[] crossed =
        [.. net.Junctions.SelectMany(static junction => junction.Arms.Where(arm => Crossings.HasCrosswalk(junction, arm))).Select(static arm => arm.End.Place)];

    /// <summary>A strip of the road's width: its borders and, if it is a painted line, its colour.</summary>
    private readonly record struct Column(float From, float To, Color? Line, bool Dashed);

    public void Build()
    {
        foreach (var section in net.Sections)
        {
            Surface(section);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Side(section, side);
            if (section.IsTunnel) continue;
            if (book.IsSnowy) Bank(section);
            else Wear(section);
            if (section.IsBridge) Bridge(section);
            else Cover(section);
        }
        foreach (var junction in net.Junctions) Meeting(junction);
    }

    private void Surface(RoadSection section)
    {
        var kind = section.Road.Kind;
        var (near, far) = (Columns(kind, section.Road.Half, lineScale: 1), Columns(kind, section.Road.Half, lineScale: 2.6f));
        var spots = section.Spots;
        var crossings = Array.FindAll(crossed, end => Vector3.Distance(end, spots[0].Place) < 1 || Vector3.Distance(end, spots[^1].Place) < 1);
        for (var i = 0; i + 1 < spots.Length; i += 2)
        {
            var last = Math.Min(i + 2, spots.Length - 1);
            var (nearPage, farPage) = book.At(Sight.Road, Paved, spots[i + 1].Place);
            for (var j = i; j < last; j++)
            {
                var (a, b) = (spots[j], spots[j + 1]);
                // Near by, a dashed line is painted on every third piece. From afar it is one pale line.
                Pave(nearPage, kind, a, b, near, (int)(a.Distance / RoadNet.Step) % 3 == 0 ? 1 : 0, HasLines(a, b));
                if (!IsStraight(spots, i, last)) Pave(farPage, kind, a, b, far, 0.4f, HasLines(a, b));
                book.SolidQuad("Asphalt", a.At(-a.Half), b.At(-b.Half), b.At(b.Half), a.At(a.Half));
            }
            if (IsStraight(spots, i, last)) Pave(farPage, kind, spots[i], spots[last], far, 0.4f, HasLines(spots[i], spots[last]));
        }

        // Painted lines end at the stop line before a crosswalk.
        bool HasLines(in Spot a, in Spot b)
        {
            var (one, other) = (a.Place, b.Place);
            return !Array.Exists(crossings, end => Math.Min(Vector3.Distance(end, one), Vector3.Distance(end, other)) < Crossings.Depth);
        }
    }

    /// <summary>Whether the road hardly bends between two cuts: from afar it is drawn as one piece there.</summary>
    private static bool IsStraight(Spot[] spots, int from, int to) =>
        to > from + 1 && Vector3.Distance(spots[from + 1].Place, (spots[from].Place + spots[to].Place) / 2) < 0.03f;

    /// <summary>Draws the road between two cuts, with its lines.</summary>
    /// <param name="dashes">How strongly dashed lines show here, from 0 to 1.</param>
    private void Pave(MeshPage page, RoadKind kind, in Spot a, in Spot b, List<Column> columns, float dashes, bool hasLines)
    {
        foreach (var column in columns)
        {
            var (line, strength) = (hasLines ? column.Line : null, column.Dashed ? dashes : 1);
            page.Quad(Corner(a, column.From, line, strength), Corner(b, column.From, line, strength),
                Corner(b, column.To, line, strength), Corner(a, column.To, line, strength));
        }

        int Corner(in Spot spot, float across, Color? line, float strength)
        {
            if (book.IsSnowy) return Driven(page, kind, spot, across, line, strength);
            var color = Worn(spot, across, kind);
            if (line is { } paint) color = Color.Lerp(color, paint, strength * PaintLeft(spot, across, kind));
            return page.Corner(spot.At(across), spot.Up, new Vector2(across / Grain, spot.Distance / Grain), color.WithAlpha(spot.Sky));
        }
    }

    /// <summary>The width of a road in pieces, so that lines have sharp edges however far away they are.</summary>
    /// <param name="lineScale">How many times broader than painted the lines are: more than once for the far mesh, where they would be lost.</param>
    private static List<Column> Columns(RoadKind kind, float half, float lineScale)
    {
        var lines = new List<(float At, Color Color, bool Dashed)>();
        if (kind.EdgeLine is { } edge) lines.AddRange([(-half + EdgeOfLine, edge, false), (half - EdgeOfLine, edge, false)]);
        if (kind.MiddleLine is { } middle)
        {
            if (kind.Dashes) lines.Add((0, middle, true));
            else lines.AddRange([(-kind.LineWidth * 1.1f, middle, false), (kind.LineWidth * 1.1f, middle, false)]);
        }
        if (kind.LaneLine is { } lane) lines.AddRange([(-half / 2, lane, true), (half / 2, lane, true)]);
        lines.Sort((a, b) => a.At.CompareTo(b.At));
        var columns = new List<Column>();
        var at = -half;
        var widest = lineScale > 1 ? 4 : 1.9f;
        foreach (var (place, color, dashed) in lines)
        {
            var width = kind.LineWidth * lineScale / 2;
            Plain(Math.Max(at, place - width));
            columns.Add(new Column(at, place + width, color, dashed));
            at = place + width;
        }
        Plain(half);
        return columns;

        void Plain(float to)
        {
            var pieces = (int)MathF.Ceiling((to - at) / widest - 0.01f);
            for (var i = 0; i < pieces; i++) columns.Add(new Column(at + (to - at) * i / pieces, at + (to - at) * (i + 1) / pieces, null, false));
            at = to;
        }
    }

    /// <summary>Draws the strips beside the road on one of its sides, and makes them solid.</summary>
    private void Side(RoadSection section, int side)
    {
        var (spots, strips) = (section.Spots, section.Road.Kind.Strips);
        var rows = new Vector3[spots.Length][];
        for (var i = 0; i < spots.Length; i++) rows[i] = RoadNet.SideOf(spots[i], side, strips);
        for (var i = 0; i + 1 < spots.Length; i += 2)
        {
            var last = Math.Min(i + 2, spots.Length - 1);
            for (var k = 0; k < strips.Length; k++)
            {
                var (nearPage, farPage) = book.At(Sight.Road, strips[k].Material, spots[i + 1].Place);
                var isStraight = IsStraight(spots, i, last) && (k > 0 || Stripes(section, spots[i], side) is null);
                if (isStraight) Beside(farPage, rows[i], rows[last], k, side, strips, spots[i], null);
                for (var j = i; j < last; j++)
                {
                    var stripes = k == 0 ? Stripes(section, spots[j], side) : null;
                    Beside(nearPage, rows[j], rows[j + 1], k, side, strips, spots[j], stripes);
                    if (!isStraight)
                        Beside(farPage, rows[j], rows[j + 1], k, side, strips, spots[j], stripes is null ? null : [Color.Lerp(Red, White, 0.45f)]);
                    Carry(rows[j], rows[j + 1], k, side, strips[k].Surface);
                }
            }
        }
    }

    /// <summary>The colours of the kerb, if there is one: on the inside of corners, and in tight ones also on the outside, where cars run wide.</summary>
    private static Color[]? Stripes(RoadSection section, in Spot spot, int side)
    {
        if (!section.Road.Kind.HasKerbs || MathF.Abs(spot.Bend) < 0.0055f) return null;
        return MathF.Sign(spot.Bend) == side || MathF.Abs(spot.Bend) > 0.0105f ? [Red, White] : null;
    }

    /// <summary>Draws strip number <paramref name="k"/> beside the road between two rows of points, in stripes where it is a kerb.</summary>
    private static void Beside(MeshPage page, Vector3[] from, Vector3[] to, int k, int side, Strip[] strips, Spot spot, Color[]? stripes)
    {
        var pieces = stripes?.Length ?? 1;
        var color = strips[k].Color;
        var scale = strips[k].Material == "Sand" ? 9 : Grain;
        for (var i = 0; i < pieces; i++)
        {
            var (a, b) = (Vector3.Lerp(from[k], to[k], i / (float)pieces), Vector3.Lerp(from[k], to[k], (i + 1f) / pieces));
            var (c, d) = (Vector3.Lerp(from[k + 1], to[k + 1], (i + 1f) / pieces), Vector3.Lerp(from[k + 1], to[k + 1], i / (float)pieces));
            var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a)) * side;
            if (stripes is not null) color = stripes[i];
            var (one, two, three, four) = (Corner(a), Corner(b), Corner(c), Corner(d));
            if (side > 0) page.Quad(one, two, three, four);
            else page.Quad(four, three, two, one);

            int Corner(Vector3 place) =>
                page.Corner(place, normal, strips[k].Material == "Paving" ? Along(place) : new Vector2(place.X, place.Z) / scale, color.WithAlpha(spot.Sky));

            // Paving slabs lie parallel to the kerb.
            Vector2 Along(Vector3 place) =>
                new(place == a || place == b ? 0 : strips[k].Width / 2.4f, (spot.Distance + (place == a || place == d ? 0 : Vector3.Distance(a, b))) / 2.4f);
        }
    }

    /// <summary>Adds the solid surface of strip number <paramref name="k"/>, which carries cars.</summary>
    private void Carry(Vector3[] from, Vector3[] to, int k, int side, string surface)
    {
        if (side > 0) book.SolidQuad(surface, from[k], to[k], to[k + 1], from[k + 1]);
        else book.SolidQuad(surface, from[k + 1], to[k + 1], to[k], from[k]);
    }

    /// <summary>Marks the ground that the road covers, and the line where open ground begins.</summary>
    private void Cover(RoadSection section)
    {
        var strips = section.Road.Kind.Strips;
        var spots = section.Spots;
        for (var i = 0; i < spots.Length; i++)
        {
            var (left, right) = (RoadNet.SideOf(spots[i], -1, strips), RoadNet.SideOf(spots[i], 1, strips));
            pavement.Edge(left[^1]);
            pavement.Edge(right[^1]);
            if (i > 0)
            {
                var (a, b) = (RoadNet.SideOf(spots[i - 1], -1, strips)[^1], RoadNet.SideOf(spots[i - 1], 1, strips)[^1]);
                pavement.Cover(a, left[^1], right[^1], b);
            }
            if (section.IsRing || (i > 0 && i < spots.Length - 1)) continue;
            // The rim runs across the road's end as well, where a bridge or open ground begins.
            foreach (var point in left.Concat(right)) pavement.Edge(point);
            for (var across = -spots[i].Half + 3; across < spots[i].Half - 2; across += 3) pavement.Edge(spots[i].At(across));
        }
    }

    /// <summary>
    /// The cut at which the asphalt of an arm ends, with its distance as the section counts it: a ring goes on counting past its start.
    /// </summary>
    private Spot LastOf(Arm arm)
    {
        var end = arm.End;
        return end with
        {
            Distance = net.Sections.Where(section => section.Road == arm.Road).SelectMany(static section => new[] { section.Spots[0], section.Spots[^1] })
                .MinBy(spot => Vector3.DistanceSquared(spot.Place, end.Place)).Distance
        };
    }

    /// <summary>Fills a junction with asphalt, and leads the strips beside the roads around its corners.</summary>
    private void Meeting(Junction junction)
    {
        var center = junction.Center;
        var page = book.At(Sight.Road, book.IsSnowy ? "Slush" : "Road", center);
        var middle = book.IsSnowy ? Color.White : junction.Mouths[0].From.Road.Kind.Asphalt * 0.9f;
        for (var i = 0; i < junction.Mouths.Count; i++)
        {
            var mouth = junction.Mouths[i];
            var strips = mouth.From.Road.Kind.Strips;
            var (first, last) = (Across(mouth.From, 2), Across(mouth.To, -2));
            for (var j = 0; j + 1 < mouth.Rows.Length; j++)
            {
                var (a, b) = (mouth.Rows[j], mouth.Rows[j + 1]);
                var spot = mouth.From.End with { Distance = j * 2.5f };
                Fan(a[0], b[0], Color.Lerp(first, last, j / (mouth.Rows.Length - 1f)), Color.Lerp(first, last, (j + 1) / (mouth.Rows.Length - 1f)));
                if (junction.IsRaised) Rim(center, a, b);
                else Cover(a[^1], b[^1]);
                for (var k = 0; k < strips.Length; k++)
                {
                    // The row runs towards the junction and out again, so the open ground is on its left.
                    var (near, far) = book.At(Sight.Road, strips[k].Material, center);
                    Beside(near, a, b, k, -1, strips, spot, null);
                    Beside(far, a, b, k, -1, strips, spot, null);
                    Carry(a, b, k, -1, strips[k].Surface);
                }
            }
            // Closes the gap at the next arm, from its left edge to its right one.
            var arm = mouth.To;
            var end = arm.End;
            for (var part = -2; part < 2; part++)
                Fan(end.At(end.Half * part / 2), end.At(end.Half * (part + 1) / 2), Across(arm, part), Across(arm, part + 1));
            var sides = arm.Road.Kind.Strips;
            var (left, right) = (RoadNet.SideOf(end, -1, sides)[^1], RoadNet.SideOf(end, 1, sides)[^1]);
            if (junction.IsRaised) Underside(center, left, right);
            else pavement.Cover(center, left, right);
        }

        // The wear of the roads goes on into the junction without a seam.
        Color Across(Arm arm, int part)
        {
            if (book.IsSnowy) return Color.White;
            var end = LastOf(arm);
            return Worn(end, end.Half * part * 0.4f, arm.Road.Kind);
        }

        void Cover(Vector3 a, Vector3 b)
        {
            pavement.Cover(center, a, b);
            pavement.Edge(a);
            pavement.Edge(b);
        }

        void Fan(Vector3 a, Vector3 b, Color atA, Color atB)
        {
            foreach (var drawn in new[] { page.Near, page.Far })
                drawn.Triangle(Corner(drawn, center, middle), Corner(drawn, a, atA), Corner(drawn, b, atB));
            book.Solid("Asphalt", center, a, b);
        }

        static int Corner(MeshPage page, Vector3 place, Color color) => page.Corner(place, Vector3.UnitY, new Vector2(place.X, place.Z) / Grain, color);
    }
}
