namespace Orvo.Engine.Graphics;

/// <summary>Simple bodies made of triangles.</summary>
public static partial class Shapes
{
    /// <summary>A box around the origin, with hard edges and a whole picture on each side.</summary>
    public static Mesh Box(Vector3 size)
    {
        Vector3[] sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];
        var positions = new Vector3[24];
        var normals = new Vector3[24];
        var uv = new Vector2[24];
        var triangles = new int[36];
        for (var side = 0; side < 6; side++)
        {
            var normal = sides[side];
            var up = MathF.Abs(normal.Y) > 0 ? Vector3.UnitZ : Vector3.UnitY;
            var right = Vector3.Cross(normal, up);
            for (var corner = 0; corner < 4; corner++)
            {
                // As one looks at the side: bottom left, top left, top right, bottom right.
                var x = corner is 2 or 3 ? 1 : -1;
                var y = corner is 1 or 2 ? 1 : -1;
                positions[side * 4 + corner] = (normal + right * x + up * y) * size / 2;
                normals[side * 4 + corner] = normal;
                uv[side * 4 + corner] = new Vector2((x + 1) / 2f, (1 - y) / 2f);
            }
            int[] order = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < 6; i++) triangles[side * 6 + i] = side * 4 + order[i];
        }
        return new Mesh { Name = "Box", Positions = positions, Normals = normals, Uv = uv, Triangles = [triangles] };
    }

    /// <summary>A flat piece of ground around the origin; its picture repeats every so many metres, or covers it once at 0.</summary>
    public static Mesh Plane(float width, float length, float metresPerPicture = 0)
    {
        var (x, z) = (width / 2, length / 2);
        var repeat = metresPerPicture > 0 ? new Vector2(width, length) / metresPerPicture : Vector2.One;
        return new Mesh
        {
            Name = "Plane",
            Positions = [new(-x, 0, -z), new(-x, 0, z), new(x, 0, z), new(x, 0, -z)],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Tangents = [new(1, 0, 0, 1), new(1, 0, 0, 1), new(1, 0, 0, 1), new(1, 0, 0, 1)],
            Uv = [new(0, repeat.Y), new(0, 0), new(repeat.X, 0), repeat],
            Triangles = [[0, 1, 2, 0, 2, 3]],
        };
    }

    /// <summary>An upright picture around the origin, seen from -z.</summary>
    public static Mesh Quad(float width = 1, float height = 1)
    {
        var (x, y) = (width / 2, height / 2);
        return new Mesh
        {
            Name = "Quad",
            Positions = [new(-x, -y, 0), new(-x, y, 0), new(x, y, 0), new(x, -y, 0)],
            Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
            Uv = [new(0, 1), new(0, 0), new(1, 0), new(1, 1)],
            Triangles = [[0, 1, 2, 0, 2, 3]],
        };
    }
}
