using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Orvo.Contract;

namespace Orvo.Game.Base;

/// <summary>
/// Keeps rude words out of chats and names. Masking also finds them in letters that only look alike, in capitals, and with something between the
/// letters; it leaves longer words alone that merely contain one.
/// </summary>
public static partial class ObsceneWordsFilter
{
    private static readonly Lazy<BannedWords> Words = new(static () => BannedWords.Read(ContentFolder.Path));
    /// <summary>All banned words, each as <see cref="OnlyLetters"/> gives it.</summary>
    private static readonly Lazy<HashSet<string>> BareWords = new(static () => [.. Words.Value.Forms.Select(OnlyLetters)]);

    /// <summary>The first letters of all banned words, by what they may be written with.</summary>
    private static readonly Lazy<ILookup<char, Letter>> Beginnings = new(static () => BuildTree(Words.Value.Forms)
        .SelectMany(static letter => letter.Writings.Select(writing => (writing[0], letter))).ToLookup(static pair => pair.Item1, static pair => pair.letter));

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
        ['i'] = ["İ"],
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
        StringBuilder? clean = null;
        var done = 0;
        var text = input.ToLowerInvariant();
        for (var at = 0; at < input.Length; at++)
        {
            if (at > 0 && IsOfWord(input[at - 1])) continue;
            var end = 0;
            foreach (var letter in Beginnings.Value[text[at]]) end = Math.Max(end, letter.EndIn(text, at) ?? 0);
            if (end == 0 || !IsMeant(text[at..end])) continue;
            clean ??= new StringBuilder();
            // A blank takes the place of what stands before and behind the word; two words share the one between them.
            if (at > done) clean.Append(input, done, at - 1 - done);
            clean.Append(at > done || at == 0 ? " *** " : "*** ");
            done = Math.Min(end + 1, input.Length);
            at = end;
        }
        return clean?.Append(input, done, input.Length - done).ToString() ?? input;
    }

    /// <summary>Whether a text in small letters is clean: no banned word stands anywhere in it, as it is written.</summary>
    public static bool GetBoolFiltered(string input) => !Words.Value.AreIn(input);

    /// <summary>Words that stand side by side may look like a rude one by chance, above all in the letters of another alphabet: "there is a bar in town".</summary>
    private static bool IsMeant(string found)
    {
        if (Words.Value.Harmless.Contains(string.Join(' ', Pieces().Matches(found).Select(static piece => piece.Value)))) return false;
        return !found.Contains(' ') || !LettersTogether().IsMatch(found) || BareWords.Value.Contains(OnlyLetters(found));
    }

    /// <summary>The text's letters and digits alone, without accents.</summary>
    private static string OnlyLetters(string text) =>
        string.Concat(text.Normalize(NormalizationForm.FormD).Where(char.IsLetterOrDigit)).Replace('ı', 'i').Replace('0', 'o').Replace('3', 'e');

    private static List<Letter> BuildTree(IEnumerable<string> words)
    {
        var beginnings = new List<Letter>();
        foreach (var word in words)
        {
            Letter? last = null;
            foreach (var sign in word)
            {
                var known = last?.Next ?? beginnings;
                if (known.Find(letter => letter.Sign == sign) is { } next) last = next;
                else known.Add(last = new Letter(sign));
            }
            last!.EndsWord = true;
        }
        return beginnings;
    }

    private static bool IsOfWord(char sign) =>
        char.IsLetterOrDigit(sign) || char.GetUnicodeCategory(sign) is UnicodeCategory.NonSpacingMark or UnicodeCategory.ConnectorPunctuation;

    [GeneratedRegex(@"\w+")]
    private static partial Regex Pieces();

    [GeneratedRegex(@"\w\w")]
    private static partial Regex LettersTogether();

    /// <summary>A letter of banned words, and those that may follow it: words that begin alike share their first letters.</summary>
    private sealed class Letter(char sign)
    {
        public char Sign => sign;
        public string[] Writings { get; } = [sign.ToString(), .. LookAlikes.GetValueOrDefault(sign, [])];
        public List<Letter> Next { get; } = [];
        public bool EndsWord { get; set; }

        /// <summary>The end of the longest banned word that continues with this letter at this index: 0 if there is none, null if the letter isn't here.</summary>
        public int? EndIn(string text, int at)
        {
            int? end = null;
            foreach (var writing in Writings)
            {
                if (!text.AsSpan(at).StartsWith(writing)) continue;
                var behind = at + writing.Length;
                end = Math.Max(end ?? 0, EndsWord && (behind == text.Length || !IsOfWord(text[behind])) ? behind : 0);
                foreach (var letter in Next) end = Math.Max(end.Value, letter.EndAfter(text, behind));
            }
            return end;
        }

        // Whatever is no letter may stand between two of them.
        private int EndAfter(string text, int at)
        {
            for (; at < text.Length; at++)
            {
                if (EndIn(text, at) is { } end) return end;
                if (IsOfWord(text[at])) break;
            }
            return 0;
        }
    }
}
