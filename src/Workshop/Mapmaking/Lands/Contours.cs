namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>A line through a plane, its points evenly spaced.</summary>
internal readonly record struct Contour(Vector2[] Points, bool Closed);

/// <summary>Finds the lines along which a field passes zero.</summary>
internal static class Contours
{
    /// <summary>The distance between two points of a line, as a share of a cell.</summary>
    public const float Spacing = 0.9f;

    /// <summary>Searches a square around the middle, cell by cell. The field is above zero to the left of each line.</summary>
    public static List<Contour> Trace(Func<Vector2, float> field, float half, float cell)
    {
        var side = (int)MathF.Ceiling(half * 2 / cell) + 1;
        var values = new float[side * side];
        Parallel.For(0, side, row =>
        {
            for (var column = 0; column < side; column++) values[row * side + column] = field(Place(column, row));
        });
        // Leads from the side by which a line enters a cell to the side by which it leaves. A side is named by its first corner and its direction.
        var next = new Dictionary<(int, int, bool), (int, int, bool)>();
        Span<(int X, int Z)> corners = stackalloc (int, int)[4];
        for (var z = 0; z + 1 < side; z++)
            for (var x = 0; x + 1 < side; x++)
            {
                (corners[0], corners[1], corners[2], corners[3]) = ((x, z), (x + 1, z), (x + 1, z + 1), (x, z + 1));
                for (var i = 0; i < 4; i++)
                {
                    if (!IsHigh(corners[i]) || IsHigh(corners[(i + 1) % 4])) continue;
                    // The line leaves by the next side, clockwise, that leads from a low corner to a high one.
                    var end = (i + 3) % 4;
                    while (IsHigh(corners[end]) || !IsHigh(corners[(end + 1) % 4])) end = (end + 3) % 4;
                    next[SideOf(x, z, i)] = SideOf(x, z, end);
                }
            }

        var lines = new List<Contour>();
        // First the lines that begin at the square's edge, then the closed ones, which may begin anywhere.
        var entered = next.Values.ToHashSet();
        foreach (var start in next.Keys.Where(key => !entered.Contains(key)).ToArray()) Follow(start);
        foreach (var start in next.Keys.ToArray()) Follow(start);
        return lines;

        void Follow((int X, int Z, bool Up) at)
        {
            var start = at;
            var points = new List<Vector2>();
            while (next.Remove(at, out var to))
            {
                points.Add(Crossing(at));
                at = to;
            }
            if (points.Count < 6) return;
            var closed = at == start;
            if (!closed) points.Add(Crossing(at));
            lines.Add(new Contour(Even(Soften(Soften(points, closed), closed), closed, cell * Spacing), closed));
        }

        bool IsHigh((int X, int Z) corner) => values[corner.Z * side + corner.X] > 0;

        Vector2 Place(int column, int row) => new(column * cell - half, row * cell - half);

        Vector2 Crossing((int X, int Z, bool Up) from)
        {
            var (x, z) = from.Up ? (from.X, from.Z + 1) : (from.X + 1, from.Z);
            var (a, b) = (values[from.Z * side + from.X], values[z * side + x]);
            return Vector2.Lerp(Place(from.X, from.Z), Place(x, z), Math.Clamp(a / (a - b), 0.02f, 0.98f));
        }
    }

    private static (int, int, bool) SideOf(int x, int z, int number) =>
        number switch { 0 => (x, z, false), 1 => (x + 1, z, true), 2 => (x, z + 1, false), _ => (x, z, true) };

    private static List<Vector2> Soften(List<Vector2> points, bool closed)
    {
        var made = new List<Vector2>(points.Count);
        for (var i = 0; i < points.Count; i++)
            made.Add(!closed && (i == 0 || i == points.Count - 1) ? points[i]
                : (points[(i + points.Count - 1) % points.Count] + points[i] * 2 + points[(i + 1) % points.Count]) / 4);
        return made;
    }

    private static Vector2[] Even(List<Vector2> points, bool closed, float spacing)
    {
        var count = points.Count;
        var lengths = new float[count + 1];
        for (var i = 1; i <= count; i++) lengths[i] = lengths[i - 1] + (i < count || closed ? Vector2.Distance(points[i - 1], points[i % count]) : 0);
        var pieces = Math.Max(3, (int)MathF.Round(lengths[count] / spacing));
        var made = new Vector2[closed ? pieces : pieces + 1];
        for (var (i, at) = (0, 0); i < made.Length; i++)
        {
            var wanted = lengths[count] * i / pieces;
            while (at < count - 1 && lengths[at + 1] < wanted) at++;
            made[i] = Vector2.Lerp(points[at], points[(at + 1) % count], Math.Clamp(Maths.Fraction(lengths[at], lengths[at + 1], wanted), 0, 1));
        }
        return made;
    }
}
