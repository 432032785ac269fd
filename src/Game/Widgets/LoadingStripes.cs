using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>Leaning stripes that light up one after another: something is under way.</summary>
public sealed class LoadingStripes : Graphic
{
    private const int Count = 7;
    private const float RoundSeconds = 1.1f;
    private const float Faint = 0.16f;

    /// <summary>For the middle of a tile whose picture is still being made. Where it takes no time they are never seen.</summary>
    public static LoadingStripes ForPicture()
    {
        const float Soon = 0.3f, Strength = 0.6f;
        var made = New<LoadingStripes>("Picture to come").Size(84, 16).Pin(Place.Middle);
        made.Object.Add<Group>().Alpha = 0;
        made.Object.Get<Group>()!.FadeTo(Strength).After(Soon);
        return made;
    }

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
