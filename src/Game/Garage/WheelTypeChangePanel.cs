/*
 * Shows one card for each kind of drive and sends the player's choice to UiController as a
 * DriveChoice. OnWake builds the cards from Types, so a card's index in the chooser is also its
 * index in that array. Open marks the card that fits the current car and sends that drive on at
 * once; a later tap reaches Select, which sends the new one.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

/// <summary>Changes which wheels drive the car.</summary>
[OnScreens(ScreenId.DriveType)]
public sealed class WheelTypeChangePanel : Component, IScreenPart
{
    private static readonly WheelType[] Types = [WheelType.RWD, WheelType.FWD, WheelType.AWD];

    private ToggleGroup chooser = null!;

    public void Open(ScreenVisit visit)
    {
        // Without a current car no card is marked and nothing is sent.
        if (UiController.currentCar is not { } car) return;
        var type = DriveChoice.Of(car);
        // Set silently so that Select does not run as well and send the same choice twice.
        chooser.SetSilently(Array.IndexOf(Types, type));
        UiController.instance!.ClickOnTunningItem(new DriveChoice(car, type));
    }

    protected override void OnWake() => this.Holds(Area(name: "Drive type").Fill().Holds(TuningDecision.Make(
        chooser = Row(12, name: "Types").OneOf(Select).Holds([.. Types.Select(Card)]))));

    /// <summary>A chassis from above, with the driven wheels lit.</summary>
    private static Component Card(WheelType type)
    {
        // RWD gives (false, true), FWD (true, false) and AWD (true, true).
        var (front, rear) = (type != WheelType.RWD, type != WheelType.FWD);
        return ChoiceCard(name: type.ToString(), padding: (14, 14), gap: 10).Width(152).Holds(
            Axle(front), Row(0, along: Align.Middle).Holds(Shape(Theme.Line, 3, "Shaft").Size(8, 54)), Axle(rear),
            Text(size: Theme.Small, align: Align.Middle).Says("drive_" + type));
    }

    private static Component Axle(bool isDriven)
    {
        var color = isDriven ? Theme.Accent : Theme.Disabled;
        return Row(0, along: Align.Middle).Holds(Wheel(), Shape(color, 2, "Axle").Size(56, 6), Wheel());

        Image Wheel() => Shape(color, 5, "Wheel").Size(20, 44);
    }

    private static void Select(int index)
    {
        // A negative index means that no card is chosen; it must not reach Types.
        if (index >= 0 && UiController.currentCar is { } car) UiController.instance!.ClickOnTunningItem(new DriveChoice(car, Types[index]));
    }
}
