using Orvo.Game.Data;
using Orvo.Places;

namespace Orvo.Tests.Workshop;

/// <summary>Tests that load scenes; the game has one main loop, so they take turns.</summary>
[CollectionDefinition(nameof(MainLoop), DisableParallelization = true)]
public sealed class MainLoop;

/// <summary>A fresh game with all that it has to show; time passes only when a test lets it. An error that a test does not expect fails it.</summary>
[Collection(nameof(MainLoop))]
public abstract class WholeGame : IDisposable
{
    private readonly FaultWatch faults;

    protected WholeGame()
    {
        Loop.Reset();
        faults = new FaultWatch();
        Loop.TakeThread();
        AllPlaces.Register();
    }

    public virtual void Dispose()
    {
        Loop.Reset();
        faults.End();
        GC.SuppressFinalize(this);
    }

    /// <summary>Announces an error that contains this text.</summary>
    protected void Expect(string fault) => faults.Announce(fault);

    internal static void Until(Func<bool> condition)
    {
        const int Patience = 6000;
        for (var frames = 0; !condition(); Frame())
            if (frames++ > Patience) throw new TimeoutException("The condition was never met.");
    }

    internal static void Play(double seconds)
    {
        for (var end = Clock.Time + seconds; Clock.Time < end;) Frame();
    }

    private static void Frame()
    {
        Loop.Advance(0.02);
        // What other threads make for the game comes in time, however busy the computer is.
        for (var waited = 0; waited < 1000 && IsMaking(); waited++) Thread.Sleep(1);
    }

    private static bool IsMaking()
    {
        ThreadPool.GetMaxThreads(out var all, out _);
        ThreadPool.GetAvailableThreads(out var free, out _);
        return all - free > (Thread.CurrentThread.IsThreadPoolThread ? 1 : 0);
    }
}
