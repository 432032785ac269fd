namespace Orvo.Engine.Graphics;

/// <summary>A picture in memory: RGBA bytes, top row first. Uploaded when first drawn.</summary>
public partial class Texture(int width, int height, byte[]? pixels = null)
{
    public string Name { get; set; } = "";
    public int Width { get; } = width;
    public int Height { get; } = height;

    /// <summary>Four bytes a pixel, or null for a picture that only the graphics card knows.</summary>
    public byte[]? Pixels { get; } = pixels;

    /// <summary>False for data such as normals and masks, whose numbers are taken as they are.</summary>
    public bool IsColor { get; init; } = true;
    public bool Repeats { get; init; } = true;
    public bool HasMips { get; init; } = true;

    public int Version { get; private set; }

    public void Changed() => Version++;
}
