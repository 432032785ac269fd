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
}
