using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Shell;

namespace Orvo.Desktop;

// What the script has in its hands: the mouse, or only the keyboard or a gamepad. Without a mouse a click walks to its widget step by step, as a
// player must.
internal sealed partial class Playtest
{
    /// <summary>Presses of arrows by which every widget should be reached.</summary>
    private const int MostSteps = 80;

    /// <summary>
    /// How often a key that is held too long repeats. The first repeat may give the focus to a panel that the key has opened, the second would press a
    /// button there.
    /// </summary>
    private const int Repeats = 2;

    /// <summary>The widgets that the script's fingers lie on, in the order in which they came; empty for one that was lifted.</summary>
    private readonly List<string> fingers = [];
    private DeviceKind hands = DeviceKind.Mouse;
    private Action<float>? stroke;

    /// <summary>
    /// Moves the mouse on while it drags. A hand does not wait for a slow computer, so it moves on by all the time that the coming frame will take.
    /// </summary>
    public void MoveHand(double seconds) => stroke?.Invoke((float)Math.Min(seconds, Clock.LongestFrame));

    private IEnumerator Handle(PlayCommand command)
    {
        switch (command.Name)
        {
            case "hands":
                TakeUp(command);
                break;
            case "click" when command.Count > 1:
                yield return ClickAgain(command);
                break;
            case "click" when hands != DeviceKind.Mouse:
                yield return Await(command);
                yield return ReachAndPress(command);
                break;
            case "click":
                yield return Await(command);
                if (Place(command) is not { } place) break;
                Devices.FeedPointer(place, place - Devices.Pointer);
                yield return null;
                PressMouse(true);
                yield return null;
                yield return null;
                PressMouse(false);
                yield return null;
                yield return null;
                break;
            case "drag":
                yield return Await(command);
                if (Place(command) is not { } from) break;
                // Not every widget is dragged by its middle.
                if (command.Count > 3) from += new Vector2(command.Number(3), command.Number(4));
                var move = new Vector2(command.Number(1), command.Number(2));
                Devices.FeedPointer(from, from - Devices.Pointer);
                yield return null;
                Devices.Feed(MouseButton.Left, true);
                yield return null;
                stroke = Stroke(from, move);
                while (stroke is not null) yield return null;
                yield return null;
                break;
            case "type":
                // The field may still be on its way.
                for (var patience = new Deadline(10); !patience.IsOver && !Focus.IsTyping && !Focus.AwaitsLetters;) yield return null;
                if (!Focus.IsTyping && !Focus.AwaitsLetters) command.Fail("nothing here takes letters");
                Devices.FeedText(command.Text(0));
                yield return null;
                yield return null;
                break;
            case "press":
                yield return Strike(ButtonOf(command));
                break;
            case "hold":
                var (held, seconds) = (ButtonOf(command), command.Number(1));
                held(true);
                yield return Wait.Seconds(seconds);
                held(false);
                yield return null;
                break;
            case "down" or "up":
                if (IsKey(command)) ButtonOf(command)(command.Name == "down");
                else
                {
                    if (command.Name == "down") yield return Await(command);
                    PutFinger(command);
                }
                break;
            case "stick":
                // A trigger too: "stick RightTrigger 1" is full throttle.
                Devices.Feed(command.One<PadAxis>(0), command.Number(1));
                yield return null;
                break;
        }
    }

    /// <summary>
    /// A drag takes as long on a slow computer as on a fast one, because a list that is thrown goes on at its speed. The button is released while the
    /// mouse still moves.
    /// </summary>
    private Action<float> Stroke(Vector2 from, Vector2 move)
    {
        const float Seconds = 0.4f, AsGoodAsAll = 0.999f;
        var done = 0f;
        return seconds =>
        {
            var next = done + seconds / Seconds;
            if (next > AsGoodAsAll) next = 1;
            Devices.FeedPointer(from + move * next, move * (next - done));
            done = next;
            if (done < 1) return;
            Devices.Feed(MouseButton.Left, false);
            stroke = null;
        };
    }

    private void TakeUp(PlayCommand command)
    {
        hands = command.One<DeviceKind>(0);
        if (hands == DeviceKind.Gamepad) Devices.FeedGamepad("Gamepad");
    }

    private static bool IsKey(PlayCommand command) => command.Is<Key>(0) || command.Is<PadButton>(0);

    /// <summary>What presses (true) and releases (false) the key or gamepad button that a command names.</summary>
    private Action<bool> ButtonOf(PlayCommand command)
    {
        if (command.Is<PadButton>(0) && (hands == DeviceKind.Gamepad || !command.Is<Key>(0)))
        {
            var button = command.One<PadButton>(0);
            return down => Devices.Feed(button, down);
        }
        return ButtonOf(command.One<Key>(0));
    }

    /// <summary>What presses and releases a key, or the button that does the same on a gamepad.</summary>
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
            if (button is { } known)
            {
                Devices.Feed(known, down);
                return;
            }
            // Players hold a key a little longer than they need, so it repeats. Only keys that go on acting while they are held are let go in time.
            for (var i = 0; i < Repeats && !down && !GoesOn(key); i++) Devices.Feed(key, true, repeated: true);
            Devices.Feed(key, down);
        };
    }

    private static bool GoesOn(Key key) => key is Key.Left or Key.Right or Key.Up or Key.Down or Key.Tab or Key.Backspace or Key.Delete;

    /// <summary>No hand stands quite still while it clicks.</summary>
    private static void PressMouse(bool down)
    {
        var slip = new Vector2(2, 0);
        if (!down) Devices.FeedPointer(Devices.Pointer + slip, slip);
        Devices.Feed(MouseButton.Left, down);
    }

    private static IEnumerator Strike(Action<bool> button)
    {
        const float Long = 0.1f;
        button(true);
        yield return null;
        // In long frames the key would repeat if it were held for another one.
        if (Clock.FrameTime < Long) yield return null;
        button(false);
        yield return null;
    }

    /// <summary>Walks to a widget with the arrows or the cross, and presses it.</summary>
    private IEnumerator ReachAndPress(PlayCommand command)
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
            yield return Strike(ButtonOf(key));
            // Enter is the answer once the focus has arrived, and has now pressed the widget.
            if (key == Key.Enter) yield break;
            // The key is not blocked if the widget has used it itself, as a slider uses arrows.
            if (Focus.Current == before && !Focus.HasScrolled) blocked.Add((before, key));
        }
        command.Fail($"it is too far away; the focus is on {Focus.Current?.Object.Name ?? "nothing"}");
    }

    /// <summary>Lays a finger on a widget, or lifts it again; several can lie at once.</summary>
    private void PutFinger(PlayCommand command)
    {
        // Far from the numbers of the mouse and of real fingers, which begin at 0.
        const int FirstFinger = 10;
        var finger = fingers.IndexOf(command.Text(0));
        if (command.Name == "down" && finger < 0)
        {
            if (Place(command) is not { } place) return;
            fingers.Add(command.Text(0));
            Devices.FeedTouch(FirstFinger + fingers.Count - 1, place, TouchPhase.Began);
        }
        else if (command.Name == "up" && finger >= 0)
        {
            Devices.FeedTouch(FirstFinger + finger, Place(command) ?? Vector2.Zero, TouchPhase.Ended);
            fingers[finger] = "";
        }
        else
        {
            command.Fail(finger < 0 ? "no finger lies there" : "a finger lies there already");
        }
    }

    /// <summary>
    /// Clicks every few seconds until a text appears, because some screens show what others have done only when the player looks again.
    /// </summary>
    private IEnumerator ClickAgain(PlayCommand command)
    {
        const float Pause = 3;
        if (command.Text(1) != "until") throw new FormatException($"\"{command.Text(1)}\" tells nothing about a click");
        var deadline = new Deadline(LongestWait);
        while (!Eyes.See(command.Text(2)))
        {
            if (deadline.IsOver)
            {
                command.Fail("it never appeared");
                yield break;
            }
            // The thing to press may appear later, or never if the text comes first.
            while (!deadline.IsOver && !Eyes.See(command.Text(2)) && Eyes.Find(command.Text(0)) is null && PlaceOfThing(command.Text(0)) is null) yield return null;
            if (deadline.IsOver || Eyes.See(command.Text(2))) continue;
            var click = new PlayCommand(["click", command.Text(0)]);
            yield return Handle(click);
            if (click.Problem is { } problem)
            {
                command.Fail(problem);
                yield break;
            }
            for (var pause = new Deadline(Pause); !pause.IsOver && !Eyes.See(command.Text(2));) yield return null;
        }
    }

    /// <summary>
    /// Waits until a widget has come, stands still and is not grey, as a player does before he presses it. A thing in the world only has to be there.
    /// </summary>
    private static IEnumerator Await(PlayCommand command)
    {
        // A thing that never stands still, or stays grey, is pressed after a while, too.
        var (patience, rest) = (new Deadline(30), new Deadline(10));
        Vector2? before = null;
        while (!patience.IsOver)
        {
            var place = Eyes.Find(command.Text(0)) ?? PlaceOfThing(command.Text(0));
            if (place is { } there && (rest.IsOver || (place == before && IsUsable(there)) || Eyes.Find(command.Text(0)) is null)) yield break;
            before = place;
            yield return null;
        }
    }

    // The picture of a loading screen is nothing to press, though its tip may hold the name of a button that comes after it.
    private static bool IsUsable(Vector2 place) =>
        Pointers.Hit(place) is not { } top || (top.GetInParents<Control>() is { } control ? control.IsUsable : top.GetInParents<SceneLoader>() is null);

    private static Vector2? Place(PlayCommand command)
    {
        var place = Eyes.Find(command.Text(0)) ?? PlaceOfThing(command.Text(0));
        if (place is null) command.Fail("there is nothing like it to press");
        return place;
    }

    /// <summary>Where the player sees something that is no widget, but stands in the world.</summary>
    private static Vector2? PlaceOfThing(string name) =>
        Scenes.Find(name, hidden: false) is { } thing && thing.Get<Rect>() is null && Camera.Main?.ToScreen(thing.Transform.Position) is { Z: > 0 } place
            ? new Vector2(place.X, place.Y)
            : null;
}
