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

    /// <summary>The gamepad's cross, which has four directions.</summary>
    private const string Cross = "D ";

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
                ("keyLowBeam", game.LowBeamHeadlights), ("keyHighBeam", game.HighBeamHeadlights), ("keyIndicatorLeft", game.LeftIndicator),
                ("keyIndicatorRight", game.RightIndicator), ("keyHazard", game.HazardIndicator), ("keyTalk", game.Talk),
                ("keyChat", game.Chat), ("keyPicture", game.TakeScreenshot),
                ("settings", InputManager.Screens.Settings),
            ];
        }
    }

    public static Component Make() => Column(4).Holds([.. Actions.Select(static entry => Row(8, name: entry.Text).Height(CapHeight + 6).Holds(
        Text(size: Theme.Small, color: Theme.Muted).Says(entry.Text).Grow(),
        Caps(entry.Action, DeviceKind.Keyboard).Width(KeyColumn),
        Caps(entry.Action, DeviceKind.Gamepad).Width(PadColumn)))]);

    /// <summary>A key's name as it stands on the key; an arrow where it has no letters.</summary>
    public static string NameOf(Enum control) => control switch
    {
        Key.Left => Icon.Left,
        Key.Right => Icon.Right,
        Key.Up => Icon.Up,
        Key.Down => Icon.Down,
        Key.LeftShift or Key.RightShift => "Shift",
        Key.LeftControl or Key.RightControl => "Ctrl",
        Key.LeftAlt or Key.RightAlt => "Alt",
        Key key when key is >= Key.D0 and <= Key.D9 => (key - Key.D0).ToString(),
        PadButton.Left => Cross + Icon.Left,
        PadButton.Right => Cross + Icon.Right,
        PadButton.Up => Cross + Icon.Up,
        PadButton.Down => Cross + Icon.Down,
        PadButton button => GamepadKind.SignOf(button),
        PadAxis.LeftTrigger => "LT",
        PadAxis.RightTrigger => "RT",
        PadAxis.LeftX or PadAxis.LeftY => "LS",
        PadAxis.RightX or PadAxis.RightY => "RS",
        _ => control.ToString(),
    };

    private static Component Caps(InputAction action, DeviceKind device)
    {
        var names = action.Bindings.Where(binding => binding.Device == device).SelectMany(static binding => binding.Controls).Select(NameOf).Distinct();
        return Row(6, along: Align.End).Holds([.. names.Select(static name => Cap(name))]);
    }

    private static Component Cap(string name)
    {
        var cap = Row(0, (12, 0), Align.Middle, name: "Cap").On(Theme.Raised, 6, 2).Height(CapHeight);
        cap.RectOf().MinWidth = CapHeight;
        return cap.Holds(Text(name, Theme.Small, align: Align.Middle));
    }
}
