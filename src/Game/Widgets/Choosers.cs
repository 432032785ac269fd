using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>A list of choices that is marked while it does not stand at its usual one: a filter that is on.</summary>
public class SelectiveDropdown : Component
{
    private DropDown _dropdown = null!;
    private Image _background = null!;
    private int _defaultValue;

    /// <summary>Told the number of the new choice, unless <see cref="SetValue"/> keeps it quiet.</summary>
    public Signal<int> OnParamChanged => _dropdown.Changed;

    public static SelectiveDropdown Make(IReadOnlyList<string> options, int defaultValue = 0, string name = "Filter")
    {
        var dropdown = Kit.DropDown(options, defaultValue, name: name);
        var made = dropdown.Object.Add<SelectiveDropdown>();
        (made._dropdown, made._background, made._defaultValue) = (dropdown, dropdown.Object.Get<Image>()!, defaultValue);
        dropdown.Changed.Bind(made.Recolor);
        made.Recolor(defaultValue);
        return made;
    }

    public void SetValue(int value, bool notify)
    {
        if (notify) _dropdown.Value = value;
        else _dropdown.SetSilently(value);
        Recolor(value);
    }

    public void SetupOptions(IReadOnlyList<string> options)
    {
        _dropdown.Options = options;
        Recolor(_dropdown.Value);
    }

    private void Recolor(int value)
    {
        var isSet = value != _defaultValue;
        _background.Edge = isSet ? Theme.Accent : Theme.Line;
        _background.Color = isSet ? Color.Lerp(Theme.Raised, Theme.Accent, 0.22f) : Theme.Raised;
    }
}

/// <summary>A slider with a word for each of its steps. Nothing in the game uses it.</summary>
public class SliderChooser : Component
{
    private Slider _slider = null!;
    private Label[] _items = [];

    public event Action<int>? OnValueChanged;

    public int CurrentValue => (int)_slider.Value;

    public static SliderChooser Make(params string[] items)
    {
        const float Width = 460;
        const float HalfHandle = 17;
        var area = Kit.Area(Width, Theme.Touch + 36, "Chooser");
        var made = area.Object.Add<SliderChooser>();
        made._slider = Kit.Slider(0, items.Length - 1, 0, value => made.Changed((int)value), whole: true).Width(Width).Pin(Place.Top);
        made._items = [.. items.Select((item, step) =>
            Kit.Text(item, Theme.Small, align: Align.Middle).Pin(Place.Bottom).With(word =>
            {
                // Below its step of the slider.
                var place = (HalfHandle + (Width - 2 * HalfHandle) * step / Math.Max(1, items.Length - 1)) / Width;
                word.Rect.AnchorMin = word.Rect.AnchorMax = new Vector2(place, 0);
            }))];
        area.Holds([made._slider, .. made._items]);
        made.Mark();
        return made;
    }

    public void SetValue(int value) => _slider.Value = value;

    private void Changed(int value)
    {
        Mark();
        OnValueChanged?.Invoke(value);
    }

    private void Mark()
    {
        for (var i = 0; i < _items.Length; i++) _items[i].Color = i == CurrentValue ? Theme.Accent : Theme.Muted;
    }
}

/// <summary>Chooses a range with two handles that never pass each other. Nothing in the game uses it.</summary>
public class MinMaxSlider : Component
{
    private RangeSlider _slider = null!;

    /// <summary>The lower and the upper value.</summary>
    public event Action<Vector2>? ValueUpdated;

    public Vector2 Value
    {
        get => new(_slider.Value.Low, _slider.Value.High);
        set => _slider.Value = (value.X, value.Y);
    }

    public static MinMaxSlider Make(float min = 1, float max = 7, float low = 1, float high = 7, bool wholeNumbers = true)
    {
        var slider = Kit.RangeSlider(min, max, (low, high), whole: wholeNumbers);
        var made = slider.Object.Add<MinMaxSlider>();
        made._slider = slider;
        slider.Changed.Bind(value => made.ValueUpdated?.Invoke(new Vector2(value.Low, value.High)));
        return made;
    }
}

/// <summary>Shows and hides a grid over the picture.</summary>
public class GridSwitcher : Component
{
    public SceneObject Grid { get; set; } = null!;
    public Toggle Toggle { get; set; } = null!;

    public void SetGridActive(bool isActive) => Grid.Active = isActive;

    protected override void OnEnabled() => Toggle.Changed.Add(SetGridActive);
    protected override void OnDisabled() => Toggle.Changed.Remove(SetGridActive);
}

/// <summary>The title at the top of a screen. Nothing in the game uses it.</summary>
public class TopHeader : Component
{
    public Label Title { get; set; } = null!;

    public void UpdateTitle(string title) => Title.Text = title;
}
