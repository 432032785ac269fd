using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>A player whose line breaks during a match, as in a tunnel, or who sets out late.</summary>
public sealed class LostLineTests : RoomGame
{
    private static readonly Vector3 Place = new(0, 0.6f, 20);

    private readonly RoomClient player;
    private readonly Rival leader;

    public LostLineTests()
    {
        LocalizationService.Instance.Localization = "English";
        leader = new Rival(Enter("leader", new RoomClient()));
        player = RoomClient.Current;
        player.Line = new LineQuality();
        Enter("player", player);
    }

    private static GameMode Match => GameManager.Instance!.currentGameMode;
    private static LerpCar Own => MatchCarSpawner.Instance!.PlayerCarLerpCar!;

    public override void Dispose()
    {
        player.Line = null;
        leader.Dispose();
        base.Dispose();
    }

    /// <summary>Both have come to the end, and the other one may leave before the line is good again.</summary>
    [Theory]
    [InlineData(GameType.Race, Maps.Gymkhana, false)]
    [InlineData(GameType.Race, Maps.Gymkhana, true)]
    [InlineData(GameType.Crown, Maps.ArenaStadium, false)]
    [InlineData(GameType.Crown, Maps.ArenaStadium, true)]
    public void A_player_who_comes_in_without_a_line_is_no_winner_of_a_match_that_another_has_won(GameType mode, Maps map, bool leaves)
    {
        Begin(mode, map, leader);
        CloseRoom();
        (Own.Time, leader.Car!.Time) = (30, 55);
        player.Disconnect();
        leader.Say(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = mode == GameType.Race ? 0.1f : 60f });
        if (leaves) leader.Client.LeaveRoom();
        Match.EndGame();
        Until(static () => !Match.waitOthers);
        Assert.Equal([leader.Client.LocalPlayer.Number, player.LocalPlayer.Number], Match.EndPlayers.Select(static row => row.player.Number));
        Assert.Equal(1, Match.EarnedPlace);
    }

    [Fact]
    public void A_result_outlives_its_players_leaving_even_for_those_who_were_away()
    {
        using var third = new Rival(Enter("third", new RoomClient()));
        Begin(GameType.Race, Maps.Gymkhana, leader, third);
        leader.Client.SetMaster(leader.Player(player.LocalPlayer));
        Until(() => player.LocalPlayer.IsMaster);
        // The player counts as just returned, so he has not seen the leader drive.
        Match.Judges.Return();
        third.Client.Disconnect();
        leader.Say(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = 0.1f });
        Until(() => Match.EndPlayers.Count == 1);
        leader.Client.LeaveRoom();
        Until(() => player.Room!.Players.Count == 2);
        third.Client.ReconnectAndRejoin();
        const int LeadersNumber = 1;
        Until(() => third.Results.Contains(LeadersNumber));
    }

    [Fact]
    public void A_crown_that_was_taken_in_a_tunnel_is_still_where_the_others_see_it()
    {
        Begin(GameType.Crown, Maps.ArenaStadium, leader);
        leader.Say(To.Others, "SpawnCrown", Place);
        leader.Say(To.Others, GameMode.SetNewOwner, leader.Client.LocalPlayer, leader.Client.ServerTime, false);
        Until(() => Match.Holder == leader.Car);
        leader.Asked = asking => leader.Say(asking, "SyncDataAfterReconnectResponse", leader.Client.LocalPlayer, leader.Client.ServerTime - 5);

        PassTunnel(() => Match.Touch(Own, leader.Car!), () => Match.Holder == Own);
        Until(() => Match.Holder == leader.Car);
    }

    [Fact]
    public void A_bomb_that_was_passed_on_in_a_tunnel_comes_back_and_has_burnt_on_meanwhile()
    {
        Begin(GameType.Bomb, Maps.ArenaStadium, leader);
        Own.Time = 30;
        leader.Say(To.Others, GameMode.SetNewOwner, leader.Player(player.LocalPlayer), leader.Client.ServerTime, false);
        Until(static () => Match.Holder == Own);
        leader.Asked = asking =>
        {
            leader.Say(asking, "SyncDataAfterReconnectResponse", asking, leader.Client.ServerTime - 5);
            leader.SayOf(Own, asking, "SyncTime", 100f);
        };

        // Leaves the others time to see him with the bomb.
        Play(0.3);
        var (before, since) = (Own.Time, player.ServerTime);
        PassTunnel(() => Match.Touch(Own, leader.Car!), () => Match.Holder == leader.Car);
        Until(static () => Match.Holder == Own);
        // Whatever the master says, the bomb has burnt as long as the player was away: handing it to the leader has brought him nothing.
        Until(() => Own.Time > before + 2);
        Assert.Equal(before + (float)(player.ServerTime - since), Own.Time, 2f);
    }

    [Fact]
    public void A_gear_that_was_taken_in_a_tunnel_lies_on_the_road_again()
    {
        Begin(GameType.Hunt, Maps.ArenaStadium, leader);
        var at = leader.Client.ServerTime;
        leader.Say(To.Others, GameMode.SetNewHunter, leader.Client.LocalPlayer, at, false);
        leader.Say(To.Others, "SpawnGear", 1, Place);
        Until(() => Match.Holder == leader.Car && Probes.Read("gears") == "1");
        leader.Asked = asking =>
        {
            var gear = new Gear(GearPlace.OnGround, Place, 0, at, 0);
            leader.Say(asking, "SyncDataAfterReconnectResponse", leader.Client.LocalPlayer, at, new PropertyTable { ["1"] = gear.Write() });
        };

        PassTunnel(() => Match.View.Call(To.All, "GetGear", 1, player.LocalPlayer.Number), static () => Own.Gears.Count == 1);
        Until(static () => Own.Gears.Count == 0);
    }

    /// <summary>The others do not wait for a slow computer for ever.</summary>
    [Theory]
    [InlineData(GameType.Crown), InlineData(GameType.Bomb), InlineData(GameType.Hunt)]
    public void A_player_who_sets_out_late_hears_how_things_stand(GameType mode)
    {
        Gather(mode, Maps.ArenaStadium, leader);
        player.Paused = true;
        leader.Say(To.AllKept, "PlayersConnected");
        Play(60);
        Scenes.Load(nameof(Maps.ArenaStadium));
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        leader.Asked = asking =>
        {
            object?[] known = [leader.Client.LocalPlayer, leader.Client.ServerTime];
            leader.Say(asking, "SyncDataAfterReconnectResponse", mode == GameType.Hunt ? [.. known, new PropertyTable()] : known);
            leader.SayOfOwnCar(asking, "SyncTime", 50f);
        };
        leader.BringCar(Place);
        Until(() => Match.gameState == GameState.Started && Match.Holder == leader.Car);
        Assert.Equal(50, leader.Car!.Time, 2f);
    }

    [Fact]
    public void A_player_who_sets_out_late_in_a_race_knows_who_came_in_before_him()
    {
        using var third = new Rival(Enter("third", new RoomClient()));
        Gather(GameType.Race, Maps.Gymkhana, leader, third);
        player.Paused = true;
        leader.Say(To.AllKept, "PlayersConnected");
        Play(55);
        leader.Say(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = 40f });
        Play(1);
        Scenes.Load(nameof(Maps.Gymkhana));
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        third.BringCar(Place);
        Until(() => Match.gameState == GameState.Started && third.Car is { IsInitialized: true });
        // The player sees only the third one's last metres.
        for (var tenth = 0; tenth < 200; tenth++) DriveOn(third, tenth);
        third.Say(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = (float)Match.Judges.Passed });
        Play(1);
        Match.EndGame();
        Until(static () => !Match.waitOthers);
        Assert.Equal(2, Match.EarnedPlace);
    }

    [Fact]
    public void A_player_who_was_away_for_half_of_a_race_knows_who_came_in_before_him()
    {
        using var third = new Rival(Enter("third", new RoomClient()));
        Begin(GameType.Race, Maps.Gymkhana, "", leader, third);
        BeAway(30);
        var length = PathManager.instance!.selectedConfig!.Length;
        for (var tenth = 0; third.Car!.Trail.Driven < 0.4f * length; tenth++) DriveOn(third, tenth);
        Play(16);
        third.Say(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = (float)Match.Judges.Passed });
        Until(static () => Match.EndPlayers.Count == 1);
        Assert.Equal(0, Match.Judges.Doubts);
    }

    [Fact]
    public void A_player_whom_the_master_does_not_let_begin_sets_out_after_two_minutes()
    {
        Load(GameType.Race, Maps.Gymkhana, leader);
        Play(115);
        Assert.Equal(GameState.Connection, Match.gameState);
        Play(15);
        Assert.Equal(GameState.Started, Match.gameState);
    }

    [Fact]
    public void The_bomb_of_a_dead_computer_goes_to_somebody_who_plays_and_burns_on_for_both()
    {
        using var third = new Rival(Enter("third", new RoomClient()));
        Begin(GameType.Bomb, Maps.ArenaStadium, "", leader, third);
        leader.Client.SetMaster(leader.Player(player.LocalPlayer));
        Until(() => player.LocalPlayer.IsMaster && Match.Holder is not null);
        if (Match.Holder != leader.Car) Match.View.Call(To.All, GameMode.SetNewOwner, leader.Car!.Owner, player.ServerTime, false);
        Assert.Equal(leader.Car, Match.Holder);
        leader.Client.Disconnect();
        Play(3);
        Assert.Equal(leader.Car, Match.Holder);
        Play(4);
        Assert.NotEqual(leader.Car, Match.Holder);
        foreach (var car in (LerpCar[])[leader.Car!, Match.Holder!]) AssertBurns(car);

        // The leader is back, has the bomb once more, and is gone again.
        leader.Client.ReconnectAndRejoin();
        Until(() => !leader.Car!.Owner!.IsInactive);
        Match.View.Call(To.All, GameMode.SetNewOwner, leader.Car!.Owner, player.ServerTime, false);
        leader.Client.Disconnect();
        Until(() => leader.Car!.Owner!.IsInactive);
        Assert.Equal(leader.Car, Match.Holder);
        AssertBurns(leader.Car!);

        static void AssertBurns(LerpCar car)
        {
            var before = car.Time;
            Play(2);
            Assert.Equal(before + 2, car.Time, 0.3f);
        }
    }

    /// <summary>A player who has searched for others and found nobody has free seats in his room.</summary>
    [Theory]
    [InlineData(1), InlineData(4)]
    public void A_player_who_drives_alone_comes_to_his_results_without_a_line(int seats)
    {
        player.CreateRoom("SOLO", new RoomOptions { MaxPlayers = seats }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.SkillsTest,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Skilltest,
        });
        Until(() => player.InRoom);
        player.Room!.IsOpen = false;
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.Skilltest));
        Until(static () => GameManager.Instance?.currentGameMode.gameState == GameState.Started);
        player.Line!.Cut = true;
        Play(70);
        Assert.Equal((GameState.Started, false), (Match.gameState, Eyes.See("Connection lost")));
        Match.EndGame();
        Until(static () => Eyes.See("Back to the garage"));
        Assert.InRange(ModeController.instance!.money, 1, int.MaxValue);
    }

    /// <summary>
    /// The player is still needed in the room: friends talk about the match there, the clan's points wait for the last of them, and the others have
    /// only guessed his result until he tells it.
    /// </summary>
    [Theory]
    [InlineData(GameType.Race, Maps.Gymkhana), InlineData(GameType.Crown, Maps.ArenaStadium)]
    public void A_player_whose_line_breaks_at_his_results_comes_back_without_a_message(GameType mode, Maps map)
    {
        Begin(mode, map, leader);
        CloseRoom();
        leader.Say(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = 0.1f });
        Match.EndGame();
        Until(static () => Eyes.See("Back to the garage"));
        player.Line!.Cut = true;
        Play(9);
        Assert.Equal((false, false), (player.InRoom, Eyes.See("Connection lost")));
        player.Line.Cut = false;
        Until(() => player.InRoom);
        Play(1);
        Assert.Equal((true, 2), (Eyes.See("Back to the garage"), Match.EndPlayers.Count));

        // A player who leaves while he reconnects is not put back into the room.
        player.Disconnect();
        Until(() => player.State is ClientState.Connecting or ClientState.Joining);
        MatchCarSpawner.Instance!.StartRoutine(MatchCarSpawner.Instance.ExitGame());
        Play(5);
        Assert.False(player.InRoom);
    }

    [Fact]
    public void Cars_that_stand_still_because_the_line_is_down_are_not_overtaken()
    {
        Begin(GameType.Race, Maps.Gymkhana, leader);
        leader.TellWay(0.5f);
        Until(() => Match.listOfCars[0] == leader.Car);
        player.Line!.Cut = true;
        Play(0.7);
        // As if the player had driven past the leader's car, which stands still here.
        leader.Car!.CurrentPathValue = -1;
        Play(3);
        Assert.Equal(leader.Car, Match.listOfCars[0]);
    }

    [Fact]
    public void A_player_who_pulls_his_plug_does_not_win_as_the_only_one_left()
    {
        Begin(GameType.Race, Maps.Gymkhana, leader);
        CloseRoom();
        player.Line!.Cut = true;
        // The others have long given him up.
        Play(70);
        Assert.True(Eyes.See("Connection lost"));
        Match.EndGame();
        Play(10);
        Assert.Equal((0, 0), (Match.EndPlayers.Count, ModeController.instance!.money));
    }

    [Fact]
    public void A_player_whom_all_others_have_left_drives_on_without_a_line()
    {
        Begin(GameType.Race, Maps.Gymkhana, leader);
        CloseRoom();
        leader.Client.LeaveRoom();
        Until(() => player.Room!.PlayerCount == 1);
        player.Line!.Cut = true;
        Play(70);
        Assert.Equal((GameState.Started, false), (Match.gameState, Eyes.See("Connection lost")));
    }

    [Fact]
    public void A_player_whose_last_report_is_late_is_ahead_of_one_who_has_reached_less()
    {
        Begin(GameType.Event, Maps.ArenaStadium, "brownBall", leader);
        // The player counts as just returned, so he has not seen all of the match.
        Match.Judges.Return();
        leader.Client.LocalPlayer.SetScore(3);
        Until(() => leader.Car!.Owner!.GetScore() == 3);
        Play(1);
        Match.EndGame();
        Until(static () => !Match.waitOthers);
        Play(2);
        Assert.Equal(1, Match.EarnedPlace);
    }

    /// <summary>A player who was away has not seen everything, but he knows how long a match takes.</summary>
    [Theory]
    [InlineData(GameType.Crown, 2), InlineData(GameType.Crown, 15)]
    [InlineData(GameType.Bomb, 2), InlineData(GameType.Bomb, 15)]
    [InlineData(GameType.Hunt, 2), InlineData(GameType.Hunt, 15)]
    public void Nobody_else_ends_the_match_for_a_player_who_is_just_back(GameType mode, double seconds)
    {
        using var third = new Rival(Enter("third", new RoomClient()));
        BeginWithHolder(mode, leader, third);
        BeAway(seconds);
        // A long time with the bomb is to the leader's own harm and would be believed, so he claims none there.
        if (mode != GameType.Bomb) leader.SayOfOwnCar(To.Others, "SyncTime", 119f);
        CallEnd(leader, 119);
        Play(3);
        Assert.Equal(GameState.Started, Match.gameState);
        // Nor does the player's own game end the match by what it was told.
        Play(14);
        Assert.Equal(GameState.Started, Match.gameState);
    }

    [Fact]
    public void What_all_others_say_is_believed_though_the_player_has_seen_nothing_of_it()
    {
        using var third = new Rival(Enter("third", new RoomClient()));
        BeginWithHolder(GameType.Hunt, leader, third);
        BeAway(2);
        CallEnd(leader, 0);
        Play(1);
        Assert.Equal(GameState.Started, Match.gameState);
        CallEnd(third, 0);
        Play(1);
        Assert.Equal(GameState.Ended, Match.gameState);
    }

    [Theory]
    [InlineData(GameType.Crown, false), InlineData(GameType.Crown, true)]
    [InlineData(GameType.Bomb, false), InlineData(GameType.Bomb, true)]
    [InlineData(GameType.Hunt, false), InlineData(GameType.Hunt, true)]
    public void A_match_that_ends_while_somebody_is_away_or_just_back_has_ended_for_him_too(GameType mode, bool isBack)
    {
        BeginWithHolder(mode, leader);
        var gears = mode == GameType.Hunt ? TakeGears() : [];
        // What the player's game has counted for the leader until then. It has not seen the blasts that have made his bomb burn faster.
        leader.Car!.Time = mode == GameType.Bomb ? 85 : 102;
        leader.Asked = asking =>
        {
            if (mode == GameType.Hunt) leader.Say(asking, "SyncDataAfterReconnectResponse", leader.Client.LocalPlayer, leader.Client.ServerTime, gears);
            leader.SayOfOwnCar(asking, "SyncTime", 118f);
            leader.SayOf(Own, asking, "SyncTime", 0f);
        };
        BeAway(15, () =>
        {
            if (!isBack) CallEnd(leader, 120);
        });
        Play(1);
        if (isBack) CallEnd(leader, 120);
        Play(1);
        Assert.Equal(GameState.Ended, Match.gameState);
    }

    [Fact]
    public void A_player_who_changes_cars_in_a_tunnel_is_seen_in_the_new_one_and_playing_again_alone_keeps_the_course()
    {
        const int Course = 2;
        Begin(GameType.SkillsTest, Maps.Skilltest, leader);
        var id = OrvoSettings.Instance.carPacksForSkillTests.First(static pack => pack.id != Own.Skin.IdCar).id;
        MatchCarSpawner.ChangingCarSkillTests(Own.Controller, id);
        player.Disconnect();
        Until(() => leader.SeenCar == id);
        player.LeaveRoom();
        Until(() => player.InLobby);

        player.CreateRoom("ALONE", new RoomOptions { MaxPlayers = 1 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.SkillsTest,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Skilltest,
            [RoomPropsKey.PATH_KEY] = Course,
        });
        Until(() => player.InRoom);
        Scenes.Load(nameof(Maps.Skilltest));
        Until(static () => GameManager.Instance?.currentGameMode.gameState == GameState.Started);
        RoomListController.AskRematch(wasCut: false);
        player.LeaveRoom();
        Until(() => player.InLobby);
        new SceneObject("Ways into a match").Add<RoomListController>();
        Until(() => player.InRoom);
        Assert.Equal((GameType.SkillsTest, Course), (player.Room!.Properties.Get<GameType>(RoomPropsKey.GAME_TYPE_KEY), player.Room.Properties.Get<int>(RoomPropsKey.PATH_KEY)));
    }

    /// <summary>Free roam keeps no seats, and a new search may lead to any city.</summary>
    [Fact]
    public void A_player_whom_a_bad_line_has_put_out_of_free_roam_comes_back_to_his_friends()
    {
        var room = new CreateRoomSettings(0, "D") { RoomName = "Friends", Number = 7, GameType = GameType.FreeRoam, Map = Maps.Detroit, MaxPlayers = 4 };
        leader.Client.CreateRoom(room.GetFilteredRoomName(), room.ToRoomOptions(), room.GenerateBaseOptions());
        Until(() => leader.Client.InRoom);
        player.JoinRoom(room.GetFilteredRoomName());
        Until(() => player.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.Detroit));
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
        player.Disconnect();
        Until(() => leader.Client.Room!.PlayerCount == 1);
        // The way leads through the garage, which looks for the others by itself.
        Until(() => leader.Client.Room!.PlayerCount == 2);
    }

    [Fact]
    public void A_player_who_drops_out_of_a_match_comes_back_into_it_even_before_it_has_begun()
    {
        Load(GameType.Crown, Maps.ArenaStadium, leader);
        player.Disconnect();
        Until(static () => Eyes.See("Connection lost"));
        leader.Say(To.AllKept, "PlayersConnected");
        Until(() => player.InRoom && !Eyes.See("Connection lost"));
        Until(static () => Match.gameState == GameState.Started);

        player.Disconnect();
        Until(static () => Eyes.See("Connection lost"));
        Until(() => player.InRoom && !Eyes.See("Connection lost"));
        Assert.Equal(GameState.Started, Match.gameState);
    }

    /// <summary>As every master does when he starts the match.</summary>
    private void CloseRoom()
    {
        leader.Client.Room!.IsOpen = false;
        Until(() => !player.Room!.IsOpen);
    }

    /// <summary>Begins a match in which the leader has the crown, the bomb or the hunter's role.</summary>
    private void BeginWithHolder(GameType mode, params Rival[] others)
    {
        Begin(mode, Maps.ArenaStadium, "", others);
        if (mode == GameType.Crown) leader.Say(To.Others, "SpawnCrown", leader.Car!.Position);
        Play(0.2);
        leader.Say(To.Others, mode == GameType.Hunt ? GameMode.SetNewHunter : GameMode.SetNewOwner, leader.Client.LocalPlayer, leader.Client.ServerTime, false);
        Until(() => Match.Holder == leader.Car);
    }

    /// <summary>As the master, the leader throws gears onto the road, and takes them by driving over them.</summary>
    private PropertyTable TakeGears()
    {
        var gears = new PropertyTable();
        var (at, place) = (leader.Client.ServerTime, leader.Car!.Position);
        for (var id = 1; id <= 10; id++)
        {
            leader.Say(To.Others, "SpawnGear", id, place);
            gears[$"{id}"] = new Gear(GearPlace.InCar, place, leader.Client.LocalPlayer.Number, at, at + 0.1).Write();
        }
        Play(0.2);
        for (var id = 1; id <= 10; id++) leader.Say(To.Others, "GetGear", id, leader.Client.LocalPlayer.Number);
        Until(() => leader.Car!.Gears.Count == 10);
        return gears;
    }

    /// <summary>Drives for a tenth of a second at 40 m/s. Every four seconds the car begins again at the same place.</summary>
    /// <param name="tenth">How many tenths of a second the car has driven before.</param>
    private static void DriveOn(Rival who, int tenth)
    {
        who.MoveCar(Place + 0.1f * 40 * (tenth % 40) * Vector3.UnitX);
        Play(0.1);
    }

    /// <summary>Somebody says that the match is over, and how many seconds he has had crown, bomb or the hunter's role.</summary>
    private static void CallEnd(Rival by, float time)
    {
        by.Say(To.AllKept, "EndGame");
        by.Say(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = time, ["gears"] = (byte)10 });
    }

    /// <summary>Does something while the player's line is cut, so that nobody hears of it, and comes back.</summary>
    private void PassTunnel(Action deed, Func<bool> isDone) => BeAway(1, () =>
    {
        deed();
        Assert.True(isDone());
    });

    /// <summary>Cuts the player's line for some seconds, and waits until he is back in the room.</summary>
    private void BeAway(double seconds, Action? meanwhile = null)
    {
        player.Line!.Cut = true;
        // Messages that came before the cut are still heard.
        Play(0.2);
        meanwhile?.Invoke();
        Play(seconds);
        player.Disconnect();
        player.Line.Cut = false;
        Until(() => player.InRoom);
    }
}
