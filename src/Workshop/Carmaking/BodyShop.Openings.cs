using Orvo.Game.Car.Driving;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What fills the openings of the skin: grilles and lamps.</summary>
internal sealed partial class BodyShop
{
    /// <summary>The variant of the headlamps that has yellow glass.</summary>
    public const int YellowLamps = 2;

    private void Grille(Solid part, Patch patch, List<Region> regions, Area area)
    {
        if (!detail.Fine)
        {
            part.Add(patch, Swatch.Black);
            return;
        }
        // Openings in the upper side are shallow: below the slots in a bonnet lie the wheel wells.
        var depth = patch.Normals[0].Y > 0.7f ? 0.018f : 0.05f;
        var walls = new Patch();
        var rim = patch.Edges().Where(edge => !patch.Beyond.TryGetValue(edge, out var label) || regions[label].Look != Look.Grille).ToList();
        Fold(walls, patch, rim, (_, normal) => -normal * depth);
        part.Add(walls.Turned(), Swatch.Piano);
        part.Add(patch.Moved(-depth), Swatch.Black);
        if (area.Frame is { } frame) part.Add(Frame(patch, rim), frame);
        // Black bars are polished, so that their edges show against the dark behind them.
        var bars = area.Bars == Swatch.Black ? Swatch.Piano : area.Bars;
        if (area.Lying > 0) part.Add(Bars(patch, standing: false, area.Lying), bars);
        if (area.Standing > 0) part.Add(Bars(patch, standing: true, area.Standing), bars);
    }

    // A bevelled band on the skin around an opening.
    private static Patch Frame(Patch patch, List<(int From, int To)> rim)
    {
        var band = new Patch();
        var inward = patch.Inward(rim);
        var known = new Dictionary<int, int>();
        foreach (var (from, to) in rim)
        {
            if (!inward.ContainsKey(from) || !inward.ContainsKey(to)) continue;
            var (a, b) = (Point(from), Point(to));
            for (var k = 0; k < 6; k += 2) band.Quad(a + k, a + k + 1, b + k + 1, b + k);
        }
        return band.Wound();

        int Point(int point)
        {
            if (known.TryGetValue(point, out var index)) return index;
            var (place, normal, inwards) = (patch.Places[point], patch.Normals[point], inward[point]);
            var (outside, ridge, inside) = (place - inwards * 0.013f - normal * 0.002f, place - inwards * 0.007f + normal * 0.007f,
                place + inwards * 0.004f + normal * 0.004f);
            var first = band.Add(outside, Vector3.Normalize(normal - inwards));
            band.Add(ridge, Vector3.Normalize(normal - inwards * 0.6f));
            band.Add(ridge, Vector3.Normalize(normal + inwards * 0.2f));
            band.Add(inside, Vector3.Normalize(normal + inwards * 0.4f));
            band.Add(inside, inwards);
            band.Add(inside - normal * 0.02f, inwards);
            return known[point] = first;
        }
    }

    // Bars follow the opening's own surface, whatever its shape: each is the line where a plane meets it. "half" is half of a bar's height, and
    // "back" how deep in the opening it begins.
    private static Patch Bars(Patch patch, bool standing, float distance, float half = 0.0045f, float back = 0.022f)
    {
        const float front = 0.006f, round = 0.003f;
        var size = Bounds.Around(patch.Places.ToArray()).Size;
        var across = !standing ? Vector3.UnitY : size.X > size.Z ? Vector3.UnitX : Vector3.UnitZ;
        var heights = patch.Places.Select(place => Vector3.Dot(place, across)).ToArray();
        var bars = new List<Patch>();
        for (var step = MathF.Ceiling(heights.Min() / distance + 0.5f); (step - 0.5f) * distance < heights.Max(); step++)
        {
            foreach (var line in Lines(patch, heights, (step - 0.5f) * distance))
            {
                var path = line.Select(point => (point.Place - point.Normal * back, point.Normal, across)).ToList();
                bars.Add(Forms.Strip(path, [new(0, half), new(back - front - round, half), new(back - front, half - round), new(back - front, round - half),
                    new(back - front - round, -half), new(0, -half)], capped: false));
            }
        }
        return Forms.Join(bars);
    }

    // The lines on which a surface has a given height, as chains of points without needless ones.
    private static IEnumerable<List<(Vector3 Place, Vector3 Normal)>> Lines(Patch patch, float[] heights, float at)
    {
        var next = new Dictionary<(int, int), List<(int, int)>>();
        foreach (var (a, b, c) in patch.Triangles)
        {
            var ends = new List<(int, int)>(2);
            foreach (var (from, to) in (ReadOnlySpan<(int, int)>)[(a, b), (b, c), (c, a)])
                if (heights[from] < at != heights[to] < at) ends.Add((Math.Min(from, to), Math.Max(from, to)));
            if (ends.Count != 2) continue;
            Neighbours(ends[0]).Add(ends[1]);
            Neighbours(ends[1]).Add(ends[0]);
        }
        while (next.Count > 0)
        {
            var start = next.FirstOrDefault(pair => pair.Value.Count == 1, next.First()).Key;
            var chain = new List<(Vector3 Place, Vector3 Normal)>();
            for (var edge = start; next.Remove(edge, out var neighbours);)
            {
                var t = (at - heights[edge.Item1]) / (heights[edge.Item2] - heights[edge.Item1]);
                chain.Add((Vector3.Lerp(patch.Places[edge.Item1], patch.Places[edge.Item2], t),
                    Vector3.Normalize(Vector3.Lerp(patch.Normals[edge.Item1], patch.Normals[edge.Item2], t))));
                edge = neighbours.Find(next.ContainsKey);
                if (edge == default) break;
            }
            if (chain.Count > 1 && (chain[0].Place - chain[^1].Place).Length() > 0.01f) yield return Simple(chain);
        }

        List<(int, int)> Neighbours((int, int) edge) => next.TryGetValue(edge, out var list) ? list : next[edge] = [];
    }

    // Leaves out the points of a chain that lie less than 2 mm off a straight line.
    private static List<(Vector3 Place, Vector3 Normal)> Simple(List<(Vector3 Place, Vector3 Normal)> chain)
    {
        var (worst, index) = (0.002f, -1);
        var along = Vector3.Normalize(chain[^1].Place - chain[0].Place);
        for (var i = 1; i + 1 < chain.Count; i++)
        {
            var offset = chain[i].Place - chain[0].Place;
            var miss = (offset - along * Vector3.Dot(offset, along)).Length();
            if (miss > worst) (worst, index) = (miss, i);
        }
        return index < 0 ? [chain[0], chain[^1]] : [.. Simple(chain[..(index + 1)]), .. Simple(chain[index..])[1..]];
    }

    // The same edges with fewer corners: points that are less than a hair off a straight line are left out.
    private static List<(int From, int To)> Straightened(Patch patch, List<(int From, int To)> edges)
    {
        const float hair = 0.0009f;
        var next = edges.GroupBy(edge => edge.From).Where(group => group.Count() == 1).ToDictionary(group => group.Key, group => group.First().To);
        var ends = edges.Select(edge => edge.To).ToHashSet();
        var straight = edges.Where(edge => !next.ContainsKey(edge.From)).ToList();
        var between = new List<int>();
        while (next.Count > 0)
        {
            // From an open end, or anywhere on a ring.
            var start = next.Keys.FirstOrDefault(point => !ends.Contains(point), next.Keys.First());
            for (var (from, at) = (start, start); next.Remove(at, out var to); at = to)
            {
                between.Add(to);
                if (next.TryGetValue(to, out var further) && between.TrueForAll(point => Off(point, from, further) < hair)) continue;
                straight.Add((from, to));
                from = to;
                between.Clear();
            }
        }
        return straight;

        float Off(int point, int from, int to)
        {
            Vector3 edge = patch.Places[to] - patch.Places[from], offset = patch.Places[point] - patch.Places[from];
            var part = Vector3.Dot(offset, edge) / Math.Max(edge.LengthSquared(), 1e-9f);
            return part is < 0 or > 1 ? 1 : (offset - edge * part).Length();
        }
    }

    private readonly List<(Slot Slot, Tarvo_Light.LightType Type, Vector3 Place, Vector3 Out)> lights = [];

    /// <summary>Every light of the car: the slot it belongs to, its place and where it shines.</summary>
    public IReadOnlyList<(Slot Slot, Tarvo_Light.LightType Type, Vector3 Place, Vector3 Out)> Lights => lights;

    private const float LampDepth = 0.021f;

    private void Lamp(Solid part, Patch patch, Region region, Area area)
    {
        if (region.Look == Look.HeadLamp)
        {
            HeadLamp(part, patch, area);
            return;
        }
        var (swatch, type) = region.Look switch
        {
            Look.Indicator => (Swatch.Indicator, Tarvo_Light.LightType.Indicator),
            Look.Reverse => (Swatch.ReverseLight, Tarvo_Light.LightType.ReverseLight),
            _ => (variant == 1 ? Swatch.Smoke : Swatch.BrakeLight, Tarvo_Light.LightType.BrakeLight),
        };
        if (patch.Triangles.Count > 0)
        {
            var box = Extents(patch);
            lights.Add((region.Slot, type, box.Center + box.Out * 0.01f, box.Out));
        }
        if (!detail.Fine)
        {
            part.Add(patch, swatch);
            return;
        }
        // Clear glass over a deep floor with ribs that glow; from the second variant on, rows of small lights.
        part.Add(patch, Finish.Lens, Swatch.White);
        var floor = swatch switch { Swatch.BrakeLight => Swatch.DeepRed, Swatch.Indicator => Swatch.DeepAmber, _ => swatch };
        var walls = new Patch();
        Fold(walls, patch, patch.Edges(), (_, normal) => -normal * LampDepth);
        part.Add(walls.Turned(), floor);
        part.Add(patch.Moved(-LampDepth), variant >= 2 ? Swatch.Piano : floor);
        var bright = swatch == Swatch.BrakeLight ? Swatch.TailLight : swatch;
        part.Add(variant >= 2 ? Bars(patch, standing: false, 0.014f, 0.004f, LampDepth) : Bars(patch, standing: false, 0.0215f, 0.0078f, LampDepth), bright);
        if (area.Frame is { } frame) part.Add(Frame(patch, patch.Edges()), frame);
    }

    private void HeadLamp(Solid part, Patch patch, Area area)
    {
        var box = Extents(patch);
        var depth = Math.Clamp(box.Half.Y * 0.9f, 0.02f, 0.046f);
        var letters = area.Lights.Length > 0 ? area.Lights : "H";
        if (detail.Fine)
        {
            part.Add(patch, Finish.Lens, variant == YellowLamps ? Swatch.Yellow : Swatch.White);
            var walls = new Patch();
            // Straight inwards: along its own normals the floor of a bent lamp would fold.
            Fold(walls, patch, patch.Edges(), (_, _) => -box.Out * depth);
            var housing = IsBright ? Swatch.Chrome : variant == 1 || area.Blade ? Swatch.Piano : Swatch.Reflector;
            part.Add(walls.Turned(), housing);
            var floor = patch.Moved(-box.Out * depth);
            floor.DropTurned(box.Out);
            part.Add(floor, housing == Swatch.Reflector ? Swatch.Dark : housing);
            if (area.Blade) part.Add(Make == "VESSARI" ? Claws(patch, box.Along) : Blade(patch), Swatch.ParkLight);
            // Old glass has ribs that spread the light.
            else part.Add(Bars(patch, standing: true, 0.017f, 0.0012f, 0.008f), Finish.Lens, Swatch.White);
            if (IsBright || area.Frame is not null) part.Add(Frame(patch, patch.Edges()), IsBright ? Swatch.Chrome : area.Frame!.Value);
        }
        else part.Add(patch, Swatch.HeadLight);

        // Round lights stand side by side along the lamp's longer axis.
        var across = Vector3.Cross(box.Out, box.Along);
        var rim = patch.Edges().Select(edge => (Flat(edge.From), Flat(edge.To))).ToList();
        for (var i = 0; i < letters.Length; i++)
        {
            var offset = (i + 0.5f) / letters.Length - 0.5f;
            var (at, room) = Fit(rim, offset * 2 * box.Half.X * 0.9f);
            var radius = Math.Max(Math.Min(room * 0.92f, box.Half.X / letters.Length), 0.012f);
            // Just behind the cover at this very place, because the cover of a bent lamp lies further in or out than in its middle.
            var center = box.Center + box.Along * at.X + across * at.Y;
            var cover = patch.Places.MinBy(place => Flatten(place - center, box.Out).LengthSquared());
            center += box.Out * (Vector3.Dot(cover - center, box.Out) - depth * 0.4f);
            var forward = Vector3.Normalize(box.Out + new Vector3(0, 0, 0.35f));
            var (swatch, type) = letters[i] switch
            {
                'I' => (Swatch.Indicator, Tarvo_Light.LightType.Indicator),
                'P' => (Swatch.ParkLight, Tarvo_Light.LightType.ParkLight),
                'B' => (Swatch.HighBeam, Tarvo_Light.LightType.HighBeamHeadLight),
                _ => (Swatch.HeadLight, Tarvo_Light.LightType.HeadLight),
            };
            lights.Add((Slot.HeadLights, type, center + forward * 0.03f, Vector3.UnitZ));
            if (!detail.Fine) continue;
            if (area.Blade && letters[i] != 'I') Projector(part, center, forward, radius);
            else Light(part, center, forward, radius, variant == YellowLamps && swatch == Swatch.HeadLight ? Swatch.Fog : swatch);
        }

        Vector2 Flat(int point) => new(Vector3.Dot(patch.Places[point] - box.Center, box.Along), Vector3.Dot(patch.Places[point] - box.Center, across));
    }

    // The middle of a shape at a place along it, and how far its edge is from there.
    private static (Vector2 At, float Room) Fit(List<(Vector2 From, Vector2 To)> rim, float along)
    {
        var (low, high) = (float.MaxValue, float.MinValue);
        foreach (var (from, to) in rim)
        {
            if (from.X < along == to.X < along) continue;
            var y = Maths.Lerp(from.Y, to.Y, (along - from.X) / (to.X - from.X));
            (low, high) = (Math.Min(low, y), Math.Max(high, y));
        }
        if (low > high) return (new Vector2(along, 0), 0);
        var at = new Vector2(along, (low + high) / 2);
        return (at, rim.Min(edge =>
        {
            var span = edge.To - edge.From;
            var part = span.LengthSquared() < 1e-12f ? 0 : Math.Clamp(Vector2.Dot(at - edge.From, span) / span.LengthSquared(), 0, 1);
            return (at - edge.From - span * part).Length();
        }));
    }

    // A line of light just above the lamp's lower edge.
    private static Patch Blade(Patch patch)
    {
        var heights = patch.Places.Select(place => place.Y).ToArray();
        var at = Maths.Lerp(heights.Min(), heights.Max(), 0.16f) + 0.0003f;
        return Forms.Join(Lines(patch, heights, at).Select(line =>
            Forms.Strip([.. line.Select(point => (point.Place - point.Normal * 0.012f, point.Normal, Vector3.UnitY))],
                [new(0, 0.006f), new(0.009f, 0.006f), new(0.009f, -0.006f), new(0, -0.006f)], capped: false)));
    }

    private static Vector3 Flatten(Vector3 offset, Vector3 normal) => offset - normal * Vector3.Dot(offset, normal);

    // Three short strokes of light across the lamp.
    private static Patch Claws(Patch patch, Vector3 along)
    {
        var places = patch.Places.Select(place => Vector3.Dot(place, along)).ToArray();
        var (low, high) = (places.Min(), places.Max());
        return Forms.Join(((float[])[0.2f, 0.32f, 0.44f]).SelectMany(at => Lines(patch, places, Maths.Lerp(low, high, at) + 0.0003f)).Select(line =>
            Forms.Strip([.. line.Select(point => (point.Place - point.Normal * 0.012f, point.Normal, along))],
                [new(0, 0.0035f), new(0.008f, 0.0035f), new(0.008f, -0.0035f), new(0, -0.0035f)], capped: false)));
    }

    /// <summary>A reflector: a polished bowl with a capped bulb in it, in a ring that glows on the lamps of the first variant.</summary>
    private void Light(Solid part, Vector3 center, Vector3 forward, float radius, Swatch swatch)
    {
        var depth = Math.Min(radius * 0.5f, 0.03f);
        part.Add(Forms.Lathe(center, forward, [new(-depth, radius * 0.98f), new(0.012f, radius), new(0.013f, radius * 0.91f), new(0.004f, radius * 0.87f)], 16),
            variant == 1 ? Swatch.ParkLight : Swatch.Satin);
        part.Add(Forms.Lathe(center, forward, [new(0.006f, radius * 0.88f), new(-depth * 0.45f, radius * 0.72f), new(-depth * 0.85f, radius * 0.42f),
            new(-depth, radius * 0.14f)], 16, smooth: true), swatch);
        part.Add(Forms.Lathe(center, forward, [new(-depth, radius * 0.2f), new(-depth * 0.2f, radius * 0.17f)], 6),
            swatch == Swatch.Indicator ? swatch : Swatch.ParkLight);
        part.Add(Forms.Lathe(center, forward, [new(-depth * 0.2f, radius * 0.2f), new(depth * 0.2f, 0)], 8), Swatch.Satin);
    }

    /// <summary>A ball of glass at the end of a funnel, on some lamps with a ring of light around it.</summary>
    private void Projector(Solid part, Vector3 center, Vector3 forward, float radius)
    {
        var depth = Math.Min(radius * 0.5f, 0.026f);
        var hasRing = Make == "HALVREN" ? variant != 1 : variant == 1;
        part.Add(Forms.Lathe(center, forward, [new(-depth, radius * 0.98f), new(0.006f, radius), new(0.009f, radius * 0.9f), new(0.002f, radius * 0.84f)], 16),
            hasRing ? Swatch.ParkLight : Swatch.Satin);
        part.Add(Forms.Lathe(center, forward, [new(0.002f, radius * 0.85f), new(-depth * 0.7f, radius * 0.66f)], 16), IsBright ? Swatch.Chrome : Swatch.Piano);
        part.Add(Forms.Lathe(center, forward, [new(-depth * 0.8f, radius * 0.68f), new(-depth * 0.2f, radius * 0.6f), new(depth * 0.15f, radius * 0.38f),
            new(depth * 0.3f, 0)], 16, smooth: true), variant == YellowLamps ? Swatch.Fog : Swatch.Projector);
    }

    private string Make => design.Id.Split('_')[0];

    /// <summary>
    /// Whether the headlamps are chrome. In their first variant others get dark lamps with rings of light; this make's newer cars have those already.
    /// </summary>
    private bool IsBright => variant == 1 && Make == "HALVREN";

    /// <summary>The flat box around a lamp: its middle, its longer axis, its normal and half its size along and across.</summary>
    private static (Vector3 Center, Vector3 Along, Vector3 Out, Vector2 Half) Extents(Patch patch)
    {
        var center = Vector3.Zero;
        var normal = Vector3.Zero;
        var total = 0f;
        foreach (var (a, b, c) in patch.Triangles)
        {
            var area = Vector3.Cross(patch.Places[b] - patch.Places[a], patch.Places[c] - patch.Places[a]).Length();
            center += (patch.Places[a] + patch.Places[b] + patch.Places[c]) / 3 * area;
            normal += (patch.Normals[a] + patch.Normals[b] + patch.Normals[c]) * area;
            total += area;
        }
        center /= total;
        normal = Vector3.Normalize(normal);
        // Tries some directions in the lamp's plane; the one in which the lamp is longest is its long axis.
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, normal));
        var up = Vector3.Cross(normal, right);
        var best = (Length: 0f, Along: right);
        for (var i = 0; i < 18; i++)
        {
            var axis = right * MathF.Cos(i * MathF.PI / 18) + up * MathF.Sin(i * MathF.PI / 18);
            var length = Span(axis).Length;
            if (length > best.Length) best = (length, axis);
        }
        var along = best.Along.X * center.X < 0 ? -best.Along : best.Along;
        var across = Vector3.Cross(normal, along);
        var (first, second) = (Span(along), Span(across));
        return (center + along * first.Middle + across * second.Middle, along, normal, new Vector2(first.Length, second.Length) / 2);

        (float Length, float Middle) Span(Vector3 axis)
        {
            var (low, high) = (float.MaxValue, float.MinValue);
            foreach (var place in patch.Places)
            {
                var at = Vector3.Dot(place - center, axis);
                (low, high) = (Math.Min(low, at), Math.Max(high, at));
            }
            return (high - low, (high + low) / 2);
        }
    }
}
