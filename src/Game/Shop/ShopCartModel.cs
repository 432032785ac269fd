using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>One line of a cart: how many of a product, and what one of them costs.</summary>
public sealed record CartItem(string ProductId, CurrencyAmount Price, int Quantity = 1)
{
    public int TotalPrice => Quantity * Price.amount;
}

/// <summary>
/// What somebody is about to buy together, all for one currency. It neither charges nor sends: its owner does. Only the bill for a clan's new emblem is
/// one; the shop sells its goods one by one.
/// </summary>
public sealed class ShopCartModel
{
    private readonly OrderedDictionary<string, CartItem> items = [];

    /// <summary>A line came, went, or has another quantity.</summary>
    public Signal Changed { get; } = new();

    public IReadOnlyCollection<CartItem> Items => items.Values;

    /// <summary>None while the cart is empty.</summary>
    public CurrencyAmount? TotalPrice => items.Count == 0 ? null : new(items.GetAt(0).Value.Price.currency, items.Values.Sum(static item => item.TotalPrice));

    public int GetItemQuantity(string productId) => items.GetValueOrDefault(productId)?.Quantity ?? 0;

    /// <summary>If the product is in the cart already, its line grows.</summary>
    public void AddItem(CartItem item) => UpdateQuantity(item, GetItemQuantity(item.ProductId) + item.Quantity);

    /// <summary>A quantity below 1 removes the line. A product that is not in the cart is not added.</summary>
    public void UpdateQuantity(string productId, int quantity)
    {
        if (items.TryGetValue(productId, out var item)) UpdateQuantity(item, quantity);
    }

    public void Clear()
    {
        if (items.Count == 0) return;
        items.Clear();
        Changed.Raise();
    }

    private void UpdateQuantity(CartItem item, int quantity)
    {
        if (quantity == GetItemQuantity(item.ProductId)) return;
        if (quantity < 1) items.Remove(item.ProductId);
        else items[item.ProductId] = (items.GetValueOrDefault(item.ProductId) ?? item) with { Quantity = quantity };
        Changed.Raise();
    }
}

/// <summary>Shows a cart, line by line, with its sum. A product is called by the text of its id.</summary>
public sealed class ShopCartView : Component
{
    private ShopCartModel cart = null!;
    private Flow lines = null!;
    private Label total = null!;

    public static ShopCartView Make(ShopCartModel cart)
    {
        var column = Column(12, (24, 20), name: "Cart").OnCard();
        var made = column.Object.Add<ShopCartView>();
        made.cart = cart;
        column.Holds(made.lines = Column(8, name: "Lines"), Line(), Row().Holds(Text().Says("cartTotal").Grow(), made.total = Title(size: Theme.Caption, name: "total")));
        return made;
    }

    protected override void OnWake() => cart.Changed.RefreshWhileShown(this, Show);

    private void Show()
    {
        lines.Object.DestroyChildren();
        lines.Holds([.. cart.Items.Select(static item => Row(name: item.ProductId).Holds(
            Text().Says(item.ProductId).Grow(),
            item.Quantity > 1 ? Text($"x{item.Quantity}", color: Theme.Muted) : null,
            Text(new CurrencyAmount(item.Price.currency, item.TotalPrice).ToString())))]);
        total.Text = cart.TotalPrice?.ToString() ?? "0";
    }
}
