using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Tests.Game.Data;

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
        var fresh = Read(client);
        PlayfabController.displayName = "Ann";
        PlayfabController.TS = 9;
        PlayfabController.userCars["car"] = new CarInfo();
        PlayfabController.userGarageCapacity = 8;
        PlayfabController.UserInvertory["card"] = Piston;
        PlayfabController.allUserTunning["Any_discs_0_1"] = "id";
        PlayfabController.userVIPStatus = new VIP { status = true };
        PlayfabController.clubMembersipStatus = new ClubMembershipStatus { weeks = 3 };
        PlayfabController.collection.Add("night");
        PlayfabController.taskUpdateRequestsQueue.Enqueue(new(TaskDifficulty.Easy, "", 1, false));
        PlayfabController.userSocialSubscriptions["video"] = true;
        PlayfabController.userFriends.Add(new Friend("BOB", "Bob"));
        PlayfabController.notificationsStack.Push(new("A present", null));
        PlayfabController.CharacterSamples = new(0, []);
        client._hasNoADSItem = client._hasStarterBundleItem = client.HasClanToken = true;
        client.sellDetailRequestsQueue.Enqueue(Piston);
        client.loadedData.Add("Cars");
        Purse.Now.Gold = 100;
        ServerRules.Now.SpecialEvent = SpecialEvent.BeachParty;
        Catalogue.Now.Cars["TOKARI_86"] = new(5, 0);
        Identity.Now.FinishLoading();

        Identity.SignIn("ANN");
        Assert.Empty(fresh.Intersect(Read(client)));

        if (change == "the world restarts") Loop.Reset();
        else Identity.SignIn("BOB");
        Assert.Equal(fresh, Read(client));
        Assert.Equal(change == "the world restarts" ? null : "BOB", PlayfabController.playfabId);
    }

    [Fact]
    public void A_restart_of_the_world_ends_the_run_and_its_followers()
    {
        var told = 0;
        (PlayfabController.sceneToLoad, PlayfabController.IsDisconnected, PlayfabController.BotModeActive) = ("Detroit", true, true);
        new SceneObject("Backend").Add<PlayfabController>();
        PlayfabController.OnInventoryChangedEvent.Add(() => told++);
        PlayfabController.UserVipStatusChanged.Add(_ => told++);
        PlayfabController.OnAllUserDataLoadedEvent.Add(() => told++);
        Identity.SignIn("ANN");
        Identity.SignIn("BOB");
        Assert.Equal(("Detroit", 2), (PlayfabController.sceneToLoad, told));

        Loop.Reset();
        (PlayfabController.UserInvertory, PlayfabController.userVIPStatus) = ([], null);
        Identity.Now.FinishLoading();
        Assert.Equal((null, false, false, null, 2),
            (PlayfabController.sceneToLoad, PlayfabController.IsDisconnected, PlayfabController.BotModeActive, PlayfabController.instance, told));
    }

    [Fact]
    public void Followers_see_the_new_player_whole_and_late_answers_reach_the_old_one()
    {
        Identity.SignIn("ANN");
        var asked = Purse.Now;
        Passes.Now.Vip = new VIP();
        asked.Gold = 100;
        List<(string?, int, VIP?)> seen = [];
        PlayfabController.OnVirtualCurrencyStateChanged.Add(now => See(now.goldPoints));
        Identity.PlayerChanged += () => See(PlayfabController.userGoldPoints);

        Identity.SignIn("BOB");
        asked.Gold = 500;
        Assert.Equal([("BOB", 0, null), ("BOB", 0, null)], seen);
        Assert.Equal(0, PlayfabController.userGoldPoints);

        void See(int gold) => seen.Add((PlayfabController.playfabId, gold, PlayfabController.userVIPStatus));
    }

    [Fact]
    public void Only_free_cards_take_a_place_and_weeks_of_membership_add_some()
    {
        var settings = OrvoSettings.Instance;
        Assert.Equal(settings.playerItemsLimit, PlayfabController.UserInvertoryFreeSpace);

        var told = 0;
        PlayfabController.OnInventoryChangedEvent.Add(() => told++);
        PlayfabController.UserInvertory = new() { ["card"] = Piston };
        PlayfabController.UserInvertory = PlayfabController.UserInvertory;
        PlayfabController.allUserTunning = new() { ["Any_discs_0_1"] = "id" };
        Assert.Equal((1, 2), (PlayfabController.UserInvertoryCount, told));

        var places = settings.playerItemsLimitTable;
        foreach (var (weeks, status, more) in new[] { (0, true, 0), (3, false, places[2]), (5000, true, places[^1]) })
        {
            PlayfabController.clubMembersipStatus = new ClubMembershipStatus { weeks = weeks, status = status };
            Assert.Equal(settings.playerItemsLimit + more, PlayfabController.UserInvertoryLimit);
        }
    }

    [Fact]
    public void VIP_players_earn_by_their_level()
    {
        Passes.Now.VipLevels = [new() { requiredExp = 0, currencyCoef = 1.1f }, new() { requiredExp = 100, currencyCoef = 1.5f }];
        PlayfabController.userVIPStatus = new VIP { status = true, totalExperience = 100 };
        Assert.Equal(1.5f, PlayfabController.VIPCurrencyMultiplier);
        PlayfabController.userVIPStatus = new VIP { status = false, totalExperience = 100 };
        Assert.Equal(1, PlayfabController.VIPCurrencyMultiplier);
        // The server said so before a long drive.
        foreach (var (minutesAgo, worth) in new[] { (59, 1.5f), (61, 1) })
        {
            Passes.Now.Vip = new VIP { status = true, totalExperience = 100, duration = 3600_000, lastChangeTime = IsoDate.Write(OnlineServices.Now.AddMinutes(-minutesAgo)) };
            Assert.Equal(worth, Passes.Now.CurrencyMultiplier);
        }
    }

    private static string[] Read(PlayfabController client) =>
    [
        $"name {PlayfabController.displayName}",
        $"tutorial {PlayfabController.TS}",
        $"cars {PlayfabController.userCars.Count}",
        $"garage {PlayfabController.userGarageCapacity}",
        $"cards {PlayfabController.userInvertory.Count}",
        $"parts {PlayfabController.allUserTunning.Count}",
        $"VIP {PlayfabController.userVIPStatus?.status}",
        $"membership {PlayfabController.clubMembersipStatus?.weeks}",
        $"collections {PlayfabController.collection.Count}",
        $"progress to send {PlayfabController.taskUpdateRequestsQueue.Count}",
        $"subscriptions {PlayfabController.userSocialSubscriptions.Count}",
        $"friends {PlayfabController.userFriends.Count}",
        $"notifications {PlayfabController.notificationsStack.Count}",
        $"looks {PlayfabController.CharacterSamples?.Configs.Count}",
        $"no adverts {client._hasNoADSItem}",
        $"starter bundle {client._hasStarterBundleItem}",
        $"clan token {client.HasClanToken}",
        $"sales {client.sellDetailRequestsQueue.Count}",
        $"steps {client.loadedData.Count}",
        $"loaded {client.playfabDataLoaded}",
        $"gold {PlayfabController.userGoldPoints}",
        $"event {PlayfabController.currentSpecialEvent}",
        $"prices {PlayfabController.carServerInfo.Count}",
    ];
}
