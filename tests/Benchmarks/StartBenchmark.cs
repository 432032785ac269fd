using System.Diagnostics;
using System.Globalization;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// How long a known player waits from "./play" until he stands in his garage. He comes into being before, at a first start that also makes what is missing.
/// </summary>
internal sealed class StartBenchmark : Benchmark
{
    private const string Way = "until scene = Old_Garage 600\nprint steps.ms\n";

    public override string Name => "start";

    public override void Run(Action<string, double> print)
    {
        var folder = Directory.CreateTempSubdirectory("orvo-start").FullName;
        try
        {
            var (root, script, frames) = (Path.GetDirectoryName(ContentFolder.Path)!, Path.Combine(folder, "way.txt"), Path.Combine(folder, "frames.csv"));
            File.WriteAllText(script, Way);
            Play(root, folder, Path.Combine(root, "tests", "Playtests", "newcomer.1.txt"));
            var (seconds, steps) = Play(root, folder, script, "--frames", frames);
            print("garage.s", seconds);
            print("steps.ms", steps);

            // The first frame makes the picture that the player then looks at.
            var loading = File.ReadLines(frames).Select(static line => line.Split(',')).Where(static line => line[1] == "StartMainMenu").Skip(1).ToArray();
            print("sync.ms", loading.Max(static line => Number(line[2])));
            print("sync.main.ms", loading.Max(static line => Number(line[3])));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Answers how long it took until the script had something to print, and the last number that it printed.</summary>
    private static (double Seconds, double Printed) Play(string root, string folder, string script, params string[] options)
    {
        var made = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Orvo", "made");
        var watch = Stopwatch.StartNew();
        using var game = Process.Start(new ProcessStartInfo(Path.Combine(root, "play"),
            ["--scene", "StartMainMenu", "--size", "1280x720", "--data", Path.Combine(folder, "data"), "--made", made, "--playtest", script, .. options])
        {
            RedirectStandardOutput = true,
        })!;
        var (seconds, printed) = (0.0, 0.0);
        while (game.StandardOutput.ReadLine() is { } line)
        {
            if (!line.Contains(".ms: ")) continue;
            if (seconds == 0) seconds = watch.Elapsed.TotalSeconds;
            printed = Number(line.Split(": ")[1]);
        }
        game.WaitForExit();
        return game.ExitCode == 0 ? (seconds, printed) : throw new InvalidOperationException($"{script} was not played to its end.");
    }

    private static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
}
