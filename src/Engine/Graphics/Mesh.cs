namespace Orvo.Engine.Graphics;

/// <summary>
/// Corners and triangles as plain data; uploaded when first drawn. A front face runs clockwise as one looks at it.
/// Lists other than <see cref="Positions"/> are empty or as long as it. Call <see cref="Changed()"/> after writing into a list or setting another one.
/// </summary>
public sealed partial class Mesh
{
    private Bounds? bounds;

    public string Name { get; set; } = "";
    public Vector3[] Positions { get; set; } = [];
    public Vector3[] Normals { get; set; } = [];
    public Vector4[] Tangents { get; set; } = [];
    public Vector2[] Uv { get; set; } = [];
    public Vector2[] Uv2 { get; set; } = [];
    public Color[] Colors { get; set; } = [];

    /// <summary>The bones that carry each corner, for a <see cref="SkinnedRenderer"/>.</summary>
    public BoneWeights[] Bones { get; set; } = [];

    /// <summary>From the mesh's space into each bone's, in the pose in which the mesh was made.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    /// <summary>Triangles by material: the i-th list is drawn with the renderer's i-th material.</summary>
    public int[][] Triangles { get; set; } = [];

    /// <summary>Grows whenever the mesh learns of a change; it is uploaded again when next drawn.</summary>
    public int Version { get; private set; }

    /// <summary>The box around all corners, measured when first asked unless it was set.</summary>
    public Bounds Bounds
    {
        get => bounds ??= Bounds.Around(Positions);
        set => bounds = value;
    }

    public int TriangleCount
    {
        get
        {
            var count = 0;
            foreach (var list in Triangles) count += list.Length;
            return count / 3;
        }
    }

    public void Changed()
    {
        Touch();
        bounds = null;
    }

    /// <summary>Tells that only these corners changed. The box around all is still right, or was set.</summary>
    public void Changed(int first, int count)
    {
        // When the whole mesh waits to be uploaded anyway, these corners go along.
        if (uploaded == Version) fresh = (first, first + count);
        else if (fresh.End > 0) fresh = (Math.Min(fresh.First, first), Math.Max(fresh.End, first + count));
        var isPatched = patched == Version;
        Version++;
        if (isPatched) MeasurePatches(first, count);
    }

    /// <summary>Puts meshes together into one with a single list of triangles, each moved by its matrix.</summary>
    public static Mesh Merge(params IReadOnlyList<(Mesh Mesh, Matrix4x4 Place)> parts)
    {
        var corners = parts.Sum(part => part.Mesh.Positions.Length);
        var made = new Mesh
        {
            Positions = new Vector3[corners],
            Normals = Any(mesh => mesh.Normals.Length) ? new Vector3[corners] : [],
            Tangents = Any(mesh => mesh.Tangents.Length) ? new Vector4[corners] : [],
            Uv = Any(mesh => mesh.Uv.Length) ? new Vector2[corners] : [],
            Uv2 = Any(mesh => mesh.Uv2.Length) ? new Vector2[corners] : [],
            Colors = Any(mesh => mesh.Colors.Length) ? new Color[corners] : [],
            Triangles = [new int[parts.Sum(part => part.Mesh.TriangleCount * 3)]],
        };
        Array.Fill(made.Colors, Color.White);
        var (corner, index) = (0, 0);
        foreach (var (mesh, place) in parts)
        {
            Matrix4x4.Invert(place, out var inverse);
            var forNormals = Matrix4x4.Transpose(inverse);
            for (var i = 0; i < mesh.Positions.Length; i++) made.Positions[corner + i] = Vector3.Transform(mesh.Positions[i], place);
            for (var i = 0; i < mesh.Normals.Length; i++) made.Normals[corner + i] = Unit(Vector3.TransformNormal(mesh.Normals[i], forNormals));
            for (var i = 0; i < mesh.Tangents.Length; i++)
            {
                var tangent = mesh.Tangents[i];
                made.Tangents[corner + i] = new Vector4(Unit(Vector3.TransformNormal(new Vector3(tangent.X, tangent.Y, tangent.Z), place)), tangent.W);
            }
            Put(mesh.Uv, made.Uv);
            Put(mesh.Uv2, made.Uv2);
            Put(mesh.Colors, made.Colors);
            // A mirroring matrix turns triangles inside out.
            var mirrored = place.GetDeterminant() < 0;
            foreach (var list in mesh.Triangles)
                for (var i = 0; i < list.Length; i += 3)
                {
                    made.Triangles[0][index++] = corner + list[i];
                    made.Triangles[0][index++] = corner + list[mirrored ? i + 2 : i + 1];
                    made.Triangles[0][index++] = corner + list[mirrored ? i + 1 : i + 2];
                }
            corner += mesh.Positions.Length;
        }
        return made;

        bool Any(Func<Mesh, int> length) => parts.Any(part => length(part.Mesh) > 0);
        static Vector3 Unit(Vector3 v) => v.LengthSquared() > 1e-20f ? Vector3.Normalize(v) : v;

        void Put<T>(T[] from, T[] to)
        {
            if (from.Length > 0) from.CopyTo(to, corner);
        }
    }

    /// <summary>Computes normals from the triangles; corners shared by triangles are smooth.</summary>
    public void ComputeNormals()
    {
        var sums = new Vector3[Positions.Length];
        foreach (var list in Triangles)
            for (var i = 0; i + 2 < list.Length; i += 3)
            {
                var (a, b, c) = (list[i], list[i + 1], list[i + 2]);
                var normal = Vector3.Cross(Positions[b] - Positions[a], Positions[c] - Positions[a]);
                sums[a] += normal;
                sums[b] += normal;
                sums[c] += normal;
            }
        for (var i = 0; i < sums.Length; i++) sums[i] = sums[i].LengthSquared() > 1e-20f ? Vector3.Normalize(sums[i]) : Vector3.UnitY;
        Normals = sums;
        Version++;
    }

    /// <summary>Computes the directions in which the texture runs, for bumps. Needs normals and <see cref="Uv"/>.</summary>
    public void ComputeTangents()
    {
        var along = new Vector3[Positions.Length];
        var across = new Vector3[Positions.Length];
        foreach (var list in Triangles)
            for (var i = 0; i + 2 < list.Length; i += 3)
            {
                var (a, b, c) = (list[i], list[i + 1], list[i + 2]);
                var (e1, e2) = (Positions[b] - Positions[a], Positions[c] - Positions[a]);
                var (d1, d2) = (Uv[b] - Uv[a], Uv[c] - Uv[a]);
                var area = d1.X * d2.Y - d2.X * d1.Y;
                if (MathF.Abs(area) < 1e-12f) continue;
                var u = (e1 * d2.Y - e2 * d1.Y) / area;
                var v = (e2 * d1.X - e1 * d2.X) / area;
                foreach (var corner in (ReadOnlySpan<int>)[a, b, c])
                {
                    along[corner] += u;
                    across[corner] += v;
                }
            }
        var tangents = new Vector4[Positions.Length];
        for (var i = 0; i < tangents.Length; i++)
        {
            var t = along[i] - Normals[i] * Vector3.Dot(Normals[i], along[i]);
            t = t.LengthSquared() > 1e-20f ? Vector3.Normalize(t) : Vector3.UnitX;
            tangents[i] = new Vector4(t, Vector3.Dot(Vector3.Cross(Normals[i], t), across[i]) < 0 ? -1 : 1);
        }
        Tangents = tangents;
        Version++;
    }
}

/// <summary>Up to four bones that carry a corner; the weights add up to one.</summary>
public readonly record struct BoneWeights(Vector4 Bones, Vector4 Weights)
{
    /// <summary>One bone carries it all.</summary>
    public BoneWeights(int bone) : this(new Vector4(bone, 0, 0, 0), Vector4.UnitX) { }
}
