using Orvo.Engine.Animation;
using Orvo.Engine.Ui;

namespace Orvo.Game.Shell.SidePanels;

/// <summary>The game's name and the stripes before it drive in from both sides and meet.</summary>
public sealed class AnimateTitle : Component
{
    private const float Away = 1300;
    private const float Seconds = 0.9f;

    /// <summary>Comes from the left; the other one from the right.</summary>
    public Rect First { get; set; } = null!;
    public Rect Second { get; set; } = null!;

    protected override void OnStart()
    {
        First.SlideIn(-Away, 0, Seconds).With(Ease.OutCubic);
        Second.SlideIn(Away, 0, Seconds).With(Ease.OutCubic);
    }
}
