namespace Orvo.Places.Halls;

/// <summary>Films the room as a polished floor shows it, for the shader "Polished": a camera below the ground that follows the player's.</summary>
internal sealed class FloorMirror : Component
{
    private Camera eye = null!;
    private RenderTexture? picture;

    /// <summary>The floor's material, which receives the picture.</summary>
    public Material Floor { get; set; } = null!;

    /// <summary>The layers in the mirror where drawing has to be quick.</summary>
    public int QuickMask { get; set; } = Layers.All;
    /// <summary>Those where there is time for all of them.</summary>
    public int FullMask { get; set; } = Layers.All;

    protected override void OnWake() => eye = Object.Add<Camera>(camera => (camera.HasEffects, camera.HasShadows) = (false, false));

    protected override void OnDisabled()
    {
        Floor.Set("_MirrorTex", (Texture?)null);
        picture?.Dispose();
        picture = null;
    }

    protected override void OnViewFrame()
    {
        if (!Renderer.IsOn || Camera.Main is not { } main) return;
        var isFine = Quality.Detail > 1;
        // A half or a third of the window's width and height is enough, as a floor blurs what it mirrors.
        var divisor = isFine ? 2 : 3;
        var (width, height) = (Math.Max(16, main.PixelWidth / divisor), Math.Max(16, main.PixelHeight / divisor));
        if (picture is null || picture.Width != width || picture.Height != height)
        {
            picture?.Dispose();
            picture = new RenderTexture(width, height) { KeepsSizes = true };
            eye.Target = picture;
            Floor.Set("_MirrorTex", picture);
        }
        (eye.FieldOfView, eye.Aspect, eye.Near, eye.Far) = (main.FieldOfView, main.Aspect, main.Near, main.Far);
        eye.Mask = isFine ? FullMask : QuickMask;
        var (place, ahead) = (main.Transform.Position, main.Transform.Forward);
        Transform.Position = place with { Y = -place.Y };
        Transform.Rotation = Maths.LookRotation(ahead with { Y = -ahead.Y });
    }
}
