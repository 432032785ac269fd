using Orvo.Engine.Graphics;
using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>
/// Reaches every control without a mouse: arrows, Tab, the gamepad's cross and left stick move the focus, Enter, Space and the
/// lower button press, Escape and the right button go back.
/// </summary>
public static partial class Focus
{
    // Seconds after which a held button repeats for the first time, and then each time.
    internal const float FirstRepeat = 0.4f;
    internal const float NextRepeat = 0.11f;

    /// <summary>The gamepad's cross or stick repeats faster after it was held for so many seconds: the player has far to go.</summary>
    private const float LongHold = 1.5f;
    /// <summary>Seconds between two steps from then on.</summary>
    private const float QuickRepeat = 0.035f;

    /// <summary>Counts as distance to controls in another row: more than any window is wide.</summary>
    private const float OtherRow = 100_000;

    /// <summary>Seconds before a lost focus moves on. By then a screen that opens has moved most of its things into place.</summary>
    private const float Patience = 0.25f;

    /// <summary>Keys and letters of this frame in the order in which they came.</summary>
    private static readonly List<(Stroke Stroke, string Text)> Strokes = [];
    private static readonly List<Control> Found = [];

    /// <summary>Where the focus was, the latest last: it returns there when a dialog closes.</summary>
    private static readonly List<Control> Past = [];

    /// <summary>The control that had the focus on each screen when the player left it.</summary>
    private static readonly Dictionary<int, (string Name, Vector2 Place)> LeftAt = [];
    /// <summary>The open screen, by the number that the game gave to <see cref="Enter"/>; 0 for none.</summary>
    private static int screen;
    private static Control? current;

    /// <summary>The field in which the last key was pressed. While the key is held, it writes into no other.</summary>
    private static Control? writtenIn;
    /// <summary>The direction in which the gamepad's cross or stick was held in the last frame.</summary>
    private static Vector2 stick;
    private static double repeatAt;
    private static double heldSince;
    /// <summary>When the wait began after which the focus moves on; no number while it may stay.</summary>
    private static double lostAt = double.NaN;

    /// <summary>
    /// The control that has the focus only because nothing else can be pressed yet: the way back of a page that waits for the server.
    /// </summary>
    private static Control? stopgap;
    private static bool shows;
    private static FocusRing? ring;

    /// <summary>The control that gets the keys.</summary>
    public static Control? Current => current is { Running: true } ? current : null;

    /// <summary>Whether the ring is shown: the player steers with keys or a gamepad.</summary>
    public static bool IsShown => shows;

    /// <summary>Whether letters go into a text field; then they steer nothing else.</summary>
    public static bool IsTyping => Current is ITypes { IsTyping: true };

    /// <summary>Whether the next letter begins to write: a text field was reached without a mouse.</summary>
    public static bool AwaitsLetters => shows && Current is ITypes { IsTyping: false } and Control { IsUsable: true, Rect.Canvas.TakesFocus: true };

    /// <summary>Gives the keys to a control, or to none. <see cref="Show"/> also shows the ring and scrolls to the control.</summary>
    public static void Set(Control? control)
    {
        if (ReferenceEquals(current, control)) return;
        var before = current;
        current = control;
        if (before is { IsDestroyed: false }) before.FocusChanged(false);
        ScreenKeyboard.Follow(control);
        if (control is null) return;
        if (!ScreenKeyboard.Has(control)) Remember(control);
        control.FocusChanged(true);
    }

    /// <summary>Another screen replaces the one before. The focus begins anew there, or where it was when the player last left that screen.</summary>
    public static void Enter(int next)
    {
        if (next == screen) return;
        if (Current is { } from and not Button { GoesBack: true }) LeftAt[screen] = (from.Object.Name, Bounds(from).Middle);
        screen = next;
        Past.Clear();
        Set(null);
    }

    /// <summary>Forgets where the focus was on each screen, because the player leaves the place that they belong to.</summary>
    public static void LeaveScreens()
    {
        LeftAt.Clear();
        screen = 0;
    }

    /// <summary>Shows the focus where it was last or, if that is gone, where a screen begins; with a part, only inside that.</summary>
    public static void Begin(Transform? part = null)
    {
        Collect();
        if (part is not null) Found.RemoveAll(control => !control.Transform.IsBelow(part));
        ShowFirst();
    }

    /// <summary>Gives the focus to the next thing to do. While the player uses the mouse it stays hidden, and keys will begin there.</summary>
    public static void Lead(Control next)
    {
        if (shows && next.Running) Show(next);
        else Remember(next);
    }

    /// <summary>Forgets where the focus was in this part, so that it begins anew when the part opens again.</summary>
    public static void Renew(Transform part) => Past.RemoveAll(control => control.IsDestroyed || control.Transform.IsBelow(part));

    /// <summary>Presses the topmost button that goes back or closes a dialog; false when there is none.</summary>
    public static bool GoBack()
    {
        // A button that goes back counts even when it takes no focus.
        Collect(IsPressable);
        for (var i = Found.Count - 1; i >= 0; i--)
        {
            if (Found[i] is not Button { GoesBack: true } button) continue;
            button.Activate();
            return true;
        }
        return false;
    }

    internal static void Start()
    {
        Devices.KeyPressed += static stroke => Strokes.Add((stroke, ""));
        Devices.Typed += static (text, stroke) => Strokes.Add((stroke, text));
        Loop.Add(Phase.Begin, HandleInput);
        Loop.Restarted += Forget;
        Scenes.Loaded += static _ => LetGo();
    }

    /// <summary>A canvas takes no focus any more.</summary>
    internal static void Leave(Canvas canvas)
    {
        if (current?.Rect.Canvas == canvas) Set(null);
    }

    /// <summary>A control was hidden, switched off or destroyed.</summary>
    internal static void Lost(Control control)
    {
        if (ReferenceEquals(current, control)) Set(null);
    }

    /// <summary>
    /// The mouse or a finger went down on a thing, or beside the interface (null). The ring disappears, and keys go to the pressed control if it takes
    /// the focus.
    /// </summary>
    internal static void PressedOn(SceneObject? thing)
    {
        shows = false;
        var control = thing?.GetInParents<Control>();
        Set(control is { TakesFocus: true, IsUsable: true, Rect.Canvas.TakesFocus: true } ? control : null);
    }

    /// <summary>Puts the ring round the focused control, over everything else of its canvas.</summary>
    internal static void Settle()
    {
        var target = shows ? Current : null;
        if (target?.Rect.Canvas is not { } canvas)
        {
            if (ring.Alive() is { } old && old.Object.Active) old.Object.Active = false;
            return;
        }
        if (ring.Alive() is not { } shown || shown.Transform.Parent != canvas.Transform)
        {
            ring?.Object.Destroy();
            ring = shown = new SceneObject("Focus", canvas.Object).Add<FocusRing>();
            shown.Rect.Free = true;
        }
        shown.Object.Active = true;
        if (shown.Transform.SiblingIndex != canvas.Transform.ChildCount - 1) shown.Transform.ToLast();
        shown.Follow(target);
    }

    private static void HandleInput()
    {
        KeepInSight();
        if (Strokes.Count > 0) ScreenKeyboard.PutAway();
        // The key that opens a field writes nothing into it.
        var hasOpened = false;
        for (var i = 0; i < Strokes.Count; i++)
        {
            var (stroke, text) = Strokes[i];
            if (stroke.IsRepeated && !Repeats(stroke.Key, text)) continue;
            if (text.Length > 0)
            {
                if (hasOpened || stroke.IsCommand) continue;
                if (AwaitsLetters) ((ITypes)Current!).StartTyping();
                if (Current is not ITypes { IsTyping: true } field) continue;
                field.Write(text);
                writtenIn = Current;
                continue;
            }
            var wasTyping = IsTyping;
            if (!stroke.IsRepeated) writtenIn = wasTyping ? Current : null;
            Press(stroke);
            hasOpened = !wasTyping && IsTyping;
        }
        Strokes.Clear();
        for (var left = Devices.Presses(PadButton.South); left > 0; left--) Activate();
        if (Devices.WasPressed(PadButton.East) && Current?.Take(Key.Escape) != true) GoBack();
        Steer();
    }

    // Whether a held key may repeat. A question or field that has opened meanwhile must not take it for an answer.
    private static bool Repeats(Key key, string text) => text.Length > 0
        ? IsTyping && Current == writtenIn
        : key switch
        {
            Key.Enter or Key.KeypadEnter => Current is TextInput { IsTyping: true, HasLines: true } && Current == writtenIn,
            Key.Space or Key.Escape => false,
            _ => true,
        };

    private static void Remember(Control control)
    {
        const int Longest = 16;
        Past.Remove(control);
        if (Past.Count == Longest) Past.RemoveAt(0);
        Past.Add(control);
    }

    private static void Forget()
    {
        Strokes.Clear();
        Past.Clear();
        LeftAt.Clear();
        screen = 0;
        current = stopgap = writtenIn = null;
        stick = Vector2.Zero;
        lostAt = double.NaN;
        shows = false;
    }

    // A reference to a single control would keep the whole scene in memory after it has ended.
    private static void LetGo()
    {
        Found.Clear();
        Past.RemoveAll(static control => control.IsDestroyed);
        (stopgap, writtenIn, ring) = (stopgap.Alive(), writtenIn.Alive(), ring.Alive());
    }

    // A player without a mouse must always see the focus: when a screen closes or a dialog covers it, the focus moves to what is open now.
    private static void KeepInSight()
    {
        var waits = stopgap is not null && stopgap == Current;
        if (!shows || (IsAtHand(Current) && !waits))
        {
            (lostAt, stopgap) = (double.NaN, null);
            return;
        }
        if (double.IsNaN(lostAt)) lostAt = Clock.RealTime;
        if (Clock.RealTime - lostAt < Patience) return;
        lostAt = Clock.RealTime;
        Collect();
        if (waits && IsAtHand(Current) && !Found.Exists(IsToDo)) return;
        // A control that can't be used any more, such as an award that was taken, hands the focus to its neighbour.
        if (Current is { IsUsable: false } done && IsOpen(done) && Nearest(done) is { } neighbour) Show(neighbour);
        else ShowFirst();
    }

    private static void ShowFirst()
    {
        Show(First());
        // If there is only the way back, it has the focus until something else can be pressed. While a loading screen covers everything, there is nothing to
        // wait for.
        stopgap = Found.Count == 0 || Found.Exists(IsToDo) ? null : Current;
        if (stopgap is not null) Past.Remove(stopgap);
    }

    private static bool IsToDo(Control control) => control is not (Button { GoesBack: true } or Button { IsAside: true });

    private static bool IsAtHand(Control? control) => control is not null && (control is ITypes { IsTyping: true } || IsReachable(control));

    private static void Press(Stroke stroke)
    {
        HasScrolled = false;
        if (Current is { } focused && focused.Take(stroke)) return;
        switch (stroke.Key)
        {
            case Key.Left:
                Move(-Vector2.UnitX);
                break;
            case Key.Right:
                Move(Vector2.UnitX);
                break;
            case Key.Up:
                Move(Vector2.UnitY);
                break;
            case Key.Down:
                Move(-Vector2.UnitY);
                break;
            case Key.Tab:
                Step(stroke.HasShift ? -1 : 1);
                break;
            case Key.Enter or Key.KeypadEnter or Key.Space:
                Activate();
                break;
            case Key.Escape:
                GoBack();
                break;
        }
    }

    // The cross and the stick repeat while they are held.
    private static void Steer()
    {
        var way = new Vector2(Devices.Axis(PadAxis.LeftX), Devices.Axis(PadAxis.LeftY));
        if (Devices.IsHeld(PadButton.Left)) way.X = -1;
        if (Devices.IsHeld(PadButton.Right)) way.X = 1;
        if (Devices.IsHeld(PadButton.Down)) way.Y = -1;
        if (Devices.IsHeld(PadButton.Up)) way.Y = 1;
        way = MathF.Abs(way.X) > MathF.Abs(way.Y) ? new Vector2(MathF.Round(way.X), 0) : new Vector2(0, MathF.Round(way.Y));
        var isNew = way != stick;
        stick = way;
        if (way == Vector2.Zero || (!isNew && Clock.RealTime < repeatAt)) return;
        if (isNew) heldSince = Clock.RealTime;
        repeatAt = Clock.RealTime + (isNew ? FirstRepeat : Clock.RealTime - heldSince < LongHold ? NextRepeat : QuickRepeat);
        Press(way.X < 0 ? Key.Left : way.X > 0 ? Key.Right : way.Y > 0 ? Key.Up : Key.Down);
    }

    private static void Activate()
    {
        // A control that a dialog covers must not be pressed.
        if (!IsAtHand(Current))
        {
            Collect();
            ShowFirst();
            return;
        }
        shows = true;
        Current!.Activate();
    }

    private static void Move(Vector2 way)
    {
        Collect();
        if (!IsAtHand(Current))
        {
            ShowFirst();
            return;
        }
        var next = Next(Current!, way);
        HasScrolled = TryScroll(Current!, next, way);
        if (!HasScrolled) GoOn(next);
    }

    private static void GoOn(Control? next)
    {
        // The focus does not return to the way back, or to what stands aside, if the player only passed by there.
        if (next is not null && Current is { } from && !IsToDo(from)) Past.Remove(from);
        Show(next);
    }

    /// <summary>The nearest of the found controls in a direction.</summary>
    private static Control? Next(Control from, Vector2 way)
    {
        var next = FindBest(control => control == from ? float.PositiveInfinity : Distance(from, control, way));
        // An arrow that reaches a row of tabs from above or below goes to the open one.
        return way.Y != 0 && ChosenBeside(next) is { } chosen && chosen != next && GroupOf(chosen) != GroupOf(from)
            && MathF.Abs(Bounds(chosen).Middle.Y - Bounds(next!).Middle.Y) < 1 ? chosen : next;
    }

    private static float Distance(Control from, Control to, Vector2 way)
    {
        // A control that shares a line with its caption counts as large as that line.
        var (start, end) = (Bounds(from.Line ?? from.Rect), Bounds(to.Line ?? to.Rect));
        var seen = SeenFrom(from.Transform, to.Transform, end);
        return Distance(SeenFrom(to.Transform, from.Transform, start), seen, way) + Vector2.Distance(seen.Middle, end.Middle);
    }

    /// <summary>The place of a thing as it is seen from outside its list: what is scrolled out of sight counts as lying at the list's edge.</summary>
    private static (Vector2 Middle, Vector2 Half) SeenFrom(Transform outside, Transform thing, (Vector2 Middle, Vector2 Half) place)
    {
        for (var at = thing.Parent; at is not null && !outside.IsBelow(at); at = at.Parent)
        {
            if (at.Object.Get<IReveals>() is not Component view) continue;
            var (middle, half) = Bounds(view.Object.Get<Rect>()!);
            var low = Vector2.Clamp(place.Middle - place.Half, middle - half, middle + half);
            var high = Vector2.Clamp(place.Middle + place.Half, middle - half, middle + half);
            place = ((low + high) / 2, (high - low) / 2);
        }
        return place;
    }

    private static Control? Nearest(Control from)
    {
        var place = Bounds(from).Middle;
        return FindBest(control => IsToDo(control) ? Vector2.Distance(place, Bounds(control).Middle) : float.PositiveInfinity);
    }

    private static void Step(int by)
    {
        Collect();
        if (Found.Count == 0) return;
        var index = Current is { } from ? Found.IndexOf(from) : -1;
        // Without a focus, Tab begins at the first control that is not the way out.
        if (index < 0) index = Math.Max(0, Found.FindIndex(static control => control is not Button { GoesBack: true })) - by;
        GoOn(Found[(index + by + Found.Count) % Found.Count]);
        // A player who reaches a field by Tab wants to type at once.
        if (Current is ITypes field) field.StartTyping();
    }

    /// <summary>Goes to a control and brings it into sight.</summary>
    public static void Show(Control? control)
    {
        if (control is null) return;
        shows = true;
        Set(control);
        for (var at = control.Transform.Parent; at is not null; at = at.Parent)
            if (at.Object.Get<IReveals>() is { } view) view.Reveal(control.Rect);
    }

    private static Control? First()
    {
        for (var i = Past.Count - 1; i >= 0; i--)
            if (Found.Contains(Past[i])) return Past[i];
        // Where the focus was when the screen was left. If that was a tab, the tab that is open now.
        return ChosenBeside(FindBest(static control => LeftAt.TryGetValue(screen, out var left) && control.Object.Name == left.Name
                ? Vector2.Distance(Bounds(control).Middle, left.Place)
                : float.PositiveInfinity))
            ?? Found.Find(static control => control is Button { IsMain: true })
            // A screen begins at its top left, but not with its way out.
            ?? ChosenBeside(
                FindBest(static control => IsToDo(control) ? Bounds(control).Middle.X - Bounds(control).Middle.Y * 2 : float.PositiveInfinity))
            ?? Found.FirstOrDefault();
    }

    /// <summary>For a toggle of a group, such as a tab, the one that is chosen; any other control itself.</summary>
    private static Control? ChosenBeside(Control? control) =>
        control is Toggle && GroupOf(control) is { } group
            ? Found.Find(other => other is Toggle { Value: true } && GroupOf(other) == group) ?? control
            : control;

    private static ToggleGroup? GroupOf(Control control) => control.Object.GetInParents<ToggleGroup>();

    private static Control? FindBest(Func<Control, float> distance)
    {
        Control? best = null;
        var least = float.PositiveInfinity;
        foreach (var control in Found)
        {
            var away = distance(control);
            if (away >= least) continue;
            (best, least) = (control, away);
        }
        return best;
    }

    /// <summary>How far a control lies in a direction: a gap ahead counts in full, and one to the side counts more.</summary>
    private static float Distance((Vector2 Middle, Vector2 Half) from, (Vector2 Middle, Vector2 Half) to, Vector2 way)
    {
        var across = new Vector2(MathF.Abs(way.Y), MathF.Abs(way.X));
        var offset = to.Middle - from.Middle;
        var ahead = Vector2.Dot(offset, way);
        var size = Vector2.Dot(Vector2.Abs(way), Vector2.Min(from.Half, to.Half));
        // Behind, or so little ahead that the two stand side by side.
        if (ahead <= size * 0.5f + 1) return float.PositiveInfinity;
        var aside = MathF.Abs(Vector2.Dot(offset, across));
        var gapAhead = MathF.Max(0, ahead - Vector2.Dot(Vector2.Abs(way), from.Half + to.Half));
        var gapAside = MathF.Max(0, aside - Vector2.Dot(across, from.Half + to.Half));
        // A control above or below a wide one is not beside it.
        if (gapAhead == 0 && gapAside > 0) return float.PositiveInfinity;
        // From a button at the top right, the left arrow leads to the one at the top left, and not to a nearer one below.
        var elsewhere = way.X != 0 && gapAside > 0 ? OtherRow : 0;
        return elsewhere + gapAhead + gapAside * (gapAside > ahead ? 12 : 3) + aside * 0.1f + ahead * 0.05f;
    }

    // Finds every control that can take the focus now: shown, usable and not covered by something else.
    private static void Collect() => Collect(IsReachable);

    private static void Collect(Func<Control, bool> isWanted)
    {
        Found.Clear();
        foreach (var canvas in Canvas.All)
            if (canvas.TakesFocus) canvas.CollectControls(Found);
        Found.RemoveAll(control => !isWanted(control));
        for (var i = Found.Count - 1; i >= 0; i--)
        {
            if (Found[i].Object.GetInParents<FocusFence>() is not { } fence) continue;
            Found.RemoveAll(control => !control.Transform.IsBelow(fence.Transform));
            return;
        }
    }

    private static bool IsReachable(Control control) => control.TakesFocus && IsPressable(control);

    private static bool IsPressable(Control control) => control.IsUsable && IsOpen(control);

    /// <summary>Nothing else covers it.</summary>
    private static bool IsOpen(Control control)
    {
        var place = Bounds(control).Middle;
        // A control that is scrolled out of sight can be scrolled back, so it is enough that nothing covers its view.
        for (var at = control.Transform.Parent; at is not null; at = at.Parent)
            if (at.Object.Get<IReveals>() is Component view)
            {
                var (middle, half) = Bounds(view.Object.Get<Rect>()!);
                place = Vector2.Clamp(place, middle - half * 0.98f, middle + half * 0.98f);
                var covers = Pointers.Hit(place)?.Transform;
                return covers is null || covers.IsBelow(view.Transform);
            }
        place = Vector2.Clamp(place, Vector2.One, new Vector2(Screen.Width - 1, Screen.Height - 1));
        var top = Pointers.Hit(place)?.Transform;
        return top is null || top.IsBelow(control.Transform) || control.Transform.IsBelow(top);
    }

    private static (Vector2 Middle, Vector2 Half) Bounds(Control control) => Bounds(control.Rect);

    internal static (Vector2 Middle, Vector2 Half) Bounds(Rect rect)
    {
        var (left, low, width, height) = rect.Local;
        var a = Point(left, low);
        var b = Point(left + width, low + height);
        return ((a + b) / 2, Vector2.Abs(b - a) / 2);

        Vector2 Point(float x, float y)
        {
            var world = rect.Transform.PointToWorld(new Vector3(x, y, 0));
            if (rect.Canvas is not { InWorld: true } || Camera.Main is not { } camera) return new Vector2(world.X, world.Y);
            var seen = camera.ToScreen(world);
            return new Vector2(seen.X, seen.Y);
        }
    }
}

/// <summary>Keeps the focus inside its object while that is open, though other things can be seen and clicked beside it.</summary>
public sealed class FocusFence : Component;

/// <summary>A control that takes typed letters.</summary>
internal interface ITypes
{
    bool IsTyping { get; }
    void StartTyping();
    void Write(string text);
}

/// <summary>A view that can bring a part of its content into sight.</summary>
internal interface IReveals
{
    void Reveal(Rect rect);
}

/// <summary>The accent ring round the focused control, in the shape of the control.</summary>
internal sealed class FocusRing : Graphic
{
    private const float Gap = 4;
    private const float Thick = 3;
    private float radius;
    private float lean;

    public void Follow(Control control)
    {
        var shape = control.Object.Get<Image>();
        var rect = control.Rect;
        var parent = Transform.Parent!;
        var middle = parent.PointToLocal(rect.Transform.PointToWorld(new Vector3(rect.Middle, 0)));
        var size = rect.Size * Vector2.Abs(new Vector2(rect.Transform.Scale.X, rect.Transform.Scale.Y)) / new Vector2(parent.Scale.X, parent.Scale.Y)
            + new Vector2(2 * (Gap + Thick));
        if (Rect.Size != size) Rect.Size = size;
        Rect.Position = new Vector2(middle.X, middle.Y) - ((new Vector2(0.5f) - parent.Object.Get<Rect>()!.Pivot) * parent.Object.Get<Rect>()!.Size);
        var (newRadius, newLean) = ((shape?.Radius ?? Theme.CardRadius) + Gap + Thick, shape?.Lean ?? 0);
        if (radius == newRadius && lean == newLean) return;
        (radius, lean) = (newRadius, newLean);
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        var (left, low, width, height) = Rect.Local;
        var clear = Theme.Accent.WithAlpha(0);
        var slant = MathF.Abs(lean) * (height - 2 * (Gap + Thick)) / 2;
        brush.Box(new Vector2(left + slant, low), new Vector2(left + width - slant, low + height),
            new Fill(clear) { Border = Thick, Edge = Theme.Accent, Radius = radius, Lean = lean });
    }
}

/// <summary>A ring of its own for a control that only looks focused.</summary>
internal sealed class PosedRing : Component
{
    private FocusRing ring = null!;

    protected override void OnWake()
    {
        ring = new SceneObject("Focus", Object).Add<FocusRing>();
        ring.Rect.Free = true;
    }

    protected override void OnLateFrame() => ring.Follow(Object.Get<Control>()!);
}
