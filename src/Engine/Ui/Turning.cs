namespace Orvo.Engine.Ui;

/// <summary>Leads the start of a radial image round and round.</summary>
public sealed class Turning : Component
{
    public float Speed { get; set; } = 300;

    protected override void OnFrame()
    {
        if (Object.Get<Image>() is { } image) image.Start = (float)(Clock.RealTime * Speed % 360);
    }
}
