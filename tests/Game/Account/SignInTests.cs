using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Tests.Game.Account;

public sealed class SignInTests : SignInWorld
{
    [Fact]
    public void A_guest_is_signed_in_and_everything_about_him_is_loaded()
    {
        backend.Answer = static name => name.StartsWith("car/checkPacks") ? new ScriptResult { Response = new ServerResponse { s = true, d = "[]" } } : null;
        SignIn();
        Assert.Equal(LoadingSteps, Identity.Now.LoadedSteps.Count);
        Assert.True(Client.IsSignedIn);
    }

    [Theory]
    [InlineData(BackendErrorCode.ServiceUnavailable, null)]
    [InlineData(BackendErrorCode.StorageFull, "There is no room")]
    [InlineData(BackendErrorCode.StorageDamaged, "The file with everything you own is damaged")]
    public void When_the_server_stops_while_loading_the_player_decides_when_to_go_on_and_nothing_is_missing(BackendErrorCode cause, string? trouble)
    {
        var (isAway, answers) = (true, 25);
        backend.Answer = _ => isAway && Interlocked.Decrement(ref answers) < 0 ? Line.Failure(cause) : null;
        Client.PlayfabLogin(false);
        PlayUntil(() => screen.IsAsking);
        Assert.Equal(trouble, screen.Trouble?[..(trouble?.Length ?? 0)]);
        Assert.InRange(Identity.Now.LoadedSteps.Count, 1, 30);
        Assert.False(Identity.Now.IsLoaded);

        isAway = false;
        screen.TryAgain();
        PlayUntil(static () => Identity.Now.IsLoaded);
        Assert.Equal(LoadingSteps, Identity.Now.LoadedSteps.Count);
    }

    [Theory]
    [InlineData(BackendErrorCode.InvalidSessionTicket, 2)]
    [InlineData(BackendErrorCode.ClientRequestRateLimitExceeded, 1)]
    public void A_session_that_ends_or_a_busy_server_delays_the_loading_but_does_not_stop_it(BackendErrorCode code, int signIns)
    {
        var failures = 1;
        backend.Answer = name => name.StartsWith("clan/") && Interlocked.Decrement(ref failures) >= 0 ? Line.Failure(code) : null;
        SignIn();
        Assert.Equal(signIns, backend.Asked.Count(BackendRoutes.SignIn.Equals));
        Assert.Single(backend.Asked, BackendRoutes.TitleData);
        Assert.False(screen.IsAsking);
    }

    [Fact]
    public void A_session_that_ends_in_the_middle_of_loading_is_renewed_once_for_all_who_need_it()
    {
        var answers = 15;
        backend.Slowness = TimeSpan.FromMilliseconds(30);
        backend.Answer = _ =>
        {
            if (Interlocked.Decrement(ref answers) == 0) backend.EndedSession = OnlineServices.Backend.Session;
            return null;
        };
        SignIn();
        Assert.Equal((LoadingSteps, 2), (Identity.Now.LoadedSteps.Count, backend.SignIns.Count));
        Assert.False(screen.IsAsking);
    }

    [Theory]
    [InlineData(null, null, "Not given", "never")]
    [InlineData("cheating", "2031-05-04T12:30:00Z", "CHEATING", null)]
    [InlineData("drive", "soon", "Drive", "never")]
    public void A_banned_player_reads_why_and_until_when(string? reason, string? ends, string shown, string? until)
    {
        var details = reason is null ? null : new Dictionary<string, List<string>> { [reason] = [ends!] };
        backend.Answer = name => name == BackendRoutes.SignIn ? Line.Failure(BackendErrorCode.AccountBanned, details) : null;
        Client.PlayfabLogin(false);
        PlayUntil(() => screen.Ban is not null);
        var local = new DateTime(2031, 5, 4, 12, 30, 0, DateTimeKind.Utc).ToLocalTime().ToString("dd.MM.yyyy HH:mm");
        Assert.Equal((shown, until ?? local), (screen.Ban!.Reason, screen.Ban.Expires));
        PlaySeconds(5);
        Assert.Single(backend.Asked);
    }

    [Fact]
    public void A_ban_ends_the_match_of_a_player_at_once_and_he_reads_why()
    {
        SignIn();
        var rooms = RoomClient.Current;
        rooms.Connect("eu", "orvo", "1", "ANN");
        PlayUntil(() => rooms.InLobby);
        rooms.CreateRoom($"MATCH OF {Identity.Now.Id}", new(), []);
        PlayUntil(() => rooms.InRoom);
        var banned = GameServer.Ban(Identity.Now.Id!, "Cheating", 24);
        PlayUntil(() => screen.Ban is not null);
        Assert.True(banned.IsCompletedSuccessfully);
        Assert.Equal(("Cheating", ClientState.Disconnected), (screen.Ban!.Reason, rooms.State));
        PlaySeconds(2);
        Assert.Equal(2, backend.SignIns.Count);
    }

    [Fact]
    public void A_game_left_open_gives_way_to_its_player_at_another_computer_until_he_wants_to_go_on_here()
    {
        SignIn();
        using var other = new BackendClient(GameServer.Address);
        Answered(other.SignIn(backend.SignIns[^1]));
        Assert.NotEmpty(Answered(other.GetTitleData("serverConfig")));
        // The garage asks for something every now and then.
        for (var i = 0; i < 3; i++)
        {
            ServerApi.User.UpdateTS(2).ByItself();
            PlaySeconds(2);
        }
        PlayUntil(() => screen.IsElsewhere);
        Assert.Single(backend.SignIns);
        Assert.NotEmpty(Answered(other.GetTitleData("serverConfig")));

        Client.PlayHere();
        PlayUntil(static () => Identity.Now.IsLoaded);
        var refusal = other.GetTitleData("serverConfig");
        PlayUntil(() => refusal.IsCompleted);
        Assert.Equal(BackendErrorCode.PlayingElsewhere, (refusal.Exception?.InnerException as BackendException)?.Error.Error);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void After_the_server_restored_a_backup_the_game_loads_everything_anew_once_its_player_is_in_his_garage(bool isDriving)
    {
        var garage = OrvoSettings.Instance.GarageSceneNameIgnoreRoulette;
        string[] places = ["StartMainMenu", garage, "Road"];
        foreach (var place in places) Scenes.Register(place, static () => { });
        SignIn();
        Current<IStartScreen>.It = null;
        Scenes.Load(isDriving ? "Road" : garage);
        Play(3);
        var (player, session) = (Identity.Now, OnlineServices.Backend.Session);
        backend.Answer = _ => OnlineServices.Backend.Session == session
            ? Line.Failure(BackendErrorCode.InvalidSessionTicket, new() { [BackendError.UnknownSession] = [] })
            : null;
        ServerApi.User.UpdateTS(2).ByItself();
        if (isDriving)
        {
            PlayUntil(() => Client.IsSignedIn && OnlineServices.Backend.Session != session);
            PlaySeconds(10);
            Assert.Equal(("Road", player), (Scenes.Active.Name, Identity.Now));
            Assert.True(Answered(ServerApi.User.UpdateTS(3)).Success);
            Scenes.Load(garage);
        }
        PlayUntil(static () => Scenes.Active.Name == "StartMainMenu");
        Assert.Equal((true, false, false), (Client.BeginsAnew, Client.IsSignedIn, player == Identity.Now));
        Current<IStartScreen>.It = screen;
        SignIn();
        Assert.Equal((player.Id, false), (Identity.Now.Id, screen.IsElsewhere));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_sign_in_that_was_given_up_and_arrives_late_ends_nothing_wherever_its_player_plays_by_then(bool isElsewhere)
    {
        var arrival = new TaskCompletionSource();
        var losses = 1;
        backend.Delays = name => name == BackendRoutes.SignIn && losses-- > 0 ? arrival.Task : null;
        SignIn();
        using var other = new BackendClient(GameServer.Address);
        if (isElsewhere)
        {
            Answered(other.SignIn(backend.SignIns[^1]));
            Assert.NotEmpty(Answered(other.GetTitleData("serverConfig")));
        }
        arrival.SetResult();
        PlayUntil(() => backend.LateAnswer.IsCompleted);
        Assert.True(backend.LateAnswer.IsCompletedSuccessfully);
        Assert.NotEmpty(Answered((isElsewhere ? other : OnlineServices.Backend).GetTitleData("serverConfig")));
        var asked = ServerApi.User.UpdateTS(2);
        PlayUntil(() => isElsewhere ? screen.IsElsewhere : asked.IsCompletedSuccessfully);
        Assert.Equal(isElsewhere, screen.IsElsewhere);
    }

    [Theory]
    [InlineData(null, 0, "user/updateTS {\"v\":0}")]
    [InlineData("0", 2, "user/updateTS {\"v\":2}")]
    [InlineData("unreadable", 2, "user/updateTS {\"v\":2}")]
    [InlineData("5", 5, null)]
    public void The_record_tells_newcomers_from_returning_players(string? stored, int step, string? sent)
    {
        // Under this name the record keeps how far the player is in the tutorial. Whoever has any step there has played before.
        backend.PlayerData.Remove("TS");
        if (stored is not null) backend.PlayerData["TS"] = stored;
        SignIn();
        Assert.Equal((step, sent), (Identity.Now.TutorialStep, backend.Asked.Find(static name => name.StartsWith("user/updateTS"))));
    }

    [Fact]
    public void The_choice_for_or_against_offers_for_dollars_follows_the_player_to_each_computer()
    {
        // As an older game has left it there.
        Store.Main.Set("moneyOffers", false);
        SignIn();
        PlayUntil(static () => MoneyOffers.Untold is null);
        Assert.False(MoneyOffers.Wanted);
        Assert.Contains("user/updateMoneyOffers {\"v\":false}", backend.Asked);

        StartElsewhere();
        backend.PlayerData["moneyOffers"] = "False";
        SignIn();
        Assert.False(MoneyOffers.Wanted);
    }

    [Fact]
    public void Void_special_points_are_taken_before_the_balances_are_read_and_noted_only_when_they_are_gone()
    {
        // The record is older than the last time when special points became void.
        backend.PlayerData["wipeID"] = "9";
        backend.Answer = static name => name == BackendRoutes.ZeroCurrency ? Line.Failure(BackendErrorCode.InternalServerError) : null;
        SignIn();
        Assert.Contains(BackendRoutes.ZeroCurrency, backend.Asked);
        Assert.DoesNotContain(backend.Asked, static name => name.StartsWith("user/updateWipeId"));
    }

    [Fact]
    public void Settings_of_the_title_that_make_no_sense_leave_the_others_alone()
    {
        backend.Answer = static name => name == BackendRoutes.TitleData
            ? new Dictionary<string, string>
            {
                ["AdsInterval"] = "often",
                ["SkillTestsWinRate"] = "{",
                ["moderationMode77"] = "TRUE",
                ["ErrorsConfig"] = "{\"historyM\":10,\"cdSendingM\":60}"
            }
            : null;
        SignIn();
        Assert.Equal((300, true, 10),
            (Bonuses.Now.AdvertInterval, ServerRules.Now.ModerationMode, RemoteConfigProvider.GetConfig<ErrorsConfig>()?.MinutesHistory));
    }

    [Fact]
    public void A_player_stays_in_the_group_of_a_test_that_was_drawn_for_him()
    {
        backend.PlayerData["ABTests"] = """[{"id":"old","status":3}]""";
        backend.Answer = static name => name == BackendRoutes.TitleData
            ? new Dictionary<string, string> { ["ABTests"] = """[{"id":"new","weights":[0,1]}]""" }
            : null;
        Assert.Equal(-1, ABTestManager.Now.GetABTestStatus("new"));
        SignIn();
        Assert.False(ABTestManager.Now.TryGetAbTestStatus("new", out _));
        Assert.Equal([3, 1, 1, -1], new[] { "old", "new", "new", "unknown" }.Select(ABTestManager.Now.GetABTestStatus));
        PlayUntil(() => backend.Asked.Exists(static name => name.StartsWith("user/updateABTests")));
        Assert.Single(backend.Asked, static name => name.StartsWith("user/updateABTests"));
    }

    [Fact]
    public void A_version_that_is_too_old_loads_nothing()
    {
        backend.Answer = static name => name.StartsWith("user/checkVersion") ? new ScriptResult { Response = new ServerResponse { e = "too old" } } : null;
        Client.PlayfabLogin(false);
        PlayUntil(() => screen.IsOld);
        PlaySeconds(1);
        Assert.DoesNotContain(BackendRoutes.PlayerData, backend.Asked);
    }

    [Fact]
    public void Quick_steps_of_a_task_all_count_on_a_slow_line_and_when_one_is_lost()
    {
        SignIn();
        Journal.Now.Tasks[TaskDifficulty.Easy] = new DailyTask { Id = "task_43", Goal = 20, Progress = 0 };
        Journal.Now.Tasks[TaskDifficulty.Hard] = new DailyTask { Id = "task_71", Goal = 5, Progress = 5 };
        var losses = 1;
        backend.Answer = name =>
        {
            if (!name.StartsWith("task/setProgress")) return null;
            if (name.Contains(":3") && losses-- > 0) return Line.Failure(BackendErrorCode.ServiceUnavailable);
            var value = float.Parse(name.Split(":")[^1].TrimEnd('}'));
            return new ScriptResult
            {
                Response = new ServerResponse
                {
                    s = true,
                    d = ContractJson.Write(new DailyTask { Id = "task_43", Goal = 20, Progress = value })
                }
            };
        };
        backend.Slowness = TimeSpan.FromMilliseconds(100);
        for (var step = 0; step < 10; step++) Journal.Count(Feat.NitroPickup);
        PlayUntil(static () => Journal.Now.TaskUpdates.Count == 0);
        Assert.Equal(10, Journal.Now.Tasks[TaskDifficulty.Easy].Progress);
        // Ten steps, and the lost one once more.
        Assert.Equal(11, backend.Asked.Count(static name => name.StartsWith("task/setProgress")));
    }

    [Fact]
    public void Closing_the_game_right_after_a_match_loses_no_progress_of_tasks()
    {
        SignIn();
        var task = Journal.Now.Tasks.Values.First(static task => task.Goal >= 1);
        for (var step = 0; step < 3; step++) Journal.Count(OrvoSettings.Economy.Tasks.Feats[task.Id], task.Goal / 3);
        var last = App.Finish();
        PlayUntil(() => last.IsCompleted);
        Assert.Equal(task.Goal, Answered(ServerApi.Tasks.GetTasks()).Needed.Values.First(known => known.Id == task.Id).Progress!.Value, 0.01f);
    }

    [Fact]
    public void An_event_goes_on_while_the_server_cannot_be_asked_and_is_asked_about_ever_more_rarely()
    {
        backend.Answer = static name => name.StartsWith("user/getSpecialEvent")
            ? new ScriptResult { Response = new ServerResponse { s = true, d = "BeachParty", e = "\"2020-01-01T00:00:00Z\"" } }
            : null;
        SignIn();
        backend.Answer = static name => name.StartsWith("user/getSpecialEvent") ? Line.Failure(BackendErrorCode.InternalServerError) : null;
        backend.Asked.Clear();
        PlaySeconds(80);
        Assert.True(PlayfabController.specialGameEvent);
        Assert.InRange(backend.Asked.Count, 2, 5);
    }

    [Fact]
    public void An_offer_that_runs_out_leaves_the_shop_once()
    {
        var updates = 0;
        Client.CarPackInShopUpdate += () => updates++;
        Store.Main.Set("specialCarPacks", new List<ChangeCarPackData>
        {
            new() { changeId = 1, expirationDate = DateTime.UtcNow.AddDays(-1) },
            new() { changeId = 2, expirationDate = DateTime.UtcNow.AddHours(1) },
            new() { changeId = 3, expirationDate = DateTime.UtcNow.AddDays(1) },
        });
        SignIn();
        Assert.Equal([2, 3], Catalogue.Now.ChangingPacks.Select(static offer => offer.changeId));
        Catalogue.Now.ChangingPacks[0].expirationDate = DateTime.UtcNow;
        PlaySeconds(5);
        Assert.Equal((1, 3), (updates, Assert.Single(Catalogue.Now.ChangingPacks).changeId));
        Assert.Single(Store.Main.Get<List<ChangeCarPackData>>("specialCarPacks")!);
    }
}
