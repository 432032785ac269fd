using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>
/// A view onto larger content. It is dragged, flung or turned with the wheel, and follows the focus.
/// </summary>
public sealed class Scroll : Component, IDraggable, IWheelable, IReveals
{
    private const float WheelStep = 120;
    /// <summary>The part of its speed that a flung view still has after a second.</summary>
    private const float Friction = 0.05f;
    /// <summary>Units a second below which it stops.</summary>
    private const float Slowest = 12;
    /// <summary>Units at each end over which the content fades out.</summary>
    private const float Faded = 40;
    /// <summary>The share of the view that an arrow key scrolls.</summary>
    private const float Page = 0.7f;

    /// <summary>Fingers seldom move straight: a slanted drag is still taken.</summary>
    private const float Slant = 0.7f;

    private readonly HandSpeed hand = new();
    private Vector2 offset;
    private Vector2 goal;
    private bool isGliding;
    private bool isHeld;
    /// <summary>The offset that the listeners of <see cref="Moved"/> know.</summary>
    private Vector2 told = new(float.NaN);
    /// <summary>Both size versions together, of the view and of its content, when the offset was last checked against its range.</summary>
    private int seenSizes = -1;

    /// <summary>What is moved. It hangs at the top left of this object.</summary>
    public Rect Content { get; set; } = null!;
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>Goes on by itself after a fling.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>Units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Tells the new <see cref="Position"/>, at most once a frame.</summary>
    public Signal<Vector2> Moved { get; } = new();
    /// <summary>A drag began (true) or ended.</summary>
    public Signal<bool> Dragged { get; } = new();

    public Rect Rect => Object.GetOrAdd<Rect>();
    public ScrollBar Bar { get; internal set; } = null!;

    /// <summary>How far the content has moved from its start, right and down, in units.</summary>
    public Vector2 Offset
    {
        get => offset;
        set
        {
            Velocity = Vector2.Zero;
            isGliding = false;
            Put(Clamp(value));
        }
    }

    /// <summary>The farthest offset.</summary>
    public Vector2 Range => Vector2.Max(Vector2.Zero, Content.Size - Rect.Size) * new Vector2(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    /// <summary>From 0 to 1: left to right, and bottom to top, so that a list begins at Y = 1.</summary>
    public Vector2 Position
    {
        get
        {
            var range = Range;
            return new Vector2(range.X > 0 ? offset.X / range.X : 0, range.Y > 0 ? 1 - offset.Y / range.Y : 1);
        }
        set => Offset = new Vector2(value.X, 1 - value.Y) * Range;
    }

    public void ToStart() => Offset = Vector2.Zero;

    /// <summary>Moves until a part of the content stands in the middle, or as near as the ends allow.</summary>
    public void Center(Rect part, bool glide = true) => GoTo(PlaceOf(part).Middle - Rect.Size / 2, glide);

    /// <summary>Moves no farther than needed to show a part of the content.</summary>
    public void Reveal(Rect part)
    {
        const float Air = 24;
        var (middle, half) = PlaceOf(part);
        var from = isGliding ? goal : offset;
        GoTo(Vector2.Max(Vector2.Min(from, middle - half - new Vector2(Air)), middle + half + new Vector2(Air) - Rect.Size), glide: true);
    }

    public void GoTo(Vector2 place, bool glide)
    {
        if (!glide)
        {
            Offset = place;
            return;
        }
        goal = Clamp(place);
        isGliding = true;
        Velocity = Vector2.Zero;
    }

    /// <summary>Whether at least a line lies out of sight in a direction, with y up.</summary>
    internal bool HasMore(Vector2 way)
    {
        var place = isGliding ? goal : offset;
        var hidden = way.X > 0 || way.Y < 0 ? Range - place : place;
        return Vector2.Dot(Vector2.Abs(way), hidden) > Theme.Touch;
    }

    /// <summary>Moves on in a direction, by most of what is in sight.</summary>
    internal void Turn(Vector2 way) => GoTo((isGliding ? goal : offset) + Page * new Vector2(way.X, -way.Y) * Rect.Size, glide: true);

    /// <summary>Moves the view along when the content changes its length, so that the same part stays in sight. A movement under way goes on.</summary>
    internal void Shift(float down)
    {
        if (down == 0) return;
        goal.Y += down;
        Put(offset + new Vector2(0, down));
    }

    bool IDraggable.Wants(Pointer pointer, Vector2 way)
    {
        var (x, y) = (MathF.Abs(way.X), MathF.Abs(way.Y));
        return (Range.Y > 0 && y > x * Slant) || (Range.X > 0 && x > y * Slant);
    }

    void IDraggable.BeginDrag(Pointer pointer)
    {
        isHeld = true;
        isGliding = false;
        Velocity = Vector2.Zero;
        hand.Begin();
        Dragged.Raise(true);
    }

    void IDraggable.Drag(Pointer pointer)
    {
        var move = pointer.MoveIn(Rect) * new Vector2(Horizontal ? -1 : 0, Vertical ? 1 : 0);
        var beyond = offset - Clamp(offset);
        // Beyond its ends the content follows the finger less and less.
        if (beyond.X * move.X > 0) move.X *= 0.4f;
        if (beyond.Y * move.Y > 0) move.Y *= 0.4f;
        Put(offset + move);
        hand.Add(move);
    }

    void IDraggable.EndDrag(Pointer pointer)
    {
        isHeld = false;
        if (Inertia) Velocity = hand.Value;
        Dragged.Raise(false);
    }

    bool IWheelable.Turn(Pointer pointer, Vector2 steps)
    {
        var move = new Vector2(steps.X, -steps.Y);
        if (!Vertical) move = new Vector2(steps.X - steps.Y, 0);
        var from = isGliding ? goal : offset;
        var to = Clamp(from + move * WheelStep);
        if (to == from) return false;
        GoTo(to, glide: true);
        return true;
    }

    protected override void OnFrame()
    {
        var time = Clock.RealFrameTime;
        if (isHeld)
        {
            hand.Pass(time);
            return;
        }
        if (isGliding)
        {
            var next = offset + (goal - offset) * (1 - MathF.Exp(-16 * time));
            isGliding = Vector2.DistanceSquared(next, goal) > 0.25f;
            Put(isGliding ? next : goal);
            return;
        }
        var ends = Clamp(offset);
        if (ends != offset)
        {
            var next = offset + (ends - offset) * (1 - MathF.Exp(-14 * time));
            Velocity = Vector2.Zero;
            Put(Vector2.DistanceSquared(next, ends) < 0.25f ? ends : next);
        }
        else if (Velocity != Vector2.Zero)
        {
            Put(offset + Velocity * time);
            Velocity *= MathF.Pow(Friction, time);
            if (Velocity.Length() < Slowest) Velocity = Vector2.Zero;
        }
    }

    protected override void OnLateFrame()
    {
        // When the content or the view has grown or shrunk, the offset may lie beyond the new end.
        if (seenSizes != Content.SizeVersion + Rect.SizeVersion)
        {
            seenSizes = Content.SizeVersion + Rect.SizeVersion;
            if (!isHeld && !isGliding && Velocity == Vector2.Zero) Put(Clamp(offset));
        }
        FadeEnds();
        if (told == offset) return;
        told = offset;
        Moved.Raise(Position);
    }

    protected override void OnDisabled()
    {
        isHeld = isGliding = false;
        Velocity = Vector2.Zero;
    }

    // Where there is more to see, the content fades out.
    private void FadeEnds()
    {
        if (Object.Get<Mask>() is not { } mask) return;
        var before = Vector2.Clamp(offset, Vector2.Zero, new Vector2(Faded));
        var after = Vector2.Clamp(Range - offset, Vector2.Zero, new Vector2(Faded));
        mask.Fade = new Edges(before.X, before.Y, after.X, after.Y);
    }

    // The middle of a part of the content, right and down from the content's top left, and half its size.
    private (Vector2 Middle, Vector2 Half) PlaceOf(Rect part)
    {
        Content.LayOutNow();
        var world = part.Transform.PointToWorld(new Vector3(part.Middle, 0));
        var at = Content.Transform.PointToLocal(world);
        return (new Vector2(at.X, -at.Y), part.Size / 2);
    }

    private Vector2 Clamp(Vector2 place) => Vector2.Clamp(place, Vector2.Zero, Range);

    private void Put(Vector2 place)
    {
        offset = place;
        Content.Position = new Vector2(-place.X, place.Y);
    }
}

/// <summary>Lets a view with nothing to press take the focus, so that arrows and the gamepad's cross scroll it.</summary>
public sealed class PageTurner : Control
{
    public PageTurner() => ShowsState = false;

    public override bool TakesFocus => Object.Get<Scroll>() is { } view && view.Range != Vector2.Zero
        && !Object.GetInChildren<Control>().Exists(control => control != this && control.IsUsable);
}

/// <summary>A slim bar that shows where a scroll view stands, and moves it when dragged. Hidden when all is in sight.</summary>
public sealed class ScrollBar : Graphic, IDraggable, IPressable
{
    private const float Shortest = 48;
    /// <summary>Where the handle begins, from the left or top of the bar, and how long it is. It has no length when all is in sight.</summary>
    private (float From, float Length, bool Held) shown;
    private bool isHeld;

    public ScrollBar() => CatchesTouches = true;

    public Scroll View { get; internal set; } = null!;
    public bool Horizontal { get; internal set; }

    /// <summary>The middle of the handle, in units round the pivot of the bar.</summary>
    public Vector2 Handle
    {
        get
        {
            var (left, low, width, height) = Rect.Local;
            var at = shown.From + shown.Length / 2;
            return Horizontal ? new Vector2(left + at, low + height / 2) : new Vector2(left + width / 2, low + height - at);
        }
    }

    protected override void OnLateFrame()
    {
        var range = Horizontal ? View.Range.X : View.Range.Y;
        var seen = Horizontal ? View.Rect.Width : View.Rect.Height;
        var track = Horizontal ? Rect.Width : Rect.Height;
        var length = range <= 0 ? 0 : Math.Max(Shortest, track * seen / (seen + range));
        var at = Math.Clamp((Horizontal ? View.Offset.X : View.Offset.Y) / Math.Max(1, range), 0, 1) * (track - length);
        CatchesTouches = length > 0;
        if (shown == (at, length, isHeld)) return;
        shown = (at, length, isHeld);
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        if (shown.Length <= 0) return;
        var (left, low, width, height) = Rect.Local;
        var color = isHeld ? Theme.Accent : Theme.Muted.WithAlpha(0.5f);
        var half = 3;
        var (min, max) = Horizontal
            ? (new Vector2(left + shown.From, low + height / 2 - half), new Vector2(left + shown.From + shown.Length, low + height / 2 + half))
            : (new Vector2(left + width / 2 - half, low + height - shown.From - shown.Length), new Vector2(left + width / 2 + half, low + height - shown.From));
        brush.Box(min, max, new Fill(color) { Radius = half });
    }

    // A press beside the handle brings it there.
    void IPressable.Press(Pointer pointer)
    {
        isHeld = true;
        var away = pointer.In(Rect) - Handle;
        if (MathF.Abs(Horizontal ? away.X : away.Y) > shown.Length / 2) Move(away);
    }

    void IPressable.Release(Pointer pointer) => isHeld = false;
    void IPressable.Click(Pointer pointer) { }
    void IDraggable.BeginDrag(Pointer pointer) { }
    void IDraggable.EndDrag(Pointer pointer) { }

    void IDraggable.Drag(Pointer pointer) => Move(pointer.MoveIn(Rect));

    private void Move(Vector2 move)
    {
        var free = (Horizontal ? Rect.Width : Rect.Height) - shown.Length;
        if (free <= 0) return;
        View.Offset += Horizontal ? new Vector2(move.X * View.Range.X / free, 0) : new Vector2(0, -move.Y * View.Range.Y / free);
    }
}
