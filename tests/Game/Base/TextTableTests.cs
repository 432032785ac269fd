/*
 * Reads the shipped text tables once into static lists and checks them for gaps, uneven
 * placeholders, order and duplicates. The last test goes the other way: it searches the source
 * code with a regular expression for places that ask for a text and looks up each key found. Both
 * the content folder and the source folder beside it must therefore be present when the tests run.
 */
using System.Text.RegularExpressions;
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Tests.Game.Base;

/// <summary>Checks the text tables themselves, and that the code asks for nothing that they lack.</summary>
public partial class TextTableTests
{
    private static readonly string Source = Path.Combine(ContentFolder.Path, "..", "src");
    /// <summary>
    /// Static fields are filled in the order in which they stand, so Tables must come before Rows,
    /// which is built from it.
    /// </summary>
    private static readonly List<List<CSVRow>> Tables = [.. Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "texts")).Select(Read)];
    private static readonly List<CSVRow> Rows = [.. Tables.SelectMany(static table => table)];

    private static List<CSVRow> Read(string file)
    {
        var reader = new CSVReader(File.ReadAllText(file));
        var rows = new List<CSVRow>();
        while (reader.ReadRow() is { } row) rows.Add(row);
        return rows;
    }

    [Fact]
    public void Every_text_exists_in_every_language()
    {
        Assert.All(Tables, table => Assert.Equal(["KEY", "Russian", "English"], table[0].Take(3)));
        // A row is a gap if it has more or fewer cells than the header of the first table, or if a
        // cell is blank.
        var gaps = Rows.Where(row => row.Count != Rows[0].Count || row.Exists(string.IsNullOrWhiteSpace)).Select(row => row[0]);
        Assert.Empty(gaps);
        // A language named in the header also needs a layout on the screen keyboard.
        Assert.All(Tables[0][0].Skip(1), static language => Assert.Contains(language, ScreenKeyboard.Languages));
    }

    [Fact]
    public void Translations_keep_placeholders_and_icons()
    {
        var uneven = Rows.Where(row => row.Skip(1).Select(MarksOf).Distinct().Count() > 1);
        Assert.Empty(uneven.Select(row => row[0]));

        // The marks are sorted because word order differs between languages. Repeats are kept, so
        // a placeholder used twice in one language must appear twice in the others.
        static string MarksOf(string text) => string.Join(' ', Marks().Matches(text).Select(mark => mark.Value).Order());
    }

    [Fact]
    public void Keys_stand_in_order_and_once()
    {
        foreach (var table in Tables)
        {
            var keys = table.Skip(1).Select(row => row[0]).ToList();
            for (var i = 1; i < keys.Count; i++)
                Assert.True(Compare(keys[i - 1], keys[i]) < 0, $"\"{keys[i]}\" must stand before \"{keys[i - 1]}\", or stands there twice.");
        }
        // The loop above compares neighbours within one table; this finds a key that two tables
        // share. Headers are skipped, as each begins with the same KEY.
        Assert.DoesNotContain(Tables.SelectMany(static table => table.Skip(1)).CountBy(static row => row[0]), static key => key.Value > 1);

        // Case is ignored at first and decides only between keys that are otherwise equal, so
        // "Car" stands before "car", and "car" before "Cat".
        static int Compare(string a, string b) =>
            string.CompareOrdinal(a.ToLowerInvariant(), b.ToLowerInvariant()) is var order and not 0 ? order : string.CompareOrdinal(a, b);
    }

    /// <summary>Keys stand in the code as whole texts, or as the beginning of a family: $"loadingJokes{number}", "loadingJokes" + number.</summary>
    [Fact]
    public void The_code_asks_only_for_keys_that_exist()
    {
        var keys = Rows.Select(row => row[0]).ToHashSet();
        var missing = new List<string>();
        foreach (var file in Directory.EnumerateFiles(Source, "*.cs", SearchOption.AllDirectories))
        {
            // The engine knows no texts, but keys of other kinds.
            if (file.Split(Path.DirectorySeparatorChar) is var folders && (folders.Contains("obj") || folders.Contains("Engine"))) continue;
            foreach (System.Text.RegularExpressions.Match asked in Asked().Matches(File.ReadAllText(file)))
            {
                var key = asked.Groups["key"].Value;
                // For $"loadingJokes{number}" the family is what stands before the brace,
                // "loadingJokes". A whole key has no family and leaves null here.
                var family = asked.Groups["open"].Success || asked.Groups["more"].Success ? key.Split('{')[0] : null;
                // A whole key must exist exactly, while for a family one key with that beginning
                // is enough. A text that starts with a placeholder leaves an empty family and is
                // not checked.
                if (family is null ? !keys.Contains(key) : family.Length > 0 && !keys.Any(known => known.StartsWith(family)))
                    missing.Add($"{key} ({Path.GetFileName(file)})");
            }
        }
        Assert.Empty(missing.Distinct());
    }

    [GeneratedRegex("""\{\w+\}|<[^>]+>|#[A-Z]+""")]
    private static partial Regex Marks();

    /// <summary>
    /// The group "open" catches the $ of an interpolated text and "more" a + behind the closing
    /// quote. The lookbehinds pass over names that directly follow a quote and over declarations of
    /// the form "string Key =".
    /// </summary>
    [GeneratedRegex("""(?<!")\b(?:GetTextByKey|GetTextWithArgument|GetOnlyEnglishTextByKey|Says|Tell|localizationKey\s*=|(?<!string )Key\s*=)\s*\(?\s*(?<open>\$)?"(?<key>[^"]+)"(?<more>\s*\+)?""")]
    private static partial Regex Asked();
}
