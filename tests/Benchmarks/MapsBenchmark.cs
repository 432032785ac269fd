using System.Diagnostics;
using Orvo.Engine.Graphics;
using Orvo.Tests.Engine.Graphics;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// A drive through every map at 1280 x 720 on Low, and how long a map takes from disk until a car can start.
/// The environment variable MAPS chooses some of them: "Detroit Tokyo".
/// </summary>
internal sealed class MapsBenchmark : Benchmark
{
    private const float Speed = 33;

    public override string Name => "maps";

    public override void Run(Action<string, double> print)
    {
        using var window = HiddenWindow.Open(1280, 720, out var problem) ?? throw new InvalidOperationException(problem);
        Orvo.Places.AllPlaces.Register();
        Quality.Level = QualityLevel.Low;
        var longest = 0.0;
        var chosen = Environment.GetEnvironmentVariable("MAPS")?.Split(' ');
        foreach (var map in MapWorkshop.Maps.Where(map => chosen?.Contains(map) ?? true))
        {
            var watch = Stopwatch.StartNew();
            MapWorkshop.Get(map);
            print(map.ToLowerInvariant() + ".make.s", watch.Elapsed.TotalSeconds);
            watch.Restart();
            Scenes.Load(map);
            Loop.Advance(1 / 60.0);
            longest = Math.Max(longest, watch.Elapsed.TotalSeconds);
            if (MapWorkshop.Design(map).Roads.Length > 0) Drive(map, window, print);
        }
        print("load.s", longest);
        Loop.Reset();
    }

    /// <summary>Follows the first route as a chase camera would.</summary>
    private static void Drive(string map, HiddenWindow window, Action<string, double> print)
    {
        foreach (var other in Camera.Shown.ToArray()) other.Enabled = false;
        var camera = new SceneObject("Eye").Add<Camera>(eye => (eye.FieldOfView, eye.Far) = (60, 1500)).Transform;
        var road = new RoadNet(MapWorkshop.Design(map).Roads).Roads[0];
        var frames = new List<double>();
        var (calls, triangles) = (0.0, 0.0);
        var process = Process.GetCurrentProcess();
        // The code that draws becomes quick only after a while.
        for (var i = 0; i < 150; i++) Frame(i);
        process.Refresh();
        var (worked, own) = (process.TotalProcessorTime, Clock.ThreadMilliseconds);
        var watch = new Stopwatch();
        // A few times a second of the drive, so that the whole road is seen in a short time.
        for (var away = 0f; away < road.Length; away += Speed / 4)
        {
            watch.Restart();
            Frame(away);
            frames.Add(watch.Elapsed.TotalSeconds);
            calls += Renderer.DrawCalls;
            triangles += Renderer.Triangles;
        }
        process.Refresh();
        frames.Sort();
        var name = map.ToLowerInvariant();
        print(name + ".fps", frames.Count / frames.Sum());
        print(name + ".worst_tenth.fps", 1 / frames.Skip(frames.Count * 9 / 10).Average());
        print(name + ".main.ms", (Clock.ThreadMilliseconds - own) / frames.Count);
        print(name + ".all.cores.ms", (process.TotalProcessorTime - worked).TotalMilliseconds / frames.Count);
        print(name + ".draws", calls / frames.Count);
        print(name + ".triangles", triangles / frames.Count);

        void Frame(float away)
        {
            var (here, ahead) = (road.At(away), road.At(away + 14));
            camera.Position = here.Place + Vector3.UnitY * 2.3f;
            camera.LookAt(ahead.Place + Vector3.UnitY);
            Loop.Advance(1 / 60.0);
            window.Show();
        }
    }
}
