using Orvo.Contract;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Lobby;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Where a player starts who has come to meet a friend.</summary>
public sealed class FriendStartTests : RoomGame
{
    [Fact]
    public void A_player_who_joins_a_friend_in_free_roam_starts_at_the_place_nearest_to_him_and_knows_his_car()
    {
        using var friend = new Rival(Enter("friend", new RoomClient()));
        Enter("player", RoomClient.Current);
        Gather(GameType.FreeRoam, Maps.Detroit, friend);
        RoomListController.friendToMeet = "friend";
        Scenes.Load(nameof(Maps.Detroit));
        Until(static () => GameManager.Instance is not null && SettingMapBorders.Instance is not null);
        // At the edge of the city, where a challenge begins.
        var there = new Vector3(-416, 0.5f, -50);
        friend.BringCar(there);
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        Assert.InRange(Vector3.Distance(MatchCarSpawner.Instance!.PlayerCarLerpCar!.Position, there), 6, 60);
        // The dust behind fast cars looks for them here.
        Until(() => friend.Car is { IsInitialized: true });
        Assert.Contains(friend.Car!.Controller, Tarvo_SceneManager.Instance.allVehicles);
    }
}
