using Orvo.Engine.Ui;
using R3;

namespace Orvo.Game.Widgets.Animates;

/// <summary>Shows pictures one after another on its own image while that is shown.</summary>
public sealed class FramesAnimation : Component
{
    private IDisposable? playing;

    public IReadOnlyList<Sprite> Frames { get; set; } = [];

    /// <summary>Seconds from one picture to the next.</summary>
    public float Delay { get; set; } = 0.1f;
    public bool Loops { get; set; } = true;

    protected override void OnEnabled()
    {
        var image = Object.Get<Image>()!;
        if (Frames.Count > 0) playing = new FramesAnimate(Frames, frame => image.Sprite = frame, Delay, Loops).Animate().Subscribe();
    }

    protected override void OnDisabled()
    {
        playing?.Dispose();
        playing = null;
    }
}
