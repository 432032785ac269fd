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
        Purse.Changed.Add(told.Add);
        // Silver, chest points, gold, rare and legendary keys, then points of events, the race pass and the clan.
        Purse.Now.Fill([100, 5, 7, 1, 2, 3, 4, 9]);
        Assert.Equal((1, 2), (Purse.Now.RareKeys, Purse.Now.LegendaryKeys));
        Purse.Now.Fill([50]);
        Assert.Equal([new(5, 7, 100, 3, 4, 9), new(5, 7, 50, 3, 4, 9)], told);
    }

    [Fact]
    public void What_is_earned_shows_at_once()
    {
        Purse.Now.Fill([100, 0, 30, 2, 0, 0, 0, 9]);
        PlayfabController.AddUserCurrency(silverPoints: 20, goldPoints: 3);
        Assert.Equal((120, 33), (Purse.Now.Silver, Purse.Now.Gold));
    }
}
