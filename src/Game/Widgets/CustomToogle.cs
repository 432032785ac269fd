using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>Two buttons of which one is chosen: yes or no, on or off. Nothing in the game uses it.</summary>
public class CustomToogle : Component
{
    private SwitchToggleColored look = null!;

    /// <summary>Told with every choice, also when the code sets the same side again.</summary>
    public Signal<bool> onValueChanged { get; } = new();

    public bool State
    {
        get => look.Value;
        set
        {
            look.SetSilently(value);
            onValueChanged.Raise(value);
        }
    }

    public static CustomToogle Make(string uncheckedText, string checkedText, bool state = false)
    {
        var look = SwitchToggleColored.Make(uncheckedText, checkedText, state);
        var made = look.Object.Add<CustomToogle>();
        made.look = look;
        look.Changed.Bind(made.onValueChanged.Raise);
        return made;
    }
}
