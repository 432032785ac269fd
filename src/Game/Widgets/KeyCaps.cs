using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>The keys of a keyboard and the buttons of a gamepad, drawn as they look.</summary>
public static class KeyCaps
{
    private const float CapHeight = 40;

    /// <summary>The gamepad's cross with the arm that is meant lit.</summary>
    public const string
        CrossUp = "<size=130%><sprite=CrossUp></size>", CrossDown = "<size=130%><sprite=CrossDown></size>",
        CrossLeft = "<size=130%><sprite=CrossLeft></size>", CrossRight = "<size=130%><sprite=CrossRight></size>";

    /// <summary>What stands on a key, or on a button of the gamepad that is connected now: a name or a sign.</summary>
    public static string NameOf(Enum control) => control switch
    {
        Key.Left => Icon.Left,
        Key.Right => Icon.Right,
        Key.Up => Icon.Up,
        Key.Down => Icon.Down,
        Key.Enter or Key.KeypadEnter => "Enter",
        Key.LeftShift or Key.RightShift => "Shift",
        Key.LeftControl or Key.RightControl => "Ctrl",
        Key.LeftAlt or Key.RightAlt => "Alt",
        Key key when key is >= Key.D0 and <= Key.D9 => (key - Key.D0).ToString(),
        Key key when key is >= Key.Keypad0 and <= Key.Keypad9 => (key - Key.Keypad0).ToString(),
        Key key => Keyboard.NameOf(key),
        PadButton.Left => CrossLeft,
        PadButton.Right => CrossRight,
        PadButton.Up => CrossUp,
        PadButton.Down => CrossDown,
        PadButton button => GamepadKind.SignOf(button),
        PadAxis axis => GamepadKind.SignOf(axis),
        _ => control.ToString(),
    };

    /// <summary>All keys or buttons of one device that trigger an action.</summary>
    public static Flow Of(InputAction action, DeviceKind device, Align along = Align.End)
    {
        var controls = action.Bindings.Where(binding => binding.Device == device).SelectMany(static binding => binding.Controls).DistinctBy(NameOf);
        return Row(6, along: along).Holds([.. controls.Select(Cap)]);
    }

    /// <summary>The keys, or the buttons of the gamepad as soon as the player takes it up.</summary>
    public static Flow AtHand(InputAction action)
    {
        var (keys, buttons) = (Of(action, DeviceKind.Keyboard, Align.Start), Of(action, DeviceKind.Gamepad, Align.Start));
        var hand = Row(0, name: "At hand").Holds(keys, buttons);
        hand.Object.Add<GamepadButton>(shown => (shown.Default, shown.Gamepad) = (keys.Object, buttons.Object));
        return hand;
    }

    /// <summary>The name of the key or button that triggers an action on the device in the player's hands, to stand within a text.</summary>
    public static string NameAtHand(InputAction action)
    {
        var device = Devices.Last == DeviceKind.Gamepad ? DeviceKind.Gamepad : DeviceKind.Keyboard;
        return action.Bindings.Find(binding => binding.Device == device) is { } binding ? NameOf(binding.Controls.First()) : "";
    }

    private static Component Cap(Enum control)
    {
        var cap = Row(0, (12, 0), Align.Middle, name: "Cap").On(Theme.Raised, 6, 2).Height(CapHeight);
        cap.RectOf().MinWidth = CapHeight;
        cap.Holds(Text(NameOf(control), Theme.Small, align: Align.Middle).With(label =>
        {
            if (control is PadButton or PadAxis) label.Object.Add<PadSign>(sign => sign.Control = control);
        }));
        return cap;
    }

    /// <summary>Names a gamepad's button as the gamepad does that is connected now.</summary>
    private sealed class PadSign : Component
    {
        private string? gamepad = Devices.Gamepad;

        public Enum Control { get; set; } = null!;

        protected override void OnFrame()
        {
            if (gamepad == Devices.Gamepad) return;
            gamepad = Devices.Gamepad;
            Object.Get<Label>()!.Text = NameOf(Control);
        }
    }
}
