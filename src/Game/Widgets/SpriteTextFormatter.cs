using System.Globalization;
using System.Text;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>Writes numbers in pictures: each digit is the inline icon of its number. Nothing in the game uses it.</summary>
public class SpriteTextFormatter(Label text, string characterFormat = "<sprite={0}>")
{
    private readonly StringBuilder written = new();

    /// <summary>Balls with digits on them.</summary>
    public static IconSheet Digits { get; } = MakeDigits();

    public void Update(int value) => Update(value.ToString(CultureInfo.InvariantCulture));

    public void Update(string value)
    {
        written.Clear();
        foreach (var letter in value) written.AppendFormat(CultureInfo.InvariantCulture, characterFormat, letter);
        text.Text = written.ToString();
    }

    private static IconSheet MakeDigits()
    {
        var sheet = new IconSheet();
        for (var digit = '0'; digit <= '9'; digit++) sheet.Coin(digit.ToString(), Theme.Accent, digit.ToString());
        return sheet;
    }
}
