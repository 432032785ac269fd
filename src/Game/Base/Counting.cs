using System.Text.RegularExpressions;

namespace Orvo.Game.Base;

/// <summary>
/// Words that agree with the number before them. A text offers their forms: "3 [race|races]"; in Russian for one, a few and many: "3 [гонка|гонки|гонок]".
/// </summary>
public static partial class Counting
{
    public static string Agree(this string text) => Counted().Replace(text, static match =>
    {
        var forms = match.Groups["forms"].Value.Split('|');
        var digits = match.Groups["number"].Value.Replace(" ", "");
        return match.Groups["before"].Value + forms[FormOf(int.Parse(digits.Length > 2 ? digits[^2..] : digits), digits.Length, forms.Length)];
    });

    private static int FormOf(int lastTwo, int digits, int forms) => forms switch
    {
        <= 2 => lastTwo == 1 && digits == 1 ? 0 : forms - 1,
        _ when lastTwo is >= 11 and <= 14 => 2,
        _ => (lastTwo % 10) switch { 1 => 0, >= 2 and <= 4 => 1, _ => 2 },
    };

    [GeneratedRegex(@"(?<before>(?<number>\d[\d ]*)[^\d\[\]]*)\[(?<forms>[^\]]+)\]")]
    private static partial Regex Counted();
}
