/*
 * Gives interface tests a canvas and hands that work the way a player's do. The constructor and
 * Show lay widgets out, MiddleOf finds where they ended up, and Click is a Drag of no length,
 * which Press and Release enclose. Input is fed to the static Devices and reaches the widgets
 * while Play runs frames, so the order of feeding and playing decides what they see.
 */
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Tests.Engine.Ui;

/// <summary>A canvas of 1920 x 1080 pixels, and hands that press, drag and type.</summary>
public abstract class Interface : FreshGame
{
    protected Interface()
    {
        // Devices is static, so a key or button that an earlier test left down would otherwise
        // still count here.
        Devices.LetGo();
        Screen.Resize(1920, 1080);
        Canvas = Canvas.Create("Canvas");
        Play(2);
    }

    protected Canvas Canvas { get; }

    /// <summary>
    /// Two frames pass before it returns, so that MiddleOf reads the rectangle after layout.
    /// </summary>
    protected T Show<T>(T widget) where T : Component
    {
        Canvas.Holds(widget);
        Play(2);
        return widget;
    }

    protected static Vector2 MiddleOf(Component widget)
    {
        var middle = widget.RectOf().Middle;
        var place = widget.Transform.PointToWorld(new Vector3(middle, 0));
        return new Vector2(place.X, place.Y);
    }

    protected static void Click(Component widget) => Click(MiddleOf(widget));

    protected static void Click(Vector2 place) => Drag(place, Vector2.Zero);

    protected static void Drag(Component widget, float x, float y) => Drag(MiddleOf(widget), new Vector2(x, y));

    protected static void Drag(Vector2 from, Vector2 way)
    {
        Press(from);
        // The way is cut into ten moves, a frame each: 100 units become ten times 10. A way of
        // zero skips the loop, which leaves the bare press and release of a click.
        for (var i = 1; i <= 10 && way != Vector2.Zero; i++)
        {
            Devices.FeedPointer(from + way * i / 10, way / 10);
            Play();
        }
        Release();
    }

    protected static void Press(Vector2 place)
    {
        // The pointer arrives a frame before the button goes down.
        Devices.FeedPointer(place, Vector2.Zero);
        Play();
        Devices.Feed(MouseButton.Left, true);
        Play();
    }

    protected static void Release()
    {
        Devices.Feed(MouseButton.Left, false);
        Play(2);
    }

    protected static void Press(params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys)
        {
            Devices.Feed(key, true);
            Play();
            Devices.Feed(key, false);
            Play();
        }
    }

    /// <summary>Presses two keys together; the first is let go in the frame in which the other goes down.</summary>
    protected static void Strike(Key first, Key then)
    {
        Devices.Feed(first, true);
        Play();
        Devices.Feed(then, true);
        Devices.Feed(first, false);
        Play();
        Devices.Feed(then, false);
        Play();
    }

    /// <summary>As the system reports it: a held key repeats, and its letter with it.</summary>
    protected static void Hold(Key key, int repeats = 3, string letter = "")
    {
        Devices.Feed(key, true);
        if (letter.Length > 0) Devices.FeedText(letter);
        Play();
        Repeat(key, repeats, letter);
    }

    /// <summary>Goes on holding a key that is down, then lets it go.</summary>
    protected static void Repeat(Key key, int repeats, string letter = "")
    {
        for (; repeats > 0; repeats--)
        {
            Devices.Feed(key, true, repeated: true);
            if (letter.Length > 0) Devices.FeedText(letter);
            Play();
        }
        Devices.Feed(key, false);
        Play();
    }

    protected static void Type(string text)
    {
        Devices.FeedText(text);
        Play(2);
    }
}
