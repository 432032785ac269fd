using System.Diagnostics;
using Orvo.Engine.Graphics;

namespace Orvo.Desktop;

/// <summary>The program from start to end: opens the window, plays frames, closes.</summary>
internal static class Game
{
    private const double FixedFrame = 1 / 30.0;

    public static int Play(Options options)
    {
        Loop.TakeThread();
        Store.Open(options.Data ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Orvo"));
        var size = options.Size ?? (1280, 720);
        Screen.Resize(size.Item1, size.Item2);
        using var window = options.NoWindow ? null : new GameWindow("Orvo", size.Item1, size.Item2, fullScreen: false);
        Orvo.Content.AllScenes.Register();
        Scenes.Load(options.Scene ?? "Empty");
        var playtest = options.Playtest is null ? null : Playtest.Start(options.Playtest);
        var watch = Stopwatch.StartNew();
        var last = 0.0;
        while (window is null or { IsClosed: false })
        {
            if (playtest?.Result is { } result) return result;
            window?.Listen();
            var now = watch.Elapsed.TotalSeconds;
            Loop.Advance(options.FixedClock ? FixedFrame : now - last);
            last = now;
            window?.Show();
        }
        return 0;
    }
}
