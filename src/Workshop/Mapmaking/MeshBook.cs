using Orvo.Workshop.Mapmaking.Props;

namespace Orvo.Workshop.Mapmaking;

/// <summary>A mesh that is being written; equal corners are shared.</summary>
internal sealed class MeshPage
{
    private readonly Dictionary<(Vector3, Vector3, Vector2, Color), int> known = [];
    private readonly List<int> triangles = [];

    public bool IsEmpty => triangles.Count == 0;

    public int Corner(Vector3 place, Vector3 normal, Vector2 uv, Color color)
    {
        var key = (place, normal, uv, color);
        if (!known.TryGetValue(key, out var index)) known[key] = index = known.Count;
        return index;
    }

    /// <summary>A corner for lamps and glow, which need neither a normal nor a place in a picture.</summary>
    public int Corner(Vector3 place, Color color) => Corner(place, Vector3.UnitY, Vector2.Zero, color);

    /// <summary>Adds a triangle, its corners clockwise as seen from the front.</summary>
    public void Triangle(int a, int b, int c)
    {
        if (a != b && b != c && c != a) triangles.AddRange([a, b, c]);
    }

    public void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    public void Add(Mesh mesh, Matrix4x4 place, Color tint)
    {
        Matrix4x4.Invert(place, out var inverse);
        var forNormals = Matrix4x4.Transpose(inverse);
        var corners = new int[mesh.Positions.Length];
        Array.Fill(corners, -1);
        foreach (var indices in mesh.Triangles)
            for (var i = 0; i < indices.Length; i += 3) Triangle(Put(indices[i]), Put(indices[i + 1]), Put(indices[i + 2]));

        int Put(int i)
        {
            if (corners[i] >= 0) return corners[i];
            var color = mesh.Colors.Length > 0 ? mesh.Colors[i] * tint : tint;
            return corners[i] = Corner(Vector3.Transform(mesh.Positions[i], place), Vector3.Normalize(Vector3.TransformNormal(mesh.Normals[i], forNormals)),
                mesh.Uv.Length > 0 ? mesh.Uv[i] : Vector2.Zero, color);
        }
    }

    public Mesh ToMesh()
    {
        var mesh = new Mesh
        {
            Positions = new Vector3[known.Count],
            Normals = new Vector3[known.Count],
            Uv = new Vector2[known.Count],
            Colors = new Color[known.Count],
            Triangles = [[.. triangles]]
        };
        foreach (var ((place, normal, uv, color), i) in known) (mesh.Positions[i], mesh.Normals[i], mesh.Uv[i], mesh.Colors[i]) = (place, normal, uv, color);
        return mesh;
    }
}

/// <summary>Collects everything that is drawn or solid on a map: drawn things by material and square, solid ones by surface.</summary>
/// <param name="reach">Half the side of the square in which one can drive.</param>
internal sealed class MeshBook(float reach)
{
    /// <summary>By kind of sight, material, and the square's x and z.</summary>
    private readonly Dictionary<(Sight, string, int, int), (MeshPage Near, MeshPage Far)> pages = [];
    /// <summary>By surface.</summary>
    private readonly Dictionary<string, (Dictionary<Vector3, int> Corners, List<int> Triangles)> solids = [];

    /// <summary>Whether all things that are set up have snow on them.</summary>
    public bool IsSnowy { get; init; }

    /// <summary>Places that are kept free of snow, each with the number of metres around it.</summary>
    public List<(Vector3 Place, float Reach)> FreeOfSnow { get; } = [];

    public List<MapBox> Boxes { get; } = [];

    /// <summary>Boxes that throw long shadows but don't stop cars, so they need no surface.</summary>
    public List<MapBox> Shades { get; } = [];
    public List<MapLamp> Lamps { get; } = [];
    public List<PropStand> Props { get; } = [];

    /// <summary>The square in which something is drawn; squares are large where nobody can drive.</summary>
    public static (int X, int Z) SquareOf(Sight sight, Vector3 place, float reach)
    {
        var size = Math.Max(MathF.Abs(place.X), MathF.Abs(place.Z)) > reach + 120 ? sight == Sight.Land ? 1800 : 600
            : sight switch { Sight.Land => 200, Sight.Dressing => 80, Sight.Small or Sight.Mirror or Sight.Lush => 60, _ => 120 };
        // The size is part of the number, so that squares of different sizes are never taken for the same one.
        return ((int)MathF.Floor(place.X / size) + size * 1000, (int)MathF.Floor(place.Z / size));
    }

    /// <summary>The two meshes into which to draw something at a place: one for near by, and a simpler one for the distance.</summary>
    public (MeshPage Near, MeshPage Far) At(Sight sight, string material, Vector3 place)
    {
        var (x, z) = SquareOf(sight, place, reach);
        var key = (sight, material, x, z);
        if (!pages.TryGetValue(key, out var page)) pages[key] = page = (new MeshPage(), new MeshPage());
        return page;
    }

    /// <summary>
    /// Sets up a thing: its looks are copied when the map is put into a scene, its light is kept here, and so is its box if it stands fast. A thing that
    /// flies off when a car hits it gets its box in the scene.
    /// </summary>
    public void Stand(string kind, int variant, Vector3 place, float turn, float size = 1)
    {
        var prop = PropShop.Find(kind)[variant];
        Props.Add(new PropStand(kind, variant, place, turn, size, IsSnowy));
        if (prop.Solid is { } box && prop.Weight == 0) Block(prop.Surface, place, box * size, turn);
        if (prop.Lamp is { } lamp) Lamps.Add(new MapLamp(place + Vector3.Transform(lamp * size, Maths.FromAngles(0, turn, 0)), prop.LampRange));
    }

    /// <summary>
    /// Stops cars where something stands. The ground beside it may lie lower than its foot, so the box reaches down: no car must get its nose under
    /// a wall.
    /// </summary>
    public void Block(string surface, Vector3 foot, Vector3 size, float turn, float depth = 1.5f)
    {
        Boxes.Add(new MapBox(surface, foot + Vector3.UnitY * ((size.Y - depth) / 2), size with { Y = size.Y + depth }, turn));
    }

    public void Solid(string surface, Vector3 a, Vector3 b, Vector3 c)
    {
        if (!solids.TryGetValue(surface, out var solid)) solids[surface] = solid = ([], []);
        solid.Triangles.AddRange([Index(a), Index(b), Index(c)]);

        int Index(Vector3 corner)
        {
            if (!solid.Corners.TryGetValue(corner, out var index)) solid.Corners[corner] = index = solid.Corners.Count;
            return index;
        }
    }

    public void SolidQuad(string surface, Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        Solid(surface, a, b, c);
        Solid(surface, a, c, d);
    }

    public List<MapPiece> ToPieces() =>
        [.. pages.Where(page => !page.Value.Near.IsEmpty || !page.Value.Far.IsEmpty).OrderBy(page => page.Key).Select(page =>
            new MapPiece(page.Key.Item1, page.Key.Item2, page.Value.Near.ToMesh(), page.Value.Far.IsEmpty ? null : page.Value.Far.ToMesh()))];

    public List<MapSolid> ToSolids() => [.. solids.Select(solid =>
    {
        var corners = new Vector3[solid.Value.Corners.Count];
        foreach (var (corner, i) in solid.Value.Corners) corners[i] = corner;
        return new MapSolid(solid.Key, corners, [.. solid.Value.Triangles]);
    })];
}
