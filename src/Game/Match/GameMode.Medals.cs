using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match;

// What a medal brings in addition to the place. It never brings silver coins.
public abstract partial class GameMode
{
    /// <summary>The rules of a route of this map, such as the times and points that win medals; null for a route that has none.</summary>
    protected PathConfigData? RouteSettings(int route) => OrvoSettings.Instance.RoutesOf(Map).ElementAtOrDefault(route);

    protected void RewardMedal(Medal medal)
    {
        var hud = UIObject.instance;
        hud?.ShowCup(medal);
        if (medal == Medal.None) return;
        var settings = OrvoSettings.Instance;
        var text = medal switch
        {
            Medal.Gold => "rewardForGold",
            Medal.Silver => "rewardForSilver",
            _ => "rewardForBronze",
        };
        var worth = MatchAward.ForMedal(Manager.Card, medal, WorthOfWay, Passes.Now.CurrencyMultiplier, settings);
        Add(Currency.CP, worth.CasePoints);
        Add(Currency.EP, Math.Min(worth.PassPoints, Current<IRacePass>.It?.PointsLeft ?? 0));
        if (PlayfabController.specialGameEvent) Add(Currency.SP, worth.SpecialPoints);
        Earnings.Now.Send().ByItself();

        void Add(Currency currency, int amount)
        {
            // Only the total grows: the amount is handed over here, so nothing of it is left to save.
            earned[currency].Total += amount;
            hud?.AddAward(text, amount, currency);
            Earnings.Now.Add(currency, amount);
        }
    }
}
