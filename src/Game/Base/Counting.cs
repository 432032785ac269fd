using System.Globalization;
using System.Text.RegularExpressions;

namespace Orvo.Game.Base;

/// <summary>
/// Words that agree with the number before them. A text offers their forms: "3 [race|races]"; in Russian for one, a few and many: "3 [гонка|гонки|гонок]".
/// A number with decimals is never one, and in Russian it goes with the form for a few.
/// </summary>
public static partial class Counting
{
    public static string Agree(this string text) => Counted().Replace(text, static match =>
    {
        var forms = match.Groups["forms"].Value.Split('|');
        if (match.Groups["decimals"].Success) return match.Groups["before"].Value + forms[Math.Min(1, forms.Length - 1)];
        var count = long.Parse(match.Groups["number"].Value.Replace(" ", ""), CultureInfo.InvariantCulture);
        return match.Groups["before"].Value + forms[forms.Length < 3 ? OfTwo(count) : OfThree(count)];
    });

    private static int OfTwo(long count) => count == 1 ? 0 : 1;

    private static int OfThree(long count) => count % 100 is >= 11 and <= 14 ? 2 : (count % 10) switch
    {
        1 => 0,
        >= 2 and <= 4 => 1,
        _ => 2,
    };

    [GeneratedRegex(@"(?<before>(?<number>\d[\d ]*)(?<decimals>[.,]\d+)?[^\d\[\]]*)\[(?<forms>[^\]]+)\]")]
    private static partial Regex Counted();
}
