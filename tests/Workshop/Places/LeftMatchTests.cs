using System.Diagnostics;
using System.Runtime.CompilerServices;
using Orvo.Contract;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>What is left of a match when the player is in his garage again.</summary>
public sealed class LeftMatchTests : RoomGame
{
    /// <summary>A single dead object that somebody still holds would keep all of the map.</summary>
    [Fact]
    public void Nothing_of_a_match_that_was_left_stays_in_memory()
    {
        Enter("player", RoomClient.Current);
        var map = Roam();
        Scenes.Load("Empty");
        // What still works on the map in the background may hold it for a while.
        for (var waited = Stopwatch.StartNew(); waited.Elapsed.TotalMinutes < 2 && map.IsAlive; Thread.Sleep(20))
        {
            Play(0.02);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.False(map.IsAlive);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference Roam()
    {
        using var other = new Rival(Enter("other", new RoomClient()));
        Load(GameType.FreeRoam, Maps.Tokyo, other);
        other.BringCar(new Vector3(8, 0.6f, 20));
        Until(() => other.Car is { IsInitialized: true });
        Play(2);
        // These keys open the chat and lead to its field; the match is then left by mouse.
        foreach (var key in new[] { Key.Enter, Key.Escape, Key.Tab })
        {
            Devices.Feed(key, true);
            Play(0.1);
            Devices.Feed(key, false);
            Play(0.4);
        }
        Assert.True(Focus.IsShown);
        RoomClient.Current.LeaveRoom();
        return new WeakReference(MatchMap.Instance);
    }
}
