using System.Globalization;
using Orvo.Engine.Graphics;

namespace Orvo.Desktop;

/// <summary>What the command line asks for.</summary>
internal sealed record Options
{
    public const string Help = """
        ./play [options]
          --scene NAME      start in this scene
          --playtest FILE   play from a script and end with status 0 or 1
          --data DIR        keep everything stored in this folder; a new folder is a new player
          --made DIR        keep made cars, maps and pictures here, not with the data: several players can share them
          --server URL      use a running server instead of the one inside the game; several of one cluster stand with commas between
          --host PORT       let others on the network play on the server inside this game
          --size WxH        size of the window, such as 1280x720
          --quality LEVEL   how fine the picture is: low, medium, high or ultra; by itself the graphics card decides
          --clock WHICH     fixed: every frame stands for 1/30 s, however long it takes, as always without a window;
                            real: the time on the wall, which players on one server share
          --no-window       draw nothing
          --draw shots      draw only what a script photographs: much sooner done without a graphics card
          --microphone FILE speak this recording (WAV) into the voice chat instead of what a microphone hears
          --frames FILE     write how long each frame took, and why
        """;

    public string? Scene { get; private init; }
    public string? Playtest { get; private init; }
    public string? Data { get; private init; }
    public string? Made { get; private init; }
    public string? Frames { get; private init; }
    public Uri[]? Servers { get; private init; }
    public int? Host { get; private init; }
    public (int Width, int Height)? Size { get; private init; }
    public QualityLevel? Quality { get; private init; }
    /// <summary>None leaves it to the window.</summary>
    public bool? FixedClock { get; private init; }
    public bool NoWindow { get; private init; }
    public bool DrawsShotsOnly { get; private init; }

    /// <summary>The copy that works backstage has a window that nobody sees.</summary>
    public bool Hidden { get; private init; }

    /// <summary>Options that only some scenes know, by name.</summary>
    public IReadOnlyDictionary<string, string> Others { get; private init; } = new Dictionary<string, string>();

    public static Options Read(string[] args)
    {
        var options = new Options();
        var others = new Dictionary<string, string>();
        for (var i = 0; i < args.Length; i++)
        {
            var name = args[i];
            options = name switch
            {
                "--no-window" => options with { NoWindow = true },
                "--draw" => options with { DrawsShotsOnly = Value() is "shots" ? true : throw new OptionException("Only \"shots\" can be chosen to be drawn.") },
                "--hidden" => options with { Hidden = true },
                "--scene" => options with { Scene = Value() },
                "--playtest" => options with { Playtest = ReadFile(Value()) },
                "--data" => options with { Data = Path.GetFullPath(Value()) },
                "--made" => options with { Made = Path.GetFullPath(Value()) },
                "--frames" => options with { Frames = Path.GetFullPath(Value()) },
                "--server" => options with { Servers = Array.ConvertAll(Value().Split(','), ReadAddress) },
                "--host" => options with { Host = ReadPort(Value()) },
                "--size" => options with { Size = ReadSize(Value()) },
                "--quality" => options with { Quality = ReadQuality(Value()) },
                "--clock" => options with { FixedClock = ReadClock(Value()) },
                "--microphone" => Keep(ReadFile(Value())),
                _ when name.StartsWith("--") => Keep(i + 1 < args.Length && !args[i + 1].StartsWith("--") ? args[++i] : ""),
                _ => throw new OptionException($"\"{name}\" is not understood.\n{Help}"),
            };

            string Value() => i + 1 < args.Length ? args[++i] : throw new OptionException($"{name} needs a value.\n{Help}");

            Options Keep(string value)
            {
                others[name[2..]] = value;
                return options;
            }
        }
        return options with { Others = others };
    }

    private static bool ReadClock(string text) => text switch
    {
        "fixed" => true,
        "real" => false,
        _ => throw new OptionException("The clock can only be \"fixed\" or \"real\"."),
    };

    private static Uri ReadAddress(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https"
            ? address
            : throw new OptionException($"\"{text}\" is no address of a server; write it like http://localhost:5000.");

    private static int ReadPort(string text) =>
        ushort.TryParse(text, CultureInfo.InvariantCulture, out var port) && port > 0
            ? port
            : throw new OptionException($"\"{text}\" is no port; write a number such as 5000.");

    private static QualityLevel ReadQuality(string text) =>
        Enum.TryParse<QualityLevel>(text, ignoreCase: true, out var level) && Enum.IsDefined(level)
            ? level
            : throw new OptionException($"\"{text}\" is no quality; there are {string.Join(", ", Enum.GetNames<QualityLevel>()).ToLowerInvariant()}.");

    private static string ReadFile(string path) =>
        File.Exists(path) ? Path.GetFullPath(path) : throw new OptionException($"There is no file \"{path}\".");

    private static (int, int) ReadSize(string text)
    {
        var parts = text.Split('x');
        if (parts.Length == 2 && int.TryParse(parts[0], CultureInfo.InvariantCulture, out var width)
            && int.TryParse(parts[1], CultureInfo.InvariantCulture, out var height)
            && width is >= WindowPlace.SmallestWidth and <= WindowPlace.LargestSide
            && height is >= WindowPlace.SmallestHeight and <= WindowPlace.LargestSide)
            return (width, height);
        throw new OptionException($"\"{text}\" is no size; write it like 1280x720.");
    }
}

internal sealed class OptionException(string message) : Exception(message);

/// <summary>This computer does not let the game start; the message tells its owner why.</summary>
internal sealed class StartException(string message) : Exception(message);
