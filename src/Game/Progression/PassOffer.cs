using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Garage.Showroom;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression;

/// <summary>Sells the pass of the career, a season or an event, or gives it to a friend. A note says that no real money is taken.</summary>
internal static class PassOffer
{
    /// <summary>The height of the panel over a track, in which the offer stands.</summary>
    public const float HeadHeight = 124;

    /// <summary>Draws the player's eyes to the offer when he presses a reward that only owners of the pass get.</summary>
    public static void Point(Component offer)
    {
        offer.Pulse();
        if (Focus.IsShown) Focus.Show(offer.Object.FirstInChildren<Button>());
    }

    /// <param name="token">What the product puts into the inventory.</param>
    /// <param name="text">The key of what it is called.</param>
    /// <param name="bought">Called once it is the player's.</param>
    public static Component Make(string token, string text, Action? bought = null)
    {
        var product = OrvoSettings.Economy.Products.First(product => product.Items is [var item] && item == token);
        var price = ShopPrice.OfMoney((int)(product.Price * 100), product.Discount).Now;
        var button = MainButton("", Buy, $"buy {product.Id}");
        // The focus never starts on this button: a player who just keeps pressing must not buy anything.
        (button.IsMain, button.IsAside) = (false, true);
        LocalizationService.Instance.OnChangeLocalization.RefreshWhileShown(button, Write);
        return Column(4, across: Align.Middle, name: "Offer").Holds(
            Row(10).Holds(
                button,
                IconButton(Icon.Gift, () => Current<IGifts>.It?.ChooseFriendFor(product.Id), $"give {product.Id}").Tells("giveGift")
                    .With(static gift => gift.IsAside = true)),
            Text(size: 18, color: Theme.Muted, align: Align.Middle).Shadowed().Says("noMoneyTaken"));

        void Write() => button.Label!.Text = $"{LocalizationService.Instance.GetTextByKey(text)}  {price}";

        async Task Buy()
        {
            if (await MoneyShop.Offer(product.Id)) bought?.Invoke();
        }
    }
}
