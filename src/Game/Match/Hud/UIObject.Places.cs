using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// Places for what modes, street tasks and activities show to the driver. A new part stands below those that are there already, and takes no room
// while it is hidden.
public sealed partial class UIObject
{
    private const float RightPanelsTop = -124;

    private Button cancelTaskButton = null!;
    private Group rightPanels = null!;
    private Action? cancel;

    /// <summary>Below the list of players: buttons and texts of a running task.</summary>
    public Flow leftList { get; private set; } = null!;

    /// <summary>Left of the silver: counts of the season and of the event.</summary>
    public Flow rightTopLabels { get; private set; } = null!;

    /// <summary>Below the buttons: the panels of the mode.</summary>
    public Flow modeUI { get; private set; } = null!;
    /// <summary>Below these: the panels of tasks and activities.</summary>
    public Flow activityUI { get; private set; } = null!;

    /// <summary>The greatest height at which a panel of an activity still ends above the dashboard.</summary>
    public float RoomForActivity
    {
        get
        {
            const float Gap = 12;
            var (place, dashboard) = (activityUI.RectOf(), speedometr.Get<Rect>()!);
            var (_, low, _, height) = place.Local;
            var top = RightPanelsTop + place.Transform.LocalPosition.Y + low + height;
            return menuForCar.Get<Rect>()!.Height + top - dashboard.Position.Y - dashboard.Height - Gap;
        }
    }

    /// <summary>Shows a button that cancels what the player has begun; null hides it.</summary>
    public void OfferCancel(Action? ended)
    {
        cancel = ended;
        cancelTaskButton.Object.Active = ended is not null;
    }

    /// <summary>Some games have a list of their own in place of the players.</summary>
    public void SetLeaderBoardActive(bool active) => leftTopPlayersLabelsParent.Active = active;

    private void Cancel()
    {
        var ended = cancel;
        OfferCancel(null);
        ended?.Invoke();
    }

    private Component LeftList() => leftList = Column(10, across: Align.Start, name: "Left list").Holds(
        cancelTaskButton = Button("", Cancel, "Cancel the task").Says("cancel").Hidden());

    private Component RightPanels() => Column(12, across: Align.End, name: "Right").Pin(Place.TopRight, -40, RightPanelsTop).Holds(
        Helps(),
        modeUI = Column(12, across: Align.End, name: "Panels of the mode"),
        activityUI = Column(12, across: Align.End, name: "Panels of activities")).With(panels => rightPanels = panels.Object.Add<Group>());
}
