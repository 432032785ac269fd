using Orvo.Engine.Input;

namespace Orvo.Engine.Ui;

/// <summary>A field of shades over a bar of hues.</summary>
public sealed class ColorPicker : Control, IDraggable
{
    internal const float BarHeight = 44;
    internal const float Gap = 16;

    private Color value = Color.White;
    private float hue;
    private float saturation;
    private float brightness = 1;
    private bool onBar;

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

    /// <summary>The player mixes hue and brightness, and the saturation stays as it is. A grey has none, and becomes a full colour.</summary>
    public bool HoldsSaturation
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    private float Saturation => HoldsSaturation && saturation <= 0 ? 1 : saturation;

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

    protected internal override void Activate() => onBar = !onBar;

    protected internal override bool Take(Key key)
    {
        const float Step = 0.04f;
        switch (key)
        {
            case Key.Left or Key.Right when onBar:
                Pick(hue + (key == Key.Left ? -Step : Step), Saturation, brightness);
                return true;
            case Key.Left or Key.Right when !HoldsSaturation:
                Pick(hue, saturation + (key == Key.Left ? -Step : Step), brightness);
                return true;
            case Key.Up or Key.Down when !onBar && !(key == Key.Down && brightness <= 0) && !(key == Key.Up && brightness >= 1):
                Pick(hue, Saturation, brightness + (key == Key.Down ? -Step : Step));
                return true;
            default:
                return false;
        }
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
        if (onBar) Pick(at.X, Saturation, brightness);
        else Pick(hue, HoldsSaturation ? Saturation : at.X, (at.Y * Rect.Height - BarHeight - Gap) / (Rect.Height - BarHeight - Gap));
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

    private void Show() => Object?.Get<ColorLook>()?.Set(hue, Saturation, brightness, HoldsSaturation);
}

internal sealed class ColorLook : Graphic
{
    private static readonly Gradient Hues = new([.. Enumerable.Range(0, 7).Select(i => new GradientKey(i / 6f, Color.FromHsv(i / 6f, 1, 1)))]);

    private (float Hue, float Saturation, float Brightness, bool IsHeld) shown;

    public ColorLook() => CatchesTouches = true;

    public void Set(float hue, float saturation, float brightness, bool isHeld)
    {
        if (shown == (hue, saturation, brightness, isHeld)) return;
        shown = (hue, saturation, brightness, isHeld);
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        var (left, low, width, height) = Rect.Local;
        var (min, max) = (new Vector2(left, low + ColorPicker.BarHeight + ColorPicker.Gap), new Vector2(left + width, low + height));
        var pure = Color.FromHsv(shown.Hue, 1, 1);
        // With one saturation, all shades of a height are the same.
        var held = Color.FromHsv(shown.Hue, shown.Saturation, 1);
        var (pale, strong, across) = shown.IsHeld ? (held, held, 0.5f) : (Color.White, pure, shown.Saturation);
        const float Radius = Theme.CardRadius;
        brush.Box(min, max, new Fill(pale) { Bottom = strong, Sideways = true, Radius = Radius });
        brush.Box(min, max, new Fill(Color.Black.WithAlpha(0)) { Bottom = Color.Black, Radius = Radius, Border = 0 });

        var end = low + ColorPicker.BarHeight;
        brush.Box(new Vector2(left, low + 6), new Vector2(left + width, end - 6), new Fill(Color.White) { Colors = Hues, Sideways = true, Radius = Radius });
        Mark(new Vector2(left + width * shown.Hue, (low + end) / 2), pure);
        Mark(min + (max - min) * new Vector2(across, shown.Brightness), Color.FromHsv(shown.Hue, shown.Saturation, shown.Brightness));

        void Mark(Vector2 at, Color color)
        {
            brush.Box(at - new Vector2(17), at + new Vector2(17), new Fill(Theme.Ink.WithAlpha(0.6f)) { Radius = 17 });
            brush.Box(at - new Vector2(15), at + new Vector2(15), new Fill(color) { Radius = 15, Border = 4, Edge = Color.White });
        }
    }
}
