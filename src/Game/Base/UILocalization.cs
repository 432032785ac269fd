using Orvo.Engine.Ui;

namespace Orvo.Game.Base;

/// <summary>Keeps the label of its object in the player's language.</summary>
public class UILocalization : Component
{
    /// <summary>The text's key.</summary>
    public string Key { get; set; } = "";

    protected Label? Label { get; private set; }

    public virtual void Initialize()
    {
        Label = Object.Get<Label>();
        LocalizationService.Instance.OnChangeLocalization.Add(this, Localize);
    }

    public virtual void Localize() => SetTextValue(LocalizationService.Instance.GetTextByKey(Key));

    protected void SetTextValue(string text)
    {
        if (Label is not null) Label.Text = text.WithLineBreaks();
    }

    // Written at once and not in the next frame, so that no text is ever seen in the wrong language.
    protected override void OnWake()
    {
        Initialize();
        Localize();
    }
}

/// <summary>Puts several texts into a pattern: "{0} - {1}" with a key for each number. Nothing in the game uses it.</summary>
public class UILocalizationKeys : UILocalization
{
    public string[] Keys { get; set; } = [];

    public override void Localize() =>
        SetTextValue(string.Format(Key, [.. Keys.Select(LocalizationService.Instance.GetTextByKey)]));
}

public static class Localized
{
    /// <summary>Explains a sign or picture, in every language, when the mouse rests on it or the focus has reached it.</summary>
    public static T Tells<T>(this T widget, string key) where T : Component => widget.And<T, Tooltip>(tip =>
    {
        Write();
        LocalizationService.Instance.OnChangeLocalization.Add(tip, Write);

        void Write() => tip.Text = LocalizationService.Instance.GetTextByKey(key);
    });

    /// <summary>Gives a label, a button, a field or a switch the text of a key, in every language: <c>Button("").Says("yes")</c>.</summary>
    public static T Says<T>(this T widget, string key) where T : Component
    {
        var label = widget as Label ?? (widget as Button)?.Label ?? (widget as TextInput)?.Hint ?? (widget as Toggle)?.Object.FirstInChildren<Label>(hidden: true)
            ?? throw new ArgumentException($"{widget.GetType().Name} has no text.", nameof(widget));
        if (label.Object.Get<UILocalization>() is { } said)
        {
            said.Key = key;
            said.Localize();
        }
        else
        {
            label.Object.Add<UILocalization>(text => text.Key = key);
        }
        return widget;
    }
}
