using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Training;

namespace Orvo.Game.Shop;

/// <summary>A chest as it is sold: what it costs now, and what is in it.</summary>
internal sealed record ChestDeal(ChestRarity Rarity)
{
    private static OrvoSettings Settings => OrvoSettings.Instance;

    /// <summary>The contents, as the server draws them.</summary>
    public ChestOffer Content => OrvoSettings.Economy.Chests.Chests[(int)Rarity];

    public string Name => LocalizationService.Instance.GetTextByKey($"{Rarity}Ch");

    /// <summary>What it can be paid with; the last one that the player can pay is proposed to him.</summary>
    public Price[] Prices => Rarity switch
    {
        ChestRarity.Common => [new(Currency.CP, Settings.simpleChestCasePointsPrice)],
        // A player who has just been told what his first key is for should not have to watch an advert.
        ChestRarity.Rare when LearningController.CurrentStep == LearningStep.RareKey =>
            [new(Currency.CP, Settings.rareChestCasePointsPrice), new(Currency.RV, 1), new(Currency.RK, 1)],
        ChestRarity.Rare => [new(Currency.CP, Settings.rareChestCasePointsPrice), new(Currency.RK, 1), new(Currency.RV, 1)],
        _ => [new(Currency.GL, Settings.legendaryChestGoldPrice), new(Currency.CP, Settings.legendaryChestCasePointsPrice), new(Currency.LK, 1)],
    };

    /// <summary>What the shelf says: that a key opens it if the player has one, else that an advert does if there is one, else what it costs.</summary>
    public string Label
    {
        get
        {
            var free = LocalizationService.Instance.GetTextByKey("forFreeChest");
            var purse = Purse.Now;
            return Rarity switch
            {
                ChestRarity.Rare when purse.RareKeys > 0 => $"{free}  <sprite=RK> {purse.RareKeys}",
                ChestRarity.Rare when IsForAdvert => $"{free}  <sprite=RV>",
                ChestRarity.Legendary when purse.LegendaryKeys > 0 => $"{free}  <sprite=LK> {purse.LegendaryKeys}",
                _ => string.Join("  /  ", Prices.Where(static price => price.currency is Currency.CP or Currency.GL)
                    .Select(static price => $"{NumberFormatter.NiceNumber(price.amount)} <sprite={price.currency}>")),
            };
        }
    }

    private static bool IsForAdvert => AdvertPause.IsOver(AdsReward.Chest) && Current<IAdverts>.It is { IsRewardedLoaded: true };

    /// <summary>Why the player can't open it now, in his language; null if he can.</summary>
    public string? Refusal
    {
        get
        {
            var key = CarPark.Now.Cars.Count == 0 ? "stCar"
                : Inventory.Now.FreeSpace < Content.Cards ? "errorSpace"
                : Array.Exists(Prices, Widgets.ConfirmationController.CanPay) ? null : "errorValue";
            return key is null ? null : LocalizationService.Instance.GetTextByKey(key);
        }
    }
}
