using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

// The ways from control to control, for scripts that play without a mouse.
public static partial class Focus
{
    private static readonly (Key Key, Vector2 Way)[] Arrows =
        [(Key.Down, -Vector2.UnitY), (Key.Up, Vector2.UnitY), (Key.Left, -Vector2.UnitX), (Key.Right, Vector2.UnitX)];

    /// <summary>
    /// The first key on the shortest way to the control under a point of the window: an arrow, Enter if that control has the focus already, or
    /// None if no way leads there. Blocked are the arrows that turned out not to move the focus.
    /// </summary>
    public static Key Towards(Vector2 pixel, IReadOnlySet<(Control?, Key)> blocked)
    {
        var target = Pointers.Hit(pixel)?.GetInParents<Control>();
        return target is null ? Key.None : Towards(target, blocked);
    }

    /// <summary>The same for a given control, which may be scrolled out of sight.</summary>
    public static Key Towards(Control target, IReadOnlySet<(Control?, Key)> blocked)
    {
        if (Current == target) return Key.Enter;
        Collect();
        // Without a focus, any arrow only shows where it begins.
        if (!IsAtHand(Current)) return Found.Contains(target) ? Key.Down : Key.None;
        return Spread(Current!, blocked).GetValueOrDefault(target);
    }

    /// <summary>The middle of a control, in pixels from the bottom left.</summary>
    public static Vector2 PlaceOf(Control control) => Bounds(control).Middle;

    /// <summary>Every control that a player could reach and press now without a mouse.</summary>
    public static IReadOnlyList<Control> All()
    {
        Collect();
        return [.. Found];
    }

    /// <summary>Every control that a mouse could press now, also during a drive, when the keys steer the car.</summary>
    public static IReadOnlyList<Control> AllForMouse()
    {
        var found = new List<Control>();
        foreach (var canvas in Canvas.All) canvas.CollectControls(found);
        found.RemoveAll(static control => !IsPressable(control));
        return found;
    }

    /// <summary>The names of all controls that a player sees but never reaches by arrows alone, from where the focus is or begins.</summary>
    public static IEnumerable<string> Unreached()
    {
        Collect();
        if ((IsAtHand(Current) ? Current : First()) is not { } start) return [];
        var reached = Spread(start, new HashSet<(Control?, Key)>());
        return [.. Found.Where(control => control != start && !reached.ContainsKey(control)).Select(static control => control.Object.Name)];
    }

    /// <summary>Every control that arrows lead to, with the first arrow of its way.</summary>
    private static Dictionary<Control, Key> Spread(Control start, IReadOnlySet<(Control?, Key)> blocked)
    {
        var reached = new Dictionary<Control, Key>();
        var open = new Queue<Control>([start]);
        while (open.TryDequeue(out var from))
            foreach (var (key, way) in Arrows)
                if (!blocked.Contains((from, key)) && Next(from, way) is { } next && next != start && reached.TryAdd(next, from == start ? key : reached[from]))
                    open.Enqueue(next);
        return reached;
    }
}
