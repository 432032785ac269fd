using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using Orvo.Online;

namespace Orvo.Game.Shop;

/// <summary>The shop: chests of detail cards, what is sold for money, and the rewards for such purchases.</summary>
[OnScreens(ScreenId.Shop)]
public sealed partial class ShopScreen : Component, IScreenPart, ITakesBack
{
    /// <summary>If the season of the race pass ends sooner, its points are no longer sold.</summary>
    private static readonly TimeSpan LeastOfSeason = TimeSpan.FromMinutes(20);

    private int choosedTypeOfGoods;

    private static int[] Offered => !MoneyOffers.AreShown ? [ShopTab.Chests] : ArePointsOfUse
        ? [ShopTab.Chests, ShopTab.Gold, ShopTab.Silver, ShopTab.EventPoints, ShopTab.Rewards]
        : [ShopTab.Chests, ShopTab.Gold, ShopTab.Silver, ShopTab.Rewards];

    /// <summary>Whether the shop offers points of the race pass: awards are left to reach, and time to take them.</summary>
    private static bool ArePointsOfUse => Passes.Now.RacePassSeason is { } season
        && IsoDate.Read(season.endDate) - OnlineServices.Now > LeastOfSeason && Purse.Now.EventPoints < season.targetEP[^1];

    public void Open(ScreenVisit visit) => ClickOnType(int.TryParse(visit.Payload, out var tab) ? tab : ShopTab.Last);

    /// <summary>Shows one of the pages, by its <see cref="ShopTab"/>.</summary>
    public void ClickOnType(int index)
    {
        if (index == ShopTab.Last) index = choosedTypeOfGoods;
        choosedTypeOfGoods = Offered.Contains(index) ? index : ShopTab.Chests;
        CustomerSupportMenu(false);
        ShowGoods();
    }

    public bool TakeBack()
    {
        if (!help.Object.Active) return false;
        CustomerSupportMenu(false);
        return true;
    }

    protected override void OnWake()
    {
        this.Holds(Layout());
        MoneyOffers.Changed.RefreshWhileShown(this, () => ClickOnType(ShopTab.Last));
        Purse.Changed.RefreshWhileShown(this, UpdateChestPrices);
        Purse.Changed.RefreshWhileShown(this, () =>
        {
            if (Offered.Contains(choosedTypeOfGoods)) ShowPassPoints();
            else ClickOnType(ShopTab.Last);
        });
        ADS_Manager.Instance.RewardedAdLoaded.RefreshWhileShown(this, UpdateChestPrices);
    }

    protected override void OnEnabled() => StartRoutine(AwaitFreeChest());

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    private void ShowGoods()
    {
        foreach (var (tab, choice) in typeOfGoodsButtons)
        {
            choice.Object.Active = Offered.Contains(tab);
            choice.SetSilently(tab == choosedTypeOfGoods);
        }
        chests.Object.Active = choosedTypeOfGoods == ShopTab.Chests;
        rewards.Object.Active = choosedTypeOfGoods == ShopTab.Rewards;
        packs.Object.Active = !chests.Object.Active && !rewards.Object.Active;
        if (chests.Object.Active) UpdateChestPrices();
        ShowPassPoints();
        if (packs.Object.Active) ShowPacks(choosedTypeOfGoods switch { ShopTab.Gold => Currency.GL, ShopTab.Silver => Currency.SL, _ => Currency.EP });
    }

    private void ShowPacks(Currency currency)
    {
        shelf.Object.DestroyChildren();
        shelf.Holds([.. CurrencyPack.All(currency).Select(static pack => ShopItem.Make(pack, () => MoneyShop.Offer(pack.Product.Id).ByItself()))]);
    }

    // The balances above the screen leave out these points, so the player sees here what he has bought.
    private void ShowPassPoints()
    {
        passPoints.Object.Active = choosedTypeOfGoods == ShopTab.EventPoints;
        passPoints.Text = $"{Texts("currencyEP")}: {OrvoSettings.Instance.GetCurrencyVisual(nameof(Currency.EP)).IconCode} {NumberFormatter.NiceNumber(Purse.Now.EventPoints)}";
    }

    private void UpdateChestPrices()
    {
        foreach (var (rarity, button) in chestButtons)
        {
            var deal = new ChestDeal(rarity);
            // Keys and gamepad begin at one that the player can open.
            (button.Text, button.IsMain) = (deal.Label, deal.Refusal is null);
        }
        keyHint.Object.Active = LearningController.CurrentStep == LearningStep.RareKey;
    }

    /// <summary>Counts down until an advert pays for a chest again, and renews the prices when that changes.</summary>
    private IEnumerator AwaitFreeChest()
    {
        while (true)
        {
            var left = AdvertPause.EndFor(AdsReward.Chest) - OnlineServices.Now;
            var isOver = left <= TimeSpan.Zero;
            if (isOver == freeAfter.Object.Active) UpdateChestPrices();
            freeAfter.Object.Active = !isOver;
            freeAfter.Text = string.Format(Texts("freeChestIn"), left.ToString(@"hh\:mm\:ss"));
            yield return Wait.RealSeconds(1);
        }
    }

    private void CustomerSupportMenu(bool active)
    {
        help.Object.Active = active;
        goods.Object.Active = !active;
    }

    private void BuyChest(ChestRarity rarity)
    {
        var offer = new ChestDeal(rarity);
        // The cards are for the player's present car, and a locked one takes none: he is told so.
        if (CarPark.Now.Current is { } car && UiController.IsLocked(car)) return;
        if (offer.Refusal is { } reason) AnimationManager.ShowRefusal(reason);
        else ChestOpening.Offer(offer);
    }
}
