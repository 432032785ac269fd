namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>Everything that roads cover, seen from above, and the line where open ground begins.</summary>
internal sealed class Pavement
{
    private const float Cell = 12;

    /// <summary>A place this little outside a triangle still counts as covered, so that there are no gaps between neighbours; in square metres.</summary>
    private const float Seam = 0.01f;
    private readonly Dictionary<(int, int), List<(Vector2 A, Vector2 B, Vector2 C)>> cells = [];

    private readonly Dictionary<(int, int), Vector3> rim = [];

    /// <summary>The points of the line where open ground begins; the ground takes them over unchanged.</summary>
    public IEnumerable<Vector3> Rim => rim.Values;

    /// <summary>Adds a point to the <see cref="Rim"/>. Points within the same 5 cm count as one.</summary>
    public void Edge(Vector3 point) => rim.TryAdd(((int)MathF.Round(point.X * 20), (int)MathF.Round(point.Z * 20)), point);

    public void Cover(Vector3 a, Vector3 b, Vector3 c)
    {
        var (p, q, r) = (Flat(a), Flat(b), Flat(c));
        var (low, high) = (Vector2.Min(p, Vector2.Min(q, r)), Vector2.Max(p, Vector2.Max(q, r)));
        for (var z = (int)MathF.Floor(low.Y / Cell); z <= (int)MathF.Floor(high.Y / Cell); z++)
            for (var x = (int)MathF.Floor(low.X / Cell); x <= (int)MathF.Floor(high.X / Cell); x++)
            {
                if (!cells.TryGetValue((x, z), out var list)) cells[(x, z)] = list = [];
                list.Add((p, q, r));
            }
    }

    public void Cover(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        Cover(a, b, c);
        Cover(a, c, d);
    }

    public bool Covers(Vector2 place)
    {
        if (!cells.TryGetValue(((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Y / Cell)), out var list)) return false;
        foreach (var (a, b, c) in list)
        {
            var (one, two, three) = (Side(a, b), Side(b, c), Side(c, a));
            if (Math.Min(one, Math.Min(two, three)) >= -Seam || Math.Max(one, Math.Max(two, three)) <= Seam) return true;
        }
        return false;

        float Side(Vector2 from, Vector2 to) => (to.X - from.X) * (place.Y - from.Y) - (to.Y - from.Y) * (place.X - from.X);
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
}
