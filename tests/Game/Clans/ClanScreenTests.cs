using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Clans;
using Orvo.Game.Clans.Contests;
using Orvo.Game.Clans.Founding;
using Orvo.Game.Clans.Home;
using Orvo.Game.Clans.Joining;
using Orvo.Game.Clans.Seasons;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Clans;

/// <summary>The clan's window, as its members may use it.</summary>
public sealed class ClanScreenTests : SignInWorld
{
    private static SocialServices Services => SocialServices.Now;
    private static Clan Own => Services.Clan.UserClan.CurrentValue!;

    [Fact]
    public void A_clan_buys_a_level_with_exactly_its_price_and_can_not_pay_the_next()
    {
        SignIn();
        Assert.True(Answered(Services.Clan.CreateClan(new("Exactly", "EXA"), default, ClanVisibility.Open)).IsSuccess);
        var price = Services.MetaData.LevelConfig.GetLevel(2)!.Price;
        Earn(price);

        Open<ClanLevelTab>();
        Assert.False(Buy("Level 3").Object.ActiveInTree);
        Buy("Level 2").Click();
        PlayUntil(static () => Own.Level.Value == 2);
        Play();
        // A clan of level 2 has room for 15 members.
        Assert.Equal((0, 15), (Own.Balance.Value, Own.MembersCounter.Value.Max));
        Assert.True(Buy("Level 3") is { Object.ActiveInTree: true, Usable: false } && Buy("Extra Car 2") is { Object.ActiveInTree: true, Usable: false });
    }

    [Fact]
    public void Who_lacks_a_clan_s_car_reads_what_opens_it_at_his_clan_s_level()
    {
        const string Car = "halvren_skerry_1", Early = "Clans open this car at level 2.";
        SignIn();
        Assert.Equal(Early, ClanCarLock.Of(Car)?.Hint);
        Assert.True(Answered(Services.Clan.CreateClan(new("Nearly", "NEAR"), default, ClanVisibility.Open)).IsSuccess);
        Assert.Equal(Early, ClanCarLock.Of(Car)?.Hint);
        var levels = Services.MetaData.LevelConfig;
        Assert.True(levels.TryGetLevel(2, 0, out var offer));
        Earn(levels.GetLevel(2)!.Price + offer.Price);
        Assert.True(Answered(Services.Clan.BuyLevel(2)).IsSuccess);
        Assert.Equal("Locked: your clan can buy this car with clan points.", ClanCarLock.Of(Car)?.Hint);
        Assert.True(Answered(Services.Clan.BuyLevelAccess(2, 0)).IsSuccess);
        Assert.Null(ClanCarLock.Of(Car));
    }

    [Fact]
    public void After_a_clan_is_founded_the_form_for_the_next_one_is_empty()
    {
        SignIn();
        new SceneObject("Membership").Add<ClanMembership>();
        ClanFormBuilder.Now.Name.SetCurrentValue("First");
        Assert.True(Answered(Services.Clan.CreateClan(new("First", "ONE"), default, ClanVisibility.Open)).IsSuccess);
        Assert.Equal("", ClanFormBuilder.Now.Name.Current);
    }

    [Fact]
    public void The_mechanic_begins_when_he_is_bought_and_can_be_paid_for_more_days_while_he_works()
    {
        SignIn();
        Assert.True(Answered(Services.Clan.CreateClan(new("Mended", "MEND"), default, ClanVisibility.Open)).IsSuccess);
        var (levels, rent) = (Services.MetaData.LevelConfig, Services.MetaData.MechanicConfig);
        Assert.True(levels.TryGetLevel(3, 0, out var offer));
        Earn(levels.GetLevel(2)!.Price + levels.GetLevel(3)!.Price + offer.Price + rent.Price);
        Assert.True(Answered(Services.Clan.BuyLevel(2)).IsSuccess && Answered(Services.Clan.BuyLevel(3)).IsSuccess);

        Open<ClanLevelTab>();
        Buy("Extra Mechanic 3").Click();
        PlayUntil(static () => Own.Mechanic.Value.IsActive(OnlineServices.Now));
        Play();
        var end = Own.Mechanic.Value.Period!.Value.EndDate;
        Buy("Extra Mechanic 3").Click();
        PlayUntil(static () => Own.Balance.Value == 0);
        Assert.Equal(end.AddMinutes(rent.Duration), Own.Mechanic.Value.Period!.Value.EndDate);
    }

    [Theory]
    [InlineData("members", "")]
    [InlineData("moderator", "Accept Decline Kick")]
    [InlineData("admin", "Accept Change the emblem Clan description Decline Kick Regions Roles Visibilities")]
    public void Nobody_sees_what_his_role_may_not_do(string role, string controls)
    {
        string[] all = ["Accept", "Change the emblem", "Clan description", "Decline", "Kick", "Regions", "Roles", "Visibilities"];
        Pretend(role);
        var tab = Open<ClanControlTab>();
        var seen = Seen();
        if (controls.Contains("Accept"))
        {
            tab.Open(new(ScreenId.ClanRequests, ScreenId.Main, null));
            Play(3);
            seen = [.. seen, .. Seen()];
        }
        Assert.Equal(controls, string.Join(' ', seen.Distinct().Order()));
        Assert.True(Eyes.See("Leave the clan"));

        string[] Seen() => [.. tab.Object.GetInChildren<Control>().Where(static control => control.Usable).Select(static control => control.Object.Name).Where(all.Contains)];
    }

    /// <summary>The next member moves up to the row from which the list was opened.</summary>
    [Fact]
    public void A_role_goes_to_the_member_for_whom_it_was_chosen_though_another_leaves_meanwhile()
    {
        Pretend("admin");
        Own.Members.Add(new("carl", "own", Own.GetMember("bob")!.Role.Value));
        var tab = Open<ClanControlTab>();
        var roles = tab.Object.GetInChildren<MemberRow>().Single(static row => row.Id == "bob").Object.GetInChildren<DropDown>().Single();
        Focus.Set(roles);
        Press(Key.Enter);
        Assert.True(roles.IsOpen);
        Own.Members.Remove(Own.GetMember("boss")!);
        Play(3);
        backend.Answer = static name => name == BackendRoutes.Function ? Compressor.Compress(ContractJson.Write(Result.Success())) : null;
        Press(Key.Up, Key.Enter);
        PlayUntil(static () => Own.Members.Count(static member => member.Role.Value.Id == "moderator") == 1);
        Assert.Equal("moderator", Own.GetMember("bob")!.Role.Value.Id);

        static void Press(params ReadOnlySpan<Key> keys)
        {
            foreach (var key in keys)
            {
                Devices.Feed(key, true);
                Play();
                Devices.Feed(key, false);
                Play();
            }
        }
    }

    [Theory]
    [InlineData(1499, false)]
    [InlineData(1500, true)]
    public void A_clan_that_is_no_longer_young_sees_what_another_emblem_costs_and_buys_it_if_its_bank_can(int balance, bool canPay)
    {
        Pretend("admin");
        Own.CreationDate = OnlineServices.Now.AddDays(-1);
        Assert.Equal(ScreenId.ClanLogo, EditLogoScreen.ScreenFor(Own));
        Own.CreationDate = OnlineServices.Now.AddDays(-30);
        Own.Balance.Value = balance;
        var screen = Kit.New<EditLogoScreen>("Emblem").Fill();
        Canvas.Create("Screen").Holds(screen);
        screen.Open(new(EditLogoScreen.ScreenFor(Own), ScreenId.Main, null));
        Play(3);
        var buy = Scenes.Find("Save the emblem", hidden: false)!.Get<Button>()!;
        Assert.False(buy.Usable);
        // The logo and the colour.
        var parts = screen.Object.GetInChildren<ToggleGroup>();
        foreach (var part in new[] { parts[0], parts[2] }) part.Value++;
        Play(3);
        Assert.Equal(canPay, buy.Usable);
        Assert.StartsWith("<#E9B724>1 500", Scenes.Find("total", hidden: false)!.Get<Label>()!.Text);
    }

    [Fact]
    public void A_clans_car_is_locked_for_a_player_who_has_left_but_his_own_of_the_same_model_is_not()
    {
        var car = OrvoSettings.Economy.Pack("halvren_skerry_1")!;
        ClanServices.Start();
        CarPark.Now.Fill([new("lent", car.GetCarId(), car.id), new("own", car.GetCarId(), "car")]);
        Pretend("members");
        Assert.Equal((false, false), (Locks.OfOwnCar("lent") is not null, Locks.OfOwnCar("own") is not null));
        Services.Clans.Leave();
        Assert.Equal((true, false), (Locks.OfOwnCar("lent") is not null, Locks.OfOwnCar("own") is not null));
        // Nothing in the garage lets the player drive off with the lent car.
        Assert.Equal((false, true), (Leaves("lent"), Leaves("own")));

        static bool Leaves(string car)
        {
            CarPark.Now.CurrentIndex = CarPark.Now.Cars.IndexOf(car);
            var hasLeft = false;
            RoomListController.InsteadOfSearch(() => hasLeft = true);
            return hasLeft;
        }
    }

    [Fact]
    public void A_description_that_the_server_refuses_stays_to_be_corrected()
    {
        SignIn();
        Assert.True(Answered(Services.Clan.CreateClan(new("Described", "DES"), default, ClanVisibility.Open)).IsSuccess);
        Open<ClanControlTab>();
        var description = Scenes.Find("Clan description", hidden: false)!.Get<TextInput>()!;
        var back = description.Object.Get<Image>()!;
        Type("We drive at night!");
        PlayUntil(() => back.Edge == Theme.Bad);
        // Another admin changes something else.
        Own.Region.Value = "FR";
        Play(3);
        Assert.Equal("We drive at night!", description.Text);
        Type("We drive at night");
        PlayUntil(static () => Own.Name.Value.Description == "We drive at night");
        Play(3);
        Assert.Equal(("We drive at night", false), (description.Text, back.Edge == Theme.Bad));

        void Type(string text)
        {
            description.StartTyping();
            description.SetSilently(text);
            description.StopTyping();
        }
    }

    [Fact]
    public void Opening_the_description_without_a_change_keeps_what_another_admin_has_just_written()
    {
        SignIn();
        Assert.True(Answered(Services.Clan.CreateClan(new("Written", "WRI"), default, ClanVisibility.Open)).IsSuccess);
        Open<ClanControlTab>();
        var description = Scenes.Find("Clan description", hidden: false)!.Get<TextInput>()!;
        description.StartTyping();
        Services.Clans.Take(Answered(OnlineServices.Backend.Run(SocialFunctions.Customize, new() { Description = "New words", ChangeDescription = true })).Value!);
        Play(3);
        description.StopTyping();
        Play(20);
        Assert.Equal("New words", description.Text);
        Assert.Equal("New words", Answered(Services.Clan.LoadLocalClan(ClanConstraints.Default)).Value!.Name.Value.Description);
    }

    [Fact]
    public void The_last_member_reads_that_his_clan_ends_when_he_leaves()
    {
        SignIn();
        Assert.True(Answered(Services.Clan.CreateClan(new("Lonely", "LON"), default, ClanVisibility.Open)).IsSuccess);
        Open<ClanControlTab>();
        Scenes.Find("Leave the clan", hidden: false)!.Get<Button>()!.Click();
        Play(3);
        Assert.Equal((true, false), (Eyes.See("the clan ends"), Eyes.See("You can come back")));
        // Meanwhile somebody else has sent the player away.
        Services.Clans.RemoveMember(Own.Id, Identity.Now.Id!);
        Play(3);
        Assert.False(Eyes.See("the clan ends"));
    }

    [Fact]
    public void A_clan_that_has_ended_is_looked_for_once()
    {
        SignIn();
        Invite("ended");
        var screen = Kit.New<ClanWelcomeScreen>("Welcome").Fill();
        Canvas.Create("Screen").Holds(screen);
        var before = Asked();
        screen.Open(new(ScreenId.ClanWelcome, ScreenId.Main, null));
        PlayUntil(static () => Scenes.Find("No invitations", hidden: false) is not null);
        var late = DateTime.UtcNow.AddSeconds(1);
        PlayUntil(() => DateTime.UtcNow > late);
        // On a busy computer something else may ask, too; looked for again and again, it would be dozens.
        Assert.InRange(Asked() - before, 1, 8);

        int Asked()
        {
            lock (backend.Asked) return backend.Asked.Count(static name => name == BackendRoutes.Function);
        }
    }

    [Fact]
    public void A_clan_that_invites_a_former_member_tells_how_many_are_in_it_now()
    {
        SignIn();
        using var founder = new BackendClient(GameServer.Address);
        Answered(founder.SignIn(new($"{Guid.NewGuid():N}{Guid.NewGuid():N}")));
        var clan = Answered(founder.Run(SocialFunctions.CreateClan, new("Again", "AGN", 0, 0, 0, ClanVisibility.Open, "DE"))).Value!.Id;
        Assert.True(Answered(Services.Clan.JoinToClan(clan)).IsSuccess && Answered(Services.Clan.LeaveClan()).IsSuccess);
        Invite(clan);
        var screen = Kit.New<ClanWelcomeScreen>("Welcome").Fill();
        Canvas.Create("Screen").Holds(screen);
        screen.Open(new(ScreenId.ClanWelcome, ScreenId.Main, null));
        PlayUntil(static () => Scenes.Find("Accept", hidden: false) is not null);
        Assert.True(Services.Clan.TryGetClan(clan, out var again));
        Assert.Equal(1, again.MembersCounter.Value.Current);
    }

    [Fact]
    public void A_rival_who_joins_during_the_contest_has_his_name()
    {
        // The server knows neither clan, and nobody asks it for them.
        NewPlayer(OnlineServices.Backend);
        Pretend("members");
        Services.Pretend(ClanOf("rivals", 3), isOwn: false);
        VersusDetail contest = new() { Id = "contest", Participants = ["own", "rivals"], Period = new(OnlineServices.Now, OnlineServices.Now.AddDays(1)) };
        Services.Contests.Start(new() { Id = contest.Id, Versus = contest });
        Open<ClanVersusTab>();

        using var rival = new BackendClient(GameServer.Address);
        var (id, name) = (NewPlayer(rival), $"Late{Random.Shared.Next(100_000)}");
        Assert.True(Answered(rival.Run(UserScripts.ChangeName, new(name))).Response!.s);
        Services.Contests.AddMember(new() { Id = id, ParentId = "rivals", VersusId = contest.Id });
        PlayUntil(() => Eyes.See(name));

        static string NewPlayer(BackendClient client) => Answered(client.SignIn(new($"{Guid.NewGuid():N}{Guid.NewGuid():N}"))).PlayerId;
    }

    [Fact]
    public void A_contest_follows_the_player_who_changes_to_miles()
    {
        Pretend("members");
        Services.Pretend(ClanOf("rivals", 3), isOwn: false);
        VersusDetail contest = new()
        {
            Id = "fast",
            Participants = ["own", "rivals"],
            Period = new(OnlineServices.Now, OnlineServices.Now.AddDays(1)),
            Task = ClanVersusTask.TimeOnSpeed,
        };
        Services.Contests.Start(new() { Id = contest.Id, Versus = contest });
        Open<ClanVersusTab>();
        Canvas.Create("Garage").Holds(VersusCard.Make(static () => { }));
        try
        {
            // On the tab and on the garage's card.
            PlayUntil(() => Told("Hold 200 km/h") == 2);
            GameRun.ImperialUnits = true;
            PlayUntil(() => Told("Hold 124 mph") == 2);
        }
        finally
        {
            GameRun.ImperialUnits = false;
        }

        static int Told(string task) => Scenes.All<Label>().Count(label => label.Object.ActiveInTree && label.Text == task);
    }

    [Fact]
    public void The_result_of_a_contest_is_shown_once_in_the_garage_even_to_a_player_who_was_elsewhere()
    {
        Pretend("members");
        Services.Pretend(ClanOf("rivals", 3), isOwn: false);
        // This contest was over before the player came.
        End("old", 1, 2);
        Assert.Empty(Told());
        End("won", 9, 4);
        Assert.Equal(["Won"], Told());
        Assert.Empty(Told());
        End("lost", 4, 9);
        End("drawn", 5, 5);
        Assert.Equal(["Draw"], Told());

        static void End(string id, int own, int rival) => Own.VersusHistory.Add(new(id, "rivals", ClanVersusTask.SpeedRecord, "season", 30, own, rival));

        static string[] Told()
        {
            var garage = Canvas.Create("Garage").Holds(Kit.New<VersusOver>("Contest").Fill());
            Play(5);
            var windows = Scenes.All<Label>().Where(static label => label.Object.Name == "Result").ToArray();
            string[] told = [.. windows.Select(static label => label.Text)];
            foreach (var window in windows) window.Object.GetInParents<Canvas>()!.Object.Destroy();
            garage.Object.Destroy();
            Play(2);
            return told;
        }
    }

    [Fact]
    public void A_rival_who_has_no_name_yet_goes_by_his_id()
    {
        Services.Profiles.Take(new() { Id = "1A2B" }, ProfileConstraints.Default);
        var rivals = new VersusParticipant("rivals");
        rivals.Patch(new() { Id = "1A2B", Points = 3 });
        var members = VersusMembers.Make(Color.White);
        Canvas.Create("Contest").Holds(members.Fill());
        members.Show(rivals);
        PlayUntil(static () => Eyes.See("1A2B"), 5);
    }

    [Fact]
    public void The_join_button_says_whether_and_how_a_player_can_join_a_clan()
    {
        SignIn();
        var clan = Services.Pretend(ClanOf("strangers", 9), isOwn: false);
        Assert.Equal(JoinState.Join, JoinButton.StateOf(clan));
        clan.Visibility.Value = ClanVisibility.Closed;
        Assert.Equal(JoinState.Request, JoinButton.StateOf(clan));
        Services.Profile.UserProfile.CurrentValue!.AddSendingJoinRequest(new(Identity.Now.Id!, clan.Id, OnlineServices.Now, OnlineServices.Now.AddDays(1)));
        Assert.Equal(JoinState.RequestSent, JoinButton.StateOf(clan));
        Invite(clan.Id);
        Assert.Equal(JoinState.Join, JoinButton.StateOf(clan));
        clan.MembersCounter.Value = new(10, 10);
        Assert.Equal(JoinState.Full, JoinButton.StateOf(clan));
        Pretend("members");
        Assert.Equal((JoinState.YouAlreadyInTeam, JoinState.YourTeam), (JoinButton.StateOf(clan), JoinButton.StateOf(Own)));
    }

    [Fact]
    public void A_clan_that_has_closed_its_door_meanwhile_can_be_asked_at_once()
    {
        SignIn();
        Assert.True(Answered(Services.Clan.CreateClan(new("Closing", "CLO"), default, ClanVisibility.Closed)).IsSuccess);
        var id = Own.Id;
        StartElsewhere();
        SignIn();
        var clan = Answered(Services.Clan.LoadClan(id, ClanConstraints.ForAboutScreen)).Value!;
        // The clan was open when the player came to look at it.
        clan.Visibility.Value = ClanVisibility.Open;
        var join = JoinButton.Make();
        Canvas.Create("Clan").Holds(join);
        join.Show(clan);
        foreach (var state in new[] { JoinState.Request, JoinState.RequestSent })
        {
            Play();
            join.Object.Get<Button>()!.Click();
            PlayUntil(() => JoinButton.StateOf(clan) == state);
        }
    }

    [Fact]
    public void A_late_answer_to_an_older_search_changes_nothing()
    {
        SignIn();
        Assert.True(Answered(Services.Clan.CreateClan(new("Lately", "LATE"), default, ClanVisibility.Open)).IsSuccess);
        // Another player looks for it.
        StartElsewhere();
        SignIn();
        var screen = Kit.New<FindClanScreen>("Search").Fill();
        Canvas.Create("Screen").Holds(screen);
        screen.Open(new(ScreenId.ClanSearch, ScreenId.Main, null));
        Play(3);

        Search("Nobody", TimeSpan.FromSeconds(1.5));
        Search("ately", TimeSpan.Zero);
        PlayUntil(static () => Eyes.See("Lately"));
        var late = DateTime.UtcNow.AddSeconds(2);
        PlayUntil(() => DateTime.UtcNow > late);
        Assert.True(Eyes.See("Lately"));

        void Search(string typed, TimeSpan slowness)
        {
            var input = screen.Object.GetInChildren<TextInput>().Single();
            input.Text = typed;
            backend.Slowness = slowness;
            input.Submitted.Raise(typed);
            // This request stays slow even when the line is quick again before its answer comes.
            Play(5);
            Thread.Sleep(50);
            Play(5);
        }
    }

    [Fact]
    public void The_list_of_found_clans_stays_where_it_is_when_the_next_page_brings_only_known_ones()
    {
        SignIn();
        ClanListDto page = new()
        {
            Constraints = ClanConstraints.ForList,
            Clans = [.. Enumerable.Range(10, 20).Select(static number => new ClanDetail { Id = $"known{number}", Name = new($"Known {number}", "KNO"), MemberCounter = new(5, 10) })],
        };
        var answer = Compressor.Compress(ContractJson.Write(Result<ClanListDto>.Success(page)));
        var pages = 0;
        backend.Answer = name => name == BackendRoutes.Function && ++pages > 0 ? answer : null;
        var screen = Kit.New<FindClanScreen>("Search").Fill();
        Canvas.Create("Screen").Holds(screen);
        screen.Open(new(ScreenId.ClanSearch, ScreenId.Main, null));
        PlayUntil(static () => Eyes.See("Known 10"));
        Assert.Equal(1, pages);

        var list = screen.Object.GetInChildren<Scroll>().Single(static scroll => scroll.Object.GetInChildren<ClanRow>().Count > 0);
        list.Offset = new Vector2(0, 1200);
        PlayUntil(() => pages > 1);
        Play(20);
        Assert.Equal(1200, list.Offset.Y);
        // A new search begins at the top, whatever it finds.
        screen.Object.GetInChildren<TextInput>().Single().Submitted.Raise("known");
        PlayUntil(() => list.Offset.Y == 0);
    }

    [Fact]
    public void A_season_whose_ranks_are_all_won_by_place_is_shown_like_any_other()
    {
        Identity.SignIn("me");
        SeasonRankConfig[] ranks = [new() { Rarity = RankRarity.Gold, Target = 9, Type = RankType.Position }, new() { Rarity = RankRarity.Top, Target = 0, Type = RankType.Position }];
        Services.Take(new ClanMetaData
        {
            SeasonConfig = new() { Seasons = [new() { SeasonId = "places", Period = new(OnlineServices.Now.AddDays(-1), OnlineServices.Now.AddDays(1)), Ranks = ranks }] },
        });
        Pretend("members");
        var tab = Open<ClanRankTab>();
        Assert.Equal(2, tab.Object.GetInChildren<RankCard>().Count);
    }

    private static void Invite(string clan) =>
        Services.Profile.UserProfile.CurrentValue!.ReceivedInviteToClanList.Take(new(clan, Identity.Now.Id!, OnlineServices.Now, OnlineServices.Now.AddDays(1)));

    private static Button Buy(string card) => Scenes.Find(card, hidden: true)!.GetInChildren<Button>(hidden: true).Single(static button => button.Object.Name == "Buy");

    /// <summary>What a member earns goes to the clan's bank by itself.</summary>
    private void Earn(int points)
    {
        Answered(Give());
        PlayUntil(() => Own.Balance.Value == points);

        async Task<bool> Give()
        {
            await GameServer.Give(Identity.Now.Id!, new(Currency.CC, points));
            await Client.GetUserVirtualCurrency();
            return true;
        }
    }

    private static T Open<T>() where T : ClanTab, new()
    {
        var tab = Kit.New<T>("Tab").Fill();
        Canvas.Create("Screen").Holds(tab);
        tab.Open(new(ScreenId.Clan, ScreenId.Main, null));
        Play(3);
        return tab;
    }

    /// <summary>The player is in a clan with this role, beside a leader and another member.</summary>
    private static void Pretend(string role)
    {
        if (Identity.Now.Id is null) Identity.SignIn("me");
        var roles = OrvoSettings.Economy.Clans.RoleConfig;
        Assert.True(roles.TryGetRole(role, out var own));
        var clan = ClanOf("own", 3);
        clan.ClanConstraints = ClanConstraints.Default with { LoadMembers = true, LoadInvites = true };
        clan.ClanEntity.Members = [new("boss", roles.LeaderRole), new(Identity.Now.Id!, own), new("bob", roles.MemberRole)];
        clan.ClanEntity.Invites = new() { Received = [new("guest", "own", OnlineServices.Now, OnlineServices.Now.AddDays(1))] };
        clan.ClanEntity.Accesses = new() { Values = [new(AccessType.Car, "halvren_skerry_1")] };
        clan.ClanEntity.Level = new() { Value = 2, AccessLevels = [new(2, 0)] };
        Services.Pretend(clan);
    }

    private static ClanDetailsDto ClanOf(string id, int members) => new()
    {
        Id = id,
        ClanConstraints = ClanConstraints.Default,
        ClanEntity = new() { Name = new(id, "TAG"), MemberCounter = new(members, 10), Level = new() { Value = 1 } },
    };
}
