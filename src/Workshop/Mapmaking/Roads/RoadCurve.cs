namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>A cut through a road: its middle, where it leads, and how far the asphalt reaches to each side.</summary>
/// <param name="Half">Half the width of the asphalt.</param>
/// <param name="Bend">Radians by which the road turns within a metre: positive to the right, 0.01 in a corner with a radius of 100 m.</param>
/// <param name="Distance">Metres along the road.</param>
internal readonly record struct Spot(Vector3 Place, Vector3 Forward, Vector3 Right, float Half, float Bend, float Distance)
{
    /// <summary>How much of the sky lights the road: all of it in the open, none deep in a tunnel.</summary>
    public float Sky { get; init; } = 1;

    public Vector3 Up => Vector3.Cross(Forward, Right);

    /// <summary>The direction to the right without the road's bank, for what lies level beside the asphalt.</summary>
    public Vector3 Side => Vector3.Normalize(Right with { Y = 0 });

    public Vector3 At(float across) => Place + Right * across;

    public Spot Reversed() => this with { Forward = -Forward, Right = -Right, Bend = -Bend };
}

/// <summary>The middle line of a road: straights and corners of even radius that flow into each other.</summary>
internal sealed class RoadCurve
{
    /// <summary>Metres between two points of the line.</summary>
    private const float Step = 2;
    private readonly Vector3[] points;

    /// <summary>For each point how sharply the road bends, as in <see cref="Spot"/>.</summary>
    private readonly float[] bends;
    /// <summary>For each point by how many degrees the road leans.</summary>
    private readonly float[] leans;

    public RoadCurve(RoadDesign design)
    {
        Design = design;
        Kind = RoadKind.Find(design.Kind);
        Half = (design.Width ?? Kind.Width) / 2;
        var flat = Space(Corners());
        // The length over which smoothing bends a line grows with the square root of its rounds.
        Smooth(flat, Closed, (int)(Kind.Transition * Kind.Transition / (Step * Step * 8)) + 2);
        points = [.. flat.Select(point => new Vector3(point.X, 0, point.Y))];
        SetHeights();
        bends = new float[points.Length];
        for (var i = 0; i < points.Length; i++) bends[i] = BendAt(i);
        Smooth(bends, Closed, 6);
        // Corners with a radius of 90 m or less lean as far as the kind of road allows.
        leans = [.. bends.Select(bend => -Kind.MostBank * Math.Clamp(bend * 90, -1, 1))];
        Smooth(leans, Closed, 12);
        (Bridges, Tunnels) = ([.. design.Bridges.Select(Stretch)], [.. design.Tunnels.Select(Stretch)]);
    }

    public RoadDesign Design { get; }
    public RoadKind Kind { get; }
    public float Half { get; }
    public bool Closed => Design.Closed;
    public float Length => (Closed ? points.Length : points.Length - 1) * Step;
    public IReadOnlyList<Vector3> Points => points;

    /// <summary>The stretches on which the road runs over bridges and through tunnels.</summary>
    public IReadOnlyList<(float From, float To)> Bridges { get; }
    public IReadOnlyList<(float From, float To)> Tunnels { get; }

    /// <summary>Above this height in metres, a raised road stands on pillars instead of a bank.</summary>
    public const float LeastDeck = 2.6f;

    /// <summary>Whether the road stands on pillars there.</summary>
    public bool IsOnDeck(float at) => Design.Raised ? At(at).Place.Y > LeastDeck : Bridges.Any(bridge => at > bridge.From && at < bridge.To);

    /// <summary>How far along the road the nearest point lies.</summary>
    public float Nearest(Vector2 place, out float away)
    {
        var (best, at) = (float.MaxValue, 0f);
        for (var i = 0; i < (Closed ? points.Length : points.Length - 1); i++)
        {
            var (a, b) = (Flat(points[i]), Flat(points[(i + 1) % points.Length]));
            var way = b - a;
            var t = Math.Clamp(Vector2.Dot(place - a, way) / Math.Max(1e-6f, way.LengthSquared()), 0, 1);
            var distance = Vector2.DistanceSquared(place, a + way * t);
            if (distance >= best) continue;
            (best, at) = (distance, (i + t) * Step);
        }
        away = MathF.Sqrt(best);
        return at;
    }

    /// <summary>The cut at a distance along the road.</summary>
    public Spot At(float distance)
    {
        distance = Closed ? Maths.Repeat(distance, Length) : Math.Clamp(distance, 0, Length);
        var i = (int)(distance / Step);
        var t = distance / Step - i;
        var (here, next) = (Index(i), Index(i + 1));
        var forward = Vector3.Normalize(Vector3.Lerp(Way(i), Way(i + 1), t));
        var level = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, forward));
        var right = Vector3.Transform(level, Maths.AxisAngle(forward, leans[here] + (leans[next] - leans[here]) * t));
        return new Spot(Vector3.Lerp(points[here], points[next], t), forward, right, Half, bends[here] + (bends[next] - bends[here]) * t, distance);
    }

    /// <summary>Moves the road's last or first point onto another road, and the points near it by less and less.</summary>
    public void MoveEnd(bool last, Vector2 place)
    {
        const int Blend = 12;
        var shift = place - Flat(points[last ? ^1 : 0]);
        for (var i = 0; i < Math.Min(Blend, points.Length); i++)
        {
            var part = shift * (1 - i / (float)Blend);
            points[last ? ^(i + 1) : i] += new Vector3(part.X, 0, part.Y);
        }
    }

    /// <summary>Makes the road level and unbanked where it meets others.</summary>
    /// <param name="flat">Metres to both sides that are quite level.</param>
    /// <param name="blend">Metres beyond these over which the road gets back to its own height and lean.</param>
    public void Level(float distance, float height, float flat, float blend)
    {
        for (var i = 0; i < points.Length; i++)
        {
            var away = MathF.Abs(i * Step - distance);
            if (Closed) away = Math.Min(away, Length - away);
            var share = 1 - Maths.Smooth((away - flat) / blend);
            if (share <= 0) continue;
            points[i].Y += (height - points[i].Y) * share;
            leans[i] *= 1 - share;
        }
    }

    private (float From, float To) Stretch(float[][] ends)
    {
        var (a, b) = (Nearest(new Vector2(ends[0][0], ends[0][1]), out _), Nearest(new Vector2(ends[1][0], ends[1][1]), out _));
        // Stretches are told by metres from the first point. One across that point would become its opposite: all the rest of the road.
        if (Closed && MathF.Abs(a - b) > Length / 2)
            throw new InvalidDataException($"A bridge or tunnel crosses the first point of the road \"{Design.Name}\". Let the road begin elsewhere.");
        return (Math.Min(a, b), Math.Max(a, b));
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    private int Index(int i) => Closed ? (i % points.Length + points.Length) % points.Length : Math.Clamp(i, 0, points.Length - 1);

    private Vector3 Way(int i) => points[Index(i + 1)] - points[Index(i - 1)];

    private float BendAt(int i)
    {
        var (a, b) = (Flat(Way(i - 1)), Flat(Way(i + 1)));
        // Positive in a bend to the right, as x lies to the right of z when seen from above.
        return MathF.Atan2(a.Y * b.X - a.X * b.Y, Vector2.Dot(a, b)) / (2 * Step);
    }

    /// <summary>The corners as given, each rounded by its radius as far as there is room.</summary>
    private List<Vector2> Corners()
    {
        var given = Design.Points;
        var count = given.Length;
        var path = new List<Vector2>();
        for (var i = 0; i < count; i++)
        {
            var corner = Point(i);
            if (!Closed && (i == 0 || i == count - 1))
            {
                path.Add(corner);
                continue;
            }
            var (into, from) = (corner - Point(i - 1), Point(i + 1) - corner);
            var (a, b) = (Vector2.Normalize(into), Vector2.Normalize(from));
            var turn = MathF.Acos(Math.Clamp(Vector2.Dot(a, b), -1, 1));
            if (turn < 0.01f)
            {
                path.Add(corner);
                continue;
            }
            // Two corners share the straight between them. The first and the last straight of an open road have only one.
            var room = 0.49f * Math.Min(into.Length() * (!Closed && i == 1 ? 2 : 1), from.Length() * (!Closed && i == count - 2 ? 2 : 1));
            var radius = given[i].Length > 3 ? given[i][3] : Kind.Radius;
            var cut = Math.Min(radius * MathF.Tan(turn / 2), room);
            radius = cut / MathF.Tan(turn / 2);
            var side = MathF.Sign(a.X * b.Y - a.Y * b.X);
            var center = corner - a * cut + new Vector2(-a.Y, a.X) * (side * radius);
            var arm = corner - a * cut - center;
            var pieces = Math.Max(2, (int)(turn * radius / 1.5f));
            for (var piece = 0; piece <= pieces; piece++)
            {
                var (sin, cos) = MathF.SinCos(side * turn * piece / pieces);
                path.Add(center + new Vector2(arm.X * cos - arm.Y * sin, arm.X * sin + arm.Y * cos));
            }
        }
        if (Closed) path.Add(path[0]);
        return path;

        Vector2 Point(int i) => new(given[(i + count) % count][0], given[(i + count) % count][1]);
    }

    /// <summary>Points at even distances on a line.</summary>
    private Vector2[] Space(List<Vector2> path)
    {
        var length = 0f;
        for (var i = 1; i < path.Count; i++) length += Vector2.Distance(path[i - 1], path[i]);
        var count = (int)MathF.Round(length / Step);
        var spacing = length / count;
        var even = new List<Vector2>(count + 1) { path[0] };
        var (next, walked) = (spacing, 0f);
        for (var i = 1; i < path.Count; i++)
        {
            var piece = Vector2.Distance(path[i - 1], path[i]);
            while (next <= walked + piece + 1e-3f && even.Count < count + 1)
            {
                even.Add(Vector2.Lerp(path[i - 1], path[i], piece < 1e-6f ? 0 : (next - walked) / piece));
                next += spacing;
            }
            walked += piece;
        }
        while (even.Count < count + 1) even.Add(path[^1]);
        if (Closed) even.RemoveAt(even.Count - 1);
        return [.. even];
    }

    private void SetHeights()
    {
        var marks = Design.Points.Select(point => (At: Nearest(new Vector2(point[0], point[1]), out _), Height: point.Length > 2 ? point[2] : 0))
            .OrderBy(mark => mark.At).ToList();
        var heights = new float[points.Length];
        for (var i = 0; i < heights.Length; i++)
        {
            var distance = i * Step;
            var next = marks.FindIndex(mark => mark.At > distance);
            var (from, to) = next switch
            {
                > 0 => (marks[next - 1], marks[next]),
                0 => Closed ? (marks[^1] with { At = marks[^1].At - Length }, marks[0]) : (marks[0], marks[0]),
                _ => Closed ? (marks[^1], marks[0] with { At = marks[0].At + Length }) : (marks[^1], marks[^1]),
            };
            heights[i] = Maths.LerpFree(from.Height, to.Height, Maths.Fraction(from.At, to.At, distance));
        }
        Smooth(heights, Closed, 120);
        for (var i = 0; i < heights.Length; i++) points[i].Y = heights[i];
    }

    private static void Smooth(Vector2[] line, bool closed, int rounds)
    {
        var old = new Vector2[line.Length];
        for (var round = 0; round < rounds; round++)
        {
            line.CopyTo(old, 0);
            for (var i = closed ? 0 : 1; i < line.Length - (closed ? 0 : 1); i++)
                line[i] = old[i] / 2 + (old[(i + line.Length - 1) % line.Length] + old[(i + 1) % line.Length]) / 4;
        }
    }

    private static void Smooth(float[] line, bool closed, int rounds)
    {
        var old = new float[line.Length];
        for (var round = 0; round < rounds; round++)
        {
            line.CopyTo(old, 0);
            for (var i = closed ? 0 : 1; i < line.Length - (closed ? 0 : 1); i++)
                line[i] = old[i] / 2 + (old[(i + line.Length - 1) % line.Length] + old[(i + 1) % line.Length]) / 4;
        }
    }
}
