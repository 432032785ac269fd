/*
 * Stands between a press on a price and the purchase: MoneyShop.Offer awaits Agrees and buys only
 * when it returns true. Agrees shows up to two windows in turn, first Question, while MoneyOffers
 * holds no choice yet, then Sheet with the product and its price. Both go through Ask, which turns
 * an Overlay window into a task that ends once the window is destroyed. The choice about offers is
 * kept in MoneyOffers, so nothing is remembered here between calls.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Offers;

/// <summary>
/// Asks the player to confirm a purchase for real money. No money is really taken, so the first press on a price also asks
/// whether he wants to see these offers at all.
/// </summary>
public static class Checkout
{
    /// <summary>Over the offer of what is missing, and below the dialogs.</summary>
    private const int OverOffers = 47;
    private const float Width = 900, PictureSize = 230;

    /// <summary>Whether the player buys it.</summary>
    public static async Task<bool> Agrees(string id)
    {
        // With offers hidden or an unknown id, the answer is no and no window opens.
        if (!MoneyOffers.AreShown || OrvoSettings.Economy.Product(id) is not { } product) return false;
        if (MoneyOffers.Wanted is null)
        {
            // Closing the question gives null, so nothing is chosen and the next press asks again.
            if (await Ask("offersQuestion", Question) is not { } wanted) return false;
            MoneyOffers.Choose(wanted);
            if (!wanted) AnimationManager.instance?.ShowPopUpMessage(Say("offersGone"));
        }
        // AreShown is read again because the choice just made may have changed it. A closed sheet
        // gives null, which counts as no.
        return MoneyOffers.AreShown && await Ask("checkout", answer => Sheet(product, answer)) == true;
    }

    private static Component[] Question(Action<bool> answer) =>
    [
        Text().Wrapped().Says("offersAreFree"),
        Text().Wrapped().Says("offersSpoil"),
        Row(20).Holds(
            Button("", () => answer(true), "withOffers").Says("withOffers").Height(Theme.MainTouch).Share(),
            MainButton("", () => answer(false), "withoutOffers").Says("withoutOffers").Share()),
        Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Wrapped().Says("offersLater"),
    ];

    private static Component[] Sheet(Product product, Action<bool> answer)
    {
        // OfMoney is given whole hundredths, and the cast drops any smaller fraction.
        var price = ShopPrice.OfMoney((int)(product.Price * 100), product.Discount);
        return
        [
            Row(32, name: "Product").Holds(
                ProductPicture.Make(product.Id, PictureSize * 1.3f, PictureSize),
                Column(8).Grow().Holds(
                [
                    Title(NameOf(product), Theme.Caption).Wrapped(),
                    .. product.Currencies.Select(given => Text((product.CarPack is null ? "" : "+ ") + ShopPrice.Write(new Price(given.currency, given.amount)))),
                    Title(price.Now, Theme.Title, Theme.Accent, name: "price"),
                ])),
            Row(12, (20, 12), name: "Test").On(Theme.Raised, Theme.CardRadius).Holds(
                Sign(Icon.Info, Theme.Normal, Theme.Info), Text(size: Theme.Small).Says("testPurchase").Grow()),
            Row(20).Holds(
                Button("", () => answer(false), "cancelPurchase").Says("cancel").Height(Theme.MainTouch).Share(),
                MainButton("", () => answer(true), "confirmPurchase").Says("buy").Share()),
        ];
    }

    /// <summary>
    /// A car pack without a text of its own is called by the name its RewardLook finds for the car.
    /// </summary>
    private static string NameOf(Product product) => LocalizationService.Instance.HasKey(product.Id) || product.CarPack is null
        ? Say(product.Id) : RewardLook.Of(new Reward(RewardKind.CarPack, product.CarPack)).Name;

    /// <returns>Null when the player closes the window without an answer.</returns>
    private static Task<bool?> Ask(string title, Func<Action<bool>, Component?[]> content)
    {
        var answered = new TaskCompletionSource<bool?>();
        bool? given = null;
        var window = Overlay.Open(title, Width, close => content(answer =>
        {
            // The answer must be stored before closing, because the handler on Destroyed reads it.
            given = answer;
            close();
        }));
        // Overlay opens its windows on layer 43, which would lie under DonateOfferPanel on 45.
        window.Order = OverOffers;
        // Every way of closing ends here, so the awaiting caller goes on even without an answer.
        window.Destroyed.Register(() => answered.TrySetResult(given));
        return answered.Task;
    }

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
