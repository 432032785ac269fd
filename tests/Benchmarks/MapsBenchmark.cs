using System.Diagnostics;
using Orvo.Engine.Graphics;
using Orvo.Game.Car.Driving;
using Orvo.Tests.Engine.Graphics;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Tests.Benchmarks;

/// <summary>
/// A drive through every map that has roads, at 1280 x 720 on Low, and how long a map takes from disk until a car can start.
/// The environment variable MAPS chooses some of them: "Detroit Tokyo".
/// </summary>
internal sealed class MapsBenchmark : Benchmark
{
    /// <summary>Metres a second.</summary>
    private const float Speed = 33;
    private static bool isWarm;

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

    /// <summary>Follows the first road as a chase camera would.</summary>
    private static void Drive(string map, HiddenWindow window, Action<string, double> print)
    {
        foreach (var other in Camera.Shown.ToArray()) other.Enabled = false;
        // The player's car stands in the way on some maps, and would fill the picture as no player ever sees it.
        Tarvo_SceneManager.Instance.activePlayerVehicle?.Object.Active = false;
        var camera = new SceneObject("Eye").Add<Camera>(eye => (eye.FieldOfView, eye.Far) = (60, 1500)).Transform;
        var way = WayThrough(map);
        var frames = new List<double>();
        var (calls, triangles) = (0.0, 0.0);
        var process = Process.GetCurrentProcess();
        // The drawing code is compiled to full speed only after a while, so the first map warms up longer.
        for (var i = 0; i < (isWarm ? 150 : 900); i++) Frame(i * 4 / Speed);
        isWarm = true;
        process.Refresh();
        var (worked, own) = (process.TotalProcessorTime, Clock.ThreadMilliseconds);
        var watch = new Stopwatch();
        // Four pictures for each second of the drive, so that the whole road is measured in a short time.
        for (var i = 0; i < way.Length - 2; i++)
        {
            watch.Restart();
            Frame(i);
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

        void Frame(float place)
        {
            var at = Math.Min((int)place, way.Length - 3);
            camera.Position = Vector3.Lerp(way[at], way[at + 1], place - at) + Vector3.UnitY * 2.3f;
            camera.LookAt(way[at + 2] + Vector3.UnitY);
            Loop.Advance(1 / 60.0);
            window.Show();
        }
    }

    /// <summary>Points along the map's first road, a quarter of a second apart.</summary>
    private static Vector3[] WayThrough(string map)
    {
        const float Step = Speed / 4;
        var road = new RoadNet(MapWorkshop.Design(map).Roads).Roads[0];
        return [.. Enumerable.Range(0, (int)(road.Length / Step) + 1).Select(i => road.At(i * Step).Place)];
    }
}
