using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Rooms;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Clans;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Match.SkillsTests;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;
using Orvo.Online.Hub;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Match;

/// <summary>How a player finds a match, makes one or plays again, among others in rooms of the real server.</summary>
public sealed class QuickPlayTests : SignInWorld
{
    [Fact]
    public void A_search_survives_a_failed_creation_and_ends_in_one_room_with_the_other_searcher()
    {
        Scenes.Register("Gymkhana", static () => { });
        SignIn();
        CarPark.Now.Lend("HALVREN_PIM");
        var ann = RoomClient.Current;
        Connect(ann, "ANN");
        var rooms = new StubbornRooms();
        var ways = new SceneObject("Ways into a match").Add<RoomListController>(made => made.RoomService = rooms);
        ways.SetGameType(GameType.Race);
        ways.Play(fromGarage: true, availableMaps: null);

        using var backendOfBob = new BackendClient(GameServer.Address);
        using var bob = SignInOther(backendOfBob);
        PlayUntil(() =>
        {
            if (bob.InLobby && new RoomSearch(GameType.Race, OwnCar.Class).Choose(bob.Rooms.Select(RoomModel.Of)) is { } found) bob.JoinRoom(found.Name);
            return bob is { InRoom: true, Room.PlayerCount: 2 };
        });
        Assert.True(rooms.HasFailed && ways.search && ann.Room!.Name == bob.Room!.Name);
    }

    /// <summary>In free roam nobody waits for others, so that each would drive on alone.</summary>
    [Fact]
    public void Two_who_search_in_the_same_moment_roam_together()
    {
        Scenes.Register("Detroit", static () => { });
        SignIn();
        CarPark.Now.Lend("HALVREN_PIM");
        var ann = RoomClient.Current;
        Connect(ann, "ANN");
        using var backendOfBob = new BackendClient(GameServer.Address);
        using var bob = SignInOther(backendOfBob);
        var wish = new RoomSearch(GameType.FreeRoam, OwnCar.Class) { Country = Store.Main.GetInt(SettingKeys.Country) };
        // The name of such a room holds for some seconds: all who press within them open the same one.
        Assert.Equal(QuickRoom.For(wish, 1000).GetFilteredRoomName(), QuickRoom.For(wish, 1004.9).GetFilteredRoomName());
        var rooms = new CrowdedRooms(own => Open(bob, own));
        var ways = new SceneObject("Ways into a match").Add<RoomListController>(made => made.RoomService = rooms);
        ways.SetGameType(GameType.FreeRoam);
        var entered = new List<string>();
        ann.RoomJoined += () => entered.Add(ann.Room!.Name);
        ways.Play(fromGarage: true, availableMaps: null);
        PlayUntil(() => ann.InRoom && bob is { InRoom: true, Room.PlayerCount: 2 });
        Assert.Equal([bob.Room!.Name], entered);
    }

    /// <summary>A friend who sees the player's room in the list must find him there.</summary>
    [Fact]
    public void A_player_who_waits_alone_keeps_his_room_until_another_room_has_company_for_him()
    {
        var (ann, ways) = SearchAlone();
        var first = ann.Room!.Name;
        using var backendOfBob = new BackendClient(GameServer.Address);
        using var bob = SignInOther(backendOfBob);
        PlaySeconds(30);
        Assert.Equal(first, ann.Room?.Name);

        _ = Open(bob, new CreateRoomSettings(countryId: 0, "S") { RoomName = "A FRIEND'S", GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 4 });
        PlayUntil(() => bob is { InRoom: true, Room.PlayerCount: 2 });
        Assert.True(ways.search);
        ways.Play(fromGarage: true, availableMaps: null);
        PlayUntil(() => !ways.search && ann.InLobby && bob.Room!.PlayerCount == 1 && ann.Rooms.Count == 1);
    }

    [Fact]
    public void A_room_starts_by_time_once_only_those_who_search_are_left_in_it()
    {
        Scenes.Register("Gymkhana", static () => { });
        var (ann, ways) = ComeToGarage();
        var start = PhotonConnectManager.Create();
        using var backendOfBob = new BackendClient(GameServer.Address);
        using var bob = SignInOther(backendOfBob);
        var own = new CreateRoomSettings(countryId: 0, "D") { GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 4, CarClass = (CarClass.D, OwnCar.Class) };
        _ = Open(bob, own);
        PlayUntil(() => ann.Rooms.Count > 0);
        ways.SetGameType(GameType.Race);
        ways.Play(fromGarage: true, availableMaps: null);
        PlayUntil(() => ann is { InRoom: true, Room.PlayerCount: 2 });
        Assert.Null(start.StartsAt);
        bob.LeaveRoom();
        PlayUntil(() => start.StartsAt is not null);
    }

    /// <summary>The player who has opened the room may have gone for tea.</summary>
    [Fact]
    public void A_search_gives_up_a_room_that_nobody_starts_until_somebody_else_comes_there()
    {
        using BackendClient backendOfBob = new(GameServer.Address), backendOfCat = new(GameServer.Address);
        using RoomClient bob = SignInOther(backendOfBob), cat = SignInOther(backendOfCat);
        var ann = SearchWhereOnlyBobIs(bob, seats: 4);
        _ = cat.JoinRoom(bob.Room!.Name);
        PlayUntil(() => ann.InRoom && bob.Room.PlayerCount == 3);
        var together = Clock.RealTime;
        PlayUntil(() => Clock.RealTime - together > 55);
        // Another player who gives up just before her does not make her wait anew.
        cat.LeaveRoom();
        PlayUntil(() => Eyes.See("Nobody starts the match"));
        Assert.InRange(Clock.RealTime - together, 55, 65);
        PlayUntil(() => ann is { InRoom: true, Room.PlayerCount: 1 });
        // The game's seconds are short here. They last as long as the service's until its list no longer counts Ann in Bob's room.
        while (RoomModel.Listed.Any(room => room.Name == bob.Room.Name && room.PlayersCount > 1))
        {
            Thread.Sleep(5);
            Play(1, 0.005);
        }
        PlaySeconds(15);
        Assert.NotEqual(bob.Room.Name, ann.Room?.Name);

        _ = cat.JoinRoom(bob.Room.Name);
        PlayUntil(() => bob.Room.PlayerCount == 3);
    }

    /// <summary>
    /// A full room begins at once, unless its master does not want to. So players who come only to fill it again and again do not make the others wait longer.
    /// </summary>
    [Fact]
    public void A_search_waits_once_for_a_full_room_to_begin_however_often_it_is_filled()
    {
        using BackendClient backendOfBob = new(GameServer.Address), backendOfCat = new(GameServer.Address);
        using RoomClient bob = SignInOther(backendOfBob), cat = SignInOther(backendOfCat);
        var ann = SearchWhereOnlyBobIs(bob, seats: 3);
        PlayUntil(() => ann.InRoom);
        var together = Clock.RealTime;
        PlayUntil(() => Clock.RealTime - together > 50);
        _ = cat.JoinRoom(bob.Room!.Name);
        PlayUntil(() => bob.Room.PlayerCount == 3);
        var full = Clock.RealTime;
        for (var turn = 1; turn < 5 && !HasGivenUp(); turn++)
        {
            PlayUntil(() => HasGivenUp() || Clock.RealTime - full > 15 * turn);
            if (HasGivenUp()) break;
            cat.LeaveRoom();
            PlayUntil(() => cat.InLobby);
            _ = cat.JoinRoom(bob.Room.Name);
            PlayUntil(() => bob.Room.PlayerCount == 3);
        }
        // Its master had all the time that one needs to begin.
        Assert.InRange(Clock.RealTime - full, 19, 25);

        static bool HasGivenUp() => Eyes.See("Nobody starts the match");
    }

    /// <summary>Each newcomer begins the wait for more players anew.</summary>
    [Fact]
    public void A_player_who_comes_and_goes_all_the_time_keeps_no_match_from_starting()
    {
        var (ann, _) = SearchAlone();
        PhotonConnectManager.Create();
        using BackendClient backendOfBob = new(GameServer.Address), backendOfEve = new(GameServer.Address);
        using RoomClient bob = SignInOther(backendOfBob), eve = SignInOther(backendOfEve);
        ann.Room!.MaxPlayers = 4;
        var room = ann.Room.Name;
        _ = bob.JoinRoom(room);
        PlayUntil(() => ann.Room.PlayerCount == 2);
        var (together, next) = (Clock.RealTime, Clock.RealTime + 4);
        PlayUntil(() =>
        {
            if (Clock.RealTime > next)
            {
                if (eve.InRoom) eve.LeaveRoom();
                else if (eve.InLobby) _ = eve.JoinRoom(room);
                next += 4;
            }
            return IsStarting(ann) || Clock.RealTime - together > 40;
        });
        Assert.InRange(Clock.RealTime - together, 10, 25);
    }

    /// <summary>Rooms in which nobody begins are always the fullest, and the next one is ready when somebody gives up the first.</summary>
    [Fact]
    public void After_waiting_in_vain_a_search_opens_a_room_for_all_who_did_and_then_tries_the_others_in_order()
    {
        var (ann, ways) = ComeToGarage();
        Scenes.Register("Gymkhana", static () => { });
        PhotonConnectManager.Create();
        BackendClient[] accounts = [.. Enumerable.Range(0, 5).Select(static _ => new BackendClient(GameServer.Address))];
        RoomClient[] others = [.. accounts.Select(SignInOther)];
        var friend = others[4];
        Lure(others[0], others[1]);
        ways.SetGameType(GameType.Race);
        ways.Play(fromGarage: true, availableMaps: null);
        PlayUntil(() => others[0].Room!.PlayerCount == 3);
        _ = Open(friend, new CreateRoomSettings(countryId: 0, "D") { RoomName = "Friend", GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 4, IsFromSearch = true });
        PlayUntil(() => friend.InRoom);
        Lure(others[2], others[3]);
        PlayUntil(() => others[0].Room!.PlayerCount == 2);
        PlayUntil(() => ann.InRoom);
        var own = ann.Room!.Name;
        Assert.StartsWith(QuickRoom.Name, own, StringComparison.OrdinalIgnoreCase);
        PlayUntil(() => ann.InRoom && ann.Room!.Name != own);
        Assert.Equal(friend.Room!.Name, ann.Room!.Name);
        foreach (var other in others) other.Dispose();
        foreach (var account in accounts) account.Dispose();

        static void Lure(RoomClient master, RoomClient puppet)
        {
            _ = Open(master, new CreateRoomSettings(countryId: 0, "D") { RoomName = "Decoy", GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 6, IsFromSearch = true });
            PlayUntil(() => master.InRoom);
            _ = puppet.JoinRoom(master.Room!.Name);
            PlayUntil(() => master.Room!.PlayerCount == 2);
        }
    }

    [Fact]
    public void Two_players_who_play_again_begin_soon_though_a_third_one_is_online()
    {
        Scenes.Register("Gymkhana", static () => { });
        var (ann, ways) = ComeToGarage();
        using BackendClient backendOfBob = new(GameServer.Address), backendOfCat = new(GameServer.Address);
        using RoomClient bob = SignInOther(backendOfBob), cat = SignInOther(backendOfCat);
        ways.CreateRoom(new CreateRoomSettings(countryId: 0, "D") { GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 2 });
        PlayUntil(() => ann.InRoom);
        _ = bob.JoinRoom(ann.Room!.Name);
        PlayUntil(() => ann.Room.PlayerCount == 2 && ann.PlayersOnline == 3);
        var again = CreateRoomSettings.Again(ann.Room, "");
        ann.LeaveRoom();
        PlayUntil(() => ann.InLobby);

        PhotonConnectManager.Create();
        Canvas.Create("Garage").Holds(Kit.New<RoomLobby>("Room").Fill());
        ways.CreateRoom(again);
        PlayUntil(() => ann.InRoom && Eyes.See("Starts soon after others have come"));
        _ = bob.JoinRoom(ann.Room!.Name);
        PlayUntil(static () => Eyes.See("Starts in 10"));
        PlayUntil(() => IsStarting(ann));
        Assert.Equal((3, 2), (ann.Room!.MaxPlayers, ann.Room.PlayerCount));
    }

    /// <summary>Ann is the only player of whom the rooms know.</summary>
    [Fact]
    public void A_player_who_looks_for_company_reads_who_drives_alone_who_waits_and_whose_match_runs()
    {
        Scenes.Register("Gymkhana", static () => { });
        var (ann, ways) = ComeToGarage();
        LocalizationService.Instance.Localization = "English";
        using var backendOfBob = new BackendClient(GameServer.Address);
        var news = DriveAlone(backendOfBob);
        PlayUntil(static () => Elsewhere.Now.Alone.Who == "Driving alone: 1 player");
        var name = ChooseName(backendOfBob);
        PlayUntil(() => Elsewhere.Now.Alone.Who.Contains(name));
        Assert.True(SoloPlay.IsAlone && Elsewhere.Now.Online > 1);

        using var bob = new RoomClient { Door = ServerDoor.At(GameServer.Address, () => backendOfBob.Session) };
        Connect(bob, "BOB");
        PlayUntil(() => !Elsewhere.Now.All.Contains(name));
        _ = Open(bob, new CreateRoomSettings(countryId: 0, "D") { GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 2 });
        PlayUntil(() => Elsewhere.Now.InOther.Who.Contains($"{name} (Race)"));
        // In the list of races Ann sees Bob's room, so he is no longer named as one who plays elsewhere.
        ways.SetGameType(GameType.Race);
        PlayUntil(() => !Elsewhere.Now.All.Contains(name));
        bob.Room!.IsVisible = false;
        PlayUntil(() => Elsewhere.Now.InMatch.Who.Contains(name));
        var idOfBob = OnlineStatusService.Now.Company.Single().Id;
        Assert.Contains("Race", Whereabouts.Of(idOfBob).Text);
        // Bob may go while Ann's line is broken, and she would not hear of it.
        ann.Disconnect();
        PlayUntil(() => !Elsewhere.Now.All.Contains(name));
        Assert.Equal("…", Whereabouts.Of(idOfBob).Text);
        Answered(End(news));
    }

    /// <summary>The rooms tell Ann of Bob's room before they tell her that she is not alone there, and Bob has the game open all the time.</summary>
    [Fact]
    public void A_room_opened_right_after_a_drive_alone_is_seen_by_a_player_who_looks_for_company()
    {
        Scenes.Register("Gymkhana", static () => { });
        var (_, ways) = ComeToGarage();
        LocalizationService.Instance.Localization = "English";
        using var backendOfBob = new BackendClient(GameServer.Address);
        var news = DriveAlone(backendOfBob);
        var name = ChooseName(backendOfBob);
        Canvas.Create("Garage").Holds(Kit.New<RoomListPage>("Rooms").Fill());
        ways.SetGameType(GameType.Race);
        PlayUntil(() => Elsewhere.Now.Alone.Who.Contains(name));
        Assert.True(SoloPlay.IsAlone);

        using var bob = new RoomClient { Door = ServerDoor.At(GameServer.Address, () => backendOfBob.Session) };
        Connect(bob, "BOB");
        _ = Open(bob, new CreateRoomSettings(countryId: 0, "D") { RoomName = "Sunset", GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 2 });
        PlayUntil(static () => Eyes.See("SUNSET"));
        Answered(End(news));
    }

    /// <summary>Meanwhile the row shows another room.</summary>
    [Fact]
    public void After_a_banner_the_player_comes_to_the_room_that_he_has_pressed()
    {
        Scenes.Register("Gymkhana", static () => { });
        RemoteConfigProvider.Add<BannerServiceConfig>(
            """{"b":[{"key":"VelmoraBeforeStart","link":"https://velmora.example","enable":true,"delay":0,"dayLimit":5,"sessionLimit":1}]}""");
        var (ann, ways) = ComeToGarage();
        using var backendOfBob = new BackendClient(GameServer.Address);
        using var bob = SignInOther(backendOfBob);
        _ = Open(bob, new CreateRoomSettings(countryId: 0, "D") { RoomName = "Sunset", GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 2 });
        PlayUntil(() => ann.Rooms.Count > 0);
        ways.SetGameType(GameType.SkillsTest);
        var (room, row) = (RoomModel.Listed.Single(), RoomRow.Make());
        Canvas.Create("Garage").Holds(row);
        row.Show(room);
        row.Object.Get<Button>()!.Click();
        row.Show(room with { Name = "Another" });
        Play(2);
        Scenes.Find("closeBanner", hidden: false)!.Get<Button>()!.Click();
        PlayUntil(() => ann.InRoom, seconds: 20);
        Assert.Equal(room.Name, ann.Room!.Name);
    }

    [Fact]
    public void The_list_keeps_the_chosen_map_when_it_is_opened_again_but_not_in_another_mode()
    {
        foreach (var scene in (string[])["Gymkhana", "Beach"]) Scenes.Register(scene, static () => { });
        var (_, ways) = ComeToGarage();
        ways.SetGameType(GameType.Race);
        var page = Kit.New<RoomListPage>("Rooms").Fill();
        Canvas.Create("Garage").Holds(page);
        var map = page.Object.GetInChildren<DropDown>(hidden: true).First(static list => list.Object.Name == "Map");
        map.Value = 1;
        page.Object.Active = false;
        page.Object.Active = true;
        Assert.Equal(1, map.Value);
        ways.SetGameType(GameType.FreeRoam);
        Assert.Equal(0, map.Value);
    }

    /// <summary>Also while its master searches and sees no waiting room.</summary>
    [Fact]
    public void The_list_tells_the_class_of_everybody_in_a_room_for_all()
    {
        Scenes.Register("Gymkhana", static () => { });
        var (ann, ways) = ComeToGarage();
        PhotonConnectManager.Create();
        using var backendOfBob = new BackendClient(GameServer.Address);
        using var bob = SignInOther(backendOfBob);
        ways.CreateRoom(new CreateRoomSettings(countryId: 0, "D") { GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 4 });
        PlayUntil(() => ann.InRoom);
        _ = bob.JoinRoom(ann.Room!.Name);
        PlayUntil(() => bob.InRoom);
        // The class of his car.
        bob.LocalPlayer.SetProperties(new() { ["cc"] = "A" });
        PlayUntil(() => RoomModel.Of(bob.Room!).CarClasses is [_, 'A']);
    }

    [Fact]
    public void A_search_alone_ends_when_the_player_chooses_a_course_that_starts_at_once()
    {
        Scenes.Register("Skilltest", static () => { });
        var (ann, ways) = SearchAlone();
        Assert.True(SoloPlay.IsAlone);
        SoloPlay.TryCourse(SoloPlay.NextCourse);
        PlayUntil(() => ann is { InRoom: true, Room.MaxPlayers: 1 });
        Assert.Equal((false, (int)GameType.SkillsTest), (ways.search, ann.Room!.Properties.Get<int>(RoomPropsKey.GAME_TYPE_KEY)));
    }

    /// <summary>"Play again" may begin the search while he sets up his room.</summary>
    [Fact]
    public void A_room_that_the_player_makes_replaces_his_search_and_is_not_marked_as_one_from_a_search()
    {
        var (ann, ways) = SearchAlone();
        Assert.True(RoomListController.SearchForbids());
        ways.CreateRoom(new CreateRoomSettings(countryId: 0, "D") { GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 3 });
        PlayUntil(() => ann is { InRoom: true, Room.MaxPlayers: 3 });
        Assert.False(ways.search || RoomListController.SearchForbids() || ann.Room!.Properties.ContainsKey(RoomPropsKey.FROM_SEARCH_KEY));
    }

    [Fact]
    public void The_room_of_a_search_that_ended_with_the_garage_is_left_there()
    {
        var (ann, ways) = SearchAlone();
        ways.Object.Destroy();
        new SceneObject("The garage anew").Add<RoomListController>();
        PlayUntil(() => ann.InLobby);
    }

    [Fact]
    public void A_search_can_be_ended_in_the_moment_in_which_it_enters_a_room()
    {
        var (ann, ways) = SearchAlone();
        ways.Play(fromGarage: true, availableMaps: null);
        PlayUntil(() => !ways.search && ann.InLobby);
    }

    /// <summary>"Play again" begins a search, and "Drive" lies beside it. In free roam a room is left for the road as soon as it is entered.</summary>
    /// <param name="isAsked">The service is just making his room; otherwise the search is about to ask for it.</param>
    /// <param name="isDrive">The player takes another way, and does not merely end the search.</param>
    [Theory]
    [InlineData(false, true), InlineData(true, true), InlineData(false, false), InlineData(true, false)]
    public void No_match_takes_a_player_who_chose_otherwise_while_his_search_was_finding_it(bool isAsked, bool isDrive)
    {
        foreach (var scene in (string[])["Detroit", OrvoSettings.Instance.loadingSceneName]) Scenes.Register(scene, static () => { });
        var (ann, ways) = ComeToGarage();
        PhotonConnectManager.Create();
        var garage = Scenes.Active;
        ways.Play(fromGarage: true, availableMaps: null);
        PlaySeconds(1.9);
        // In the first moment of a name's time a search waits to hear of rooms that bear it.
        Assert.True(SpinWait.SpinUntil(() => QuickRoom.UntilHeard(ann.ServerTime) > 0.6, 10_000));
        PlayUntil(() => isAsked ? !ann.IsReady : ann.FollowsLobby);

        var isOver = false;
        if (isDrive) RoomListController.InsteadOfSearch(() => isOver = true);
        else ways.Play(fromGarage: true, availableMaps: null);
        PlayUntil(() => isOver || !isDrive && !ways.search || Scenes.Active != garage);
        for (var i = 0; i < 100; i++)
        {
            Play();
            Thread.Sleep(5);
        }
        Assert.Equal((garage, true, isDrive), (Scenes.Active, ann.InLobby, isOver));
    }

    [Fact]
    public void A_search_ends_when_the_clan_takes_the_car_back()
    {
        var (ann, ways) = SearchAlone();
        ClanServices.Start();
        var car = OrvoSettings.Economy.Pack("halvren_skerry_1")!;
        CarPark.Now.Fill([new("lent", car.GetCarId(), car.id)]);
        PlayUntil(() => !ways.search && ann.InLobby);
    }

    /// <summary>The class and the drive of that car have let him into the room.</summary>
    [Fact]
    public void A_search_keeps_its_car_even_when_the_player_gets_another_one()
    {
        SearchAlone();
        AnimationManager.Create();
        var cars = new SceneObject("Cars").Add<CarManager>();
        var gift = Answered(ServerApi.Cars.BuyCar("HALVREN_PIM", Currency.SL)).Needed;
        var taken = cars.AddCarAfterPurchase(gift, "HALVREN_PIM", pack: null);
        PlayUntil(() => taken.IsCompleted);
        Assert.True(CarPark.Now.Cars.ContainsKey(gift));
        Assert.Null(cars.currentCar);
        Play(2);
        Assert.True(Eyes.See("Your new car waits"));
    }

    /// <summary>The player came to his course by another way than the list of rooms, where free roam is still chosen.</summary>
    [Theory]
    [InlineData(false, false, 2)]
    [InlineData(true, false, 0)]
    [InlineData(true, true, 2)]
    public void Playing_again_repeats_the_course_until_its_gold_is_won_whatever_the_list_of_rooms_last_showed(bool hasGold, bool wasCut, int next)
    {
        Scenes.Register("Skilltest", static () => { });
        var (ann, garage) = ComeToGarage();
        SoloPlay.TryCourse(2);
        PlayUntil(() => ann.InRoom);
        Store.Main.Set(SkillsTest.BestTimeKey("Skilltest", 2), OrvoSettings.Instance.CourseOf(Maps.Skilltest, 2)!.goldMedalTime + (hasGold ? -1f : 1f));

        PlayAgain(ann, garage, wasCut);
        Assert.Equal((GameType.SkillsTest, next), (ann.Room!.Properties.Get<GameType>(RoomPropsKey.GAME_TYPE_KEY), ann.Room.Properties.Get<int>(RoomPropsKey.PATH_KEY)));
    }

    [Fact]
    public void Players_brought_together_by_a_search_look_for_the_same_course_again()
    {
        Scenes.Register("Skilltest", static () => { });
        var (ann, garage) = ComeToGarage();
        garage.CreateRoom(new CreateRoomSettings(countryId: 0, "D") { GameType = GameType.SkillsTest, Map = Maps.Skilltest, PathId = 3, MaxPlayers = 6, IsFromSearch = true });
        PlayUntil(() => ann.InRoom);
        PlayAgain(ann, garage);
        Assert.Equal((GameType.SkillsTest, 3), (ann.Room!.Properties.Get<GameType>(RoomPropsKey.GAME_TYPE_KEY), ann.Room.Properties.Get<int>(RoomPropsKey.PATH_KEY)));
    }

    /// <summary>The friend who presses first opens the room.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Friends_who_play_again_meet_in_a_room_like_the_one_that_they_had_made(bool isFirst)
    {
        Scenes.Register("Gymkhana", static () => { });
        var (ann, garage) = ComeToGarage();
        using var backendOfBob = new BackendClient(GameServer.Address);
        using var bob = SignInOther(backendOfBob);
        garage.CreateRoom(new CreateRoomSettings(countryId: 0, "D") { RoomName = "Sunset", GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 3, Password = "canyon" });
        PlayUntil(() => ann.InRoom);
        var last = ann.Room!;

        if (!isFirst) _ = Open(bob, CreateRoomSettings.Again(last, "canyon"));
        PlayUntil(() => isFirst || bob.InRoom);
        PlayAgain(ann, garage);
        if (isFirst) _ = bob.JoinRoom(CreateRoomSettings.Again(last, "canyon").GetFilteredRoomName(), "canyon");
        PlayUntil(() => bob is { InRoom: true, Room.PlayerCount: 2 });
        var (before, now) = (RoomModel.Of(last), RoomModel.Of(ann.Room!));
        Assert.Equal((before.Map, before.PathId, before.MaxPlayersCount, true), (now.Map, now.PathId, now.MaxPlayersCount, now.HasPassword));
        Assert.NotEqual(before.Name, now.Name);
    }

    [Fact]
    public void Whoever_drives_off_another_way_before_the_next_match_is_looked_for_is_not_taken_there_later()
    {
        var (_, garage) = ComeToGarage();
        RoomListController.AskRematch(wasCut: false);
        garage.Object.Destroy();
        var next = new SceneObject("Ways into a match").Add<RoomListController>();
        Play();
        Assert.True(RoomListController.IsRematchAsked);
        next.Object.Destroy();
        Play();
        Assert.False(RoomListController.IsRematchAsked);
    }

    /// <summary>He is choosing a room or a collection there, and would be torn away from it.</summary>
    [Fact]
    public void Whoever_opens_another_screen_before_the_next_match_is_looked_for_stays_there()
    {
        var (ann, garage) = ComeToGarage();
        var screens = new OpenScreen();
        Current<IGarageScreens>.It = screens;
        RoomListController.AskRematch(wasCut: false);
        garage.Object.Destroy();
        var next = new SceneObject("Ways into a match").Add<RoomListController>();
        PlaySeconds(0.5);
        screens.SwitchScreen(ScreenId.RoomCreation);
        PlayUntil(static () => !RoomListController.IsRematchAsked);
        screens.SwitchScreen(ScreenId.Main);
        PlaySeconds(3);
        Assert.Equal((false, true), (next.search, ann.InLobby));
    }

    /// <summary>He may have to wait before he asks for a room, and may leave it soon.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_chooses_another_way_before_the_next_match_is_looked_for_is_not_called_away_from_it(bool isDrive)
    {
        Scenes.Register("Gymkhana", static () => { });
        var (ann, garage) = ComeToGarage();
        var room = new CreateRoomSettings(countryId: 0, "D") { RoomName = "Sunset", GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 3 };
        garage.CreateRoom(room);
        PlayUntil(() => ann.InRoom);
        RoomListController.AskRematch(wasCut: false);
        garage.Object.Destroy();
        ann.LeaveRoom();
        PlayUntil(() => ann.InLobby && QuickRoom.UntilHeard(ann.ServerTime) > 0.6);
        var next = new SceneObject("Ways into a match").Add<RoomListController>();
        PlaySeconds(0.6);
        if (isDrive) RoomListController.CustomJoin(null, "Tokyo");
        else next.CreateRoom(room);
        PlayUntil(() => ann.InRoom);
        Assert.Equal(isDrive ? GameType.FreeRoam : GameType.Race, RoomModel.Of(ann.Room!).GameType);
        PlaySeconds(1);
        ann.LeaveRoom();
        PlayUntil(() => ann.InLobby);
        PlaySeconds(1);
        Assert.True(ann.InLobby);
    }

    /// <summary>A stranger has read in the list what the room was called, or has sat in it and gives the next one a password of his own.</summary>
    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "mine")]
    public void No_stranger_takes_the_room_in_which_friends_will_play_again(bool wasThere, string password)
    {
        Scenes.Register("Gymkhana", static () => { });
        var (ann, garage) = ComeToGarage();
        using var backendOfEve = new BackendClient(GameServer.Address);
        using var eve = SignInOther(backendOfEve);
        garage.CreateRoom(new CreateRoomSettings(countryId: 0, "D") { RoomName = "Sunset", Number = 7, GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = 3, Password = "canyon" });
        PlayUntil(() => ann.InRoom);
        var next = CreateRoomSettings.Again(ann.Room!, "canyon");
        next.Password = password;
        if (!wasThere) next.Number = 8;
        _ = Open(eve, next);
        PlayUntil(() => eve.InRoom);
        PlayAgain(ann, garage);
        Assert.Equal((1, true), (ann.Room!.PlayerCount, RoomModel.Of(ann.Room).HasPassword));
    }

    [Fact]
    public void The_next_course_is_a_new_one_then_one_without_gold_and_then_the_weakest_record()
    {
        var courses = GameManager.Modes[GameType.SkillsTest].RoutesOf(Maps.Skilltest);
        foreach (var course in courses)
        {
            Assert.Equal(course, SoloPlay.NextCourse);
            Drive(course, course == courses[1] ? 1.1f : 0.9f);
        }
        Assert.Equal(courses[1], SoloPlay.NextCourse);

        Drive(courses[1], 0.8f);
        Drive(courses[2], 0.95f);
        Assert.Equal(courses[2], SoloPlay.NextCourse);

        static void Drive(int course, float shareOfGold) =>
            Store.Main.Set(SkillsTest.BestTimeKey("Skilltest", course), OrvoSettings.Instance.CourseOf(Maps.Skilltest, course)!.goldMedalTime * shareOfGold);
    }

    /// <summary>Without a timer, players who found each other would wait until the last seat is taken.</summary>
    [Fact]
    public void Every_mode_of_quick_play_begins_some_time_after_enough_players_have_met()
    {
        SignIn();
        var times = RemoteConfigProvider.GetConfig<SearchGameConfig>()!.gameModes;
        Assert.All(OrvoSettings.Instance.gameTypeSettings.Select(static entry => entry.gameType).Where(static mode => mode != GameType.TrainingRace),
            mode => Assert.Contains(times, time => time.gameMode == (int)mode && time.timer > 0));
    }

    /// <summary>Whether the player has his place on the grid, which he gets when the match starts.</summary>
    private static bool IsStarting(RoomClient player) => player.LocalPlayer.Properties.ContainsKey("startPlaceSaved");

    private static void PlayAgain(RoomClient ann, RoomListController garage, bool wasCut = false)
    {
        RoomListController.AskRematch(wasCut);
        garage.Object.Destroy();
        ann.LeaveRoom();
        PlayUntil(() => ann.InLobby);
        new SceneObject("Ways into a match").Add<RoomListController>();
        PlayUntil(() => ann.InRoom);
    }

    /// <summary>Ann looks for a race while there is one room, which Bob has opened by hand.</summary>
    private RoomClient SearchWhereOnlyBobIs(RoomClient bob, int seats)
    {
        AnimationManager.Create();
        var (ann, ways) = ComeToGarage();
        Scenes.Register("Gymkhana", static () => { });
        PhotonConnectManager.Create();
        _ = Open(bob, new CreateRoomSettings(countryId: 0, "S") { RoomName = "BOB", GameType = GameType.Race, Map = Maps.Gymkhana, MaxPlayers = seats });
        PlayUntil(() => bob.InRoom && ann.Rooms.Count > 0);
        ways.SetGameType(GameType.Race);
        ways.Play(fromGarage: true, availableMaps: null);
        return ann;
    }

    private (RoomClient Ann, RoomListController Ways) ComeToGarage()
    {
        SignIn();
        CarPark.Now.Lend("HALVREN_PIM");
        var ann = RoomClient.Current;
        Connect(ann, "ANN");
        var ways = new SceneObject("Ways into a match").Add<RoomListController>();
        // A player can press nothing before he sees the garage, and the garage first leaves any room that he is still in.
        Play();
        return (ann, ways);
    }

    private (RoomClient Ann, RoomListController Ways) SearchAlone()
    {
        Scenes.Register("Gymkhana", static () => { });
        var (ann, ways) = ComeToGarage();
        ways.SetGameType(GameType.Race);
        ways.Play(fromGarage: true, availableMaps: null);
        PlayUntil(() => ann.InRoom);
        return (ann, ways);
    }

    /// <summary>A player who has the game open, but no connection to the rooms.</summary>
    private static PushConnection DriveAlone(BackendClient backend)
    {
        var id = Answered(backend.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}"))).PlayerId;
        var access = Answered(PushConnection.Negotiate(new Uri(Answered(GameServer.Address), HubRoutes.Negotiate), id, backend.Session!));
        var news = new PushConnection(access.Url, access.AccessToken);
        Answered(Begin(news));
        return news;

        static async Task<bool> Begin(PushConnection line)
        {
            await line.Start();
            return true;
        }
    }

    private static string ChooseName(BackendClient backend)
    {
        var name = $"Bob{Random.Shared.Next(100_000)}";
        Assert.True(Answered(backend.Run(UserScripts.ChangeName, new(name))).Response!.s);
        return name;
    }

    private static async Task<bool> End(PushConnection line)
    {
        await line.DisposeAsync();
        return true;
    }

    private static RoomClient SignInOther(BackendClient backend)
    {
        _ = Answered(backend.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}")));
        var other = new RoomClient { Door = ServerDoor.At(GameServer.Address, () => backend.Session) };
        Connect(other, "BOB");
        return other;
    }

    private static void Connect(RoomClient player, string name)
    {
        player.Connect("eu", "orvo", "1", name);
        PlayUntil(() => player.InLobby);
    }

    private static Task<JoinAnswer> Open(RoomClient player, CreateRoomSettings room) =>
        player.CreateRoom(room.GetFilteredRoomName(), room.ToRoomOptions(), room.GenerateBaseOptions(), [.. RoomPropsKey.AllPropsKeysForLobby]);

    /// <summary>The first room cannot be made.</summary>
    private sealed class StubbornRooms : RoomService
    {
        public bool HasFailed { get; private set; }

        public override Task<JoinAnswer> CreateRoom(CreateRoomSettings settings)
        {
            if (HasFailed) return base.CreateRoom(settings);
            HasFailed = true;
            return Task.FromResult(new JoinAnswer(JoinFailure.NoAnswer));
        }
    }

    /// <summary>Somebody else is a moment quicker.</summary>
    private sealed class CrowdedRooms(Func<CreateRoomSettings, Task<JoinAnswer>> other) : RoomService
    {
        private Task<JoinAnswer>? opened;

        public override async Task<JoinAnswer> CreateRoom(CreateRoomSettings settings)
        {
            await (opened ??= other(settings));
            var answer = await base.CreateRoom(settings);
            // The game's second may be shorter here than the service's.
            while (!RoomModel.Listed.Any()) await Task.Delay(10);
            return answer;
        }
    }

    private sealed class OpenScreen : IGarageScreens
    {
        public Signal<int, int> Switched { get; } = new();
        public Signal<int, int> GroundSwitched => Switched;
        public int CurrentScreen { get; private set; } = ScreenId.Main;

        public void SwitchScreen(int screenId) => CurrentScreen = screenId;

        public void Close(int screenId) { }

        public void Offer(Func<bool> isDue, Action open) { }
    }
}
