using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

/// <summary>
/// Shows live what a camera sees, such as a gift or a chest that opens. A camera that clears to a see-through colour
/// lets the interface behind show.
/// </summary>
public sealed class CameraView : Graphic
{
    private Camera? camera;
    private RenderTexture? picture;
    private float radius;

    public Camera? Camera
    {
        get => camera;
        set
        {
            if (camera == value) return;
            if (camera.Alive() is { } old) old.Target = null;
            camera = value;
            if (value is not null) value.Enabled = Running;
            Fit();
        }
    }

    public float Radius
    {
        get => radius;
        set
        {
            if (radius == value) return;
            radius = value;
            Redraw();
        }
    }

    /// <summary>The camera rests while nobody sees its picture.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (camera.Alive() is { } known) known.Enabled = true;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (camera.Alive() is { } known) known.Enabled = false;
    }

    protected override void OnLateFrame() => Fit();

    protected override void OnDestroyed() => picture?.Release();

    protected internal override void Draw(Brush brush)
    {
        if (picture is null || camera is null) return;
        var (left, low, width, height) = Rect.Local;
        brush.CameraPicture(picture, new Vector2(left, low), new Vector2(left + width, low + height), new Fill(Color) { Radius = radius });
    }

    // Gives the picture as many pixels as the window shows of it.
    private void Fit()
    {
        if (camera.Alive() is not { } seeing) return;
        var size = Vector2.Clamp(Rect.Size * (Rect.Canvas?.Scale ?? 1), Vector2.One, new Vector2(4096));
        var (width, height) = ((int)MathF.Round(size.X), (int)MathF.Round(size.Y));
        if (picture is null || picture.Width != width || picture.Height != height)
        {
            picture?.Release();
            picture = new RenderTexture(width, height) { Name = "camera view", Samples = 4 };
            Redraw();
        }
        seeing.Target = picture;
    }
}
