using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Data;

public sealed class PlayerStateTests : IDisposable
{
    public void Dispose()
    {
        PlayfabController.clubMembersipStatus = null;
        PlayfabController.userVIPStatus = null;
        PlayfabController.vipData = null;
        PlayfabController.userInvertory = [];
        PlayfabController.allUserTunning = [];
        PlayfabController.inventoryExtraItemsCount = 0;
    }

    [Fact]
    public void Everything_owned_takes_a_place_and_weeks_of_membership_add_some()
    {
        var settings = OrvoSettings.Instance;
        Assert.Equal(settings.playerItemsLimit, PlayfabController.UserInvertoryFreeSpace);

        var told = 0;
        Action count = () => told++;
        PlayfabController.OnInventoryChangedEvent += count;
        PlayfabController.UserInvertory = new() { ["card"] = new CardData { itemName = "Piston" } };
        PlayfabController.UserInvertory = PlayfabController.UserInvertory;
        PlayfabController.OnInventoryChangedEvent -= count;
        PlayfabController.allUserTunning = new() { ["Any_discs_0_1"] = "id" };
        PlayfabController.inventoryExtraItemsCount = 3;
        Assert.Equal((5, 2), (PlayfabController.UserInvertoryCount, told));

        foreach (var (weeks, status, more) in new[] { (0, true, 0), (3, false, settings.playerItemsLimitTable[2]), (5000, true, settings.playerItemsLimitTable[^1]) })
        {
            PlayfabController.clubMembersipStatus = new ClubMembershipStatus { weeks = weeks, status = status };
            Assert.Equal(settings.playerItemsLimit + more, PlayfabController.UserInvertoryLimit);
        }
    }

    [Fact]
    public void VIP_players_earn_by_their_level()
    {
        PlayfabController.vipData = [new() { requiredExp = 0, currencyCoef = 1.1f }, new() { requiredExp = 100, currencyCoef = 1.5f }];
        PlayfabController.userVIPStatus = new VIP { status = true, totalExperience = 100 };
        Assert.Equal(1.5f, PlayfabController.VIPCurrencyMultiplier);
        PlayfabController.userVIPStatus = new VIP { status = false, totalExperience = 100 };
        Assert.Equal(1, PlayfabController.VIPCurrencyMultiplier);
    }
}
