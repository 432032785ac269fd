/*
 * Checks that the cart keeps one line for each product, a matching sum and a count of real
 * changes, and that its view follows it. The first test works on the model alone, the second looks
 * at the canvas.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Shop;

namespace Orvo.Tests.Game.Shop;

/// <summary>What is bought together.</summary>
public sealed class CartTests : FreshGame
{
    [Fact]
    public void One_product_is_one_line_and_the_sum_follows_each_change()
    {
        var (cart, changes) = (new ShopCartModel(), 0);
        cart.Changed.Add(() => changes++);
        cart.AddItem(new CartItem("gold", new(Currency.CC, 1000)));
        cart.AddItem(new CartItem("gold", new(Currency.CC, 1000), 2));
        cart.AddItem(new CartItem("silver", new(Currency.CC, 50)));
        // The second gold item joins the first line: 3 × 1000 + 50 = 3050 on two lines, after
        // three changes.
        Assert.Equal((2, 3050, 3), (cart.Items.Count, cart.TotalPrice!.amount, changes));
        cart.UpdateQuantity("gold", 3);
        cart.UpdateQuantity("unknown", 3);
        // Gold already has quantity 3 and the other product is not in the cart, so neither call
        // counts as a change.
        Assert.Equal(3, changes);
        cart.UpdateQuantity("gold", 1);
        Assert.Equal((1, 1050), (cart.GetItemQuantity("gold"), cart.TotalPrice!.amount));
        cart.UpdateQuantity("gold", 0);
        cart.UpdateQuantity("silver", 0);
        // Quantity 0 removes a line, and an empty cart has no total at all instead of a total of
        // 0.
        Assert.Equal((0, null, 6), (cart.Items.Count, cart.TotalPrice, changes));
    }

    [Fact]
    public void A_view_that_was_hidden_shows_the_cart_as_it_is_and_by_name()
    {
        LocalizationService.Instance.Localization = "English";
        var cart = new ShopCartModel();
        var view = ShopCartView.Make(cart);
        Canvas.Create("canvas").Holds(view.Pin(Place.Middle));
        cart.AddItem(new CartItem("currencyGL", new(Currency.CC, 1000), 2));
        Play(2);
        Assert.True(Eyes.See("Gold") && Eyes.See("x2"));
        view.Object.Active = false;
        // The cart changes while the view is inactive, so the view has to catch up when it is
        // active again.
        cart.Clear();
        view.Object.Active = true;
        Play(2);
        Assert.False(Eyes.See("Gold"));
    }
}
