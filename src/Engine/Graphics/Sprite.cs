namespace Orvo.Engine.Graphics;

/// <summary>A part of a picture, in pixels from its top left; the border stays unstretched when the sprite grows.</summary>
public sealed record Sprite(Texture Texture, int X, int Y, int Width, int Height)
{
    public Sprite(Texture texture) : this(texture, 0, 0, texture.Width, texture.Height) { }

    public string Name { get; init; } = "";

    /// <summary>Left, top, right and bottom border in pixels.</summary>
    public Vector4 Border { get; init; }
}

/// <summary>Sprites by name.</summary>
public sealed class SpriteAtlas(IReadOnlyDictionary<string, Sprite> sprites)
{
    public IReadOnlyDictionary<string, Sprite> Sprites => sprites;

    /// <summary>The sprite, or null when the atlas has none of this name.</summary>
    public Sprite? this[string name] => sprites.GetValueOrDefault(name);
}
