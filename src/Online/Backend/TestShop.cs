using Orvo.Contract;

namespace Orvo.Online.Backend;

/// <summary>Stands in for the app store. Purchases are tests: they hand out the goods and never take money.</summary>
public sealed class TestShop(BackendClient backend)
{
    /// <param name="request">Names the purchase. It stays the same when the purchase is repeated because no answer came.</param>
    public Task Buy(string product, string? request = null) => backend.BuyForTest(new TestPurchase(product), request);

    /// <summary>Buys for a friend; the gift then waits among the player's gifts to be sent.</summary>
    /// <inheritdoc cref="Buy"/>
    public Task BuyGift(string product, string? request = null) => backend.BuyForTest(new TestPurchase(product, AsGift: true), request);
}
