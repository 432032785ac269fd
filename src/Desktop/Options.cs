/*
 * Declares the program's own command line options as static fields, each with a name, a value
 * placeholder, a default and a help text, and many with a function that turns the typed text into
 * a value. One table of types drives both directions: Read passes the options found on those types
 * to the parser, and Help prints the same ones under their headings. The private readers either
 * return a usable value or throw an OptionException whose message tells the player what to write
 * instead.
 */
using System.Globalization;
using Orvo.Engine.Graphics;
using Orvo.Game.Data;
using Orvo.Lab;
using Orvo.Online.Voice;
using Orvo.Places;

namespace Orvo.Desktop;

/// <summary>The options of the program itself. Reads the command line and writes the help for these and all others.</summary>
internal static class Options
{
    public static readonly Option<string?> Scene = new("scene", "NAME", null, "start in this scene");
    public static readonly Option<string?> Playtest = new("playtest", "FILE", null, "play from a script and end with status 0 or 1", Option.FileAt);
    /// <summary>
    /// Made absolute while the command line is read, so a relative folder counts from the working
    /// directory of that moment.
    /// </summary>
    public static readonly Option<string?> Data = new("data", "DIR", null, "keep everything stored in this folder; a new folder is a new player", Path.GetFullPath);
    public static readonly Option<string?> Made =
        new("made", "DIR", null, "keep made cars, maps and pictures here, not with the data: several players can share them", Path.GetFullPath);
    /// <summary>
    /// One bad piece refuses the whole list, and so does the empty piece that a trailing comma
    /// leaves.
    /// </summary>
    public static readonly Option<Uri[]?> Servers = new("server", "URL", null,
        "use a running server instead of the one inside the game; several of one cluster stand with commas between",
        static text => Array.ConvertAll(text.Split(','), ReadAddress));
    /// <summary>
    /// The highest port taken is 65533, whose two followers are 65534 and 65535.
    /// </summary>
    public static readonly Option<int?> Host = new("host", "PORT", null,
        "let others on the network play on the server inside this game: at this TCP port, and the two UDP ports after it", static text => ReadPort(text));
    public static readonly Option<(int Width, int Height)?> Size = new("size", "WxH", null, "size of the window, such as 1280x720", static text => ReadSize(text));
    public static readonly Option<QualityLevel?> Quality = new("quality", "LEVEL", null,
        "how fine the picture is: low, medium, high or ultra; by itself the graphics card decides", static text => ReadQuality(text));
    /// <summary>
    /// Three states: null if the option is not given, true for "fixed", false for "real".
    /// </summary>
    public static readonly Option<bool?> FixedClock = new("clock", "WHICH", null,
        "fixed: every frame stands for 1/30 s, however long it takes, as always without a window; real: the time on the wall, which players on one server share",
        static text => ReadClock(text));
    public static readonly Option<bool> NoWindow = new("no-window", "", false, "draw nothing");
    /// <summary>
    /// The reader never returns false; that comes only from the default.
    /// </summary>
    public static readonly Option<bool> DrawsShotsOnly = new("draw", "shots", false,
        "draw only what a script photographs: much sooner done without a graphics card",
        static text => text == "shots" ? true : throw new OptionException("Only \"shots\" can be chosen to be drawn."));
    public static readonly Option<string?> Frames = new("frames", "FILE", null, "write how long each frame took, and why", Path.GetFullPath);
    public static readonly Option<bool> NotesDraws = new("note-draws", "", false,
        "add what is drawn to content/maps/draws.txt, for loading screens to prepare; give --quality low, too");
    public static readonly Option<bool> Hidden = new("hidden", "", false, "open a window that nobody sees, as the copy that prepares the game does");

    /// <summary>
    /// A type left out here has its options neither read nor shown in the help. The order is that
    /// of the help.
    /// </summary>
    private static readonly (string Title, Type[] Lists)[] all =
    [
        ("./play [options]", [typeof(Options), typeof(ChatClient), typeof(PlayOptions)]),
        ("To drive a scene alone:", [typeof(DriveOptions)]),
        ("To look at what was made, in the scenes of src/Lab:", [typeof(LabOptions)]),
    ];

    /// <summary>
    /// Each line ends with a line break and the join adds another, which leaves an empty line
    /// between the parts.
    /// </summary>
    public static string Help => string.Join("\n", all.Select(static part => $"{part.Title}\n{string.Concat(part.Lists.SelectMany(Option.In).Select(Line))}"));

    public static void Read(string[] line) => Option.Read(line, all.SelectMany(static part => part.Lists).SelectMany(Option.In));

    private static string Line(Option option)
    {
        // Width counts the help text alone, so a full line reaches about column 122.
        const int Column = 22, Width = 100;
        var (text, used) = ($"  {option.Usage} ".PadRight(Column), 0);
        foreach (var word in option.Help.Split(' '))
        {
            // The space after each word is counted in used: after 95, a word of 5 letters still
            // fits and one of 6 wraps.
            if (used + word.Length > Width)
            {
                // The line break takes one place of the padding, hence the 1 that brings the text
                // back under the column.
                text += "\n".PadRight(Column + 1);
                used = 0;
            }
            text += word + " ";
            used += word.Length + 1;
        }
        return text.TrimEnd() + "\n";
    }

    /// <summary>
    /// Upper and lower case matter here, unlike for the quality: "Fixed" is refused.
    /// </summary>
    private static bool ReadClock(string text) => text switch
    {
        "fixed" => true,
        "real" => false,
        _ => throw new OptionException("The clock can only be \"fixed\" or \"real\"."),
    };

    /// <summary>
    /// The scheme has to be checked as well, because "localhost:5000" parses as an absolute address
    /// with the scheme "localhost".
    /// </summary>
    private static Uri ReadAddress(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https"
            ? address
            : throw new OptionException($"\"{text}\" is no address of a server; write it like https://localhost:5000.");

    // The two ports after it have to exist, too.
    private static int ReadPort(string text) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out var port) && port is > 0 and < ushort.MaxValue - 1
            ? port
            : throw new OptionException($"\"{text}\" is no port; write a number such as 5000.");

    /// <summary>
    /// TryParse takes any number that fits, such as "99"; IsDefined turns away those that stand for
    /// no level.
    /// </summary>
    private static QualityLevel ReadQuality(string text) =>
        Enum.TryParse<QualityLevel>(text, ignoreCase: true, out var level) && Enum.IsDefined(level)
            ? level
            : throw new OptionException($"\"{text}\" is no quality; there are {string.Join(", ", Enum.GetNames<QualityLevel>()).ToLowerInvariant()}.");

    private static (int, int) ReadSize(string text)
    {
        var parts = text.Split('x');
        // The count of parts comes first, as "1280" has no second part to read. Both limits of
        // each side are themselves allowed.
        if (parts.Length == 2 && int.TryParse(parts[0], CultureInfo.InvariantCulture, out var width)
            && int.TryParse(parts[1], CultureInfo.InvariantCulture, out var height)
            && width is >= WindowPlace.SmallestWidth and <= WindowPlace.LargestSide
            && height is >= WindowPlace.SmallestHeight and <= WindowPlace.LargestSide)
            return (width, height);
        throw new OptionException($"\"{text}\" is no size; write it like 1280x720.");
    }
}

/// <summary>This computer does not let the game start; the message tells its owner why.</summary>
internal sealed class StartException(string message) : Exception(message);
