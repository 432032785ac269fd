using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Commands;
using Orvo.Game.Tasks.Challenges;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>Offers a challenge of the fair and tells which tricks it needs. The player can begin once they are switched on.</summary>
public sealed class AprilChallengeInfoPanel : ChallengeInfoPanel
{
    private const string Unknown = "???";

    private Label description = null!;
    private Component commands = null!;
    private string shown = "";

    private AprilChallengeTaskConfig Task => (AprilChallengeTaskConfig)Config;

    public static new AprilChallengeInfoPanel Make() => Make<AprilChallengeInfoPanel>();

    /// <summary>The key that tells what is still to do.</summary>
    internal static string DescriptionOf(IReadOnlyCollection<(bool IsFound, bool IsActive)> states)
    {
        if (states.All(static state => state.IsActive)) return "aprilTaskAllowed";
        return (states.All(static state => state.IsFound) ? "aprilTaskNotActive" : "aprilTaskNotFound") + (states.Count > 1 ? "Several" : "");
    }

    /// <summary>The tricks decide whether the player can begin, and not the given state.</summary>
    public override void SetBeginTaskButtonEnabled(bool state) => UpdateBugsPanel();

    protected override Component Content() => Column(8).Holds(
        description = Text("", Theme.Small, name: "Tricks").Wrapped(),
        commands = Row(10, name: "Commands"),
        base.Content());

    protected override void OnFrame()
    {
        UpdateBugsPanel();
        base.OnFrame();
    }

    /// <summary>Shows the tricks ("bugs") that the challenge needs, and offers to begin once all are switched on.</summary>
    private void UpdateBugsPanel()
    {
        if (CommandDetector.Own is not { } detector)
        {
            // The player's car is not ready yet.
            base.SetBeginTaskButtonEnabled(false);
            return;
        }
        var canTakePart = Task.RefusalOfCar is null;
        var states = Task.CommandTypes.Select(type => (CommandDetector.IsFound(type), detector.ExistCheats(type))).ToArray();
        // The panel is filled anew only when something of this has changed.
        var now = Task.Name + canTakePart + string.Concat(states);
        if (now == shown) return;
        shown = now;
        // If the car can't take part whatever the tricks, they are hidden, so that nobody looks for them in vain, and the panel tells why.
        description.Object.Active = commands.Object.Active = canTakePart;
        if (!canTakePart)
        {
            // This shows the reason in place of the buttons.
            base.SetBeginTaskButtonEnabled(true);
            return;
        }
        var key = DescriptionOf(states);
        base.SetBeginTaskButtonEnabled(key == "aprilTaskAllowed");
        description.Text = LocalizationService.Instance.GetTextByKey(key);
        commands.Object.DestroyChildren();
        foreach (var (type, (isFound, isActive)) in Task.CommandTypes.Zip(states)) commands.Holds(Tell(type, isFound, isActive, detector));
    }

    private static Component Tell(AprilCommandType type, bool isFound, bool isActive, CommandDetector detector)
    {
        if (isFound && !isActive) return Button("/" + type, () => detector.Activate(type)).Grow();
        return Row(0, (20, 14), along: Align.Middle, name: type.ToString()).On((isActive ? Theme.Good : Theme.Muted).WithAlpha(0.25f), Theme.CardRadius).Grow().Holds(
            Title(isFound ? "/" + type : Unknown, Theme.Normal, isActive ? Theme.Good : Theme.Muted, Align.Middle));
    }
}
