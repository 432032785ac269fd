namespace Orvo.Engine.Graphics;

public enum Shadows { Off, On, Only }

/// <summary>Draws a mesh at its object's place.</summary>
public partial class MeshRenderer : Component
{
    public Mesh? Mesh { get; set; }

    /// <summary>One material for each list of triangles; the last one serves the rest.</summary>
    public Material[] Materials { get; set; } = [];

    public Material? Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set => Materials = value is null ? [] : [value];
    }

    public Shadows Shadows { get; set; } = Shadows.On;
    public bool ReceivesShadows { get; set; } = true;
}
