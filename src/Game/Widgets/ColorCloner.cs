/*
 * Lets the player edit a colour as text, with a sample of it beside the field. Typing and pasting
 * both go through TryParse and then raise ColorChanged. The listener answers with SetColor, which
 * brings the sample, the field and _currentColor into step; without that answer the sample keeps
 * its old colour. _currentColor is also what the field falls back to when the typed text is no
 * colour.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Widgets;

/// <summary>A colour as its code, to be typed, copied and pasted.</summary>
public class ColorCloner : Component
{
    private const float MessageSeconds = 4;

    private TextInput _hexColorInputField = null!;
    private Image _sample = null!;
    private Color _currentColor = Color.White;

    /// <summary>The player chose another colour. The listener confirms it with <see cref="SetColor"/>.</summary>
    public event Action<Color>? ColorChanged;

    public static ColorCloner Make(Color color)
    {
        var row = Kit.Row(12, name: "ColorCode");
        var made = row.Object.Add<ColorCloner>();
        made._sample = Kit.Shape(color, Theme.CardRadius, "sample").Size(Theme.Touch, Theme.Touch);
        made._sample.Border = 2;
        made._hexColorInputField = Kit.TextInput(maxLength: 9, name: "hexColor").Width(220);
        made._hexColorInputField.OffersText = true;
        made._hexColorInputField.Ended.Bind(made.EndEdit);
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
        // Silently, so that a colour set from code does not come back as an edit by the player.
        _hexColorInputField.SetSilently("#" + color.ToHex());
    }

    /// <summary>Reads "#FF7A1A" or the name of a common colour.</summary>
    public static bool TryParse(string text, out Color color)
    {
        text = text.Trim();
        var named = System.Drawing.Color.FromName(text);
        // A known name becomes six digits first, its alpha masked off: "orange" gives #FFA500.
        // System colours, Transparent and unknown names go to the parser as they stand.
        return Color.TryParse(named is { IsKnownColor: true, IsSystemColor: false, A: 255 } ? $"#{named.ToArgb() & 0xFFFFFF:X6}" : text, out color);
    }

    private void EndEdit(string text)
    {
        // Leaving the field unchanged must not raise the event.
        if (text == "#" + _currentColor.ToHex()) return;
        if (TryParse(text, out var color))
        {
            _currentColor = color;
            ColorChanged?.Invoke(color);
            return;
        }
        // Puts the last valid code back over the text that could not be read.
        SetColor(_currentColor);
        Tell("wrongColorCode");
    }

    private void Copy()
    {
        SoundManager.instance?.Button_click();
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
        // The event comes first, because the listener's SetColor writes the code into the field.
        ColorChanged?.Invoke(color);
        // The field keeps what was pasted, such as a colour's name.
        _hexColorInputField.SetSilently(text.Trim());
        Tell("colorApplied");
    }

    private static void Tell(string key) => AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey(key), MessageSeconds);
}
