using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Games.Ghosts;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>A ghost in Tokyo. His hunter is the room's master, and reacts to nothing.</summary>
public sealed class GhostTests : RoomGame
{
    [Fact]
    public void A_ghost_reads_what_to_do_does_it_again_if_it_was_not_heard_starts_anew_when_it_is_caught_and_watches_in_the_end()
    {
        const string Room = "GHOSTS";
        // The numbers of tasks begin with the city's four cameras.
        const int FirstZone = 4;
        MapWorkshop.Get("Tokyo");
        using var hunter = Enter("hunter", new RoomClient());
        hunter.CreateRoom(Room, new RoomOptions { MaxPlayers = 3 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Event,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Tokyo,
            [RoomPropsKey.PATH_KEY] = 0,
            [RoomPropsKey.MINI_GAME_KEY] = "ghostHunters",
        });
        Until(() => hunter.InRoom);
        NetworkView match = null!;
        hunter.Run(() => (match = new SceneObject("Game").Add<NetworkView>()).Id = SceneViews.Match);
        var ghost = Enter("ghost", RoomClient.Current);
        ghost.JoinRoom(Room);
        Until(() => ghost.InRoom);
        using var friend = Enter("friend", new RoomClient());
        friend.JoinRoom(Room);
        Until(() => friend.InRoom && hunter.Room!.PlayerCount == 3);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load("Tokyo");
        Until(() => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        // A busy computer is silent while it loads the map, and the room may have made another player its master meanwhile.
        ghost.SetMaster(ghost.Room!.Find(hunter.LocalPlayer.Number)!);
        Until(() => hunter.LocalPlayer.IsMaster);
        hunter.Run(() => match.Call(To.Others, "PlayersConnected"));
        Until(() => GameManager.Instance!.currentGameMode.gameState == GameState.Started);

        hunter.Run(() =>
        {
            hunter.LocalPlayer.SetTeam(RoomTeam.red);
            Seen().SetTeam(RoomTeam.blue);
            hunter.Room!.Find(friend.LocalPlayer.Number)!.SetTeam(RoomTeam.blue);
            hunter.Room!.SetProperties(new PropertyTable { ["CompletedTasks"] = 0, ["ghostTasks"] = (int[])[FirstZone] });
        });
        Vector3 circle = ((GhostDesign)Scenes.First<GhostHuntersMiniGame>()!.Design).Zones[0].position;
        var car = MatchCarSpawner.Instance!.PlayerCarController!.RigidBody;
        car.Place(circle + 0.4f * Vector3.UnitY, car.Rotation);
        Until(() => IsShown(LocalizationService.Instance.GetTextByKey("ghostTaskZone")));
        Until(() => ghost.LocalPlayer.GetScore() == 2);
        // The hunter's count is believed only as far as the ghost has seen the tasks done.
        hunter.Room!.SetProperty("CompletedTasks", 1000);
        Until(() => IsShown("2/15"));

        // The hunter has no car here, and nobody saw him come near.
        Catch();
        Play(0.5);
        Assert.True(Vector3.Distance(car.Position, circle) < 5);
        // Now he counts as just returned, so he may have missed the hunter's coming.
        GameManager.Instance!.currentGameMode.Judges.Return();
        Catch();
        Until(() => Vector3.Distance(car.Position, circle) > 30 && IsShown("2"));

        // A ghost without lives watches the others.
        for (var lives = 2; lives > 0; lives--)
        {
            Play(5.5);
            Catch();
        }
        Until(static () => Eyes.See("No lives left") && Eyes.See("Next player"));

        // He can also go on to his own results. It is no win, as the others still play, and one of them leads now.
        hunter.SetMaster(Seen());
        Until(() => ghost.LocalPlayer.IsMaster);
        Scenes.Find("Results now", hidden: false)!.Get<Button>()!.Click();
        Until(static () => UIObject.instance!.finishUI.Active);
        Assert.Equal(2, GameManager.Instance!.currentGameMode.EarnedPlace);
        Until(() => !ghost.LocalPlayer.IsMaster);
        Assert.False(Eyes.See("The ghosts win!") || Eyes.See("The hunters win!"));

        void Catch() => hunter.Run(() =>
        {
            var game = new SceneObject("Copy").Add<NetworkView>();
            game.Id = Scenes.First<GhostHuntersMiniGame>()!.View.Id;
            game.Call(Seen(), "TakeHit");
            game.Object.Destroy();
        });

        RoomPlayer Seen() => hunter.Room!.Find(ghost.LocalPlayer.Number)!;
        static bool IsShown(string text) => Scenes.All<Label>().Any(label => label.Text == text);
    }
}
