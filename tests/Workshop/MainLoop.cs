using Orvo.Game.Data;
using Orvo.Places;

namespace Orvo.Tests.Workshop;

/// <summary>Tests that load scenes; the game has one main loop, so they take turns.</summary>
[CollectionDefinition(nameof(MainLoop), DisableParallelization = true)]
public sealed class MainLoop;

/// <summary>A fresh game with all that it has to show; time passes only when a test lets it.</summary>
[Collection(nameof(MainLoop))]
public abstract class WholeGame : IDisposable
{
    protected WholeGame()
    {
        Loop.Reset();
        Loop.TakeThread();
        AllPlaces.Register();
    }

    public void Dispose()
    {
        Loop.Reset();
        GC.SuppressFinalize(this);
    }
}
