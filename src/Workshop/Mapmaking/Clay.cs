namespace Orvo.Workshop.Mapmaking;

/// <summary>Shapes a thing out of simple coloured solids. Things stand on the ground at the origin, their front towards z.</summary>
internal sealed class Clay
{
    /// <summary>Solids that are thinner than this in two directions are left out from afar. Balls and lumps stay, whatever their size.</summary>
    private const float Thin = 0.45f;
    /// <summary>What was shaped until now, by material.</summary>
    private readonly Dictionary<string, MeshPage> pages = [];
    /// <summary>The same without thin solids.</summary>
    private readonly Dictionary<string, MeshPage> bold = [];
    private string material = "Plain";
    private Matrix4x4 place = Matrix4x4.Identity;

    /// <summary>Which share of their sides round things keep; below 1 for what is only seen from afar.</summary>
    public float Fineness { get; init; } = 1;

    /// <summary>The meshes by material.</summary>
    public (string Material, Mesh Mesh)[] Parts => ToParts(pages);

    /// <summary>The same without thin solids, for the distance; lamps, signs, neon and posters stay.</summary>
    public (string Material, Mesh Mesh)[] BoldParts => ToParts(bold);

    /// <summary>Sets the material of the solids that come next.</summary>
    public Clay Of(string name)
    {
        material = name;
        return this;
    }

    /// <summary>Moves and turns the solids that come next, all as one.</summary>
    public Clay At(Vector3 position, float turn = 0, float pitch = 0, float roll = 0)
    {
        place = Maths.Pose(position, Maths.FromAngles(pitch, turn, roll), Vector3.One);
        return this;
    }

    public Clay Box(string color, Vector3 center, Vector3 size, float turn = 0, float pitch = 0, float roll = 0) =>
        Add(Shapes.Box(size), Maths.Pose(center, Maths.FromAngles(pitch, turn, roll), Vector3.One), color);

    /// <summary>An upright post or barrel that stands on a point.</summary>
    /// <param name="top">The radius at the upper end; without it the same as below.</param>
    public Clay Post(string color, Vector3 foot, float radius, float height, int sides = 6, float top = -1) =>
        Add(Shapes.Cylinder(radius, top < 0 ? radius : top, height, Sides(sides)), Matrix4x4.CreateTranslation(foot + Vector3.UnitY * (height / 2)), color);

    /// <summary>A round bar between two points.</summary>
    /// <param name="end">The radius at the second point; without it the same as at the first.</param>
    public Clay Bar(string color, Vector3 from, Vector3 to, float radius, int sides = 5, float end = -1)
    {
        var axis = to - from;
        var turn = Maths.LookRotation(axis) * Maths.FromAngles(90, 0, 0);
        return Add(Shapes.Cylinder(radius, end < 0 ? radius : end, axis.Length(), Sides(sides)), Maths.Pose((from + to) / 2, turn, Vector3.One), color);
    }

    /// <summary>A bar with three sides and open ends, for what comes by the thousand.</summary>
    public Clay Twig(string color, Vector3 from, Vector3 to, float radius, float end)
    {
        var axis = Vector3.Normalize(to - from);
        var side = Vector3.Normalize(Vector3.Cross(axis, MathF.Abs(axis.Y) > 0.95f ? Vector3.UnitX : Vector3.UnitY));
        var up = Vector3.Cross(side, axis);
        var mesh = new Mesh { Positions = new Vector3[6], Normals = new Vector3[6], Uv = new Vector2[6], Triangles = [[0, 3, 4, 0, 4, 1, 1, 4, 5, 1, 5, 2, 2, 5, 3, 2, 3, 0]] };
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / 3 + MathF.PI / 2);
            mesh.Normals[i] = mesh.Normals[i + 3] = side * cos + up * sin;
            (mesh.Positions[i], mesh.Positions[i + 3]) = (from + mesh.Normals[i] * radius, to + mesh.Normals[i] * end);
        }
        return Add(mesh, Matrix4x4.Identity, color);
    }

    /// <summary>A blade of grass: one triangle from each side, lit like the ground.</summary>
    public Clay Blade(string color, Vector3 foot, Vector3 tip, float width)
    {
        var side = Vector3.Cross(tip - foot, Vector3.UnitY);
        // For an upright blade the cross product is zero: any direction will do.
        var across = (side.LengthSquared() > 1e-8f ? Vector3.Normalize(side) : Vector3.UnitX) * (width / 2);
        var mesh = new Mesh
        {
            Positions = [foot - across, tip, foot + across],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Uv = new Vector2[3],
            Triangles = [[0, 1, 2, 2, 1, 0]]
        };
        return Add(mesh, Matrix4x4.Identity, color);
    }

    /// <summary>Five petals that look up.</summary>
    public Clay Flower(string color, Vector3 middle, float radius)
    {
        for (var i = 0; i < 5; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 5 + middle.X * 9);
            Blade(color, middle + new Vector3(sin, 0.25f, cos) * radius, middle - Vector3.UnitY * (radius * 0.2f), radius * 1.25f);
        }
        return this;
    }

    /// <summary>A ball or an egg. Unlike that of a box, its size counts from the middle to the edge.</summary>
    public Clay Ball(string color, Vector3 center, Vector3 size, int sides = 8) =>
        Add(Shapes.Sphere(1, Sides(sides)), Maths.Pose(center, Quaternion.Identity, size), color);

    /// <summary>A lump with flat faces, different for every seed. Like a ball's, its size counts from the middle to the edge.</summary>
    public Clay Lump(string color, Vector3 center, Vector3 size, int seed, int sides = 7, float rough = 0.35f)
    {
        var ball = Shapes.Sphere(1, sides);
        for (var i = 0; i < ball.Positions.Length; i++)
        {
            var p = ball.Positions[i];
            var grown = 1 + rough * (
                PlaneNoise.At(new Vector2(p.X * 1.7f + p.Y, p.Z * 1.7f - p.Y * 0.6f), seed) + 0.5f * PlaneNoise.At(new Vector2(p.X * 3.1f - p.Z, p.Y * 3.3f), seed + 5));
            ball.Positions[i] = p * grown;
        }
        return Add(Faceted(ball), Maths.Pose(center, Quaternion.Identity, size), color);
    }

    /// <param name="stays">Seen from afar, too, however thin it is.</param>
    public Clay Add(Mesh mesh, Matrix4x4 at, string color, bool stays = false)
    {
        Put(pages);
        if (stays || material is "Lamps" or "Posters" or "Signs" or "Neon" || IsBold(mesh)) Put(bold);
        return this;

        void Put(Dictionary<string, MeshPage> book)
        {
            if (!book.TryGetValue(material, out var page)) book[material] = page = new MeshPage();
            page.Add(mesh, at * place, Color.Hex(color));
        }
    }

    private int Sides(int sides) => Math.Max(Math.Min(sides, 6), (int)(sides * Fineness));

    /// <summary>
    /// Whether the solid is more than thin in at least two directions. It is measured before it is put in its place, balls and lumps before they get their size.
    /// </summary>
    private static bool IsBold(Mesh mesh)
    {
        var (low, high) = (mesh.Positions.Aggregate(Vector3.Min), mesh.Positions.Aggregate(Vector3.Max));
        var size = high - low;
        return (size.X > Thin ? 1 : 0) + (size.Y > Thin ? 1 : 0) + (size.Z > Thin ? 1 : 0) > 1;
    }

    private static (string, Mesh)[] ToParts(Dictionary<string, MeshPage> book) =>
        [.. book.Where(page => !page.Value.IsEmpty).Select(page => (page.Key, page.Value.ToMesh()))];

    /// <summary>The same shape with a normal of its own for every triangle. A picture on it covers 40 metres.</summary>
    public static Mesh Faceted(Mesh mesh)
    {
        var list = mesh.Triangles[0];
        var made = new Mesh
        {
            Positions = new Vector3[list.Length],
            Normals = new Vector3[list.Length],
            Uv = new Vector2[list.Length],
            Triangles = [[.. Enumerable.Range(0, list.Length)]]
        };
        for (var i = 0; i + 2 < list.Length; i += 3)
        {
            var (a, b, c) = (mesh.Positions[list[i]], mesh.Positions[list[i + 1]], mesh.Positions[list[i + 2]]);
            var normal = Vector3.Cross(b - a, c - a);
            normal = normal.LengthSquared() > 1e-12f ? Vector3.Normalize(normal) : Vector3.UnitY;
            for (var corner = 0; corner < 3; corner++)
            {
                var point = mesh.Positions[list[i + corner]];
                (made.Positions[i + corner], made.Normals[i + corner]) = (point, normal);
                var along = MathF.Abs(normal.X) > MathF.Abs(normal.Z) ? point.Z : point.X;
                made.Uv[i + corner] = new Vector2(along, -point.Y) / 40;
            }
        }
        return made;
    }
}
