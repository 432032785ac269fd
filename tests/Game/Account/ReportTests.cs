using System.Text.Json;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Shop;

namespace Orvo.Tests.Game.Account;

/// <summary>What is written down about how the game is played.</summary>
public sealed class ReportTests : SignInWorld
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-reports").FullName;

    public ReportTests()
    {
        Store.Open(folder);
        Store.Main.Set("GDPR", true);
        backend.Answer = static name => name.StartsWith("shop/") ? Answer("[]") : name.StartsWith("user/updateStats") ? Answer("1") : null;
    }

    public override void Dispose()
    {
        Store.Main.Save();
        Store.Device.Save();
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void An_event_has_pairs_of_parameters_or_one_inside_another_and_needs_the_player_s_consent()
    {
        Assert.Throws<ArgumentException>(() => PlayfabController.ReportAppMetricaEvent("X", "a", 1, "b"));
        PlayfabController.ReportAppMetricaEvent("X", "a", 1, "b", "two");
        PlayfabController.ReportAppMetricaEvent("Y", "first", "second", 5);
        Store.Main.Set("GDPR", false);
        PlayfabController.ReportAppMetricaEvent("Refused");
        PlayfabController.ReportAdjustRevenue(2.99, "USD");
        Assert.Equal(["""X {"a":1,"b":"two"}""", """Y {"first":{"second":5}}"""], Events());
    }

    [Fact]
    public void A_player_whose_way_to_sign_in_is_gone_chooses_another_and_the_choice_is_reported()
    {
        Store.Main.Set("LoginType", "Carrier pigeon");
        var login = SocialLogin.Make();
        Canvas.Create("canvas").Holds(login);
        login.GoogleSignIn();
        Scenes.Find("androidButton", hidden: false)!.Get<Button>()!.Click();
        PlayUntil(static () => Identity.Now.IsLoaded);
        Assert.Equal(("AndroidId", null), (Store.Main.GetText("LoginType"), Scenes.Find("loginTypePanel", hidden: false)));
        Assert.Equal(
        [
            """Training_4.0 {"ShowLoginType":null}""", """Training_4.0 {"GuestLoginPanel":"Show"}""", """Training_4.0 {"ShowLoginTypeResponse":"AndroidId"}""",
        ], Events().Where(static line => line.Contains("Login")));
    }

    [Fact]
    public void The_first_gold_and_the_first_legendary_chests_are_counted()
    {
        Social.Now.Statistics = new PlayerStatistics { Statistics = [new StatisticValue("totalx2", 4)] };
        foreach (var (rarity, currency) in new[]
        {
            (ChestRarity.Common, Currency.CP), (ChestRarity.Legendary, Currency.GL), (ChestRarity.Legendary, Currency.GL),
        })
        {
            Assert.True(Answered(ServerApi.Shop.BuyChest(rarity, currency, "HALVREN_PIM")).Success);
            Play(2);
        }
        Assert.Equal(
        [
            """BuyChest {"Common":"CP"}""",
            """BuyChest {"Legendary":"GL"}""", """Funnel {"FirstGLBought":"ChestLegendary"}""", """LegendaryChestCounter {"TotalPurchasedChests":"5"}""",
            """BuyChest {"Legendary":"GL"}""",
        ], Events());
    }

    [Fact]
    public void A_lucky_charm_reports_each_new_level_once_and_the_end_of_the_last_one()
    {
        SignIn();
        UIObject.Create();
        ClickerButton.Create();
        var charm = Scenes.Find("clicker", hidden: true)!;
        PlayUntil(() => charm.Active);
        var last = Bonuses.Now.Clicker!.levels.Count - 1;
        foreach (var (level, clicks) in new[] { (0, 100), (1, 0), (1, 100), (last, 0), (last, 100), (last, Bonuses.Now.Clicker.levels[last].maxClick) })
        {
            var progress = ContractJson.Write(new ClickerPlayerData { level = level, clicks = clicks, clicksToReload = 300 });
            backend.Answer = name => name.StartsWith("clicker/updatePlayerData", StringComparison.Ordinal) ? Answer(progress) : null;
            // So many taps are sent together.
            for (var i = 0; i < 100; i++) charm.Get<Button>()!.Click();
            PlayUntil(() => Bonuses.Now.ClickerProgress is { } own && (own.level, own.clicks) == (level, clicks));
        }
        Assert.Equal(["""Hamster {"levelUp":"1"}""", $$"""Hamster {"levelUp":"{{last}}"}""", """Hamster {"levelUp":"max"}""", """Hamster {"receivedMask":"true"}"""],
            Events().Where(static line => line.StartsWith("Hamster", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_server_that_breaks_in_purchases_is_reported_once_in_a_while_with_what_happened_before()
    {
        RemoteConfigProvider.Add<ErrorsConfig>("{}");
        Inventory.Now.History.Add(25, "SellDetails_25");
        Inventory.Now.History.Add("Career");
        var details = new PlayFabApiErrorDetails { error = "InternalServerError" };
        backend.Answer = _ =>
            new ScriptResult { Error = new ScriptError("ScriptFailed", "It broke."), Logs = [new ScriptLog("Error", "", new ScriptLogData(details))] };
        Assert.False(Answered(ServerApi.Cars.SellDetails(["card"])).Success);

        Inventory.Now.History.Add("Rare");
        Assert.False(Answered(ServerApi.Career.GetReward(1, true)).Success);
        // Lately the player has sold 25 cards and was given a reward. After a report such things are counted anew.
        Assert.StartsWith("""PlayFabErrors {"26":{"InternalServerError":"{""", Assert.Single(Events()));
        Assert.Equal(1, Inventory.Now.History.GetCount(60));
    }

    [Fact]
    public void An_interstitial_comes_between_scenes_for_settled_players_who_never_paid_and_not_too_often()
    {
        var adverts = new Adverts();
        Current<IAdverts>.It = adverts;
        var passes = Passes.Now;
        passes.CareerLevels = new CareerReward { freeRewards = [.. Enumerable.Range(0, 9).Select(static _ => new CareerLevel { levelUpPrice = 10 })] };
        foreach (var (experience, seconds, paid, shown) in new[]
        {
            // Adverts come at least 300 seconds apart.
            (29, 400, false, 0), (30, 0, true, 0), (30, 0, false, 1), (30, 200, false, 1), (30, 101, false, 2),
        })
        {
            passes.Career = new Career { totalExperience = experience };
            Inventory.Now.HasNoAdsToday = paid;
            Play(seconds: seconds);
            Client.ShowInterstitial();
            Play();
            Assert.Equal(shown, adverts.Shown);
        }
    }

    private static ScriptResult Answer(string data) => new() { Response = new ServerResponse { s = true, d = data } };

    private string[] Events() => [.. File.ReadLines(Path.Combine(folder, "events.jsonl")).Select(static line => JsonDocument.Parse(line).RootElement)
        .Select(static line => $"{line.GetProperty("name")} {line.GetProperty("parameters")}")];

    private sealed class Adverts : IAdverts
    {
        public int Shown { get; private set; }
        public bool IsRewardedLoaded => true;

        public Task<bool> ShowInterstitialADS()
        {
            Shown++;
            return Task.FromResult(true);
        }
    }
}
