using System.Globalization;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Panels;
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

    /// <param name="side">0 for red, 1 for blue.</param>
    /// <param name="shelter">How much is left of the time in which nothing can be taken from it, 0 to 1.</param>
    /// <param name="isNearlyDone">The team has nearly reached its goal, and the others should stop it.</param>
    public void MarkTeam(int side, float shelter, bool isNearlyDone) => (side == 0 ? redTeamSlider : blueTeamSlider).Mark(shelter, isNearlyDone);

    /// <summary>A team's count, and how much of all it is.</summary>
    private sealed class TeamBar : Component
    {
        /// <summary>Short enough for both bars and the clock to fit between the standings and the menu.</summary>
        private const float Length = 80, SideOfMark = 52;

        /// <summary>Times a second that a warning blinks.</summary>
        private const float Blinks = 1.2f;

        private Progress bar = null!;
        private Label count = null!;
        private Component shield = null!, warning = null!;
        private Image shelter = null!;
        private int shown = -1, shownAll = -1;

        /// <param name="isLeft">The bar stands left of the clock. The number is always on the clock's side.</param>
        public static TeamBar Make(string name, Color color, bool isLeft)
        {
            var made = Row(12, new Edges(18, 6, 18, 6), Align.Middle, name: name).On(HudLook.NumberGlass, Theme.CardRadius).Hidden().Object.Add<TeamBar>();
            made.Object.Get<Image>()!.Lean = Theme.Lean;
            made.bar = Progress(0, color).AtLeast(Length);
            made.count = Title("0", 46, color, Align.Middle);
            // Shield and warning replace the bar, as the number beside it tells the same. Outside the plate they would lie under its neighbour.
            var place = Area(name: "Bar or mark").Size(Length, SideOfMark).Holds(
                made.bar.Pin(Place.Middle),
                made.shield = Area(name: "Shield").Size(SideOfMark, SideOfMark).Pin(Place.Middle).Hidden().Holds(
                    Dial.Ring(SideOfMark, Theme.Good, out made.shelter), Sign(Icon.Shield, Theme.Normal, Theme.Good).Pin(Place.Middle)),
                made.warning = Sign(Icon.Warning, Theme.Title, Theme.Gold, "Nearly done").Pin(Place.Middle).Hidden());
            return made.Holds(isLeft ? [place, made.count] : [made.count, place]);
        }

        public void Mark(float left, bool isNearlyDone)
        {
            shield.Object.Active = left > 0;
            shelter.Amount = left;
            warning.Object.Active = isNearlyDone && left <= 0 && Clock.Time * Blinks % 1 < 0.7f;
            bar.Object.Active = left <= 0 && !isNearlyDone;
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
