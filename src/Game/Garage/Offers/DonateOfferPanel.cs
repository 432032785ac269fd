using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Offers;

/// <summary>Tells a player how much he lacks, and sells it to him, or says that he can earn it. It closes by itself once he has enough.</summary>
public sealed class DonateOfferPanel : Component
{
    /// <summary>Over the screens and their windows, and below <see cref="Checkout"/>.</summary>
    private const int OverScreens = 45;
    private const string Event = "DonateOffer";

    private Label _currencyText = null!;
    private Label purposeText = null!;
    private Component _offerParent = null!;
    private Button _allOfferButton = null!;
    private IReadOnlyList<Price> _itemPrices = [], _neededPrices = [];
    private Action? _callbackOnGoShop;

    /// <summary>Puts the panel, hidden, over the garage's screens.</summary>
    public static DonateOfferPanel Create()
    {
        var made = New<DonateOfferPanel>("Donate offer").Fill().Hidden();
        made.On(Theme.Ink.WithAlpha(0.62f), catches: true).Holds(
            Column(32, (48, 40), name: "Window").OnPanel().Width(880).Pin(Place.Middle).Appears().Holds(
                Row().Holds(
                    made._currencyText = Title(name: "currencyText").Wrapped().Grow(),
                    IconButton(Icon.Close, made.Hide, "closeOffer").AsBack()),
                made.purposeText = Text(color: Theme.Muted, name: "purpose").Wrapped(),
                made._offerParent = Row(24, across: Align.Stretch, name: "offers"),
                Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Says("noMoneyTaken").WhileMoneyOffered(),
                made._allOfferButton = Button("", made.GoToShop, "allOffers").Says("allOffers")));
        Canvas.Create("Offers", OverScreens).Holds(made);
        return made;
    }

    /// <param name="itemPrices">The full prices of what the player wants.</param>
    /// <param name="callbackOnGoShop">Runs once, when he goes on to the shop.</param>
    /// <param name="purpose">What he wants it for, if it has to be said.</param>
    public void Show(IReadOnlyList<Price> itemPrices, Action? callbackOnGoShop, string purpose = "")
    {
        (purposeText.Text, purposeText.Object.Active) = (purpose, purpose.Length > 0);
        _callbackOnGoShop = callbackOnGoShop;
        Show(itemPrices);
    }

    public void Hide() => Object.Active = false;

    protected override void OnWake()
    {
        Purse.Changed.Add(this, OnVirtualCurrencyChanged);
        MoneyOffers.Changed.Add(this, OnVirtualCurrencyChanged);
    }

    private void Show(IReadOnlyList<Price> itemPrices)
    {
        _itemPrices = itemPrices;
        _neededPrices = Missing();
        _currencyText.Text = string.Join(' ', _neededPrices.Select(ShopPrice.Write).Prepend(LocalizationService.Instance.GetTextByKey("notEnough")));
        foreach (var old in _offerParent.Transform.Children.ToArray()) old.Object.Destroy();
        _offerParent.Holds(MoneyOffers.AreShown
            ? [.. CurrencyPack.For(_neededPrices).Select(pack => ShopItem.Make(pack, () => Buy(pack)))]
            : [Text().Wrapped().Says("earnIt").Grow()]);
        _allOfferButton.Object.Active = MoneyOffers.AreShown && MessageBroker.Default.IsHeard<OpenShopRequested>();
        PlayfabController.ReportAppMetricaEvent(Event, "Show", JsonMediator.SerializeObject(_neededPrices.Select(static price => price.currency.ToString())));
        Object.Active = true;
    }

    private Price[] Missing() => Purse.Now.Missing(_itemPrices);

    private static void Buy(CurrencyPack pack)
    {
        PlayfabController.ReportAppMetricaEvent(Event, "ClickOnBuyButton", pack.Product.Id);
        MoneyShop.Offer(pack.Product.Id).ByItself();
    }

    private void GoToShop()
    {
        var tab = Lacks(Currency.GL) ? ShopTab.Gold : Lacks(Currency.SL) ? ShopTab.Silver : ShopTab.EventPoints;
        Hide();
        MessageBroker.Default.Publish(new OpenShopRequested(tab));
        PlayfabController.ReportAppMetricaEvent(Event, "ClickOnAllOffer", "True");
        var callback = _callbackOnGoShop;
        _callbackOnGoShop = null;
        callback?.Invoke();
    }

    private bool Lacks(Currency currency) => _neededPrices.Any(price => price.currency == currency);

    private void OnVirtualCurrencyChanged()
    {
        if (!Running) return;
        if (Missing().Length > 0)
        {
            Show(_itemPrices);
            return;
        }
        Hide();
        // Points are only ever missing for a prize of the race pass.
        if (Lacks(Currency.EP)) UiController.instance?.SwitchScreen(ScreenId.RacePass);
    }
}
