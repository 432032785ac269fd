using System.Diagnostics;
using System.Net;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Doll;
using Orvo.Online.Rooms;
using Orvo.Server.Rooms;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The doll of the airfield, led by a player who leaves.</summary>
public sealed class DollTests : WholeGame
{
    private const string Room = "DOLL";
    private readonly RoomService service = new(NullLogger<RoomService>.Instance, TimeProvider.System);

    public DollTests() => service.Start(0, IPAddress.Loopback);

    public override void Dispose()
    {
        RoomClient.Current.LeaveRoom();
        base.Dispose();
        service.Dispose();
    }

    [Fact]
    public void The_doll_follows_its_master_and_goes_on_without_him()
    {
        using var leader = Enter("leader", new RoomClient());
        leader.CreateRoom(Room, new RoomOptions { MaxPlayers = 2 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.RedLightGreenLight,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Airfield,
            [RoomPropsKey.PATH_KEY] = 0,
        });
        Until(() => leader.InRoom);
        NetworkView game = null!;
        leader.Run(() => (game = new SceneObject("Game").Add<NetworkView>()).Id = MatchMap.ViewId);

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

        Lead("StartBack");
        Until(() => doll.HeadYaw == KillerDoll.FacingAway);
        Lead("StartDollSong", 0.5f);
        Play(0.7);
        Assert.True(match.IsGreen);
        Lead("StartForward");
        Until(() => doll.HeadYaw == KillerDoll.FacingPlayers);
        Lead("StartScan", 1000f);
        Until(() => doll.IsWatching);
        // Nobody but a player himself says that he has moved.
        Lead("ShotEffect", leader.Room!.Players.First(static other => other.UserId == "player"));
        Play(1);
        Assert.True(doll.IsWatching && MatchCarSpawner.Instance!.PlayerCarController!.canControl);

        leader.LeaveRoom();
        Until(() => player.LocalPlayer.IsMaster && !doll.IsWatching);
        Until(() => match.IsGreen && doll.HeadYaw == KillerDoll.FacingAway);
        Until(() => doll.IsWatching);

        void Lead(string call, params object?[] values) => leader.Run(() => game.Call(To.Others, call, values));
    }

    private RoomClient Enter(string name, RoomClient client)
    {
        var pass = service.Admit(name);
        client.Door = _ => Task.FromResult(new RoomPass("127.0.0.1", service.Port, pass));
        client.Connect("eu", "orvo", "1", name);
        Until(() => client.InLobby);
        return client;
    }

    private static void Until(Func<bool> condition)
    {
        for (var watch = Stopwatch.StartNew(); !condition(); Frame())
            if (watch.Elapsed.TotalSeconds > 90) throw new TimeoutException("It never came to that.");
    }

    private static void Play(double seconds)
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds;) Frame();
    }

    private static void Frame()
    {
        Loop.Advance(0.02);
        Thread.Sleep(15);
    }
}
