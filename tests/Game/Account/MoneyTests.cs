using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Account;

public sealed class MoneyTests : FreshGame
{
    [Fact]
    public void Balances_come_in_the_servers_order_and_are_told_once()
    {
        var told = new List<VirtualCurrencyStateChanged>();
        PlayfabController.OnVirtualCurrencyStateChanged.Add(told.Add);
        Purse.Now.Fill([100, 5, 7, 1, 2, 3, 4, 9]);
        Assert.Equal((1, 2), (PlayfabController.userRareKeys, PlayfabController.userLegendaryKeys));
        Purse.Now.Fill([50]);
        Assert.Equal([new(5, 7, 100, 3, 4, 9), new(5, 7, 50, 3, 4, 9)], told);
    }

    [Fact]
    public void What_is_paid_and_earned_shows_at_once()
    {
        Purse.Now.Fill([100, 0, 30, 2, 0, 0, 0, 9]);
#pragma warning disable CS0618 // For what the server takes without being asked.
        PlayfabController.SubstractUserCurrency(Currency.RK, 5);
#pragma warning restore CS0618
        PlayfabController.AddUserCurrency(silverPoints: 20, goldPoints: 3);
        PlayfabController.SubtractAllCurrency(Currency.CC);
        Assert.Equal((120, 33, 0, 0),
            (PlayfabController.userSilverPoints, PlayfabController.userGoldPoints, PlayfabController.userRareKeys, PlayfabController.userClanPoints));
    }

    [Theory]
    [InlineData(100, 30, true, true)]
    [InlineData(101, 30, false, true)]
    [InlineData(101, 31, false, false)]
    public void A_price_asks_for_all_of_several_currencies_or_for_one(int silver, int gold, bool all, bool one)
    {
        Purse.Now.Fill([100, 0, 30, 0, 0, 0, 0, 9]);
        Price[] price = [new(Currency.SL, silver), new(Currency.GL, gold)];
        Assert.Equal((all, one),
            (PlayfabController.HasEnoughToBuy(price, checkAllCurrencies: true), PlayfabController.HasEnoughToBuy(price, checkAllCurrencies: false)));
        // Clan points are not for buying.
        Assert.False(PlayfabController.HasEnoughToBuy([new Price(Currency.CC, 1)], checkAllCurrencies: true));
    }
}
