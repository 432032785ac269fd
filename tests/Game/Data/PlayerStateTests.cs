/*
 * Checks the life of the shared player state: Purse, Inventory, Passes and the rest are reached
 * through Now and are replaced when another player signs in or the world restarts. Signing in the
 * same player again keeps them. Followers of changes survive a change of player but not a restart.
 * The remaining tests cover values derived from that state, such as free places and the VIP
 * multiplier. Read turns the state into labelled lines, so that two moments can be compared as a
 * whole.
 */
using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Tests.Game.Data;

/// <summary>What the game knows of its player, and what is left of it when somebody else signs in.</summary>
public sealed class PlayerStateTests : FreshGame
{
    private static readonly ItemSettings Piston = new CardData { itemName = "Piston" };

    [Theory]
    [InlineData("another player signs in")]
    [InlineData("the world restarts")]
    public void Nothing_of_a_player_is_left_when(string change)
    {
        Identity.SignIn("ANN");
        var client = new SceneObject("Backend").Add<PlayfabController>();
        // Taken before anything is changed, this is the picture of an untouched player that the
        // end of the test compares with.
        var fresh = Read(client);
        Identity.Now.DisplayName = "Ann";
        Identity.Now.TutorialStep = 9;
        CarPark.Now.Cars["car"] = new CarInfo();
        CarPark.Now.Capacity = 8;
        Inventory.Now.Cards["card"] = Piston;
        Inventory.Now.Parts["Any_discs_0_1"] = "id";
        Passes.Now.Vip = new VIP { status = true };
        Passes.Now.Membership = new ClubMembershipStatus { weeks = 3 };
        Journal.Now.Collections.Add("night");
        Journal.Now.TaskUpdates.Enqueue(new(TaskDifficulty.Easy, "", 1, false));
        Bonuses.Now.Subscriptions["video"] = true;
        Social.Now.Friends.Add(new Friend("BOB", "Bob"));
        Social.Now.Notifications.Push(new("A present", null));
        Wardrobe.Now.Looks = new(0, []);
        Inventory.Now.HasNoAds = Inventory.Now.HasStarterBundle = Inventory.Now.HasClanToken = true;
        Identity.Now.LoadedSteps.Add("Cars");
        Purse.Now.Gold = 100;
        ServerRules.Now.SpecialEvent = SpecialEvent.BeachParty;
        Catalogue.Now.Cars["TOKARI_86"] = new(5, 0);
        Identity.Now.FinishLoading();

        // Signing in under the same id must keep everything. The empty intersection proves two
        // things: no value was lost, and each line of Read was really changed above. A new line in
        // Read therefore needs a change above, too.
        Identity.SignIn("ANN");
        Assert.Empty(fresh.Intersect(Read(client)));

        if (change == "the world restarts") Loop.Reset();
        else Identity.SignIn("BOB");
        // Read leaves out the id, so the picture taken for ANN also fits BOB or nobody; the id is
        // checked on its own.
        Assert.Equal(fresh, Read(client));
        Assert.Equal(change == "the world restarts" ? null : "BOB", Identity.Now.Id);
    }

    [Fact]
    public void A_restart_of_the_world_ends_the_run_and_its_followers()
    {
        var told = 0;
        (GameRun.SceneToLoad, GameRun.BadNews, GameRun.AgainstBots) = ("Detroit", "youCanChangeServer", true);
        new SceneObject("Backend").Add<PlayfabController>();
        Inventory.Changed.Add(() => told++);
        Passes.VipChanged.Add(_ => told++);
        Identity.Loaded.Add(() => told++);
        Identity.SignIn("ANN");
        Identity.SignIn("BOB");
        // The scene to load belongs to the run and not to the player, so it outlives a change of
        // player. The two sign-ins have called the followers twice in all.
        Assert.Equal(("Detroit", 2), (GameRun.SceneToLoad, told));

        Loop.Reset();
        // These three calls would reach the three followers added above. The count stays at 2, so
        // the restart has dropped them.
        Passes.Now.Vip = null;
        Inventory.Now.Tell();
        Identity.Now.FinishLoading();
        Assert.Equal((null, null, false, null, 2),
            (GameRun.SceneToLoad, GameRun.BadNews, GameRun.AgainstBots, PlayfabController.instance, told));
    }

    [Fact]
    public void Followers_see_the_new_player_whole_and_late_answers_reach_the_old_one()
    {
        Identity.SignIn("ANN");
        // Stands for a request still under way: it keeps the purse of the player who asked, even
        // after Purse.Now is another object.
        var asked = Purse.Now;
        Passes.Now.Vip = new VIP();
        asked.Gold = 100;
        List<(string?, int, VIP?)> seen = [];
        Purse.Changed.Add(now => See(now.goldPoints));
        Identity.PlayerChanged += () => See(Purse.Now.Gold);

        Identity.SignIn("BOB");
        asked.Gold = 500;
        // Both followers already see BOB with no gold and no VIP, so all state is swapped before
        // anyone is told. The late 500 goes to ANN's purse and adds no third entry.
        Assert.Equal([("BOB", 0, null), ("BOB", 0, null)], seen);
        Assert.Equal(0, Purse.Now.Gold);

        void See(int gold) => seen.Add((Identity.Now.Id, gold, Passes.Now.Vip));
    }

    [Fact]
    public void Only_free_cards_take_a_place_and_weeks_of_membership_add_some()
    {
        var settings = OrvoSettings.Instance;
        Assert.Equal(settings.playerItemsLimit, Inventory.Now.FreeSpace);

        var told = 0;
        Inventory.Changed.Add(() => told++);
        // Setting the cards tells nobody; the two calls of Tell make the count 2. The part set
        // afterwards takes no place, so Count stays 1.
        Inventory.Now.Cards = new() { ["card"] = Piston };
        Inventory.Now.Tell();
        Inventory.Now.Tell();
        Inventory.Now.Parts = new() { ["Any_discs_0_1"] = "id" };
        Assert.Equal((1, 2), (Inventory.Now.Count, told));

        // The table starts with the first week: three weeks take entry 2, none adds nothing, and
        // 5000 are held at the last entry. The weeks count even when the membership is not active.
        var places = settings.playerItemsLimitTable;
        foreach (var (weeks, status, more) in new[] { (0, true, 0), (3, false, places[2]), (5000, true, places[^1]) })
        {
            Passes.Now.Membership = new ClubMembershipStatus { weeks = weeks, status = status };
            Assert.Equal(settings.playerItemsLimit + more, Inventory.Now.Limit);
        }
    }

    [Fact]
    public void VIP_players_earn_by_their_level()
    {
        Passes.Now.VipLevels = [new() { requiredExp = 0, currencyCoef = 1.1f }, new() { requiredExp = 100, currencyCoef = 1.5f }];
        // Exactly 100 points reach the second level. A status without a duration counts as
        // running.
        Passes.Now.Vip = new VIP { status = true, totalExperience = 100 };
        Assert.Equal(1.5f, Passes.Now.CurrencyMultiplier);
        Passes.Now.Vip = new VIP { status = false, totalExperience = 100 };
        Assert.Equal(1, Passes.Now.CurrencyMultiplier);
        // The status lasts an hour from when the server told of it.
        foreach (var (minutesAgo, worth) in new[] { (59, 1.5f), (61, 1) })
        {
            // The duration is in milliseconds: 3,600,000 are 60 minutes. A minute to either side
            // of the limit leaves room for the time the test itself takes.
            Passes.Now.Vip = new VIP { status = true, totalExperience = 100, duration = 3600_000, lastChangeTime = IsoDate.Write(OnlineServices.Now.AddMinutes(-minutesAgo)) };
            Assert.Equal(worth, Passes.Now.CurrencyMultiplier);
        }
    }

    /// <summary>
    /// The labels keep equal values of different fields apart when the lines are intersected. A
    /// null is written as nothing, so it differs from a record that is there.
    /// </summary>
    private static string[] Read(PlayfabController client) =>
    [
        $"name {Identity.Now.DisplayName}",
        $"tutorial {Identity.Now.TutorialStep}",
        $"cars {CarPark.Now.Cars.Count}",
        $"garage {CarPark.Now.Capacity}",
        $"cards {Inventory.Now.Cards.Count}",
        $"parts {Inventory.Now.Parts.Count}",
        $"VIP {Passes.Now.Vip?.status}",
        $"membership {Passes.Now.Membership?.weeks}",
        $"collections {Journal.Now.Collections.Count}",
        $"progress to send {Journal.Now.TaskUpdates.Count}",
        $"subscriptions {Bonuses.Now.Subscriptions.Count}",
        $"friends {Social.Now.Friends.Count}",
        $"notifications {Social.Now.Notifications.Count}",
        $"looks {Wardrobe.Now.Looks?.Configs.Count}",
        $"no adverts {Inventory.Now.HasNoAds}",
        $"starter bundle {Inventory.Now.HasStarterBundle}",
        $"clan token {Inventory.Now.HasClanToken}",
        $"steps {Identity.Now.LoadedSteps.Count}",
        $"loaded {Identity.Now.IsLoaded}",
        $"gold {Purse.Now.Gold}",
        $"event {ServerRules.Now.SpecialEvent}",
        $"prices {Catalogue.Now.Cars.Count}",
    ];
}
