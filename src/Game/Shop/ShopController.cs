/*
 * Turns messages from the broker into screen changes, so a sender needs no reference to the shop.
 * PurchaseLock uses the same path: its Way publishes the request that opens the rewards tab. The
 * subscriptions are made in OnWake and live until OnDestroyed.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Shell.SidePanels;
using R3;

namespace Orvo.Game.Shop;

/// <summary>Locks what is not for sale: the player gets it as a reward for his purchases.</summary>
internal sealed record PurchaseLock() : ItemLock(LockedBy.Purchases)
{
    /// <summary>
    /// While money offers are not shown there is no way to offer, so this is null.
    /// </summary>
    public override Action? Way => !MoneyOffers.AreShown ? null : static () => MessageBroker.Default.Publish(new OpenTotalDonateRequested());
}

/// <summary>Opens the shop when another part of the garage asks for it.</summary>
public sealed class ShopController : Component
{
    private IDisposable requests = Disposable.Empty;

    /// <summary>
    /// Without a car the player gets a notice instead of the shop. If the shop is open already,
    /// only its tab changes; otherwise the tab travels as the new screen's text argument.
    /// </summary>
    private static void Open(int tab)
    {
        if (UiController.instance is not { } screens) return;
        if (CarPark.Now.Cars.Count == 0) UiController.ShowBuyCarNotification();
        else if (screens.currentScreenID == ScreenId.Shop) Scenes.First<ShopScreen>()?.ClickOnType(tab);
        else screens.SwitchScreen(ScreenId.Shop, tab.ToString());
    }

    protected override void OnWake()
    {
        Locks.Register(LockedBy.Purchases, static item => PurchaseRewards.Promises(item) ? new PurchaseLock() : null, this);
        var broker = MessageBroker.Default;
        // Combined, so one Dispose ends them all.
        requests = Disposable.Combine(
            broker.Receive<OpenShopRequested>().Subscribe(static request => Open(request.Tab)),
            broker.Receive<OpenTotalDonateRequested>().Subscribe(static _ => Open(ShopTab.Rewards)),
            broker.Receive<OpenDonateOfferRequest>().Subscribe(static request => UiController.ShowDonateOffer(request.Price, request.GoToShopCallback)));
    }

    protected override void OnStart() => UiController.instance?.shopButton.Holds(AvailableKeysUI.Make(), PurchaseLight.Make());

    protected override void OnDestroyed() => requests.Dispose();
}
