/*
 * Builds the table of controls in the settings, one row for each driving action, with its caption
 * and the caps of its keyboard and gamepad bindings. Make turns the pairs of Actions into rows
 * from first to last, so the order of that list is the order on the screen.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Settings;

/// <summary>What each key and each button of a gamepad does while driving, read from the actions themselves.</summary>
internal static class KeyList
{
    private const float KeyColumn = 210;
    private const float PadColumn = 170;
    private const float CapHeight = 40;

    /// <summary>
    /// Taken anew from InputManager at each call of Make. The text of a pair serves twice, as the
    /// key of the caption and as the name of the row.
    /// </summary>
    private static (string Text, InputAction Action)[] Actions
    {
        get
        {
            var game = InputManager.Game.Actions;
            return
            [
                ("keyGas", game.Gas), ("keyBrake", game.Brake), ("keySteer", game.Steer), ("keyHandbrake", game.Handbrake), ("keyNitro", game.Boost),
                ("keyNextView", game.ChangeCameraNext), ("keyPreviousView", game.ChangeCameraPrev), ("keyRespawn", game.Respawn), ("keyFlip", game.Flip),
                ("keyGearUp", game.ShiftGearUp), ("keyGearDown", game.ShiftGearDown), ("keyNeutral", game.NGear), ("keyManners", game.SwitchTCS),
                ("showCar", game.CongregationMode),
                ("keyLowBeam", game.LowBeamHeadlights), ("keyHighBeam", game.HighBeamHeadlights), ("keyIndicatorLeft", game.LeftIndicator),
                ("keyIndicatorRight", game.RightIndicator), ("keyHazard", game.HazardIndicator), ("keyTalk", game.Talk),
                ("keyChat", game.Chat), ("keyPicture", game.TakeScreenshot), ("keyButtons", game.Buttons),
                ("settings", InputManager.Screens.Settings),
            ];
        }
    }

    /// <summary>
    /// The caption grows into the width that the two fixed columns leave, so the caps stand below
    /// each other in all rows. A row is 40 + 6 = 46 high.
    /// </summary>
    public static Component Make() => Column(4).Holds([.. Actions.Select(static entry => Row(8, name: entry.Text).Height(CapHeight + 6).Holds(
        Text(size: Theme.Small, color: Theme.Muted).Says(entry.Text).Grow(),
        KeyCaps.Of(entry.Action, DeviceKind.Keyboard).Width(KeyColumn),
        KeyCaps.Of(entry.Action, DeviceKind.Gamepad).Width(PadColumn)))]);
}
