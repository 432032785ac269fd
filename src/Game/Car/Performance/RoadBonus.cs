using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using static Orvo.Game.Data.Booster;

namespace Orvo.Game.Car.Performance;

/// <summary>What the player earns when he has kept a bonus until its time was over, or has taken it from another.</summary>
internal static class RoadBonus
{
    /// <summary>Silver is granted with the match's other silver. Special points are granted at once, and shown only after that.</summary>
    public static async Task Take(BoosterType type)
    {
        var (match, settings) = (Current<IDrivingMatch>.It, OrvoSettings.Instance);
        var (currency, amount) = type == BoosterType.SilverBonus ? (Currency.SL, settings.silverBonus) : (Currency.SP, settings.boosterPumpkinReward);
        if (currency == Currency.SP && !await Earnings.Now.Bring(currency, amount)) return;
        match?.AddBonus(currency, amount);
        Current<ICarHud>.It?.Notify(currency, amount);
    }
}
