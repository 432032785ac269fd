using System.Diagnostics;

namespace Orvo.Tests.Benchmarks;

/// <summary>What a frame costs with many objects that do little.</summary>
internal sealed class ObjectsBenchmark : Benchmark
{
    private const int Objects = 10_000;
    private const int Frames = 300;

    public override string Name => "objects";

    public override void Run(Action<string, double> print)
    {
        Loop.Reset();
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < Objects; i++)
        {
            var parent = new SceneObject("Parent");
            new SceneObject("Child", parent).Add<Turner>();
        }
        print("create.ms", watch.Elapsed.TotalMilliseconds);

        for (var i = 0; i < 60; i++) Loop.Advance(0.02);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        watch.Restart();
        for (var i = 0; i < Frames; i++) Loop.Advance(0.02);
        print("frame.ms", watch.Elapsed.TotalMilliseconds / Frames);
        print("frame.bytes", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);

        watch.Restart();
        Loop.Reset();
        print("destroy.ms", watch.Elapsed.TotalMilliseconds);
    }

    private sealed class Turner : Component
    {
        private float angle;
        private Vector3 seen;

        protected override void OnFrame()
        {
            angle += 90 * Clock.FrameTime;
            Transform.LocalRotation = Maths.FromAngles(0, angle, 0);
            seen = Transform.Position;
            _ = seen;
        }
    }
}
