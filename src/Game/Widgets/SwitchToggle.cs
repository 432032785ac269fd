/*
 * Joins a toggle's value to events and to a look that follows the knob. The constructor gives
 * OnTransition to the toggle as its Look and raises the events from Changed, so derived switches
 * only draw. The coloured switch is put together in Make and draws itself from the progress alone:
 * at 0 the knob lies behind the first word, at 1 behind the second.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets;

/// <summary>A switch with a knob that slides. Derived ones follow it in <see cref="OnTransition"/>. The game uses neither it nor them.</summary>
public class SwitchToggle : Toggle
{
    public SwitchToggle()
    {
        Look = OnTransition;
        // The event for the new side comes first, then the one that carries the value.
        Changed.Bind(value =>
        {
            (value ? onToggleOn : onToggleOff)?.Invoke();
            onValueChanged?.Invoke(value);
        });
    }

    public event Action? onToggleOn;
    public event Action? onToggleOff;
    public event Action<bool>? onValueChanged;

    public bool CurrentValue => Value;

    /// <summary>The knob's place, 0 to 1.</summary>
    public float sliderValue => Amount;

    /// <param name="forced">At once and without telling anybody.</param>
    public void SetState(bool value, bool forced)
    {
        if (forced) SetSilently(value, atOnce: true);
        else Value = value;
    }

    protected virtual void OnTransition(float progress) { }
}

/// <summary>A switch between two words, with a knob behind the chosen one.</summary>
public class SwitchToggleColored : SwitchToggle
{
    private static readonly Switcher<Color> WordColors = new(Theme.Ink, Theme.Muted);

    private Image _handleImage = null!;
    private Label _defaultText = null!;
    private Label _activeText = null!;

    /// <summary>
    /// Read at each transition; setting it repaints nothing by itself.
    /// </summary>
    public Switcher<Color> HandleColors { get; set; } = new(Theme.Accent, Theme.Silver);

    public static SwitchToggleColored Make(string defaultText, string activeText, bool value = false)
    {
        var track = Kit.Area(name: "Switch").Size(420, Theme.Touch).On(Theme.Ink, Theme.CardRadius, 2, catches: true);
        var made = track.Object.Add<SwitchToggleColored>();
        made._handleImage = Kit.Shape(Theme.Silver, 6, "handle").Fill(6, 6, 6, 6);
        made._handleImage.Lean = Theme.Lean;
        made._defaultText = Word(defaultText, 0);
        made._activeText = Word(activeText, 0.5f);
        track.Holds(made._handleImage, made._defaultText, made._activeText);
        // Comes last, when the knob and the words are there to be drawn on, and silently, so that
        // the starting value is not told as a change.
        made.SetSilently(value);
        return made;

        // The word takes half the track, beginning at this share of its width: 0 gives the left
        // half, 0.5 the right one.
        static Label Word(string text, float from)
        {
            var word = Kit.Text(text, align: Align.Middle, name: text).Fill();
            (word.Rect.AnchorMin, word.Rect.AnchorMax) = (new Vector2(from, 0), new Vector2(from + 0.5f, 1));
            return word;
        }
    }

    protected override void OnTransition(float progress)
    {
        // The component is added, with this method as its Look, before Make has filled the fields,
        // so a call may come while there is no knob yet.
        if (_handleImage is null) return;
        _handleImage.Color = Color.Lerp(HandleColors.Default, HandleColors.Active, progress);
        // The knob keeps half the track's width while it slides: its anchors run from 0 to 0.5 at
        // the start, 0.25 to 0.75 halfway and 0.5 to 1 at the end.
        _handleImage.Rect.AnchorMin = new Vector2(progress / 2, 0);
        _handleImage.Rect.AnchorMax = new Vector2(0.5f + progress / 2, 1);
        _defaultText.Color = Color.Lerp(WordColors.Active, WordColors.Default, progress);
        _activeText.Color = Color.Lerp(WordColors.Default, WordColors.Active, progress);
    }
}
