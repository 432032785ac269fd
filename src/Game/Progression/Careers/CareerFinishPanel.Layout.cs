/*
 * Builds the controls on which a match's experience is counted: task cards at the top, the level
 * with its bars near the bottom, the bonus lines between them, and a button to leave. Make runs
 * Layout, which fills the fields while it nests the tree, so Make has to come before Open, which
 * uses them. The tree starts hidden until Open fades it in.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Animates;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.Careers;

public sealed partial class CareerFinishPanel
{
    private Component finishPanel = null!, indicatorPanel = null!, daily = null!;
    /// <summary>
    /// Bonus lines become children of gamePoints, where Leave looks for them to stop their
    /// animations.
    /// </summary>
    private Rect gamePoints = null!, bonusPlace = null!;
    /// <summary>
    /// Fill sets both widths to the level's progress times FullBar, so progress 0.25 covers a
    /// quarter of the track.
    /// </summary>
    private Image generalScale = null!, shadowScale = null!;
    private Label levelPrice = null!, currentLevel = null!;
    private CareerRank medal = null!;
    private Button furtherButton = null!;
    private Sparks sparks = null!;

    public static CareerFinishPanel Make()
    {
        var made = New<CareerFinishPanel>("Career").Fill();
        // Only this child starts hidden, not the panel itself, whose Count routine has to run
        // before Open.
        return made.Holds(made.finishPanel = made.Layout());
    }

    private Component Layout() => Shape(Theme.Ink.WithAlpha(0.5f), 0, "Counting").With(static veil => veil.Bottom = Theme.Ink.WithAlpha(0.85f)).Fill().Hidden().Holds(
        Column(28, across: Align.Middle, name: "Tasks").Pin(Place.Top, 0, -90).Holds(
            Title(align: Align.Middle).Shadowed().Says("screenDailyTasks"),
            daily = Row(20, across: Align.Stretch, name: "Cards")),
        Column(18, (40, 30), name: "Level").OnPanel().Pin(Place.Bottom, 0, 170).With(panel => indicatorPanel = panel).Holds(
            Row(24).Holds(
                Area(96, 96, "Medal").Holds(medal = CareerRank.Make(96).Pin(Place.Middle), sparks = Sparks()),
                currentLevel = Title().Grow(),
                levelPrice = Title(size: Theme.Caption, align: Align.End, name: "experience").Width(560)),
            Shape(Theme.Ink, 6, "Bar").Size(AnimationBonusFinish.FullBar, 28).Holds(
                // The lighter bar runs ahead and shows how far the other one will come.
                shadowScale = Shape(Theme.Info.WithAlpha(0.45f), 6, "Coming").Size(0, 28).Pin(Place.Left),
                generalScale = Shape(Theme.Info, 6, "Reached").Size(0, 28).Pin(Place.Left))),
        gamePoints = Area(1600, 90, "Bonuses").Pin(Place.Bottom, 0, 390).Holds(bonusPlace = Area(10, 10, "Where they are read").Pin(Place.Middle)),
        furtherButton = MainButton("", Leave, "Further").Says("further").AsBack().Pin(Place.BottomRight, -60, 50).Hidden());
}
