namespace Orvo.Contract;

/// <summary>
/// The rude words of content/words/banned.txt. A line holds a word, or a stem and its endings: "fuck: - er ing", where "-" is the stem alone.
/// "+name: ..." names endings that many stems share. "=" is for a word that harmless ones contain: it counts only where it stands alone.
/// "-" begins a line of harmless words that contain a rude one: "-pen is", or "-: " and several.
/// </summary>
public sealed class BannedWords
{
    // The words of Forms with е for ё: so are the texts in which they are searched.
    private readonly (string Word, bool IsAlone)[] searched;
    private readonly HashSet<string> harmless = [];

    private BannedWords(IEnumerable<string> lines)
    {
        var shared = new Dictionary<string, string[]>();
        var found = new List<(string Word, bool IsAlone)>();
        foreach (var line in lines.Select(static line => line.Trim()).Where(static line => line.Length > 0))
        {
            var parts = line.Split(':');
            string[] endings = parts.Length == 1 ? [""] : [.. parts[1].Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .SelectMany(ending => ending[0] == '+' ? shared[ending] : [ending == "-" ? "" : ending])];
            if (line[0] == '+') shared[parts[0]] = endings;
            else if (line[0] == '-') harmless.UnionWith(endings.Select(ending => parts[0][1..] + ending));
            else found.AddRange(endings.Select(ending => (parts[0].TrimStart('=') + ending, line[0] == '=')));
        }
        Forms = [.. found.Select(static form => form.Word)];
        searched = [.. found.Select(static form => (WithoutDots(form.Word), form.IsAlone))];
    }

    /// <summary>Every rude word with each of its endings, as the file spells it.</summary>
    public IReadOnlyList<string> Forms { get; }

    /// <summary>Harmless words and phrases that contain a rude word.</summary>
    public IReadOnlySet<string> Harmless => harmless;

    /// <param name="content">The folder of all data.</param>
    public static BannedWords Read(string content) => new(File.ReadLines(Path.Combine(content, "words", "banned.txt")));

    /// <summary>Whether a name or another short text holds a rude word.</summary>
    /// <param name="text">In small letters, as all words of the file are.</param>
    public bool AreIn(string text)
    {
        text = harmless.Aggregate(WithoutDots(text), static (left, word) => left.Replace(word, " ", StringComparison.Ordinal));
        return Array.Exists(searched, form => form.IsAlone ? StandsAlone(form.Word, text) : text.Contains(form.Word, StringComparison.Ordinal));
    }

    // Russians write ё or е, as they like.
    private static string WithoutDots(string text) => text.Replace('ё', 'е');

    private static bool StandsAlone(string word, string text)
    {
        for (var at = 0; (at = text.IndexOf(word, at, StringComparison.Ordinal)) >= 0; at++)
        {
            var end = at + word.Length;
            if ((at == 0 || !char.IsLetter(text[at - 1])) && (end == text.Length || !char.IsLetter(text[end]))) return true;
        }
        return false;
    }
}
