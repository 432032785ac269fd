namespace Orvo.Content.Cars.Shaping;

/// <summary>One part of a car while it is being built: surfaces by finish.</summary>
public sealed class Solid
{
    private readonly Dictionary<Finish, Surface> surfaces = [];

    public IEnumerable<(Finish Finish, Mesh Mesh)> Meshes =>
        surfaces.Where(pair => pair.Value.Corners.Count > 0).OrderBy(pair => pair.Key).Select(pair => (pair.Key, pair.Value.ToMesh()));

    public int Triangles => surfaces.Values.Sum(surface => surface.Corners.Count / 3);

    public Mesh? this[Finish finish] => surfaces.TryGetValue(finish, out var surface) && surface.Corners.Count > 0 ? surface.ToMesh() : null;

    public void Add(Patch patch, Finish finish, Swatch swatch = Swatch.Black)
    {
        if (patch.IsEmpty) return;
        if (!surfaces.TryGetValue(finish, out var surface)) surfaces[finish] = surface = new Surface();
        surface.Add(patch, finish == Finish.Details || finish == Finish.Lens ? _ => Swatches.Place(swatch) : null);
    }

    public void Add(Patch patch, Swatch swatch) => Add(patch, Finish.Details, swatch);

    public void Add(Solid other)
    {
        foreach (var (finish, from) in other.surfaces)
        {
            if (!surfaces.TryGetValue(finish, out var surface)) surfaces[finish] = surface = new Surface();
            surface.Add(from);
        }
    }

    private sealed class Surface
    {
        private readonly List<Vector3> places = [];
        private readonly List<Vector3> normals = [];
        private readonly List<Vector2> uv = [];

        public List<int> Corners { get; } = [];

        public void Add(Patch patch, Func<Vector3, Vector2>? at)
        {
            // A corner on the edge of two fields of the paint layout exists once in each.
            var known = new Dictionary<(int Point, int Field), int>();
            foreach (var (a, b, c) in patch.Triangles)
            {
                var field = at is null ? PaintLayout.Field(patch.Normals[a] + patch.Normals[b] + patch.Normals[c], (patch.Places[a] + patch.Places[b] + patch.Places[c]) / 3) : 0;
                Corners.Add(Corner(a, field));
                Corners.Add(Corner(b, field));
                Corners.Add(Corner(c, field));
            }

            int Corner(int point, int field)
            {
                if (known.TryGetValue((point, field), out var index)) return index;
                places.Add(patch.Places[point]);
                normals.Add(patch.Normals[point]);
                uv.Add(at?.Invoke(patch.Places[point]) ?? PaintLayout.Place(field, patch.Places[point]));
                return known[(point, field)] = places.Count - 1;
            }
        }

        public void Add(Surface other)
        {
            var start = places.Count;
            places.AddRange(other.places);
            normals.AddRange(other.normals);
            uv.AddRange(other.uv);
            Corners.AddRange(other.Corners.Select(corner => corner + start));
        }

        public Mesh ToMesh() => new() { Positions = [.. places], Normals = [.. normals], Uv = [.. uv], Triangles = [[.. Corners]] };
    }
}

/// <summary>
/// The one layout of all painted bodies: three bands as long as a car, seen from the right, from the left and from above.
/// Whatever is drawn for one car so fits all others, and a stripe on the hood goes on over roof and tail.
/// </summary>
public static class PaintLayout
{
    /// <summary>Metres that a picture covers along, up a side and across.</summary>
    public const float Length = 5.6f, Height = 1.8667f, Width = 1.8667f;

    public static int Field(Vector3 normal, Vector3 place) =>
        normal.Y > 0.82f * normal.Length() ? 2 : place.X >= 0 ? 0 : 1;

    public static Vector2 Place(int field, Vector3 at)
    {
        var along = 0.5f + at.Z / Length;
        return field switch
        {
            // Both sides run from tail to nose as one reads them, so that words stand right on each.
            0 => new(along, (1 - Math.Clamp(at.Y / Height, 0.01f, 0.99f)) / 3),
            1 => new(1 - along, (2 - Math.Clamp(at.Y / Height, 0.01f, 0.99f)) / 3),
            _ => new(along, (2.5f + Math.Clamp(at.X / Width, -0.49f, 0.49f)) / 3),
        };
    }
}

/// <summary>The cells of the picture for details.</summary>
public static class Swatches
{
    public const int Columns = 8;

    public static Vector2 Place(Swatch swatch) =>
        new(((int)swatch % Columns + 0.5f) / Columns, ((int)swatch / Columns + 0.5f) / Columns);
}
