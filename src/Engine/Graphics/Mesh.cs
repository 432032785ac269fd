namespace Orvo.Engine.Graphics;

/// <summary>
/// Corners and triangles as plain data; uploaded when first drawn. A front face runs clockwise as one looks at it.
/// Lists other than <see cref="Positions"/> are empty or as long as it. Call <see cref="Changed"/> after writing into them.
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

    /// <summary>Triangles by material: the i-th list is drawn with the renderer's i-th material.</summary>
    public int[][] Triangles { get; set; } = [];

    /// <summary>Grows with every change; the renderer uploads again when it differs.</summary>
    public int Version { get; private set; }

    /// <summary>The box around all corners, measured when first asked unless it was set.</summary>
    public Bounds Bounds
    {
        get => bounds ??= Bounds.Around(Positions);
        set => bounds = value;
    }

    public void Changed()
    {
        Version++;
        bounds = null;
    }
}
