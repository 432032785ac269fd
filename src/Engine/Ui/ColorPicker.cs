using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>
/// A field of shades over a bar of hues. Without a mouse, Enter picks up the field, then the bar, then lets go. Arrows mix only what is picked up;
/// otherwise they move the focus on and change no colour.
/// </summary>
public sealed class ColorPicker : Control, IDraggable
{
    internal const float BarHeight = 44;
    internal const float Gap = 16;

    private Color value = Color.White;
    private float hue;
    private float saturation;
    private float brightness = 1;
    /// <summary>The pointer was pressed on the bar of hues, and stays there while it drags.</summary>
    private bool onBar;
    /// <summary>What was picked up, so that arrows mix it.</summary>
    private Part mixed;

    private enum Part { None, Shades, Hues }

    public Signal<Color> Changed { get; } = new();

    /// <summary>Setting tells the listeners, once and only when it really changes.</summary>
    public Color Value
    {
        get => value;
        set
        {
            if (this.value == value) return;
            SetSilently(value);
            Changed.Raise(this.value);
        }
    }

    /// <summary>
    /// The player mixes hue and brightness, and the saturation stays as it is. A grey has none, and becomes a full colour. Arrows mix both on the
    /// field, so Enter never picks up the bar.
    /// </summary>
    public bool HoldsSaturation
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>The saturation with which colours are mixed.</summary>
    private float MixedSaturation => HoldsSaturation && saturation <= 0 ? 1 : saturation;

    public void SetSilently(Color value)
    {
        this.value = value;
        var (h, s, v) = value.ToHsv();
        // Grey has no hue and black no saturation: the marks stay where they were.
        if (s > 0 && v > 0) hue = h;
        if (v > 0) saturation = s;
        brightness = v;
        Show();
    }

    protected override void OnWake() => Show();
    protected override void OnClick(Pointer pointer) { }

    protected override void OnPress(Pointer pointer)
    {
        onBar = Local(pointer).Y < BarHeight + Gap / 2;
        Follow(pointer);
    }

    void IDraggable.BeginDrag(Pointer pointer) => Follow(pointer);
    void IDraggable.Drag(Pointer pointer) => Follow(pointer);
    void IDraggable.EndDrag(Pointer pointer) { }

    protected internal override void Activate()
    {
        TakeUp(mixed switch
        {
            Part.None => Part.Shades,
            Part.Shades when !HoldsSaturation => Part.Hues,
            _ => Part.None,
        });
        Answer(Feel.Choose);
    }

    protected internal override void FocusChanged(bool isFocused) => TakeUp(Part.None);

    protected internal override bool Take(Stroke stroke)
    {
        var key = stroke.Key;
        const float Step = 0.04f;
        if (mixed == Part.None) return false;
        var (x, y) = key switch
        {
            Key.Left => (-Step, 0f),
            Key.Right => (Step, 0f),
            Key.Down => (0f, -Step),
            Key.Up => (0f, Step),
            _ => default,
        };
        if (key == Key.Escape) TakeUp(Part.None);
        else if ((x, y) == default) return false;
        else if (mixed == Part.Hues) Pick(hue + x, MixedSaturation, brightness);
        // While the saturation is held, left and right change the hue.
        else if (HoldsSaturation) Pick(hue + x, MixedSaturation, brightness + y);
        else Pick(hue, saturation + x, brightness + y);
        return true;
    }

    private void TakeUp(Part part)
    {
        mixed = part;
        Show();
    }

    private Vector2 Local(Pointer pointer)
    {
        var (left, low, _, _) = Rect.Local;
        return pointer.In(Rect) - new Vector2(left, low);
    }

    private void Follow(Pointer pointer)
    {
        if (!IsUsable) return;
        var at = Local(pointer) / Rect.Size;
        if (onBar) Pick(at.X, MixedSaturation, brightness);
        else Pick(hue, HoldsSaturation ? MixedSaturation : at.X, (at.Y * Rect.Height - BarHeight - Gap) / (Rect.Height - BarHeight - Gap));
    }

    private void Pick(float newHue, float newSaturation, float newBrightness)
    {
        hue = Math.Clamp(newHue, 0, 0.9999f);
        saturation = Math.Clamp(newSaturation, 0, 1);
        brightness = Math.Clamp(newBrightness, 0, 1);
        var picked = Color.FromHsv(hue, saturation, brightness, value.A);
        Show();
        if (picked == value) return;
        value = picked;
        Changed.Raise(value);
    }

    private void Show() => Object?.Get<ColorLook>()?.Set(hue, MixedSaturation, brightness, HoldsSaturation, mixed == Part.Shades, mixed == Part.Hues);
}

internal sealed class ColorLook : Graphic
{
    private static readonly Gradient Hues = new([.. Enumerable.Range(0, 7).Select(i => new GradientKey(i / 6f, Color.FromHsv(i / 6f, 1, 1)))]);

    private (float Hue, float Saturation, float Brightness, bool IsHeld, bool MixesShades, bool MixesHues) shown;

    public ColorLook() => CatchesTouches = true;

    /// <param name="mixesShades">Arrows mix on the field: its mark has a ring, and so has that of the bar while the saturation is held.</param>
    /// <param name="mixesHues">Arrows mix on the bar: its mark has a ring.</param>
    public void Set(float hue, float saturation, float brightness, bool holdsSaturation, bool mixesShades, bool mixesHues)
    {
        var wanted = (hue, saturation, brightness, holdsSaturation, mixesShades, mixesHues);
        if (shown == wanted) return;
        shown = wanted;
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        var (left, low, width, height) = Rect.Local;
        var (min, max) = (new Vector2(left, low + ColorPicker.BarHeight + ColorPicker.Gap), new Vector2(left + width, low + height));
        var pure = Color.FromHsv(shown.Hue, 1, 1);
        // While the saturation is held, all shades of one height are the same.
        var held = Color.FromHsv(shown.Hue, shown.Saturation, 1);
        var (pale, strong, across) = shown.IsHeld ? (held, held, 0.5f) : (Color.White, pure, shown.Saturation);
        const float Radius = Theme.CardRadius;
        brush.Box(min, max, new Fill(pale) { Bottom = strong, Sideways = true, Radius = Radius });
        brush.Box(min, max, new Fill(Color.Black.WithAlpha(0)) { Bottom = Color.Black, Radius = Radius });

        var end = low + ColorPicker.BarHeight;
        brush.Box(new Vector2(left, low + 6), new Vector2(left + width, end - 6), new Fill(Color.White) { Colors = Hues, Sideways = true, Radius = Radius });
        Mark(new Vector2(left + width * shown.Hue, (low + end) / 2), pure, shown.MixesHues || (shown.MixesShades && shown.IsHeld));
        Mark(min + (max - min) * new Vector2(across, shown.Brightness), Color.FromHsv(shown.Hue, shown.Saturation, shown.Brightness), shown.MixesShades);

        void Mark(Vector2 at, Color color, bool isTaken)
        {
            if (isTaken) brush.Box(at - new Vector2(24), at + new Vector2(24), new Fill(Theme.Accent) { Radius = 24 });
            brush.Box(at - new Vector2(17), at + new Vector2(17), new Fill(Theme.Ink.WithAlpha(0.6f)) { Radius = 17 });
            brush.Box(at - new Vector2(15), at + new Vector2(15), new Fill(color) { Radius = 15, Border = 4, Edge = Color.White });
        }
    }
}
