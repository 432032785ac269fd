using System.Diagnostics;
using System.Globalization;
using Orvo.Engine.Graphics;
using Orvo.Tests.Engine.Graphics;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// How long a player waits for each map: as the first one in a program that has just started, and on a tour through all of them.
/// The environment variable MAPS chooses some: "Detroit Tokyo".
/// </summary>
internal sealed class LoadsBenchmark : Benchmark
{
    private const string Chosen = "MAPS";

    public override string Name => "loads";

    public override void Run(Action<string, double> print)
    {
        var maps = Environment.GetEnvironmentVariable(Chosen)?.Split(' ') ?? [.. MapWorkshop.Maps];
        if (maps.Length > 1)
            foreach (var map in maps) print(map.ToLowerInvariant() + ".first.s", First(map));
        Tour(maps, print);
    }

    /// <summary>Loads only this map, in a program of its own.</summary>
    private double First(string map)
    {
        using var program = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [Name])
        {
            RedirectStandardOutput = true,
            Environment = { [Chosen] = map },
        })!;
        var told = program.StandardOutput.ReadToEnd();
        program.WaitForExit();
        var line = told.Split('\n').First(static line => line.Contains(".load.s: "));
        return double.Parse(line.Split(": ")[1], CultureInfo.InvariantCulture);
    }

    private static void Tour(string[] maps, Action<string, double> print)
    {
        using var window = HiddenWindow.Open(1280, 720, out var problem) ?? throw new InvalidOperationException(problem);
        Orvo.Places.AllPlaces.Register();
        Quality.Level = QualityLevel.Low;
        Frame();
        foreach (var map in maps)
        {
            var watch = Stopwatch.StartNew();
            Scenes.Load(map);
            Frame();
            print(map.ToLowerInvariant() + ".load.s", watch.Elapsed.TotalSeconds);
            for (var i = 0; i < 5; i++) Frame();
        }
        print("memory.mb", Process.GetCurrentProcess().WorkingSet64 / 1e6);
        Loop.Reset();

        void Frame()
        {
            Loop.Advance(1 / 60.0);
            window.Show();
        }
    }
}
