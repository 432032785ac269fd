namespace Orvo.Engine.Input;

public enum TouchPhase { Began, Moved, Still, Ended, Cancelled }

/// <summary>A finger on the screen, or the mouse with its left button held as finger 0. Pixels count from the bottom left.</summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Move);

/// <summary>
/// What the player's hands do, as of this frame. The window feeds it, and so does a script that plays the game.
/// </summary>
public static class Devices
{
    /// <summary>A stick that rests is never quite still; from here on somebody moves it.</summary>
    private const float Touched = 0.25f;

    private static readonly Buttons<Key> Keys = new();
    private static readonly Buttons<MouseButton> MouseButtons = new();
    private static readonly Buttons<PadButton> PadButtons = new();

    /// <summary>What went down for a text field: it steers nothing until it is pressed anew.</summary>
    private static readonly HashSet<Key> Writing = [];
    private static readonly HashSet<PadButton> PadWriting = [];
    private static readonly float[] Axes = new float[Enum.GetValues<PadAxis>().Length];
    private static readonly List<Finger> Fingers = [];
    private static readonly List<Touch> CurrentTouches = [];
    private static readonly List<Touch> TouchSteps = [];
    private static Stroke lastStroke;
    private static Vector2 nextMove;
    private static Vector2 nextWheel;

    static Devices()
    {
        Loop.Add(Phase.Begin, BeginFrame);
        Loop.Restarted += Forget;
    }

    /// <summary>A key went down, or repeats while it is held; for text fields and menus.</summary>
    public static event Action<Stroke>? KeyPressed;

    /// <summary>Letters were typed by this stroke, which <see cref="KeyPressed"/> has told already.</summary>
    public static event Action<string, Stroke>? Typed;

    /// <summary>
    /// The device on which the player last pressed something, moved a stick or touched the screen; moving the mouse does not count. Once a gamepad in
    /// use is gone, it is the keyboard.
    /// </summary>
    public static DeviceKind Last { get; private set; } = DeviceKind.Keyboard;

    /// <summary>When somebody last touched any of them, by <see cref="Clock.RealTime"/>.</summary>
    public static double LastUse { get; private set; }

    /// <summary>The name of the connected gamepad, or null.</summary>
    public static string? Gamepad { get; private set; }

    /// <summary>The mouse in pixels from the bottom left.</summary>
    public static Vector2 Pointer { get; private set; }
    public static Vector2 PointerMove { get; private set; }
    public static Vector2 Wheel { get; private set; }

    /// <summary>A text field has the keyboard: neither keys nor a gamepad's buttons work any action of the game.</summary>
    public static bool IsTyping { get; set; }

    /// <summary>Every finger that touches or has just left, as it is now.</summary>
    public static IReadOnlyList<Touch> Touches => CurrentTouches;

    /// <summary>All that the fingers did since the last frame, in order: where frames are slow, several taps of one finger.</summary>
    internal static IReadOnlyList<Touch> AllTouches => TouchSteps;

    /// <summary>Whether a key is held for the game, and not to write.</summary>
    internal static bool Steers(Key key) => Keys.IsHeld(key) && !IsTyping && !Writing.Contains(key);
    internal static bool Steers(PadButton button) => PadButtons.IsHeld(button) && !IsTyping && !PadWriting.Contains(button);

    /// <summary>How often it went down since the last frame; more than once where frames are slow.</summary>
    public static int Presses(Key key) => Keys.Presses(key);
    public static int Presses(MouseButton button) => MouseButtons.Presses(button);
    public static int Presses(PadButton button) => PadButtons.Presses(button);

    public static bool IsHeld(Key key) => Keys.IsHeld(key);
    public static bool WasPressed(Key key) => Keys.WasPressed(key);
    public static bool IsHeld(MouseButton button) => MouseButtons.IsHeld(button);
    public static bool WasPressed(MouseButton button) => MouseButtons.WasPressed(button);
    public static bool IsHeld(PadButton button) => PadButtons.IsHeld(button);
    public static bool WasPressed(PadButton button) => PadButtons.WasPressed(button);

    /// <summary>A stick from -1 to 1 or a trigger from 0 to 1; up and right are positive.</summary>
    public static float Axis(PadAxis axis) => Axes[(int)axis];

    public static void Feed(Key key, bool down, bool repeated = false)
    {
        if (key == Key.None) return;
        if (down) Use(DeviceKind.Keyboard);
        if (!repeated) Keys.Feed(key, down);
        if (down && IsTyping) Writing.Add(key);
        else if (down && !repeated) Writing.Remove(key);
        if (down) KeyPressed?.Invoke(lastStroke = new Stroke(key, repeated, HasShift, IsCommand));
        else if (key == lastStroke.Key) lastStroke = default;
    }

    public static void Feed(MouseButton button, bool down)
    {
        if (down) Use(DeviceKind.Mouse);
        MouseButtons.Feed(button, down);
        if (button == MouseButton.Left) FeedTouch(0, Pointer, down ? TouchPhase.Began : TouchPhase.Ended);
    }

    public static void Feed(PadButton button, bool down)
    {
        if (down) Use(DeviceKind.Gamepad);
        PadButtons.Feed(button, down);
        if (down && IsTyping) PadWriting.Add(button);
        else if (down) PadWriting.Remove(button);
    }

    public static void Feed(PadAxis axis, float value)
    {
        if (MathF.Abs(value) > Touched) Use(DeviceKind.Gamepad);
        Axes[(int)axis] = value;
    }

    public static void FeedPointer(Vector2 position, Vector2 move)
    {
        Pointer = position;
        nextMove += move;
        if (move != Vector2.Zero) LastUse = Clock.RealTime;
        if (Fingers.Exists(static finger => finger.Id == 0 && finger.End is null)) FeedTouch(0, position, TouchPhase.Moved);
    }

    public static void FeedWheel(Vector2 steps)
    {
        nextWheel += steps;
        LastUse = Clock.RealTime;
    }

    public static void FeedText(string text) => Typed?.Invoke(text, lastStroke);

    /// <summary>A finger that went down, moved or left the screen; the mouse is 0, fingers count from 1.</summary>
    public static void FeedTouch(int id, Vector2 position, TouchPhase phase)
    {
        if (id != 0)
        {
            Use(DeviceKind.Touch);
            Pointer = position;
        }
        // A finger that has left may still wait for its last frame while its next tap begins.
        var finger = Fingers.Find(finger => finger.Id == id && finger.End is null);
        if (finger is null)
        {
            if (phase != TouchPhase.Began) return;
            Fingers.Add(new Finger(id, position));
            return;
        }
        finger.Next = position;
        if (phase is TouchPhase.Ended or TouchPhase.Cancelled) finger.End = phase;
    }

    public static void FeedGamepad(string? name)
    {
        Gamepad = name;
        if (name is not null) return;
        PadButtons.LetGo();
        Array.Clear(Axes);
        // The gamepad is gone, perhaps with an empty battery. The player goes on with the keyboard, and has to be shown its keys.
        if (Last == DeviceKind.Gamepad) Last = DeviceKind.Keyboard;
    }

    /// <summary>Lets go of everything, as when the window loses the keyboard.</summary>
    public static void LetGo()
    {
        lastStroke = default;
        Keys.LetGo();
        MouseButtons.LetGo();
        PadButtons.LetGo();
        foreach (var finger in Fingers) finger.End = TouchPhase.Cancelled;
    }

    // Letting go does not count as use: the player may have taken up another device meanwhile.
    private static void Use(DeviceKind device) => (Last, LastUse) = (device, Clock.RealTime);

    private static bool HasShift => Keys.IsDown(Key.LeftShift) || Keys.IsDown(Key.RightShift);

    // With the right Alt key many keyboards write letters; some systems report it as Control and Alt.
    private static bool IsCommand => !Keys.IsDown(Key.RightAlt)
        && (Keys.IsDown(Key.LeftControl) || Keys.IsDown(Key.RightControl) || Keys.IsDown(Key.LeftSuper) || Keys.IsDown(Key.RightSuper));

    private static void BeginFrame()
    {
        Keys.BeginFrame();
        MouseButtons.BeginFrame();
        PadButtons.BeginFrame();
        (PointerMove, nextMove) = (nextMove, Vector2.Zero);
        (Wheel, nextWheel) = (nextWheel, Vector2.Zero);
        CurrentTouches.Clear();
        TouchSteps.Clear();
        for (var i = 0; i < Fingers.Count; i++)
        {
            var finger = Fingers[i];
            var touch = finger.NextStep();
            TouchSteps.Add(touch);
            // The same finger's next tap waits already, so this one ends now.
            var isFollowed = IsFollowed(i);
            if (isFollowed && !finger.IsGone) TouchSteps.Add(finger.NextStep());
            if (!isFollowed) CurrentTouches.Add(touch);
            if (finger.IsGone) Fingers.RemoveAt(i--);
        }
    }

    private static bool IsFollowed(int index)
    {
        for (var i = index + 1; i < Fingers.Count; i++)
            if (Fingers[i].Id == Fingers[index].Id) return true;
        return false;
    }

    private static void Forget()
    {
        Keys.Clear();
        MouseButtons.Clear();
        PadButtons.Clear();
        Writing.Clear();
        PadWriting.Clear();
        lastStroke = default;
        Array.Clear(Axes);
        Fingers.Clear();
        CurrentTouches.Clear();
        TouchSteps.Clear();
        Pointer = PointerMove = nextMove = Wheel = nextWheel = Vector2.Zero;
        IsTyping = false;
        LastUse = 0;
        Gamepad = null;
        Last = DeviceKind.Keyboard;
    }

    private sealed class Finger(int id, Vector2 position)
    {
        private Vector2 position = position;
        private bool shown;

        public int Id => id;
        public bool IsGone { get; private set; }
        public Vector2 Next { get; set; } = position;
        public TouchPhase? End { get; set; }

        // A tap shorter than a frame is still seen: it begins in one frame and ends in the next.
        public Touch NextStep()
        {
            var move = Next - position;
            position = Next;
            if (!shown)
            {
                shown = true;
                return new Touch(id, TouchPhase.Began, position, Vector2.Zero);
            }
            IsGone = End is not null;
            return new Touch(id, End ?? (move == Vector2.Zero ? TouchPhase.Still : TouchPhase.Moved), position, move);
        }
    }

    private sealed class Buttons<T> where T : struct, Enum
    {
        private static readonly int Count = Enum.GetValues<T>().Length;
        private readonly bool[] held = new bool[Count];
        private readonly int[] presses = new int[Count];
        private readonly int[] nextPresses = new int[Count];

        /// <summary>Whether it is down at this very moment, and not only within the last frame.</summary>
        public bool IsDown(T button) => held[Index(button)];
        public bool IsHeld(T button) => held[Index(button)] || WasPressed(button);
        public bool WasPressed(T button) => Presses(button) > 0;
        public int Presses(T button) => presses[Index(button)];

        public void Feed(T button, bool down)
        {
            var i = Index(button);
            if (held[i] == down) return;
            held[i] = down;
            if (down) nextPresses[i]++;
        }

        public void LetGo() => Array.Clear(held);

        public void Clear()
        {
            foreach (var state in new Array[] { held, presses, nextPresses }) Array.Clear(state);
        }

        public void BeginFrame()
        {
            nextPresses.CopyTo(presses, 0);
            Array.Clear(nextPresses);
        }

        private static int Index(T button) => System.Runtime.CompilerServices.Unsafe.As<T, int>(ref button);
    }
}
