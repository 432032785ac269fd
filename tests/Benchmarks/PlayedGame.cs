using System.Diagnostics;
using System.Globalization;

namespace Orvo.Tests.Benchmarks;

/// <summary>The game as players have it, compiled ahead and with a window, played by script in a folder of its own.</summary>
internal sealed class PlayedGame : IDisposable
{
    private readonly string root = Path.GetDirectoryName(ContentFolder.Path)!;
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-played").FullName;

    /// <summary>A frame as the game's own log tells it.</summary>
    /// <param name="Time">Seconds since the start.</param>
    /// <param name="Length">Milliseconds on the wall.</param>
    /// <param name="Work">Milliseconds that the main thread worked.</param>
    public readonly record struct Frame(double Time, string Scene, string Screen, double Length, double Work);

    /// <summary>The frames of the last game, in order.</summary>
    public IEnumerable<Frame> Frames => File.ReadLines(FrameFile).Skip(1).Select(static line => line.Split(','))
        .Select(static parts => new Frame(Number(parts[0]), parts[1], parts[^1], Number(parts[2]), Number(parts[3])));

    private string FrameFile => Path.Combine(folder, "frames.csv");

    /// <summary>Plays one of the scripts that the tests play too.</summary>
    public void PlayKnown(string name) => Run(Path.Combine(root, "tests", "Playtests", name));

    /// <summary>Returns how long it took until the script printed its first number, and the last number that it printed.</summary>
    public (double Seconds, double Printed) Play(string commands)
    {
        var script = Path.Combine(folder, "way.txt");
        File.WriteAllText(script, commands);
        return Run(script);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private (double Seconds, double Printed) Run(string script)
    {
        // What the game makes for itself is kept from one measurement to the next.
        var made = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Orvo", "made");
        var watch = Stopwatch.StartNew();
        using var game = Process.Start(new ProcessStartInfo(Path.Combine(root, "play"),
            ["--scene", "StartMainMenu", "--size", "1280x720", "--data", Path.Combine(folder, "data"), "--made", made, "--playtest", script,
                "--frames", FrameFile])
        {
            RedirectStandardOutput = true,
        })!;
        var (seconds, printed, last) = (0.0, 0.0, "");
        while (game.StandardOutput.ReadLine() is { } line)
        {
            last = line;
            if (!line.Contains(".ms: ")) continue;
            if (seconds == 0) seconds = watch.Elapsed.TotalSeconds;
            printed = Number(line.Split(": ")[1]);
        }
        game.WaitForExit();
        return game.ExitCode == 0 ? (seconds, printed) : throw new InvalidOperationException($"The script was not played to its end: {last}");
    }

    private static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
}
