using Orvo.Contract;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Lobby;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Where a player starts who has come for the sake of a friend.</summary>
public sealed class FriendStartTests : RoomGame
{
    [Fact]
    public void Who_joins_a_friend_in_free_roam_starts_at_the_place_nearest_to_him()
    {
        using var friend = new Rival(Enter("friend", new RoomClient()));
        Enter("player", RoomClient.Current);
        Gather(GameType.FreeRoam, Maps.Detroit, friend);
        RoomListController.friendToMeet = "friend";
        Scenes.Load(nameof(Maps.Detroit));
        Until(static () => GameManager.Instance is not null && SettingMapBorders.Instance is not null);
        var starts = MatchMap.Instance!.RespawnPositionArena[..^1].Select(static start => start.Transform.Position).ToList();
        var middle = starts.Aggregate(static (a, b) => a + b) / starts.Count;
        var there = starts.MaxBy(start => Vector3.Distance(start, middle));
        // He stands in the outermost place himself.
        friend.BringCar(there);
        var wanted = starts.Select(start => Vector3.Distance(start, there)).Where(static way => way > 6).Min();
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        Assert.InRange(Vector3.Distance(MatchCarSpawner.Instance!.PlayerCarLerpCar!.Position, there), 6, wanted + 1);
    }
}
