using System.Runtime.CompilerServices;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>A finger or the mouse on the interface, from the press to its end. Positions are pixels from the bottom left.</summary>
public sealed class Pointer
{
    internal Pointer(int id) => Id = id;

    public int Id { get; }
    public Vector2 Position { get; internal set; }
    public Vector2 Move { get; internal set; }

    /// <summary>Where it went down.</summary>
    public Vector2 Start { get; internal set; }

    /// <summary>Whether it moved so far that it drags and no longer clicks.</summary>
    public bool IsDragging { get; internal set; }

    /// <summary>The object under it; during a press, the one that was there when the press began.</summary>
    public SceneObject? Over { get; internal set; }

    internal Component? PressTarget { get; set; }
    internal IDraggable? DragTarget { get; set; }

    /// <summary>Its position in units round the pivot of a rectangle.</summary>
    public Vector2 In(Rect rect) => Pointers.ToRect(Position, rect);

    /// <summary>Its last movement in units of a rectangle.</summary>
    public Vector2 MoveIn(Rect rect) => Pointers.ToRect(Position, rect) - Pointers.ToRect(Position - Move, rect);
}

/// <summary>Hears presses on its object and on everything below that has no listener of its own.</summary>
public interface IPressable
{
    void Press(Pointer pointer);

    /// <summary>The end of every press, also of one that became a drag or was cut short.</summary>
    void Release(Pointer pointer);

    /// <summary>Pressed and released on the same object without a drag between.</summary>
    void Click(Pointer pointer);
}

public interface IDraggable
{
    /// <summary>Whether it takes a drag in this direction; if not, the next draggable parent is asked.</summary>
    bool Wants(Pointer pointer, Vector2 way) => true;

    void BeginDrag(Pointer pointer);
    void Drag(Pointer pointer);
    void EndDrag(Pointer pointer);
}

public interface IHoverable
{
    void Enter(Pointer pointer);
    void Leave(Pointer pointer);
}

public interface IWheelable
{
    /// <summary>True when it moved and the wheel is used up.</summary>
    bool Turn(Pointer pointer, Vector2 steps);
}

/// <summary>Hears when a drag ends over its object, wherever that drag began.</summary>
public interface IDropTarget
{
    void Drop(Pointer pointer);
}

/// <summary>Tells widgets what fingers and the mouse do: always the topmost widget under them that catches touches.</summary>
public static class Pointers
{
    /// <summary>How far a press may slip and still click, in canvas units.</summary>
    private const float Slip = 14;

    private static readonly List<Pointer> Pressed = [];

    /// <summary>Fingers that were lifted from the interface in this frame: their last movement still belongs to it.</summary>
    private static readonly HashSet<int> JustLeft = [];
    private static readonly Pointer Mouse = new(0);
    private static List<IHoverable> hovered = [];
    private static List<IHoverable> hoveredNow = [];

    /// <summary>Whether a point of the window lies over the interface.</summary>
    public static bool IsOver(Vector2 pixel) => Hit(pixel) is not null;

    /// <summary>Whether this finger (0 is the mouse) went down on the interface; then it steers nothing else.</summary>
    public static bool Owns(int id)
    {
        foreach (var pointer in Pressed)
            if (pointer.Id == id) return pointer.Over is not null;
        return JustLeft.Contains(id);
    }

    /// <summary>The object that a press at this point would reach.</summary>
    public static SceneObject? Hit(Vector2 pixel)
    {
        var all = Canvas.All;
        // Canvases in the world lie behind all those on the screen.
        for (var pass = 0; pass < 2; pass++)
            for (var i = all.Count - 1; i >= 0; i--)
                if (all[i].InWorld == (pass == 1) && Hit(all[i], pixel) is { } hit) return hit;
        return null;
    }

    internal static void Start()
    {
        // The devices are registered first, so that they have read their input before it is used here.
        RuntimeHelpers.RunClassConstructor(typeof(Devices).TypeHandle);
        Loop.Add(Phase.Begin, HandleInput);
        Loop.Restarted += static () =>
        {
            Pressed.Clear();
            JustLeft.Clear();
            hovered.Clear();
        };
    }

    internal static Vector2 ToRect(Vector2 pixel, Rect rect)
    {
        var canvas = rect.Canvas;
        if (canvas?.FromScreen(pixel) is not { } point) return new Vector2(float.NaN);
        var world = canvas.InWorld ? canvas.Transform.PointToWorld(new Vector3(point, 0)) : new Vector3(point, 0);
        var local = rect.Transform.PointToLocal(world);
        return new Vector2(local.X, local.Y);
    }

    private static SceneObject? Hit(Canvas canvas, Vector2 pixel)
    {
        if (canvas.FromScreen(pixel) is not { } point) return null;
        var items = canvas.Items;
        var clips = canvas.Clips;
        for (var i = items.Length - 1; i >= 0; i--)
        {
            ref readonly var item = ref items[i];
            if (!item.Graphic.CatchesTouches || !Inside(point, item.Min, item.Max)) continue;
            if (!item.Graphic.Running || !item.Shade.Catches) continue;
            ref readonly var clip = ref clips[item.Clip];
            if (!Inside(point, clip.Min, clip.Max)) continue;
            var (left, low, width, height) = item.Rect.Local;
            var local = ToRect(pixel, item.Rect) - new Vector2(left, low);
            if (Inside(local, new Vector2(-0.01f), new Vector2(width, height) + new Vector2(0.01f))) return item.Graphic.Object;
        }
        return null;
    }

    private static bool Inside(Vector2 point, Vector2 min, Vector2 max) =>
        point.X >= min.X && point.Y >= min.Y && point.X <= max.X && point.Y <= max.Y;

    private static void HandleInput()
    {
        JustLeft.Clear();
        if (Canvas.All.Count == 0 && Pressed.Count == 0) return;
        var touches = Devices.AllTouches;
        for (var i = 0; i < touches.Count; i++) Follow(touches[i]);
        Hover();
    }

    private static void Follow(in Touch touch)
    {
        Pointer? pointer = null;
        foreach (var known in Pressed)
            if (known.Id == touch.Id) pointer = known;
        if (touch.Phase == TouchPhase.Began)
        {
            if (pointer is not null) End(pointer, clicks: false);
            pointer = new Pointer(touch.Id) { Position = touch.Position, Start = touch.Position, Over = Hit(touch.Position) };
            Pressed.Add(pointer);
            Focus.PressedOn(pointer.Over);
            pointer.PressTarget = Find<IPressable>(pointer.Over) as Component;
            (pointer.PressTarget as IPressable)?.Press(pointer);
            return;
        }
        if (pointer is null) return;
        pointer.Move = touch.Position - pointer.Position;
        pointer.Position = touch.Position;
        if (pointer.Move != Vector2.Zero) MoveOn(pointer);
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled) End(pointer, touch.Phase == TouchPhase.Ended);
    }

    private static void MoveOn(Pointer pointer)
    {
        if (!pointer.IsDragging)
        {
            var way = pointer.Position - pointer.Start;
            if (way.Length() < Slip * Screen.Height / Canvas.Height) return;
            pointer.IsDragging = true;
            pointer.DragTarget = FindDraggable(pointer, way);
            if (pointer.DragTarget is null) return;
            // A press that became somebody else's drag is no click.
            if (!ReferenceEquals(pointer.DragTarget, pointer.PressTarget)) LetGo(pointer);
            pointer.DragTarget.BeginDrag(pointer);
        }
        if (pointer.DragTarget is Component { IsDestroyed: false }) pointer.DragTarget.Drag(pointer);
    }

    private static void End(Pointer pointer, bool clicks)
    {
        Pressed.Remove(pointer);
        if (pointer.Over is not null) JustLeft.Add(pointer.Id);
        if (pointer.DragTarget is Component { IsDestroyed: false })
        {
            pointer.DragTarget.EndDrag(pointer);
            if (clicks) Find<IDropTarget>(Hit(pointer.Position))?.Drop(pointer);
        }
        var target = pointer.PressTarget;
        LetGo(pointer);
        if (!clicks || pointer.DragTarget is not null || target is not { Running: true }) return;
        if (Find<IPressable>(Hit(pointer.Position)) == (IPressable)target) ((IPressable)target).Click(pointer);
    }

    private static void LetGo(Pointer pointer)
    {
        var target = pointer.PressTarget;
        pointer.PressTarget = null;
        if (target is { IsDestroyed: false }) ((IPressable)target).Release(pointer);
    }

    private static void Hover()
    {
        Mouse.Position = Devices.Pointer;
        Mouse.Move = Devices.PointerMove;
        // Fingers do not hover.
        Mouse.Over = Devices.Last == DeviceKind.Touch ? null : Hit(Mouse.Position);
        hoveredNow.Clear();
        for (var at = Mouse.Over?.Transform; at is not null; at = at.Parent)
            for (var i = 0; i < at.Object.Components.Count; i++)
                if (at.Object.Components[i] is { Running: true } and IHoverable target) hoveredNow.Add(target);
        foreach (var old in hovered)
            if (!hoveredNow.Contains(old) && old is Component { IsDestroyed: false }) old.Leave(Mouse);
        foreach (var now in hoveredNow)
            if (!hovered.Contains(now)) now.Enter(Mouse);
        (hovered, hoveredNow) = (hoveredNow, hovered);

        if (Devices.Wheel == Vector2.Zero) return;
        for (var at = Mouse.Over?.Transform; at is not null; at = at.Parent)
            if (at.Object.Get<IWheelable>() is { } target && target.Turn(Mouse, Devices.Wheel)) return;
    }

    private static T? Find<T>(SceneObject? from) where T : class
    {
        for (var at = from?.Transform; at is not null; at = at.Parent)
            if (at.Object.Get<T>() is Component { Running: true } found) return (T)(object)found;
        return null;
    }

    private static IDraggable? FindDraggable(Pointer pointer, Vector2 way)
    {
        for (var at = pointer.Over?.Transform; at is not null; at = at.Parent)
            if (at.Object.Get<IDraggable>() is Component { Running: true } and IDraggable target && target.Wants(pointer, way)) return target;
        return null;
    }
}
