using Orvo.Engine.Graphics;
using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>Keeps an object of the interface over a point of the world, as the main camera sees it.</summary>
public sealed class Marker : Component
{
    private static readonly Vector2 OutOfSight = new(-100000);

    /// <summary>What it follows; without it, <see cref="Point"/> counts in the world.</summary>
    public Transform? Target { get; set; }
    public Vector3 Point { get; set; }

    /// <summary>Half width and height in units of an ellipse round the middle of the screen that it never leaves; 0 lets it go.</summary>
    public Vector2 Ellipse { get; set; }

    /// <summary>Whether it stands on the ellipse because its point lies outside.</summary>
    public bool IsAtEdge { get; private set; }

    /// <summary>Where the point lies from the middle of the screen, in degrees anticlockwise from the right.</summary>
    public float Direction { get; private set; }

    /// <summary>Metres in front of the camera.</summary>
    public float Distance { get; private set; }

    protected override void OnWake() => Object.GetOrAdd<Rect>().Free = true;

    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera) return;
        var seen = camera.ToScreen(Target is null ? Point : Target.Object.IsDestroyed ? Point : Target.PointToWorld(Point));
        Distance = seen.Z;
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        var place = new Vector2(seen.X, seen.Y) - middle;
        // Behind the camera everything is seen mirrored.
        if (seen.Z < 0) place = -place * 1000;
        Direction = MathF.Atan2(place.Y, place.X) * Maths.ToDegrees;
        IsAtEdge = false;
        if (Ellipse != Vector2.Zero)
        {
            var axes = Ellipse * (Object.Get<Rect>()!.Canvas?.Scale ?? 1);
            var reach = (place / axes).Length();
            IsAtEdge = reach > 1;
            if (IsAtEdge) place /= reach;
        }
        else if (seen.Z < 0)
        {
            place = OutOfSight;
        }
        place += middle;
        Transform.Position = new Vector3(place, 0);
    }
}

/// <summary>Explains its object in a small panel, once the mouse rests on it or the focus has reached it.</summary>
public sealed class Tooltip : Component, IHoverable
{
    private const double Wait = 0.45, Reading = 3;
    private double since = double.PositiveInfinity;
    private double until = double.PositiveInfinity;
    private SceneObject? panel;

    // Whoever goes elsewhere, or takes something else into his hands, has read it.
    private bool wasFocused;
    private DeviceKind shownTo;

    public string Text { get; set; } = "";

    private bool IsFocused => Focus.IsShown && Focus.Current is { } focused && focused.Object == Object;

    void IHoverable.Enter(Pointer pointer) => since = Clock.RealTime;
    void IHoverable.Leave(Pointer pointer) => Hide();

    /// <summary>Explains at once, and for a while: fingers rest on nothing.</summary>
    public void Tell()
    {
        Hide();
        Show();
        until = Clock.RealTime + Reading;
    }

    // A row or a word lets the mouse through to what lies behind.
    protected override void OnWake()
    {
        if (Object.Get<Graphic>() is { } seen) seen.CatchesTouches = true;
        else Object.Add<TouchArea>();
    }

    protected override void OnDisabled() => Hide();

    protected override void OnFrame()
    {
        if (wasFocused != IsFocused || (panel is not null && shownTo != Devices.Last)) Hide();
        wasFocused = IsFocused;
        if (wasFocused && since == double.PositiveInfinity) since = Clock.RealTime;
        // Who presses knows enough, and what opens below needs the place.
        if (Devices.WasPressed(MouseButton.Left) || Clock.RealTime > until) Hide();
        else if (panel is null && Clock.RealTime - since > Wait) Show();
    }

    private void Hide()
    {
        since = until = double.PositiveInfinity;
        panel?.Destroy();
        panel = null;
    }

    private void Show()
    {
        if (Object.Get<Rect>() is not { Canvas: { } canvas } rect || Text.Length == 0) return;
        const float Gap = 12;
        var made = Kit.Column(0, (20, 14)).On(Theme.Ink, Theme.CardRadius, 2).Pin(Place.BottomLeft);
        made.Object.Name = "Tooltip";
        var text = Kit.Text(Text, Theme.Small, Theme.Text).Wrapped();
        text.Rect.MaxWidth = 460;
        canvas.Holds(made.Holds(text));
        (panel, wasFocused, shownTo) = (made.Object, IsFocused, Devices.Last);
        var size = made.RectOf();
        size.LayOutNow();
        // Over the object or below it, nearer or further where it would cover what stands beside it, and always inside.
        var (left, low, width, height) = rect.Local;
        var corner = canvas.Transform.PointToLocal(rect.Transform.PointToWorld(new Vector3(left, low, 0)));
        var (canvasLeft, canvasLow, canvasWidth, canvasHeight) = canvas.Rect.Local;
        var x = Math.Clamp(corner.X - canvasLeft + (width - size.Width) / 2, Gap, Math.Max(Gap, canvasWidth - size.Width - Gap));
        var y = corner.Y - canvasLow;
        var least = float.PositiveInfinity;
        foreach (var away in (ReadOnlySpan<float>)[Gap, Gap / 2, 2 * Gap, 4 * Gap])
        {
            Try(y + height + away);
            Try(y - away - size.Height);
        }
        made.FadeIn(Theme.Quick);

        void Try(float above)
        {
            if (above < Gap || above + size.Height > canvasHeight - Gap) return;
            var before = size.Position;
            size.Position = new Vector2(x, above);
            var covered = CoveredBy(size, canvas);
            if (covered < least) least = covered;
            else size.Position = before;
        }
    }

    /// <summary>How much of texts and buttons lies below the panel.</summary>
    private static float CoveredBy(Rect panel, Canvas canvas)
    {
        var (middle, half) = Focus.Bounds(panel);
        var covered = 0f;
        foreach (var thing in canvas.Object.GetInChildren<Component>())
        {
            if (thing is not (Label { Text.Length: > 0 } or Button or Toggle) || thing.Transform.IsBelow(panel.Transform)) continue;
            var (itsMiddle, itsHalf) = Focus.Bounds(thing.Object.Get<Rect>()!);
            var shared = Vector2.Min(middle + half, itsMiddle + itsHalf) - Vector2.Max(middle - half, itsMiddle - itsHalf);
            if (shared is { X: > 0, Y: > 0 }) covered += shared.X * shared.Y;
        }
        return covered;
    }
}
