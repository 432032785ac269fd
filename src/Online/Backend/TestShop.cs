using System.Globalization;
using Orvo.Contract;

namespace Orvo.Online.Backend;

/// <summary>Stands in for the app store. Purchases are tests: they hand out the goods and never take money.</summary>
public sealed class TestShop(BackendClient backend)
{
    /// <summary>The store's currency; empty, because there is none.</summary>
    public string Currency => "";

    public string GetPriceText(string product, decimal defaultPrice) => string.Create(CultureInfo.InvariantCulture, $"${defaultPrice:0.00} (test)");

    public Task Buy(string product) => backend.BuyForTest(new TestPurchase(product));

    /// <summary>Buys for a friend; the gift then waits among the player's gifts to be sent.</summary>
    public Task BuyGift(string product) => backend.BuyForTest(new TestPurchase(product, AsGift: true));
}
