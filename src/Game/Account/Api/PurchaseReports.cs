using Orvo.Contract;
using static Orvo.Game.Account.PlayfabController;

namespace Orvo.Game.Account.Api;

/// <summary>What players buy, for the makers of the game.</summary>
internal static class PurchaseReports
{
    private const string FirstGoldKey = "FirstGLBoughtAppMetrica";
    /// <summary>The player's statistic that counts the legendary chests he bought for gold.</summary>
    private const string LegendaryChests = "totalx2";
    /// <summary>The first so many of them are also reported one by one.</summary>
    private const int CountedChests = 5;

    public static void Chest(ChestRarity rarity, Currency currency)
    {
        ReportAppMetricaEvent("BuyChest", rarity.ToString(), currency.ToString());
        if (currency != Currency.GL) return;
        FirstGold($"Chest{rarity}");
        if (rarity != ChestRarity.Legendary) return;
        TryGetStatistic(LegendaryChests, out var before);
        UpdatePlayerStatistics(LegendaryChests, 1);
        if (before < CountedChests) ReportAppMetricaEvent("LegendaryChestCounter", "TotalPurchasedChests", $"{before + 1}");
    }

    public static void TuningPart(string part, Currency currency, int price)
    {
        if (currency == Currency.SL) return;
        ReportAppMetricaEvent($"BuyCarTuning{currency}", part, price);
        if (currency == Currency.GL) FirstGold(part);
    }

    /// <summary>Once an installation: what the first gold was spent on.</summary>
    private static void FirstGold(string what)
    {
        if (Store.Main.GetBool(FirstGoldKey)) return;
        Store.Main.Set(FirstGoldKey, true);
        ReportAppMetricaEvent("Funnel", "FirstGLBought", what);
    }
}
