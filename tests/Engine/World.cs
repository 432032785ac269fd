[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Orvo.Tests.Engine;

/// <summary>A fresh game without a window; time passes only when a test lets it.</summary>
public abstract class World : IDisposable
{
    protected const float Frame = 0.02f;

    protected World() => Loop.Reset();

    public virtual void Dispose()
    {
        Loop.Reset();
        GC.SuppressFinalize(this);
    }

    protected static void Play(int frames = 1, double seconds = Frame)
    {
        for (var i = 0; i < frames; i++) Loop.Advance(seconds);
    }

    protected static void PlaySeconds(double seconds) => Play((int)Math.Round(seconds / Frame));
}
