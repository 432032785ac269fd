using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Shell.Settings;

/// <summary>A line of the settings that is on or off.</summary>
public sealed class CustomToogleGame : Component
{
    private Toggle checkedButton = null!;

    /// <summary>Told with every choice, also when the code sets the same state again.</summary>
    public Signal<bool> onValueChanged { get; } = new();

    public bool State
    {
        get => checkedButton.Value;
        set
        {
            SetValueWithoutNotify(value);
            onValueChanged.Raise(value);
        }
    }

    /// <param name="text">The key of its caption.</param>
    public static CustomToogleGame Make(string text, Action<bool>? changed = null)
    {
        var row = Kit.Toggle(" ", name: text).Says(text);
        var made = row.Object.Add<CustomToogleGame>();
        made.checkedButton = row;
        row.Changed.Bind(made.onValueChanged.Raise);
        if (changed is not null) made.onValueChanged.Bind(changed);
        return made;
    }

    public void SetValueWithoutNotify(bool value) => checkedButton.SetSilently(value);
}
