using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>A player whose line breaks during a match.</summary>
public sealed class LostLineTests : RoomGame
{
    private const string Room = "LINE";

    private static GameMode Match => GameManager.Instance!.currentGameMode;

    [Fact]
    public void Who_comes_in_without_a_line_is_no_winner_of_a_race_that_another_has_won()
    {
        using var leader = Enter("leader", new RoomClient());
        leader.CreateRoom(Room, new RoomOptions { MaxPlayers = 2, PlayerLifetime = 60_000 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Race,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Gymkhana,
        });
        Until(() => leader.InRoom);
        NetworkView game = null!;
        leader.Run(() => (game = new SceneObject("Game").Add<NetworkView>()).Id = SceneViews.Match);
        CarPark.Now.Lend(CarList.All[0].Id);
        var player = Enter("player", RoomClient.Current);
        player.JoinRoom(Room);
        Until(() => player.InRoom);
        Scenes.Load(nameof(Maps.Gymkhana));
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        leader.Run(() => game.Call(To.Others, "PlayersConnected"));
        Until(static () => Match is { gameState: GameState.Started, gameTime: > 0.5f });

        player.Disconnect();
        leader.Run(() => game.Call(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = 0.1f }));
        Match.EndGame();
        Until(static () => !Match.waitOthers);
        Assert.Equal([leader.LocalPlayer.Number, player.LocalPlayer.Number], Match.EndPlayers.Select(static row => row.player.Number));
    }

    [Fact]
    public void Who_drops_out_of_a_match_comes_back_into_it_but_not_before_it_has_begun()
    {
        LocalizationService.Instance.Localization = "English";
        using var leader = Enter("leader", new RoomClient());
        leader.CreateRoom(Room, new RoomOptions { MaxPlayers = 2, PlayerLifetime = 60_000 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Crown,
            [RoomPropsKey.MAP_KEY] = (int)Maps.ArenaStadium,
        });
        Until(() => leader.InRoom);
        NetworkView game = null!;
        leader.Run(() => (game = new SceneObject("Game").Add<NetworkView>()).Id = SceneViews.Match);
        CarPark.Now.Lend(CarList.All[0].Id);

        var player = Enter("player", RoomClient.Current);
        Join();
        Begin();
        Until(static () => Match.gameState == GameState.Started);
        player.Disconnect();
        Until(static () => Eyes.See("Connection lost"));
        Until(() => player.InRoom && !Eyes.See("Connection lost"));
        Assert.Equal(GameState.Started, Match.gameState);

        player.LeaveRoom();
        Until(() => player.InLobby);
        Join();
        player.Disconnect();
        Until(static () => Eyes.See("The connection is gone. Go back to the garage."));
        Begin();
        Play(2);
        Assert.Equal(GameState.Ended, Match.gameState);

        void Join()
        {
            player.JoinRoom(Room);
            Until(() => player.InRoom);
            Scenes.Load(nameof(Maps.ArenaStadium));
            Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        }

        void Begin() => leader.Run(() => game.Call(To.Others, "PlayersConnected"));
    }
}
