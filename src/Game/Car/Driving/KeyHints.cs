using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Driving;

/// <summary>Names the keys that one drives by, each until the player has pressed it for the first time.</summary>
public sealed class KeyHints : Component
{
    private const string Known = "knownKey";

    private readonly List<(InputAction Action, Component Line)> hints = [];
    private Component lines = null!;

    /// <summary>What every drive needs, the most important first.</summary>
    public static (string Text, InputAction Action)[] Actions
    {
        get
        {
            var game = InputManager.Game.Actions;
            return [("keyGas", game.Gas), ("keySteer", game.Steer), ("keyBrake", game.Brake), ("keyHandbrake", game.Handbrake), ("keyNitro", game.Boost)];
        }
    }

    /// <summary>A key or several, and what they do.</summary>
    public static Component Line(string text, InputAction action) => Row(14, name: text).Holds(
        KeyCaps.Of(action, DeviceKind.Keyboard, Align.Start).Width(200), Text(size: Theme.Small).Says(text));

    public static Component Make()
    {
        var made = Column(0, name: "Keys").Object.Add<KeyHints>();
        var lines = Column(8, (20, 16), name: "Lines").On(Theme.Ink.WithAlpha(0.45f), Theme.CardRadius);
        foreach (var (text, action) in Actions)
        {
            if (Store.Main.GetBool(Known + action.Name)) continue;
            var line = Line(text, action);
            made.hints.Add((action, line));
            lines.Holds(line);
        }
        return made.Holds(made.lines = lines);
    }

    protected override void OnFrame()
    {
        for (var i = hints.Count - 1; i >= 0; i--)
        {
            var (action, line) = hints[i];
            if (!action.IsHeld) continue;
            Store.Main.Set(Known + action.Name, true);
            hints.RemoveAt(i);
            line.FadeOut();
        }
        // Nobody reads keys who drives by gamepad or by the buttons on the screen.
        lines.Object.Active = hints.Count > 0 && Devices.Last != DeviceKind.Gamepad
            && Tarvo_Settings.Instance.mobileController == Tarvo_Settings.MobileController.Joystick;
    }
}
