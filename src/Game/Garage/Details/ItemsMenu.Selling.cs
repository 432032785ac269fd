using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage.Details;

// Selling many cards at once: the first press of the button begins to choose, the next one sells.
public sealed partial class ItemsMenu
{
    private readonly HashSet<string> selectedItemsForSell = [];
    private bool sellModeActive;

    private IEnumerable<ItemSettings> Selected => list.Fitting.Concat(list.Others).Where(card => selectedItemsForSell.Contains(card.itemID));

    /// <summary>All at once are only those that are made for this car: what fits any car or another one is chosen by hand.</summary>
    private IEnumerable<ItemSettings> ForThisCar =>
        list.Fitting.Where(card => card.carID == CarPark.Now.Current?.carName && card.rarity != (int)Rarity.Collectional && CanSell(card));

    private static bool CanSell(ItemSettings card) => Inventory.Now.Cards.ContainsKey(card.itemID);

    private void EnableSellMode(bool value)
    {
        sellModeActive = value;
        selectedItemsForSell.Clear();
        if (value) Choose(null);
        ShowSale();
        ShowPrices();
    }

    private void ShowPrices()
    {
        foreach (var card in ShownCards)
        {
            if (sellModeActive && CanSell(card.sourceItem)) card.ShowPrice();
            else card.UpdateState();
        }
    }

    private void SelectAll(bool value)
    {
        if (value) selectedItemsForSell.UnionWith(ForThisCar.Select(static card => card.itemID));
        else selectedItemsForSell.Clear();
        ShowSale();
    }

    private void SelectDetail(ItemSettings card)
    {
        if (!CanSell(card))
        {
            SoundManager.instance?.PlayClip(OrvoSettings.Instance.errorClip);
            return;
        }
        SoundManager.instance?.Button_click();
        if (!selectedItemsForSell.Remove(card.itemID)) selectedItemsForSell.Add(card.itemID);
        ShowSale();
    }

    private void ShowSale()
    {
        var all = ForThisCar.ToArray();
        selectAllToggle.Object.Active = sellModeActive && all.Length > 1;
        selectAllToggle.SetSilently(Array.TrueForAll(all, card => selectedItemsForSell.Contains(card.itemID)));
        invertoryCounter.Object.Active = !sellModeActive;
        sellButton.Object.Active = list.Fitting.Concat(list.Others).Any(CanSell);
        sellButton.Text = !sellModeActive ? Texts("sell") : LocalizationService.Instance.GetTextWithArgument("sellDetail",
            "<count>", Selected.Count().ToString(CultureInfo.InvariantCulture), "<price>", $"{NumberFormatter.NiceNumber(GetTotalPrice())} <sprite=4>");
        ShowSelection();
    }

    private int GetTotalPrice() => Selected.Sum(PlayfabController.SalePriceOf);

    private async Task SellSelected()
    {
        if (!sellModeActive)
        {
            EnableSellMode(true);
            return;
        }
        var sold = Selected.ToArray();
        if (sold.Length == 0)
        {
            AnimationManager.instance?.ShowPopUpMessage(Texts("pleaseSelectDetails"));
            return;
        }
        if (!await Deal.Sells(this, "detailsSale", new Price(Currency.SL, GetTotalPrice()))) return;
        await DetailWorkshop.Sell(sold);
        if (!IsDestroyed) EnableSellMode(false);
    }
}
