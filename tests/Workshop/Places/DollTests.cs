using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Doll;
using Orvo.Online.Rooms;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The doll of the airfield, in a match whose master is another player.</summary>
public sealed class DollTests : RoomGame
{
    private const string Room = "DOLL";

    [Fact]
    public void A_player_whose_car_is_ready_only_after_the_start_is_put_back_out_of_the_sea()
    {
        using var leader = new Rival(Enter("leader", new RoomClient()));
        Enter("player", RoomClient.Current);
        Load(GameType.RedLightGreenLight, Maps.Airfield, leader);
        var match = GameManager.Instance!.currentGameMode;
        var car = match.localPlayerCar!;
        var start = car.Rigidbody.Position;
        match.localPlayerCar = null;
        leader.Say(To.AllKept, "PlayersConnected");
        Until(() => match.gameState == GameState.Started);
        match.SetLocalPlayerCar(car);
        car.Rigidbody.Place(new Vector3(-200, -3, 0), car.Rigidbody.Rotation);
        Until(() => Vector3.Distance(car.Rigidbody.Position, start) < 1);
    }

    [Fact]
    public void The_doll_follows_its_master_and_goes_on_without_him()
    {
        // Made beforehand: while a new map is made no player sends anything, and the room would take the leader for gone.
        MapWorkshop.Get("Airfield");
        using var leader = Enter("leader", new RoomClient());
        leader.CreateRoom(Room, new RoomOptions { MaxPlayers = 2 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.RedLightGreenLight,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Airfield,
            [RoomPropsKey.PATH_KEY] = 0,
        });
        Until(() => leader.InRoom);
        NetworkView game = null!;
        leader.Run(() => (game = new SceneObject("Game").Add<NetworkView>()).Id = SceneViews.Match);

        var player = Enter("player", RoomClient.Current);
        player.JoinRoom(Room);
        Until(() => player.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load("Airfield");
        Until(() => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        Lead("PlayersConnected");
        var match = (RedLightGreenLight)GameManager.Instance!.currentGameMode;
        Until(() => match.gameState == GameState.Started);
        var doll = Scenes.First<KillerDoll>()!;

        // A player who comes in the middle of a round takes part in it.
        Lead("StartScan", 1000f);
        Until(() => doll.IsWatching);
        Play(1.5);
        Assert.True(doll.IsWatching);
        Lead("StartBack");
        Until(() => doll.HeadYaw == KillerDoll.FacingAway);
        Lead("StartDollSong", 0.5f);
        Play(0.7);
        Assert.True(match.IsGreen);
        var car = MatchCarSpawner.Instance!.PlayerCarController!.RigidBody;
        var start = car.Position;
        // As after a gap in the line, the player hears at the same moment that the doll turns and that it watches. He brakes in time.
        car.Velocity = 15 * Vector3.UnitZ;
        Lead("StartForward");
        Lead("StartScan", 3f);
        Until(() => doll.IsWatching);
        Play(1);
        MatchCarSpawner.Instance!.PlayerCarController!.HandbrakeUp();
        MatchCarSpawner.Instance.PlayerCarController.SetVelocityToZero();
        Play(2);
        Assert.Equal(0, player.LocalPlayer.GetScore());
        Lead("StartBack");
        Until(() => doll.HeadYaw == KillerDoll.FacingAway);
        // A car in the sea is put back at the start.
        car.Place(new Vector3(-200, -3, 0), car.Rotation);
        Until(() => Vector3.Distance(car.Position, start) < 1);
        car.Place(start + Vector3.UnitZ * 40, car.Rotation);
        Lead("StartForward");
        Until(() => doll.HeadYaw == KillerDoll.FacingPlayers);
        Lead("StartScan", 1000f);
        Until(() => doll.IsWatching);
        // A player whose line was down begins again, and is not shot for it.
        Play(0.5);
        match.OnReconnect();
        Play(0.5);
        Assert.Equal(0, player.LocalPlayer.GetScore());
        Assert.InRange(Vector3.Distance(car.Position, start), 0, 1);
        // Only the player's own game can say that he has moved.
        Lead("ShotEffect", leader.Room!.Players.First(static other => other.UserId == "player"));
        Play(1);
        Assert.True(doll.IsWatching && MatchCarSpawner.Instance.PlayerCarController.canControl);
        car.Place(start + Vector3.UnitZ * 40, car.Rotation);
        Until(() => player.LocalPlayer.GetScore() == 1 && Vector3.Distance(car.Position, start) < 1);
        Assert.False(MatchCarSpawner.Instance.PlayerCarController.canControl);

        leader.LeaveRoom();
        Until(() => player.LocalPlayer.IsMaster && !doll.IsWatching);
        Until(() => match.IsGreen && doll.HeadYaw == KillerDoll.FacingAway);
        Assert.True(MatchCarSpawner.Instance.PlayerCarController.canControl);
        Until(() => doll.IsWatching);
        // Nobody keeps the doll watching by saying again and again that he was shot.
        for (var i = 0; i < 60; i++) match.View.Call(To.All, "ShotEffect", player.LocalPlayer);
        var since = Clock.Time;
        Until(() => !doll.IsWatching);
        Assert.InRange(Clock.Time - since, 0, 10);

        void Lead(string call, params object?[] values) => leader.Run(() => game.Call(To.Others, call, values));
    }
}
