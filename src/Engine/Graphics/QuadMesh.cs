namespace Orvo.Engine.Graphics;

/// <summary>A mesh of quads that is written anew all the time without making garbage.</summary>
internal sealed class QuadMesh
{
    private int used;

    public QuadMesh(string name) => Mesh = new Mesh { Name = name, FixedTriangles = true, UsedCorners = 0, UsedIndices = 0, Triangles = [[]] };

    public Mesh Mesh { get; }

    /// <summary>Whether each quad knows the ground below it, which smoke needs. Set before the first one is added.</summary>
    public bool HasGround { get; init; }

    public void Begin(int quads)
    {
        used = 0;
        if (Mesh.Positions.Length >= quads * 4) return;
        var size = Math.Max(16, (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)quads));
        Mesh.Positions = new Vector3[size * 4];
        Mesh.Uv = new Vector2[size * 4];
        Mesh.Colors = new Color[size * 4];
        if (HasGround) Mesh.Tangents = new Vector4[size * 4];
        var triangles = new int[size * 6];
        for (var i = 0; i < size; i++)
        {
            var corner = i * 4;
            (triangles[i * 6], triangles[i * 6 + 1], triangles[i * 6 + 2]) = (corner, corner + 1, corner + 2);
            (triangles[i * 6 + 3], triangles[i * 6 + 4], triangles[i * 6 + 5]) = (corner, corner + 2, corner + 3);
        }
        Mesh.Triangles = [triangles];
    }

    /// <summary>Adds a quad, with its colours on the left and on the right.</summary>
    /// <param name="uv">Left, top, right and bottom of what it shows of the picture.</param>
    /// <param name="ground">As <see cref="Particle.Ground"/>.</param>
    public void Add(Vector3 bottomLeft, Vector3 topLeft, Vector3 topRight, Vector3 bottomRight, Vector4 uv, Color left, Color right, Vector4 ground = default)
    {
        var at = used * 4;
        var (positions, texture, colors) = (Mesh.Positions, Mesh.Uv, Mesh.Colors);
        (positions[at], positions[at + 1], positions[at + 2], positions[at + 3]) = (bottomLeft, topLeft, topRight, bottomRight);
        (texture[at], texture[at + 1], texture[at + 2], texture[at + 3]) = (new(uv.X, uv.W), new(uv.X, uv.Y), new(uv.Z, uv.Y), new(uv.Z, uv.W));
        (colors[at], colors[at + 1], colors[at + 2], colors[at + 3]) = (left, left, right, right);
        if (HasGround) Mesh.Tangents.AsSpan(at, 4).Fill(ground);
        used++;
    }

    public void End()
    {
        Mesh.Use(used * 4, used * 6);
        Mesh.Touch();
    }
}
