using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Driving;

/// <summary>Shows the keys for driving or walking, each until the player has pressed it for the first time.</summary>
public sealed class KeyHints : Component
{
    private const string Known = "knownKey";

    // IsManual: true for players who shift gears by hand, false for the others, null for all.
    private readonly List<(InputAction Action, Component Line, bool? IsManual)> hints = [];
    private Component lines = null!;
    private bool isNew;

    /// <summary>The keys for a car that shifts by itself, the most important first.</summary>
    public static IEnumerable<(string Text, InputAction Action, bool? IsManual)> Actions => All.Where(static hint => hint.IsManual != true);

    // The brake has two texts: with manual gears it does not lead into reverse.
    private static (string Text, InputAction Action, bool? IsManual)[] All
    {
        get
        {
            var game = InputManager.Game.Actions;
            return
            [
                ("keyGas", game.Gas, null), ("keySteer", game.Steer, null), ("keyBrake", game.Brake, false), ("keyBrakeOnly", game.Brake, true),
                ("keyHandbrake", game.Handbrake, null), ("keyNitro", game.Boost, null),
                ("keyGearUp", game.ShiftGearUp, true), ("keyGearDown", game.ShiftGearDown, true),
            ];
        }
    }

    // Walking uses the keys that drive, and the key that gets into a car is shown at its door.
    private static (string Text, InputAction Action, bool? IsManual)[] OnFoot
    {
        get
        {
            var game = InputManager.Game.Actions;
            return [("keyRun", game.Run, null), ("keyJump", game.Jump, null)];
        }
    }

    /// <summary>A key or several, and what they do.</summary>
    public static Component Line(string text, InputAction action) => Row(14, name: text).Holds(
        KeyCaps.AtHand(action).Width(200), Text(size: Theme.Small).Says(text));

    public static Component Make(bool isOnFoot = false)
    {
        var made = Column(0, name: "Keys").Object.Add<KeyHints>();
        var lines = Column(8, (20, 16), name: "Lines").On(Theme.Ink.WithAlpha(0.45f), Theme.CardRadius);
        foreach (var (text, action, isManual) in isOnFoot ? OnFoot : All)
        {
            if (Store.Main.GetBool(Known + action.Name)) continue;
            var line = Line(text, action);
            made.hints.Add((action, line, isManual));
            lines.Holds(line);
        }
        return made.Holds(made.lines = lines);
    }

    protected override void OnEnabled() => isNew = true;

    protected override void OnFrame()
    {
        var (shown, isFirstFrame) = (0, isNew);
        isNew = false;
        for (var i = 0; i < hints.Count; i++)
        {
            var (action, line, isManual) = hints[i];
            // A gamepad has no button for some actions, such as running: its stick does that.
            var isWanted = (isManual is null || isManual == InputManager.Game.Car.ShiftsByHand)
                && (Devices.Last != DeviceKind.Gamepad || action.Bindings.Exists(static binding => binding.Device == DeviceKind.Gamepad));
            // A player who watches the road gets one hint at a time.
            line.Object.Active = isWanted && (shown == 0 || !EyesOnRoad.Are);
            if (!isWanted) continue;
            shown++;
            // In the first frame after a menu, a key still held or the press that closed it tells nothing about driving.
            if (isFirstFrame || !action.WasPressed) continue;
            Store.Main.Set(Known + action.Name, true);
            hints.RemoveAt(i--);
            line.FadeOut();
        }
        // Players who drive by the buttons on the screen need no hints about keys.
        lines.Object.Active = shown > 0 && Tarvo_Settings.Instance.mobileController == Tarvo_Settings.MobileController.Joystick;
    }
}
