using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Desktop;

// What the script has in its hands: the mouse, or only the keyboard or a gamepad. Then a click goes there step by step, as a player must.
internal sealed partial class Playtest
{
    private const int MostSteps = 80;

    private DeviceKind hands = DeviceKind.Mouse;

    private void TakeUp(PlayCommand command)
    {
        hands = command.One<DeviceKind>(0);
        if (hands == DeviceKind.Gamepad) Devices.FeedGamepad("Gamepad");
    }

    private static bool IsKey(PlayCommand command) => command.Is<Key>(0) || command.Is<PadButton>(0);

    private Action<bool> ButtonOf(PlayCommand command)
    {
        if (command.Is<PadButton>(0) && (hands == DeviceKind.Gamepad || !command.Is<Key>(0)))
        {
            var button = command.One<PadButton>(0);
            return down => Devices.Feed(button, down);
        }
        return ButtonOf(command.One<Key>(0));
    }

    /// <summary>The key, or what does the same on a gamepad.</summary>
    private Action<bool> ButtonOf(Key key)
    {
        PadButton? button = hands != DeviceKind.Gamepad ? null : key switch
        {
            Key.Left => PadButton.Left,
            Key.Right => PadButton.Right,
            Key.Up => PadButton.Up,
            Key.Down => PadButton.Down,
            Key.Enter or Key.Space => PadButton.South,
            Key.Escape => PadButton.East,
            _ => null,
        };
        return down =>
        {
            if (button is { } known) Devices.Feed(known, down);
            else Devices.Feed(key, down);
        };
    }

    private static IEnumerator Strike(Action<bool> button)
    {
        const float Long = 0.1f;
        button(true);
        yield return null;
        // Held for long frames it would repeat.
        if (Clock.FrameTime < Long) yield return null;
        button(false);
        yield return null;
    }

    /// <summary>Walks to a widget with the arrows or the cross, and presses it.</summary>
    private IEnumerator Reach(PlayCommand command)
    {
        var blocked = new HashSet<(Control?, Key)>();
        for (var step = 0; step < MostSteps; step++)
        {
            if (Place(command) is not { } place) yield break;
            var key = Focus.Towards(place, blocked);
            if (key == Key.None)
            {
                command.Fail($"no way leads there from {Focus.Current?.Object.Name ?? "nowhere"}");
                yield break;
            }
            var before = Focus.Current;
            yield return StartRoutine(Strike(ButtonOf(key)));
            if (key == Key.Enter) yield break;
            // A slider, for one, needs some arrows for itself.
            if (Focus.Current == before) blocked.Add((before, key));
        }
        command.Fail($"it is too far away; the focus is on {Focus.Current?.Object.Name ?? "nothing"}");
    }
}
