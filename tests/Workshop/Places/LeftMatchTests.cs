using System.Diagnostics;
using System.Runtime.CompilerServices;
using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>What is left of a match when the player is in his garage again.</summary>
public sealed class LeftMatchTests : RoomGame
{
    /// <summary>One dead thing that somebody still holds would keep all of the map, with the pictures that are painted for it alone.</summary>
    [Fact]
    public void Nothing_of_it_stays_in_memory()
    {
        Enter("player", RoomClient.Current);
        var things = Roam();
        Scenes.Load("Empty");
        // What still works on the map in the background may hold it for a while.
        for (var waited = Stopwatch.StartNew(); waited.Elapsed.TotalMinutes < 2 && things.Exists(static thing => thing.IsAlive); Thread.Sleep(20))
        {
            Play(0.02);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.All(things, static thing => Assert.False(thing.IsAlive));
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<WeakReference> Roam()
    {
        using var other = new Rival(Enter("other", new RoomClient()));
        Load(GameType.FreeRoam, Maps.Tokyo, other);
        other.BringCar(new Vector3(8, 0.6f, 20));
        Until(() => other.Car is { IsInitialized: true });
        Play(2);
        RoomClient.Current.LeaveRoom();
        var paints = Scenes.All<MeshRenderer>().Select(static drawn => drawn.Material).Where(static paint => paint?.Shader is "Neon" or "Neon/Mirrored");
        return [.. paints.Distinct().Append<object?>(MatchMap.Instance).Select(static thing => new WeakReference(thing))];
    }
}
