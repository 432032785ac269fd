using System.Globalization;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// What two teams have gathered, on both sides of the clock.
public sealed partial class UIObject
{
    private TeamBar redTeamSlider = null!, blueTeamSlider = null!;

    /// <param name="target">The count that wins; without one the teams share what there is.</param>
    public void ShowTeams(int red, int blue, int? target = null)
    {
        redTeamSlider.Show(red, target ?? red + blue, target is not null);
        blueTeamSlider.Show(blue, target ?? red + blue, target is not null);
    }

    /// <summary>A team's count, and how much of all it is.</summary>
    private sealed class TeamBar : Component
    {
        /// <summary>Both bars and the clock find room between the standings and the menu.</summary>
        private const float Length = 80;

        private Progress bar = null!;
        private Label count = null!;
        private int shown = -1, shownAll = -1;

        /// <param name="isLeft">Numbers stand next to the clock.</param>
        public static TeamBar Make(string name, Color color, bool isLeft)
        {
            var made = Row(12, new Edges(18, 6, 18, 6), Align.Middle, name: name).On(HudLook.NumberGlass, Theme.CardRadius).Hidden().Object.Add<TeamBar>();
            made.Object.Get<Image>()!.Lean = Theme.Lean;
            made.bar = Progress(0, color).AtLeast(Length);
            made.count = Title("0", 46, color, Align.Middle);
            return isLeft ? made.Holds(made.bar, made.count) : made.Holds(made.count, made.bar);
        }

        public void Show(int value, int all, bool tellsAll)
        {
            Object.Active = true;
            if ((value, all) == (shown, shownAll)) return;
            (shown, shownAll) = (value, all);
            count.Text = tellsAll ? string.Create(CultureInfo.InvariantCulture, $"{value}<size=30>/{all}</size>") : value.ToString(CultureInfo.InvariantCulture);
            bar.RunTo(all == 0 ? 0 : (float)value / all);
        }
    }
}
