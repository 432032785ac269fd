using System.Text;
using System.Text.RegularExpressions;

namespace Orvo.Game.Base;

public static partial class StringExtensions
{
    // A line may run a little over rather than leave a word alone on the next.
    private const float Tolerance = 1.2f;

    /// <summary>A car pack's id without its "_0".</summary>
    public static string FromPackName(this string packName) => packName.EndsWith("_0", StringComparison.Ordinal) ? packName[..^2] : packName;

    /// <summary>Turns the two characters \n into a line break.</summary>
    public static string WithLineBreaks(this string text) => text.Replace("\\n", "\n");

    /// <summary>Breaks a text into lines of about this length, cuts words that are longer, and drops rich-text tags.</summary>
    public static string WorldWrap(this string text, int maxCharactersInLine)
    {
        var wrapped = new StringBuilder();
        var line = 0;
        foreach (var word in text.Split((char[]?)null))
        {
            var length = word.Length;
            if (length >= maxCharactersInLine || line + length >= Tolerance * maxCharactersInLine)
            {
                if (line > 0) wrapped.Append('\n');
                var cut = word;
                for (var at = maxCharactersInLine; length > maxCharactersInLine; at += maxCharactersInLine, length -= maxCharactersInLine)
                    cut = cut.Insert(at, "\n");
                wrapped.Append(cut);
                line = 0;
            }
            else
            {
                wrapped.Append(word);
            }
            line += length;
            wrapped.Append(' ');
            if (line < maxCharactersInLine) continue;
            wrapped.Append('\n');
            line = 0;
        }
        return Tag().Replace(wrapped.ToString(), "");
    }

    /// <summary>What a player typed, without anything that would be read as a tag.</summary>
    public static string WithoutTags(this string text) => Tag().Replace(text, "");

    [GeneratedRegex("<[^>]+>")]
    private static partial Regex Tag();
}
