namespace Orvo.Workshop.Carmaking.Shaping;

/// <summary>One part of a car while it is being built: surfaces by finish.</summary>
/// <param name="raised">How much higher than usual the pictures lie on its painted sides.</param>
public sealed class Solid(float raised = 0)
{
    private readonly Layout body = raised > 0 ? Layout.Raised(raised) : Layout.Body;
    private readonly Dictionary<Finish, Surface> surfaces = [];

    public IEnumerable<(Finish Finish, Mesh Mesh)> Meshes =>
        surfaces.Where(pair => pair.Value.Corners.Count > 0).OrderBy(pair => pair.Key).Select(pair => (pair.Key, pair.Value.ToMesh()));

    public Mesh? this[Finish finish] => surfaces.TryGetValue(finish, out var surface) && surface.Corners.Count > 0 ? surface.ToMesh() : null;

    /// <param name="swatch">The colour, for a finish that takes it from the swatches.</param>
    public void Add(Patch patch, Finish finish, Swatch swatch = Swatch.Black)
    {
        if (patch.IsEmpty) return;
        if (!surfaces.TryGetValue(finish, out var surface)) surfaces[finish] = surface = new Surface();
        surface.Add(patch, finish is Finish.Details or Finish.Lens or Finish.Lining ? Layout.Of(swatch) : finish == Finish.Paint ? body : Layout.Glass);
    }

    public void Add(Patch patch, Finish finish, Layout layout)
    {
        if (patch.IsEmpty) return;
        if (!surfaces.TryGetValue(finish, out var surface)) surfaces[finish] = surface = new Surface();
        surface.Add(patch, layout);
    }

    /// <summary>
    /// A soft dark line along an edge of a surface. Both sides of the line lie on the edge; the shader spreads it along the normals, into the
    /// surface.
    /// </summary>
    public void Line(Patch patch, IReadOnlyList<(int From, int To)> edges, float width)
    {
        if (edges.Count == 0) return;
        var inward = patch.Inward(edges);
        var line = new Patch();
        var known = new Dictionary<int, int>();
        var angles = new List<float>();
        foreach (var (from, to) in edges)
        {
            var own = patch.Inward(from, to);
            if (own == Vector3.Zero) continue;
            var (a, b) = (Point(from), Point(to));
            line.Quad(a, b, b + 1, a + 1);

            int Point(int point)
            {
                // Where a line turns back on itself, the two directions into the surface cancel out, so each piece keeps its own.
                var isTurn = inward[point].LengthSquared() < 1e-6f;
                if (!isTurn && known.TryGetValue(point, out var index)) return index;
                var across = isTurn ? own : inward[point];
                angles.Add(AngleAround(across, patch.Normals[point]));
                line.Add(patch.Places[point], across);
                return known[point] = line.Add(patch.Places[point], across) - 1;
            }
        }
        if (line.IsEmpty) return;
        if (!surfaces.TryGetValue(Finish.Seam, out var surface)) surfaces[Finish.Seam] = surface = new Surface();
        // The 16, more than any angle, tells the shader which side of the line a corner belongs to.
        surface.Add(line, point => new Vector2(angles[point / 2] + 16 * (point % 2), width));
    }

    // With this angle and the direction across the line, the shader finds out how the surface lies.
    private static float AngleAround(Vector3 across, Vector3 normal)
    {
        across = Vector3.Normalize(across);
        var flat = Vector3.Normalize(Vector3.Cross(across, MathF.Abs(across.Y) < 0.7f ? Vector3.UnitY : Vector3.UnitX));
        return MathF.Atan2(Vector3.Dot(normal, Vector3.Cross(across, flat)), Vector3.Dot(normal, flat));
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

        public void Add(Patch patch, Layout layout)
        {
            // A corner on the edge of two fields of the paint layout exists once in each.
            var known = new Dictionary<(int Point, int Field), int>();
            foreach (var (a, b, c) in patch.Triangles)
            {
                var field = layout.Field(patch.Normals[a] + patch.Normals[b] + patch.Normals[c], (patch.Places[a] + patch.Places[b] + patch.Places[c]) / 3);
                Corners.Add(Corner(a, field));
                Corners.Add(Corner(b, field));
                Corners.Add(Corner(c, field));
            }

            int Corner(int point, int field)
            {
                if (known.TryGetValue((point, field), out var index)) return index;
                places.Add(patch.Places[point]);
                normals.Add(patch.Normals[point]);
                uv.Add(layout.Place(field, patch.Places[point]));
                return known[(point, field)] = places.Count - 1;
            }
        }

        public void Add(Patch patch, Func<int, Vector2> place)
        {
            var start = places.Count;
            places.AddRange(patch.Places);
            normals.AddRange(patch.Normals);
            uv.AddRange(Enumerable.Range(0, patch.Places.Count).Select(place));
            foreach (var (a, b, c) in patch.Triangles) Corners.AddRange([start + a, start + b, start + c]);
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

/// <summary>How surfaces lie in their picture: in fields, each seen from one direction.</summary>
/// <param name="Field">The number of the field in which a triangle lies, by its normal (of any length) and its middle.</param>
/// <param name="Place">Where in the picture a point lies that belongs to a field.</param>
public sealed record Layout(Func<Vector3, Vector3, int> Field, Func<int, Vector3, Vector2> Place)
{
    /// <summary>Metres that the picture of a body covers along, up a side and across.</summary>
    public const float Length = 5.6f, Height = Length / 3;

    /// <summary>How many swatches stand side by side in their picture, which has as many rows.</summary>
    public const int SwatchesInRow = 8;

    private static readonly Layout[] Cells = [.. Enum.GetValues<Swatch>().Select(swatch => new Layout((_, _) => 0, (_, _) => Cell(swatch)))];

    /// <summary>
    /// The one layout of all painted bodies: three bands as long as a car, seen from the right, from the left and from above. So whatever is drawn
    /// for one car fits all others, and a stripe on the hood goes on over roof and tail.
    /// </summary>
    public static readonly Layout Body = Raised(0);

    public static readonly Layout Glass = new((_, _) => 0, (_, at) => new(at.Z, at.Y));

    public static Layout Of(Swatch swatch) => Cells[(int)swatch];

    /// <summary>The same as <see cref="Body"/>, but everything that is drawn on the sides lies this much higher.</summary>
    public static Layout Raised(float by) => new(
        (normal, place) => normal.Y > 0.82f * normal.Length() ? 2 : place.X >= 0 ? 0 : 1,
        (field, at) => field switch
        {
            // Both sides run from left to right for somebody who looks at them, so that words can be read on each.
            0 => new(0.5f + at.Z / Length, (1 - Inside((at.Y - by) / Height)) / 3),
            1 => new(0.5f - at.Z / Length, (2 - Inside((at.Y - by) / Height)) / 3),
            _ => new(0.5f + at.Z / Length, (2 + Inside(0.5f + at.X / Height)) / 3),
        });

    /// <summary>A wheel's picture: its face as one looks at it, from either side.</summary>
    public static Layout Wheel(float radius) => new(
        (normal, _) => normal.X > 0 ? 1 : 0,
        (field, at) => new(0.5f + (field == 1 ? at.Z : -at.Z) / (2 * radius), 0.5f - at.Y / (2 * radius)));

    /// <summary>The middle of a swatch's cell.</summary>
    public static Vector2 Cell(Swatch swatch) =>
        new(((int)swatch % SwatchesInRow + 0.5f) / SwatchesInRow, ((int)swatch / SwatchesInRow + 0.5f) / SwatchesInRow);

    private static float Inside(float part) => Math.Clamp(part, 0.01f, 0.99f);
}
