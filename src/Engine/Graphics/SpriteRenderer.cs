/*
 * Builds a textured quad from a sprite's pixel rectangle and hands it to the base renderer as mesh
 * and material. Setting the sprite or its scale rebuilds both at once, so a material assigned by
 * hand lasts only until the next rebuild.
 */
namespace Orvo.Engine.Graphics;

/// <summary>A flat picture that stands in the world.</summary>
public sealed class SpriteRenderer : MeshRenderer
{
    /// <summary>
    /// One material per texture, so changing it alters all sprites that use it. The weak keys let
    /// unused textures be collected.
    /// </summary>
    private static readonly System.Runtime.CompilerServices.ConditionalWeakTable<Texture, Material> Shared = [];
    private Sprite? sprite;
    private float pixelsPerMetre = 100;

    public SpriteRenderer()
    {
        Shadows = Shadows.Off;
        ReceivesShadows = false;
    }

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            // Sprites are records, so an equal copy also counts as unchanged.
            if (sprite == value) return;
            sprite = value;
            Rebuild();
        }
    }

    public float PixelsPerMetre
    {
        get => pixelsPerMetre;
        set
        {
            pixelsPerMetre = value;
            Rebuild();
        }
    }

    /// <summary>Turns to the camera.</summary>
    public bool FacesCamera { get; set; }

    internal override void Face(in View view)
    {
        if (FacesCamera) Transform.Rotation = view.Camera.Transform.Rotation;
    }

    private void Rebuild()
    {
        if (sprite is null)
        {
            Mesh = null;
            return;
        }
        // At 100 pixels per metre, 250 pixels become 2.5 metres.
        var quad = Shapes.Quad(sprite.Width / pixelsPerMetre, sprite.Height / pixelsPerMetre);
        var size = new Vector2(sprite.Texture.Width, sprite.Texture.Height);
        for (var i = 0; i < 4; i++)
        {
            // With X 64, width 32 and a texture 256 wide, 0 becomes 0.25 and 1 becomes 0.375.
            quad.Uv[i] = (new Vector2(sprite.X, sprite.Y) + quad.Uv[i] * new Vector2(sprite.Width, sprite.Height)) / size;
        }
        Mesh = quad;
        Material = Shared.GetValue(sprite.Texture, static texture => new Material("Unlit/Transparent").Set("_MainTex", texture));
    }
}
