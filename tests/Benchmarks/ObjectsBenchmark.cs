/*
 * Times frames that it advances by hand over three crowds: objects that count, objects that turn,
 * and one object with many sleeping routines. Loop.Reset clears the scene between them, so that
 * one crowd does not weigh on the next one's figures. Measure prints averages for a frame, in time
 * and in memory allocated by this thread. FirstPicture is separate: it starts the real program and
 * reads the figure from its output.
 */
using System.Diagnostics;

namespace Orvo.Tests.Benchmarks;

/// <summary>What a frame costs with many objects that do little, and how soon the program shows its first picture.</summary>
internal sealed class ObjectsBenchmark : Benchmark
{
    /// <summary>
    /// Fill makes a parent for each of these as well, so the scene holds 20,000 objects, half of
    /// them with a component.
    /// </summary>
    private const int Objects = 10_000;
    /// <summary>Routines that only wait.</summary>
    private const int Waiting = 1_000;
    private const int Frames = 500;

    public override string Name => "objects";

    public override void Run(Action<string, double> print)
    {
        Loop.Reset();
        var watch = Stopwatch.StartNew();
        Fill<Counter>();
        print("create.ms", watch.Elapsed.TotalMilliseconds);
        Measure("frame", print);
        watch.Restart();
        Loop.Reset();
        print("destroy.ms", watch.Elapsed.TotalMilliseconds);

        Fill<Turner>();
        Measure("turning", print);
        Loop.Reset();

        var patient = new SceneObject("Patient").Add<Counter>();
        for (var i = 0; i < Waiting; i++) patient.StartRoutine(Sleep());
        Measure("routines.frame", print);
        Loop.Reset();

        // Without a display, or if no run reports a time, the figure is left out rather than
        // printed as zero.
        if (FirstPicture() is { } first) print("start.first_picture.ms", first);
    }

    private static void Fill<T>() where T : Component, new()
    {
        for (var i = 0; i < Objects; i++) new SceneObject("Child", new SceneObject("Parent")).Add<T>();
    }

    private static void Measure(string figure, Action<string, double> print)
    {
        // These frames are not measured, so that first-time work such as compiling stays out of
        // the averages.
        for (var i = 0; i < 100; i++) Loop.Advance(0.02);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < Frames; i++) Loop.Advance(0.02);
        print(figure + ".ms", watch.Elapsed.TotalMilliseconds / Frames);
        print(figure + ".bytes", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);
    }

    /// <summary>Starts the program as the player does. Nothing to measure where there is no display.</summary>
    private static double? FirstPicture()
    {
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null) return null;
        var folder = Directory.CreateTempSubdirectory("orvo").FullName;
        var script = Path.Combine(folder, "start.txt");
        File.WriteAllText(script, "wait 0.1\nprint start.ms");
        var figures = new List<double>();
        for (var i = 0; i < 3; i++)
        {
            using var game = Process.Start(
                new ProcessStartInfo("dotnet", ["exec", Path.Combine(AppContext.BaseDirectory, "Orvo.Desktop.dll"), "--playtest", script, "--data", folder])
                {
                    RedirectStandardOutput = true,
                })!;
            // The output is read to its end before the wait. The other way round, a program that
            // fills the pipe would wait for a reader while this one waits for its exit.
            var told = game.StandardOutput.ReadToEnd().Split('\n').FirstOrDefault(line => line.StartsWith("start.ms: "));
            game.WaitForExit();
            // A run that ends without this line adds nothing, so the list may hold fewer than
            // three times.
            if (told is not null) figures.Add(double.Parse(told["start.ms: ".Length..], System.Globalization.CultureInfo.InvariantCulture));
        }
        Directory.Delete(folder, recursive: true);
        // The median, so one slow start does not spoil the result. Of three times it takes the
        // second, of two the longer one.
        return figures.Count == 0 ? null : figures.Order().ElementAt(figures.Count / 2);
    }

    private static IEnumerator Sleep()
    {
        // Measure advances 600 frames of 0.02 seconds, 12 seconds in all, so no routine wakes
        // while it is being timed.
        yield return Wait.Seconds(1e6f);
    }

    private sealed class Counter : Component
    {
        private float seconds;

        protected override void OnFrame() => seconds += Clock.FrameTime;
    }

    private sealed class Turner : Component
    {
        private float angle;
        private Vector3 seen;

        protected override void OnFrame()
        {
            // At 90 a second, a frame of 0.02 seconds turns the object by 1.8.
            angle += 90 * Clock.FrameTime;
            Transform.LocalRotation = Maths.FromAngles(0, angle, 0);
            // The position is read after each turn, so that a frame's cost includes asking for it
            // and not only the change.
            seen = Transform.Position;
            _ = seen;
        }
    }
}
