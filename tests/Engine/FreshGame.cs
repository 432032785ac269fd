using Orvo.Engine.Input;

[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Orvo.Tests.Engine;

/// <summary>A fresh game without a window; time passes only when a test lets it. An error that a test does not expect fails it.</summary>
public abstract class FreshGame : IDisposable
{
    protected const float Frame = 0.02f;
    private readonly FaultWatch faults;

    protected FreshGame()
    {
        Loop.Reset();
        faults = new FaultWatch();
    }

    public virtual void Dispose()
    {
        Loop.Reset();
        faults.End();
        GC.SuppressFinalize(this);
    }

    /// <summary>Announces an error that contains this text.</summary>
    protected void Expect(string fault) => faults.Announce(fault);

    protected static void Play(int frames = 1, double seconds = Frame)
    {
        for (var i = 0; i < frames; i++) Loop.Advance(seconds);
    }

    protected static void PlaySeconds(double seconds) => Play((int)Math.Round(seconds / Frame));

    /// <summary>Drags for half a second and lets the thing run out, on a screen of so many frames a second with a mouse that reports so often.</summary>
    protected static void Throw(Vector2 from, Vector2 way, int frames, int reports)
    {
        const float Seconds = 0.5f;
        Devices.FeedPointer(from, Vector2.Zero);
        Devices.Feed(MouseButton.Left, true);
        Play(seconds: 1.0 / frames);
        for (var (frame, told) = (1, 0); frame <= Seconds * frames; frame++)
        {
            // Each frame hears what was reported since the last one; some hear nothing.
            var now = frame * reports / frames;
            if (now != told) Devices.FeedPointer(from + way * now / (Seconds * reports), way * (now - told) / (Seconds * reports));
            told = now;
            Play(seconds: 1.0 / frames);
        }
        Devices.Feed(MouseButton.Left, false);
        Play(3 * frames, 1.0 / frames);
    }
}
