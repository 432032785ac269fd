/*
 * Turns markup in angle brackets into changes of a Style and a small Tag result, one tag at a
 * time. A caller walks the text with an index and one Style; at each opening bracket ReadTag cuts
 * out the inside, and Apply matches its name and changes the Style or fills the Tag. A tag that
 * can't be read returns false and changes neither the index nor the Style, so the caller treats
 * the bracket as a plain letter. Strip is such a walk that keeps only letters and line breaks.
 */
using System.Globalization;
using System.Text;

namespace Orvo.Engine.Ui;

/// <summary>Reads the tags in texts: color (or only its number, as in &lt;#FF8000&gt;), size, alpha, b, u, s, br and sprite, in any letter case.</summary>
public static class RichText
{
    /// <summary>How letters look at one point of a text; closing a tag goes back to what was before.</summary>
    internal struct Style(float size)
    {
        /// <summary>Colours and sizes inside more tags of their kind than this change nothing.</summary>
        private const int Deepest = 8;

        /// <summary>
        /// The runtime repeats the single field Deepest times inside the struct, so the colours lie
        /// in the Style itself and copying a Style copies them too.
        /// </summary>
        [System.Runtime.CompilerServices.InlineArray(Deepest)]
        private struct Colors
        {
            private Color? first;
        }

        [System.Runtime.CompilerServices.InlineArray(Deepest)]
        private struct Sizes
        {
            private float first;
        }

        private readonly float plainSize = size;
        private Colors colors;
        private Sizes sizes;
        /// <summary>
        /// Counts every open colour tag, also those past Deepest that were not stored. With nine
        /// open, Color gives the eighth; the ninth's closing tag brings the count back to eight and
        /// leaves the eighth in force.
        /// </summary>
        private int colorDepth;
        private int sizeDepth;

        /// <summary>
        /// These three count open tags, so two opening b tags and one closing leave Bold at 1.
        /// </summary>
        public int Bold;
        public int Underlined;
        public int Struck;
        /// <summary>
        /// Needs the constructor: default(Style) would have an Alpha and a plain size of 0.
        /// </summary>
        public float Alpha = 1;

        public readonly Color? Color => colorDepth == 0 ? null : colors[Math.Min(colorDepth, Deepest) - 1];
        public readonly float Size => sizeDepth == 0 ? plainSize : sizes[Math.Min(sizeDepth, Deepest) - 1];
        public readonly float PlainSize => plainSize;

        public void Push(Color color)
        {
            if (colorDepth < Deepest) colors[colorDepth] = color;
            colorDepth++;
        }

        public void Push(float size)
        {
            if (sizeDepth < Deepest) sizes[sizeDepth] = size;
            sizeDepth++;
        }

        /// <summary>
        /// Stops at zero, because a stray closing tag would otherwise make the depth negative and
        /// the next read or push would index outside the array.
        /// </summary>
        public void PopColor() => colorDepth = Math.Max(0, colorDepth - 1);
        public void PopSize() => sizeDepth = Math.Max(0, sizeDepth - 1);
    }

    internal record struct Tag(string? Icon, Color? IconColor, bool IsBreak);

    private static readonly Dictionary<string, Color> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Color.White,
        ["black"] = Color.Black,
        ["red"] = Color.Hex("#FF0000"),
        ["green"] = Color.Hex("#008000"),
        ["blue"] = Color.Hex("#0000FF"),
        ["yellow"] = Color.Hex("#FFFF00"),
        ["orange"] = Color.Hex("#FF8000"),
        ["purple"] = Color.Hex("#A020F0"),
        ["grey"] = Color.Hex("#808080"),
        ["gray"] = Color.Hex("#808080"),
        ["lime"] = Color.Hex("#00FF00"),
    };

    /// <summary>
    /// Must stand below Names, as static fields are set in the order they are written. It finds a
    /// colour by a slice of the text without making a string.
    /// </summary>
    private static readonly Dictionary<string, Color>.AlternateLookup<ReadOnlySpan<char>> NamesBySpan = Names.GetAlternateLookup<ReadOnlySpan<char>>();
    // Ready-made, so that reading an icon's number makes no new string.
    private static readonly string[] IconNumbers = [.. Enumerable.Range(0, 100).Select(i => i.ToString(CultureInfo.InvariantCulture))];

    /// <summary>Prepares what a player typed for a text with tags: its brackets still look like brackets, but open no tag.</summary>
    public static string Escape(string typed) => typed.Replace('<', '\u2039');

    /// <summary>The text as it is read: without tags and icons.</summary>
    public static string Strip(string text)
    {
        if (!text.Contains('<')) return text;
        var read = new StringBuilder(text.Length);
        // ReadTag needs a style to work on; nothing here reads it, so the size is arbitrary.
        var style = new Style(1);
        for (var at = 0; at < text.Length;)
        {
            // When ReadTag fails it has not moved the index, so the bracket itself is appended and
            // the walk goes on one letter later.
            if (text[at] != '<' || !ReadTag(text, ref at, ref style, out var tag)) read.Append(text[at++]);
            else if (tag.IsBreak) read.Append('\n');
        }
        return read.ToString();
    }

    /// <summary>Reads the tag at this index and steps over it; false when there is no tag, only ordinary letters.</summary>
    internal static bool ReadTag(string text, ref int at, ref Style style, out Tag tag)
    {
        tag = default;
        var length = text.AsSpan(at).IndexOf('>');
        // -1 means that no closing bracket follows, and 1 means an empty pair.
        if (length < 2) return false;
        // Drops the slash of a self-closing tag, so "br /" becomes "br", while the leading slash
        // of a closing tag stays as part of its name.
        var inner = text.AsSpan(at + 1, length - 1).TrimEnd('/').Trim();
        if (!Apply(inner, ref style, ref tag)) return false;
        at += length + 1;
        return true;
    }

    private static bool Apply(ReadOnlySpan<char> inner, ref Style style, ref Tag tag)
    {
        if (inner.StartsWith("#"))
        {
            if (!Color.TryParse(inner, out var color)) return false;
            style.Push(color);
            return true;
        }
        var end = inner.IndexOfAny('=', ' ');
        var name = end < 0 ? inner : inner[..end];
        var value = end < 0 ? "" : Unquoted(inner[(end + 1)..]);
        // Keeps the stack buffer below tiny; the longest names in the switch have six letters.
        if (name.Length is 0 or > 7) return false;
        Span<char> lower = stackalloc char[name.Length];
        name.ToLowerInvariant(lower);
        switch (lower)
        {
            case "color" when ReadColor(value, out var color):
                style.Push(color);
                return true;
            case "/color":
                style.PopColor();
                return true;
            case "size" when ReadSize(value, style.PlainSize, out var size):
                style.Push(size);
                return true;
            case "/size":
                style.PopSize();
                return true;
            // The value is hexadecimal: 80 is 128, which gives about 0.5. Alpha doesn't nest, so
            // its closing tag goes straight back to 1.
            case "alpha" when int.TryParse(value.TrimStart('#'), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var alpha):
                style.Alpha = Math.Clamp(alpha, 0, 255) / 255f;
                return true;
            case "/alpha":
                style.Alpha = 1;
                return true;
            case "b":
                style.Bold++;
                return true;
            case "/b":
                style.Bold = Math.Max(0, style.Bold - 1);
                return true;
            case "u":
                style.Underlined++;
                return true;
            case "/u":
                style.Underlined = Math.Max(0, style.Underlined - 1);
                return true;
            case "s":
                style.Struck++;
                return true;
            case "/s":
                style.Struck = Math.Max(0, style.Struck - 1);
                return true;
            case "br":
                tag.IsBreak = true;
                return true;
            case "sprite":
                // Hands over the rest with its separator; a bare sprite tag gives an empty rest,
                // which ReadIcon refuses.
                return ReadIcon(inner[(end < 0 ? inner.Length : end)..], ref tag);
            default:
                return false;
        }
    }

    // "=5", " name="SL"", each perhaps followed by a colour.
    private static bool ReadIcon(ReadOnlySpan<char> rest, ref Tag tag)
    {
        rest = rest.TrimStart("= ");
        if (rest.StartsWith("name", StringComparison.OrdinalIgnoreCase)) rest = rest[4..].TrimStart("= ");
        else if (rest.StartsWith("index", StringComparison.OrdinalIgnoreCase)) rest = rest[5..].TrimStart("= ");
        // Ends just past the closing quote: for "SL" in quotes the inner search finds 2, plus 2
        // makes 4. Without a closing quote it is 1, which leaves only the quote and so an empty
        // name.
        var end = rest.StartsWith("\"") ? rest[1..].IndexOf('"') + 2 : rest.IndexOf(' ');
        var name = Unquoted(end < 1 ? rest : rest[..end]);
        if (name.IsEmpty) return false;
        // NumberStyles.None admits digits only, so the number can't be negative as an index. 5
        // takes the ready-made string; 100 and names make a new one.
        tag.Icon = int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number < IconNumbers.Length
            ? IconNumbers[number]
            : name.ToString();
        var color = rest.IndexOf("color=", StringComparison.OrdinalIgnoreCase);
        // Takes everything to the end of the tag as the colour. If that can't be read, the icon
        // still counts, only without a tint.
        if (color >= 0 && ReadColor(Unquoted(rest[(color + 6)..]), out var tint)) tag.IconColor = tint;
        return true;
    }

    private static ReadOnlySpan<char> Unquoted(ReadOnlySpan<char> value) => value.Trim().Trim('"').Trim('\'');

    private static bool ReadColor(ReadOnlySpan<char> value, out Color color) =>
        NamesBySpan.TryGetValue(value, out color) || Color.TryParse(value, out color);

    private static bool ReadSize(ReadOnlySpan<char> value, float plain, out float size)
    {
        var isPart = value.EndsWith("%");
        // The parser accepts NaN and infinity, and Clamp would let NaN through.
        if (!float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out size) || !float.IsFinite(size)) return false;
        // A percentage refers to the plain size, not the enclosing tag's: 50% of 32 is 16, however
        // deep it is nested.
        if (isPart) size *= plain / 100;
        size = Math.Clamp(size, 1, 400);
        return true;
    }
}
