using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>How near a result is to gold: the first third of the bar leads from bronze to silver, the second on to gold, and gold fills it.</summary>
public sealed class ProgressbarElement : Component
{
    private Progress bar = null!;

    public static ProgressbarElement Make()
    {
        var bar = Progress(0, height: 20, name: "Way to gold");
        var made = bar.Object.Add<ProgressbarElement>();
        made.bar = bar;
        return made.Holds(Border(1), Border(2));

        static Component Border(int third) => Shape(Theme.Line, name: "Border").Fill().With(line =>
            (line.Lean, line.Rect.AnchorMin, line.Rect.AnchorMax) = (Theme.Lean, new Vector2(third / 3f - 0.003f, 0), new Vector2(third / 3f + 0.003f, 1)));
    }

    /// <summary>Fills the bar from nothing up to a result.</summary>
    /// <param name="medal">The medal that the result has earned.</param>
    public void StartAnimation(MedalTable table, Medal medal, float result, float seconds)
    {
        SetFillAmountForced(0);
        bar.Color = HudLook.ColorOf(medal.OrBronze);
        bar.RunTo(table.GetProgress(medal, result), seconds);
    }

    public void SetFillAmountForced(float fillAmount)
    {
        bar.RunTo(fillAmount, 0);
        bar.Value = fillAmount;
    }
}
