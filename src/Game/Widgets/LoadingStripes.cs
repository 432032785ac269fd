using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>Leaning stripes that light up one after another: something is under way.</summary>
public sealed class LoadingStripes : Graphic
{
    private const int Count = 7;
    private const float RoundSeconds = 1.1f;
    private const float Faint = 0.16f;

    protected override void OnFrame() => Redraw();

    protected override void Draw(Brush brush)
    {
        var (left, low, width, height) = Rect.Local;
        var step = (width - height * Theme.Lean) / Count;
        for (var i = 0; i < Count; i++)
        {
            // A wave that runs to the right and leaves a short tail.
            var behind = Maths.Repeat((float)(Clock.RealTime / RoundSeconds) - i / (float)Count, 1);
            var color = Color.Lerp(Theme.Text, Theme.Accent, 1 - behind * 0.5f).WithAlpha(MathF.Max(Faint, MathF.Pow(1 - behind, 2.5f)) * Color.A);
            var min = new Vector2(left + step * i + 5, low);
            brush.Box(min, min + new Vector2(step - 10, height), new Fill { Top = color, Bottom = color, Radius = 3, Lean = Theme.Lean });
        }
    }
}
