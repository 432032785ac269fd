namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>The finished ground, to set things on: what stands there neither floats nor sinks in.</summary>
internal sealed class Floor
{
    private const float Cell = 10;
    private readonly Dictionary<(int, int), List<(Vector3 A, Vector3 B, Vector3 C)>> cells = [];

    public void Add(Vector3 a, Vector3 b, Vector3 c)
    {
        var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        // Triangles as large as this lie far out, where nothing is set up.
        if (high.X - low.X > 70) return;
        for (var z = (int)MathF.Floor(low.Z / Cell); z <= (int)MathF.Floor(high.Z / Cell); z++)
            for (var x = (int)MathF.Floor(low.X / Cell); x <= (int)MathF.Floor(high.X / Cell); x++)
            {
                if (!cells.TryGetValue((x, z), out var list)) cells[(x, z)] = list = [];
                list.Add((a, b, c));
            }
    }

    /// <summary>The height of the ground and its slope; false where there is road, or nothing at all.</summary>
    public bool At(Vector2 place, out float height, out Vector3 normal)
    {
        (height, normal) = (0, Vector3.UnitY);
        if (!cells.TryGetValue(((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Y / Cell)), out var list)) return false;
        foreach (var (a, b, c) in list)
        {
            var across = Vector3.Cross(b - a, c - a);
            if (across.Y < 1e-6f) continue;
            if (Side(a, b) > 1e-4f || Side(b, c) > 1e-4f || Side(c, a) > 1e-4f) continue;
            height = a.Y - (across.X * (place.X - a.X) + across.Z * (place.Y - a.Z)) / across.Y;
            normal = Vector3.Normalize(across);
            return true;
        }
        return false;

        // Positive to the left of a side that runs clockwise.
        float Side(Vector3 from, Vector3 to) => (to.X - from.X) * (place.Y - from.Z) - (to.Z - from.Z) * (place.X - from.X);
    }

    /// <summary>The lowest ground under a thing of some size; false where that ground is too steep, or where part of it is road or missing.</summary>
    /// <param name="steep">How far the ground may rise below the thing, as a share of its radius.</param>
    public bool Under(Vector2 place, float radius, out float height, out Vector3 normal, float steep = 0.55f)
    {
        if (!At(place, out height, out normal)) return false;
        var highest = height;
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 4);
            if (!At(place + new Vector2(sin, cos) * radius, out var side, out _)) return false;
            (height, highest) = (Math.Min(height, side), Math.Max(highest, side));
        }
        return highest - height < radius * steep + 0.15f;
    }
}
