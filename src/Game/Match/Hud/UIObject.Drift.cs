using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The points of a finished drift rise out of its panel: from now on nobody can take them away.
public sealed partial class UIObject
{
    private const int LeastShown = 10;
    /// <summary>How far above the lower edge the points appear, and how far they rise from there.</summary>
    private const float StartOfGain = 220, WayOfGain = 90;
    private const float SecondsOfGain = 1.6f;

    private Label? gain;

    public void ShowDriftGain(int points)
    {
        if (points < LeastShown) return;
        if (gain is null) this.Holds(gain = Title("", Theme.Big, Theme.Gold, Align.Middle, "Drift gain").Shadowed().Size(700, 100).Pin(Place.Bottom));
        var (fading, rect) = (gain.Object.GetOrAdd<Group>(), gain.Rect);
        gain.Text = "+" + RollingNumber.Grouped(points);
        Tween.StopAll(gain);
        Tween.Run(SecondsOfGain, t =>
        {
            rect.Position = new Vector2(0, StartOfGain + WayOfGain * Ease.OutCubic(t));
            fading.Alpha = Math.Min(1, 3 * (1 - t));
        }, gain);
    }
}
