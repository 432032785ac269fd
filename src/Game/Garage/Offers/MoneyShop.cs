using Orvo.Game.Account;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Game.Garage.Offers;

/// <summary>Buys for real money. The server hands out the goods.</summary>
internal static class MoneyShop
{
    /// <summary>Ends when the player's balances are known again, or with false after he was told what went wrong.</summary>
    public static Task<bool> Buy(string product) => Purchase(product).Told();

    private static async Task Purchase(string product)
    {
        await new TestShop(OnlineServices.Backend).Buy(product);
        await PlayfabController.instance!.GetUserVirtualCurrency();
    }
}
