/*
 * Lets a colour be edited as text beside a sample of it. Make builds the row, and SetColor puts a
 * colour into the sample and the field without raising ColorChanged itself. Typed text (EndEdit)
 * and pasted text (Paste) go through TryParse; if it can be read, ColorChanged tells the listener,
 * whose call of SetColor repaints the sample.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Game.Foundation;

/// <summary>A colour as its code, to be typed, copied and pasted.</summary>
public class ColorCloner : Component
{
    private const float MessageSeconds = 4;

    /// <summary>
    /// TryParse looks here first, whatever the case of the letters: "Red" becomes "#FF0000". Text
    /// that is no key goes on to Color.TryParse itself, trimmed.
    /// </summary>
    private static readonly Dictionary<string, string> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["red"] = "#FF0000", ["green"] = "#008000", ["blue"] = "#0000FF", ["white"] = "#FFFFFF", ["black"] = "#000000", ["yellow"] = "#FFFF00",
        ["orange"] = "#FFA500", ["purple"] = "#800080", ["cyan"] = "#00FFFF", ["magenta"] = "#FF00FF", ["lime"] = "#00FF00", ["teal"] = "#008080",
        ["navy"] = "#000080", ["maroon"] = "#800000", ["olive"] = "#808000", ["silver"] = "#C0C0C0", ["grey"] = "#808080", ["brown"] = "#A52A2A",
    };

    private TextInput _hexColorInputField = null!;
    private Image _sample = null!;
    private Color _currentColor = Color.White;

    /// <summary>The player chose another colour. Whoever uses it answers with <see cref="SetColor"/>.</summary>
    public event Action<Color>? ColorChanged;

    public static ColorCloner Make(Color color)
    {
        var row = Kit.Row(12, name: "ColorCode");
        var made = row.Object.Add<ColorCloner>();
        made._sample = Kit.Shape(color, Theme.CardRadius, "sample").Size(Theme.Touch, Theme.Touch);
        made._sample.Border = 2;
        made._hexColorInputField = Kit.TextInput(maxLength: 9, name: "hexColor").Width(220);
        made._hexColorInputField.Ended.Bind(made.EndEdit);
        // Only now, since SetColor writes to both the sample and the field.
        made.SetColor(color);
        return row.Holds(
            made._sample,
            made._hexColorInputField,
            Kit.IconButton(Icon.Copy, made.Copy, "Copy"),
            Kit.IconButton(Icon.Paste, made.Paste, "Paste")).Object.Get<ColorCloner>()!;
    }

    public void SetColor(Color color)
    {
        _currentColor = color;
        _sample.Color = color;
        _hexColorInputField.SetSilently("#" + color.ToHex());
    }

    /// <summary>Reads "#FF7A1A" or the name of a common colour.</summary>
    public static bool TryParse(string text, out Color color) => Color.TryParse(Names.GetValueOrDefault(text.Trim(), text.Trim()), out color);

    private void EndEdit(string text)
    {
        // An edit that leaves the code as it was raises no event.
        if (text == "#" + _currentColor.ToHex()) return;
        if (TryParse(text, out var color))
        {
            _currentColor = color;
            ColorChanged?.Invoke(color);
            return;
        }
        // Text that can't be read gives way to the code of the last colour, and the listener hears
        // nothing.
        SetColor(_currentColor);
        Tell("wrongColorCode");
    }

    private void Copy()
    {
        SoundManager.instance?.Button_click();
        // Takes what stands in the field, not a code made anew from the current colour.
        _hexColorInputField.Text.CopyToClipboard();
        Tell("colorCopied");
    }

    private void Paste()
    {
        SoundManager.instance?.Button_click();
        var text = Clipboard.Text;
        if (!TryParse(text, out var color))
        {
            Tell("noCopiedColor");
            return;
        }
        // The event comes first: a listener that calls SetColor writes the code into the field,
        // and the pasted text then replaces it, so "red" stays "red".
        ColorChanged?.Invoke(color);
        _hexColorInputField.SetSilently(text.Trim());
        Tell("colorApplied");
    }

    private static void Tell(string key) => AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey(key), MessageSeconds);
}
