/*
 * Lets the player pick the neon type of the current car. Open labels the buttons, marks types
 * whose extension is not owned, and makes a NeonChoice the screens' current choice. SetNeonType
 * then changes that same choice and reports it.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

/// <summary>The light below the car: its kind and colour.</summary>
[OnScreens(ScreenId.Neon)]
public sealed class NeonManager : Component, IScreenPart
{
    /// <summary>
    /// The position is the type number passed to NeonChoice, and the buttons are made in this
    /// order.
    /// </summary>
    private static readonly string[] Types = ["neonNone", "simple", "animated"];

    private ToggleGroup neonTypeChooser = null!;

    public void Open(ScreenVisit visit)
    {
        if (UiController.currentCar is not { } car) return;
        var texts = LocalizationService.Instance;
        var buttons = neonTypeChooser.Transform.Children;
        for (var type = 0; type < Types.Length; type++)
        {
            // Sign 15 is a padlock.
            var isLocked = type != NeonChoice.None && !CarPark.Now.Extensions.Contains(NeonChoice.Tool(type));
            buttons[type].Object.FirstInChildren<Label>()!.Text = texts.GetTextByKey(Types[type]) + (isLocked ? " <sprite=15>" : "");
        }
        // A choice resumed for this visit comes before a new one made from the car.
        var choice = UiController.instance!.Resume<NeonChoice>(visit) ?? new NeonChoice(car);
        neonTypeChooser.SetSilently(choice.Type);
        UiController.instance!.ClickOnTunningItem(choice);
    }

    protected override void OnWake() => this.Holds(Area(name: "neonPanel").Fill().Holds(TuningDecision.Make(
        neonTypeChooser = Wrap(8, name: "neonTypeChooser").OneOf(SetNeonType).Holds([.. Types.Select(static type => Choice(" ", name: type))]))));

    private void SetNeonType(int type)
    {
        // A negative index or a current choice of another kind is ignored.
        if (type < 0 || UiController.instance is not { Choice: NeonChoice neon } screens) return;
        neon.Choose(type);
        screens.TellChoice();
    }
}
