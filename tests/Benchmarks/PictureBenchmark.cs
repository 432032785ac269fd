using System.Diagnostics;
using Orvo.Engine.Graphics;
using Orvo.Tests.Engine.Graphics;

namespace Orvo.Tests.Benchmarks;

/// <summary>The gallery's street at 1280 x 720, drawn as the player would see it, while the camera drives along.</summary>
internal sealed class PictureBenchmark : Benchmark
{
    public override string Name => "picture";

    public override void Run(Action<string, double> print)
    {
        using var window = HiddenWindow.Open(1280, 720, out var problem) ?? throw new InvalidOperationException(problem);
        Orvo.Content.AllScenes.Register();
        foreach (var level in new[] { QualityLevel.Low, QualityLevel.Medium, QualityLevel.High })
        {
            Quality.Level = level;
            Scenes.Load("Gallery");
            var name = level.ToString().ToLowerInvariant();
            var (fps, cpu) = Measure(window, level == QualityLevel.High ? 1 : 4);
            print(name + ".fps", fps);
            print(name + ".cpu.ms", cpu);
            print(name + ".draws", Renderer.DrawCalls);
            print(name + ".triangles", Renderer.Triangles);
        }
        Loop.Reset();
    }

    private static (double Fps, double CpuMs) Measure(HiddenWindow window, double seconds)
    {
        var camera = Camera.Main!.Transform;
        for (var i = 0; i < 20; i++) Frame(i);
        var watch = Stopwatch.StartNew();
        var (frames, drawing) = (0, 0.0);
        while (watch.Elapsed.TotalSeconds < seconds)
        {
            Frame(frames++);
            drawing += Renderer.SceneTime;
        }
        return (frames / watch.Elapsed.TotalSeconds, drawing / frames);

        void Frame(int number)
        {
            camera.Position = new Vector3(-1.5f, 2.2f, -20 + number * 0.2f % 60);
            camera.LookAt(camera.Position + new Vector3(0.1f, -0.12f, 1));
            Loop.Advance(1 / 60.0);
            window.Show();
        }
    }
}
