using System.Text.RegularExpressions;
using Orvo.Contract;

namespace Orvo.Game.Base;

/// <summary>
/// Keeps rude words out of chats and names. Masking also finds them in letters that only look alike, in capitals, and with something between the
/// letters; it leaves longer words alone that merely contain one.
/// </summary>
public static class ObsceneWordsFilter
{
    private const string Mask = " *** ";

    private static readonly Lazy<BannedWords> Words = new(static () => BannedWords.Read(ContentFolder.Path));

    private static readonly Lazy<Regex[]> Filters = new(static () => [.. Words.Value.Stems.Select(static stem => new Regex(PatternOf(stem)))]);

    /// <summary>What players write in place of a letter, beside the letter itself.</summary>
    private static readonly Dictionary<char, string[]> LookAlikes = new()
    {
        ['а'] = ["a", "@"],
        ['б'] = ["b", "6"],
        ['в'] = ["b", "v"],
        ['г'] = ["r", "g"],
        ['д'] = ["d", "g"],
        ['е'] = ["e"],
        ['ё'] = ["е", "e"],
        ['ж'] = ["zh"],
        ['з'] = ["z", "3"],
        ['и'] = ["u", "i"],
        ['й'] = ["u", "y", "i", "и"],
        ['к'] = ["k", "i{", "|{"],
        ['л'] = ["l", "ji"],
        ['м'] = ["m"],
        ['н'] = ["h", "n"],
        ['о'] = ["o", "0"],
        ['п'] = ["n", "p"],
        ['р'] = ["r", "p"],
        ['с'] = ["c", "s"],
        ['т'] = ["m", "t"],
        ['у'] = ["y", "u"],
        ['ф'] = ["f"],
        ['х'] = ["x", "к", "k", "}{"],
        ['ц'] = ["c", "u,"],
        ['ч'] = ["ch", "4"],
        ['ш'] = ["sh"],
        ['щ'] = ["sch"],
        ['ь'] = ["b"],
        ['ы'] = ["bi"],
        ['э'] = ["е", "e"],
        ['ю'] = ["io"],
        ['я'] = ["ya"],
        ['e'] = ["3"],
        ['o'] = ["0", "о"],
        ['ä'] = ["a"],
        ['ö'] = ["o"],
        ['ß'] = ["b"],
        ['ü'] = ["u"],
        ['é'] = ["e"],
        ['ç'] = ["c"],
        ['ğ'] = ["g"],
        ['ş'] = ["s"],
        ['ı'] = ["i"],
        [' '] = ["_"],
        [','] = ["."],
    };

    /// <summary>The text with every banned word masked.</summary>
    public static string GetFilteredString(string input)
    {
        foreach (var filter in Filters.Value)
        {
            // Two words share the blank between them, so the second one is found once the first is gone.
            for (var before = ""; before != input;) (before, input) = (input, filter.Replace(input, Mask));
        }
        return input;
    }

    /// <summary>Whether the text is clean: no banned word stands anywhere in it, as it is written.</summary>
    public static bool GetBoolFiltered(string input) => !Words.Value.AreIn(input);

    private static string PatternOf(BannedStem word)
    {
        var endings = word.Endings.Select(static ending => string.Concat(ending.Select(static letter => @"\W*" + Writings(letter))));
        return $@"(?:^|\W)(?:{string.Join(@"\W*", word.Stem.Select(Writings))}(?:{string.Join('|', endings)}))(?:$|\W)";
    }

    private static string Writings(char letter) =>
        $"(?i:{string.Join('|', LookAlikes.GetValueOrDefault(letter, []).Prepend(letter.ToString()).Select(Regex.Escape))})";
}
