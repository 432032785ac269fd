using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// The server keeps the real balances. What it charges leaves the purse when it answers; what it gives enters the purse when the player is shown it.
public partial class PlayfabController
{
    private const string EarnedGoldKey = "TotalEarnedGoldPoints";
    private const string EarnedGoldToldKey = "TotalEarnedGoldPointsAnalyticsSent";
    /// <summary>The first time that a player has earned more than this in all is reported.</summary>
    private const int MuchGold = 25;

    public async Task GetUserVirtualCurrency() => Purse.Now.Fill(await ServerApi.User.GetUserVirtualCurrency().Needed());

    /// <summary>Adds to the purse in this game what the server has just given the player.</summary>
    public static void AddUserCurrency(Currency currency, int amount)
    {
        if (currency == Currency.GL) CountEarnedGold(amount);
        Purse.Now[currency] += amount;
        Purse.Now.Tell();
    }

    /// <summary>The same for several currencies, which are told of once.</summary>
    public static void AddUserCurrency(int casePoints = 0, int silverPoints = 0, int goldPoints = 0, int specialPoints = 0, int eventPoints = 0,
        int clanPoints = 0)
    {
        var purse = Purse.Now;
        CountEarnedGold(goldPoints);
        purse.CasePoints += casePoints;
        purse.Silver += silverPoints;
        purse.Gold += goldPoints;
        purse.SpecialPoints += specialPoints;
        purse.EventPoints += eventPoints;
        purse.ClanPoints += clanPoints;
        purse.Tell();
    }

    private static void CountEarnedGold(int amount)
    {
        if (amount <= 0) return;
        var earned = Store.Main.GetInt(EarnedGoldKey) + amount;
        Store.Main.Set(EarnedGoldKey, earned);
        if (earned <= MuchGold || Store.Main.GetBool(EarnedGoldToldKey)) return;
        Store.Main.Set(EarnedGoldToldKey, true);
        ReportAppMetricaEvent("Funnel", EarnedGoldKey, MuchGold);
    }
}
