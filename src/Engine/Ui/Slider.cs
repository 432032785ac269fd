using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>A value between two ends, set by dragging, by a press on the track or with the arrow keys.</summary>
public sealed class Slider : Control, IDraggable
{
    private float min;
    private float max = 1;
    private float value;
    private bool whole;

    public Signal<float> Changed { get; } = new();

    /// <summary>Setting tells the listeners, once and only when it really changes.</summary>
    public float Value
    {
        get => value;
        set => Set(value, loud: true);
    }

    /// <summary>The ends may change at any time. A value outside them moves to the nearer one, and the listeners are told.</summary>
    public float Min
    {
        get => min;
        set
        {
            min = value;
            Set(this.value, loud: true);
            Show();
        }
    }

    public float Max
    {
        get => max;
        set
        {
            max = value;
            Set(this.value, loud: true);
            Show();
        }
    }

    /// <summary>Only whole numbers, each a stop on the track.</summary>
    public bool Whole
    {
        get => whole;
        set
        {
            whole = value;
            Set(this.value, loud: true);
        }
    }

    /// <summary>0 to 1 from end to end.</summary>
    public float Fraction => max <= min ? 0 : (value - min) / (max - min);

    public void SetSilently(float value) => Set(value, loud: false);

    protected override void OnPress(Pointer pointer) => Follow(pointer);
    protected override void OnClick(Pointer pointer) { }

    void IDraggable.BeginDrag(Pointer pointer) => Follow(pointer);
    void IDraggable.Drag(Pointer pointer) => Follow(pointer);
    void IDraggable.EndDrag(Pointer pointer) { }

    protected internal override bool Take(Stroke stroke)
    {
        var key = stroke.Key;
        if (key is not (Key.Left or Key.Right)) return false;
        if (IsUsable) Move(value + (key == Key.Left ? -1 : 1) * (whole ? 1 : (max - min) / 20));
        return true;
    }

    protected override void OnWake() => Show();

    private void Follow(Pointer pointer)
    {
        if (!IsUsable) return;
        var fraction = SliderLook.FractionAt(pointer, Rect);
        if (!float.IsNaN(fraction)) Move(min + (max - min) * fraction);
    }

    private void Move(float to)
    {
        var before = Stop;
        Value = to;
        if (Stop != before) Answer(Feel.Step);
    }

    // A slider without stops of its own makes its sound at every tenth of the track.
    private int Stop => (int)MathF.Round(whole ? value : Fraction * 10);

    private void Set(float wanted, bool loud)
    {
        if (float.IsNaN(wanted)) return;
        if (whole) wanted = MathF.Round(wanted);
        wanted = Math.Clamp(wanted, min, Math.Max(min, max));
        if (wanted == value) return;
        value = wanted;
        Show();
        if (loud) Changed.Raise(value);
    }

    private void Show()
    {
        if (Object?.Get<SliderLook>() is { } look) look.Set(0, Fraction, whole ? (int)(max - min) : 0);
    }
}

/// <summary>A stretch between two ends, with a handle on each side.</summary>
public sealed class RangeSlider : Control, IDraggable
{
    private float min;
    private float max = 1;
    private (float Low, float High) value = (0, 1);
    /// <summary>Drags and arrow keys move the upper handle, otherwise the lower one.</summary>
    private bool movesHigh;

    public Signal<(float Low, float High)> Changed { get; } = new();
    public bool Whole { get; set; }

    public (float Low, float High) Value
    {
        get => value;
        set => Set(value, loud: true);
    }

    public (float Min, float Max) Ends
    {
        get => (min, max);
        set
        {
            (min, max) = value;
            Set(this.value, loud: true);
            Show();
        }
    }

    public void SetSilently((float Low, float High) value) => Set(value, loud: false);

    protected override void OnPress(Pointer pointer)
    {
        var pressed = ValueAt(pointer);
        // The nearer handle; where both meet, the one that can move that way.
        movesHigh = MathF.Abs(pressed - value.High) < MathF.Abs(pressed - value.Low) || (value.Low == value.High && pressed > value.High);
        Follow(pointer);
    }

    protected override void OnClick(Pointer pointer) { }

    void IDraggable.BeginDrag(Pointer pointer) => Follow(pointer);
    void IDraggable.Drag(Pointer pointer) => Follow(pointer);
    void IDraggable.EndDrag(Pointer pointer) { }

    // Enter changes to the other handle.
    protected internal override void Activate() => movesHigh = !movesHigh;

    protected internal override bool Take(Stroke stroke)
    {
        var key = stroke.Key;
        if (key is not (Key.Left or Key.Right)) return false;
        var before = value;
        Step();
        if (value != before) return true;
        // When one handle can't go on, the key moves the other.
        Activate();
        Step();
        if (value == before) Activate();
        return true;

        void Step() => Move((movesHigh ? value.High : value.Low) + (key == Key.Left ? -1 : 1) * (Whole ? 1 : (max - min) / 20));
    }

    protected override void OnWake() => Show();

    private float ValueAt(Pointer pointer) => min + (max - min) * SliderLook.FractionAt(pointer, Rect);

    private void Follow(Pointer pointer) => Move(ValueAt(pointer));

    private void Move(float wanted)
    {
        if (!IsUsable || float.IsNaN(wanted)) return;
        var before = Stop;
        Value = movesHigh ? (value.Low, Math.Max(wanted, value.Low)) : (Math.Min(wanted, value.High), value.High);
        if (Stop != before) Answer(Feel.Step);
    }

    private int Stop => (int)MathF.Round(Whole ? value.Low + value.High : Maths.Fraction(min, max, value.Low) * 10 + Maths.Fraction(min, max, value.High) * 10);

    private void Set((float Low, float High) wanted, bool loud)
    {
        if (Whole) wanted = (MathF.Round(wanted.Low), MathF.Round(wanted.High));
        var low = Math.Clamp(wanted.Low, min, Math.Max(min, max));
        var high = Math.Clamp(wanted.High, low, Math.Max(low, max));
        if ((low, high) == value) return;
        value = (low, high);
        Show();
        if (loud) Changed.Raise(value);
    }

    private void Show()
    {
        if (Object?.Get<SliderLook>() is { } look && max > min)
            look.Set((value.Low - min) / (max - min), (value.High - min) / (max - min), Whole ? (int)(max - min) : 0, hasTwoKnobs: true);
    }
}

/// <summary>Track, filled part, stops and handles of a slider.</summary>
internal sealed class SliderLook : Graphic
{
    private const float Handle = 34;
    private const float Track = 10;
    /// <summary>With more stops than this, none is drawn.</summary>
    private const int MostStops = 20;

    public SliderLook() => CatchesTouches = true;

    /// <summary>
    /// The filled part of the track, from 0 to 1, and into how many steps its stops divide the track; 0 for none. A handle stands at the end of that
    /// part, and with two knobs also at its beginning.
    /// </summary>
    public (float From, float To, int Stops, bool HasTwoKnobs) Shown { get; private set; }

    public static float FractionAt(Pointer pointer, Rect rect)
    {
        var (left, _, width, _) = rect.Local;
        return Math.Clamp((pointer.In(rect).X - left - Handle / 2) / Math.Max(1, width - Handle), 0, 1);
    }

    public void Set(float from, float to, int stops, bool hasTwoKnobs = false)
    {
        if (Shown == (from, to, stops, hasTwoKnobs)) return;
        Shown = (from, to, stops, hasTwoKnobs);
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        var (left, low, width, height) = Rect.Local;
        var y = low + height / 2;
        var start = left + Handle / 2;
        var length = width - Handle;
        Bar(start, start + length, Theme.Ink, Theme.Line);
        Bar(start + length * Shown.From, start + length * Shown.To, Theme.Accent, Theme.Accent);
        for (var i = 0; Shown.Stops is > 0 and <= MostStops && i <= Shown.Stops; i++)
        {
            var x = start + length * i / Shown.Stops;
            var isIn = i >= Shown.From * Shown.Stops && i <= Shown.To * Shown.Stops;
            brush.Box(new Vector2(x - 5, y - 12), new Vector2(x + 5, y + 12), new Fill(isIn ? Theme.Accent : Theme.Line) { Radius = 3, Lean = Theme.Lean });
        }
        if (Shown.HasTwoKnobs) Knob(start + length * Shown.From);
        Knob(start + length * Shown.To);

        void Bar(float from, float to, Color color, Color edge) =>
            brush.Box(new Vector2(from - Track / 2, y - Track / 2), new Vector2(to + Track / 2, y + Track / 2),
                new Fill(color) { Radius = Track / 2, Border = 2, Edge = edge });

        void Knob(float x)
        {
            var half = new Vector2(Handle / 2 - 4, Handle / 2);
            brush.Box(new Vector2(x, y) - half, new Vector2(x, y) + half,
                new Fill(Color.White) { Bottom = Theme.Silver, Radius = 7, Lean = Theme.Lean, Border = 3, Edge = Theme.Ink });
        }
    }
}
