using Orvo.Engine.Animation;

namespace Orvo.Engine.Ui;

/// <summary>Something that is on or off.</summary>
public class Toggle : Control
{
    private bool isOn;
    private Tween? tween;

    /// <summary>The player or the code changed it.</summary>
    public Signal<bool> Changed { get; } = new();

    /// <summary>Setting tells the listeners, once and only when it really changes.</summary>
    public bool Value
    {
        get => isOn;
        set
        {
            if (isOn == value) return;
            SetSilently(value);
            if (value) Group?.Chosen(this);
            Changed.Raise(value);
        }
    }

    /// <summary>0 is off, 1 on; in between while it changes.</summary>
    public float Amount { get; private set; }

    /// <summary>Draws the state; called with every step of the change.</summary>
    public Action<float>? Look { get; set; }

    private ToggleGroup? Group => Object.GetInParents<ToggleGroup>();

    /// <summary>Changes the value and its look and tells nobody.</summary>
    /// <param name="atOnce">Without a glide.</param>
    public void SetSilently(bool value, bool atOnce = false)
    {
        isOn = value;
        tween?.Stop();
        var (from, to) = (Amount, value ? 1f : 0f);
        if (atOnce || !Running || from == to) Show(to);
        else tween = Tween.Run(Theme.Quick, t => Show(from + (to - from) * t), this).With(Ease.OutCubic).InRealTime();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show(isOn ? 1 : 0);
    }

    protected internal override void Activate()
    {
        // In a group the player chooses another toggle instead of switching this one off.
        if (isOn && Group is { } group)
        {
            if (!group.PressedAgain.IsHeard) return;
            group.Repeat(this);
        }
        else
        {
            Value = !isOn;
        }
        Answer(Feel.Choose);
    }

    private void Show(float amount)
    {
        Amount = amount;
        Look?.Invoke(amount);
    }
}

/// <summary>Of all toggles below, only one is on.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> toggles = [];

    /// <summary>The toggle of this index was chosen. Not raised when the code switches all of them off.</summary>
    public Signal<int> Changed { get; } = new();

    /// <summary>The player pressed the toggle of this index, which was chosen already.</summary>
    public Signal<int> PressedAgain { get; } = new();

    /// <summary>The index of the chosen toggle; -1 when all are off.</summary>
    public int Value
    {
        get => Toggles().FindIndex(static toggle => toggle.Value);
        set
        {
            var all = Toggles();
            if (value >= all.Count) throw new ArgumentOutOfRangeException(nameof(value));
            if (value >= 0) all[value].Value = true;
            else foreach (var toggle in all) toggle.Value = false;
        }
    }

    public void SetSilently(int value)
    {
        var all = Toggles();
        for (var i = 0; i < all.Count; i++) all[i].SetSilently(i == value);
    }

    internal void Chosen(Toggle chosen)
    {
        var all = Toggles();
        foreach (var toggle in all.ToArray())
            if (toggle != chosen) toggle.Value = false;
        Changed.Raise(all.IndexOf(chosen));
    }

    internal void Repeat(Toggle chosen) => PressedAgain.Raise(Toggles().IndexOf(chosen));

    private List<Toggle> Toggles()
    {
        Object.GetInChildren(toggles, hidden: true);
        // Toggles that were destroyed in this frame are still found.
        toggles.RemoveAll(static toggle => toggle.IsDestroyed);
        return toggles;
    }
}

/// <summary>The rounded track with a knob that shows whether a toggle is on.</summary>
internal sealed class SwitchLook : Graphic
{
    private float amount;

    public float Amount
    {
        get => amount;
        set
        {
            if (amount == value) return;
            amount = value;
            Redraw();
        }
    }

    protected internal override void Draw(Brush brush)
    {
        var (left, low, width, height) = Rect.Local;
        var min = new Vector2(left, low);
        var back = Color.Lerp(Theme.Ink, Theme.Accent, amount);
        brush.Box(min, min + new Vector2(width, height),
            new Fill(back) { Radius = height / 2, Border = 2, Edge = Color.Lerp(Theme.Line, Theme.Accent, amount) });
        const float Gap = 6;
        var side = height - 2 * Gap;
        var knob = min + new Vector2(Gap + (width - 2 * Gap - side) * amount, Gap);
        brush.Box(knob, knob + new Vector2(side), new Fill(Color.Lerp(Theme.Muted, Color.White, amount)) { Radius = side / 2 });
    }
}
