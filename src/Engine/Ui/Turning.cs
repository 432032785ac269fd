namespace Orvo.Engine.Ui;

/// <summary>Spins a partly filled radial image.</summary>
public sealed class Turning : Component
{
    /// <summary>Degrees a second.</summary>
    public float Speed { get; set; } = 300;

    protected override void OnFrame()
    {
        if (Object.Get<Image>() is { } image) image.Start = (float)(Clock.RealTime * Speed % 360);
    }
}
