using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage.Offers;

/// <summary>
/// Buys what has a price in real money. Nobody takes that money: the server hands out the goods as test purchases, or refuses if it is not set up for them.
/// </summary>
public static class MoneyShop
{
    static MoneyShop() => Loop.Restarted += Bought.Clear;

    /// <summary>A product now belongs to the player, and his balances, belongings and passes have been read again.</summary>
    public static Signal<Product> Bought { get; } = new();

    /// <summary>The player has pressed on the price: he looks at it once more, and buys it or not.</summary>
    public static async Task<bool> Offer(string id) => await Checkout.Agrees(id) && await Buy(id);

    /// <summary>Buys a product. False when that failed, which the player has been told.</summary>
    public static async Task<bool> Buy(string id)
    {
        if (!await ServerApi.Shop.BuyProduct(id).Told()) return false;
        await Take(id);
        return true;
    }

    /// <summary>Takes over a product that the server has given to the player, whether he has paid for it or a friend.</summary>
    public static async Task Take(string id)
    {
        var product = OrvoSettings.Economy.Product(id);
        // The product is the player's even if the line breaks now: the next start shows it.
        await Refresh(product?.Items ?? []).Told();
        if (product is null) return;
        // Cars and passes have sounds of their own.
        if (product is { Items: [], CarPack: null }) SoundManager.instance?.Buy();
        Bought.Raise(product);
    }

    private static async Task Refresh(string[] tokens)
    {
        var client = PlayfabController.instance!;
        await Task.WhenAll([client.GetUserVirtualCurrency(), client.GetUserInvertory(), .. tokens.Select(Open)]);
        // Comes after the belongings, which tell whether the player has ever paid.
        await client.GetUserTotalDonateValues();

        Task Open(string token) => token switch
        {
            Tokens.RacePass => client.GetBattlePassStatus(),
            Tokens.Career => client.GetCareerStatus(),
            Tokens.Membership => client.GetClubMembershipStatus(),
            Tokens.EventPass => OpenEventPass(),
            _ => Task.CompletedTask,
        };
    }

    private static async Task OpenEventPass()
    {
        var passes = Passes.Now;
        // Costs nothing more: the server exchanges the token that was just bought for the open pass.
        passes.EventPass = await ServerApi.EventPass.BuyPremium().Needed();
    }
}
