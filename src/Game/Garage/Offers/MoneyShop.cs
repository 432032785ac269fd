using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage.Offers;

/// <summary>Buys for real money. The server hands out the goods.</summary>
public static class MoneyShop
{
    static MoneyShop() => Loop.Restarted += Bought.Clear;

    /// <summary>A product is the player's, and his balances, belongings and passes are known again.</summary>
    public static Signal<Product> Bought { get; } = new();

    /// <summary>The player has pressed on the price: he looks at it once more, and buys it or not.</summary>
    public static async Task<bool> Offer(string id) => await Checkout.Agrees(id) && await Buy(id);

    /// <summary>Ends with false after the player was told why he has not bought it.</summary>
    public static async Task<bool> Buy(string id)
    {
        if (!await ServerApi.Shop.BuyProduct(id).Told()) return false;
        await Take(id);
        return true;
    }

    /// <summary>The server has handed it over, whoever has paid.</summary>
    public static async Task Take(string id)
    {
        var product = OrvoSettings.Economy.Product(id);
        // It is his, even if the line breaks now: the next start shows it.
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
        // Asked for once the belongings tell that he has paid before.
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
        passes.EventPass = await ServerApi.EventPass.BuyPremium().Needed();
    }
}
