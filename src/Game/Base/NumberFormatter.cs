using System.Globalization;

namespace Orvo.Game.Base;

/// <summary>Counts as the player reads them.</summary>
public static class NumberFormatter
{
    private const long ShortFrom = 100_000;

    /// <summary>1234567 as "1 234 567". At most three blanks.</summary>
    public static string NiceNumber(long number)
    {
        var text = number.ToString(CultureInfo.InvariantCulture);
        for (var group = 3; group <= 11; group += 4)
            if (text.Length > group) text = text.Insert(text.Length - group, " ");
        return text;
    }

    /// <summary>A number with up to two decimals, rounded down: 4.999 as "4.99".</summary>
    public static string NiceNumber(float number)
    {
        var (whole, hundredths) = Math.DivRem((long)Math.Round(number * 100.0, 3), 100);
        return NiceNumber(whole) + (hundredths / 100f).ToString(".##", LocalizationService.Instance.Culture);
    }

    /// <summary>From 100 000 on in thousands: "123K".</summary>
    public static string NiceNumberShort(long number) => number < ShortFrom ? NiceNumber(number) : NiceNumber(number / 1000) + "K";
}
