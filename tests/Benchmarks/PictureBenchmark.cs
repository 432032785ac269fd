/*
 * Measures the drawing of frames in a hidden window, first of the gallery at three quality levels
 * and then of a scene made of boxes. For the gallery, Measure moves the camera along a fixed path
 * for a set time and returns averages per frame, after which Run reads the renderer's counters.
 * MeasureCrowd starts from an empty loop, sets its own quality and runs a fixed number of frames
 * instead, so that its time and its allocated bytes can be divided by that number.
 */
using System.Diagnostics;
using Orvo.Engine.Graphics;
using Orvo.Tests.Engine.Graphics;

namespace Orvo.Tests.Benchmarks;

/// <summary>The gallery's street at 1280 x 720, drawn as the player would see it, while the camera drives along; then a crowd of simple things.</summary>
internal sealed class PictureBenchmark : Benchmark
{
    public override string Name => "picture";

    public override void Run(Action<string, double> print)
    {
        using var window = HiddenWindow.Open(1280, 720, out var problem) ?? throw new InvalidOperationException(problem);
        Orvo.Places.AllPlaces.Register();
        Orvo.Lab.AllSamples.Register();
        foreach (var level in new[] { QualityLevel.Low, QualityLevel.Medium, QualityLevel.High })
        {
            Quality.Level = level;
            Scenes.Load("Gallery");
            var name = level.ToString().ToLowerInvariant();
            // High is measured for one second, the other levels for four.
            var (fps, scene, all) = Measure(window, level == QualityLevel.High ? 1 : 4);
            print(name + ".fps", fps);
            print(name + ".main.ms", scene);
            print(name + ".all.cores.ms", all);
            print(name + ".draws", Renderer.DrawCalls);
            print(name + ".triangles", Renderer.Triangles);
        }
        MeasureCrowd(window, print);
        Loop.Reset();
    }

    /// <summary>2,000 visible things of 20 shapes and 30 materials, half of them moving: the main thread's part of a frame.</summary>
    private static void MeasureCrowd(HiddenWindow window, Action<string, double> print)
    {
        Loop.Reset();
        Quality.Level = QualityLevel.Low;
        Quality.SmoothsEdges = false;
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 45, -70);
        camera.Transform.LookAt(Vector3.Zero);
        var shapes = Enumerable.Range(0, 20).Select(i => Shapes.Box(new Vector3(0.4f + i * 0.02f))).ToArray();
        var materials = Enumerable.Range(0, 30).Select(i => new Material("Lit").Set("_Color", Color.FromHsv(i / 30f, 0.5f, 0.8f))).ToArray();
        var moving = new List<Transform>();
        // Steps of 7 through 20 shapes and of 11 through 30 materials reach all of them, and
        // neighbours differ in both. The pairs repeat after 60 things; thing 3 gets shape 1 and
        // material 3.
        for (var i = 0; i < 2000; i++)
        {
            var thing = new SceneObject("Thing").Add<MeshRenderer>();
            (thing.Mesh, thing.Material) = (shapes[i * 7 % 20], materials[i * 11 % 30]);
            // Fifty columns by forty rows, one apart: thing 123 stands at x -2 and z -18.
            thing.Transform.Position = new Vector3(i % 50 - 25, 0, i / 50 - 20);
            if (i % 2 == 0) moving.Add(thing.Transform);
        }
        // Sixty frames pass before the counters are read, so that first-time work is left out.
        for (var i = 0; i < 60; i++) Frame(i);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        const int Frames = 200;
        var worked = Clock.ThreadMilliseconds;
        for (var i = 0; i < Frames; i++) Frame(i);
        print("cpu.ms", (Clock.ThreadMilliseconds - worked) / Frames);
        print("crowd.bytes", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);
        print("crowd.draws", Renderer.DrawCalls);

        void Frame(int number)
        {
            // Heights run through 20 steps from 0 to 0.95 and start again, so each moving thing
            // has a new place in each frame. Frame 27 gives 7 * 0.05 = 0.35.
            foreach (var thing in moving) thing.LocalPosition = thing.LocalPosition with { Y = number % 20 * 0.05f };
            Loop.Advance(1 / 60.0);
            window.Show();
        }
    }

    /// <summary>
    /// Runs for the given seconds, which must be above zero because the sums are divided by the
    /// frames drawn. The frame rate includes showing the picture, while MainMs averages only
    /// Renderer.SceneTime.
    /// </summary>
    private static (double Fps, double MainMs, double AllMs) Measure(HiddenWindow window, double seconds)
    {
        Loop.Advance(1 / 60.0);
        var camera = Camera.Main!.Transform;
        // The gallery would lead the camera back to its own views.
        camera.Object.Get<CameraBrain>()!.Enabled = false;
        Camera.Main.FieldOfView = 60;
        for (var i = 0; i < 20; i++) Frame(i);
        var process = Process.GetCurrentProcess();
        var worked = process.TotalProcessorTime;
        var watch = Stopwatch.StartNew();
        var (frames, drawing) = (0, 0.0);
        while (watch.Elapsed.TotalSeconds < seconds)
        {
            Frame(frames++);
            drawing += Renderer.SceneTime;
        }
        // Process may keep the values it has read, so without this the second processor time could
        // equal the first.
        process.Refresh();
        return (frames / watch.Elapsed.TotalSeconds, drawing / frames, (process.TotalProcessorTime - worked).TotalMilliseconds / frames);

        void Frame(int number)
        {
            // The remainder is taken before -20 is added, so the camera covers 60 units in 300
            // frames and then jumps back. Frame 310 is at 62 % 60 - 20 = -18.
            camera.Position = new Vector3(-1.5f, 2.2f, -20 + number * 0.2f % 60);
            camera.LookAt(camera.Position + new Vector3(0.1f, -0.12f, 1));
            Loop.Advance(1 / 60.0);
            window.Show();
        }
    }
}
