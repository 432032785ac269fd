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
}
