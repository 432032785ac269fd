using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// Cards are sold for silver, many at once. The silver is credited only when the server has taken the cards.
public partial class PlayfabController
{
    /// <summary>The most cards that the server takes in one request.</summary>
    private const int CardsInGroup = 25;

    /// <summary>The silver that the server pays for a card.</summary>
    public static int SalePriceOf(ItemSettings card)
    {
        var services = OrvoSettings.Economy.Services;
        return card.condition == 0 ? services.BrokenDetailPrice : services.Details.SalePrice(card.rarity, card.Stats);
    }

    /// <summary>
    /// Sells many cards, and stops at the first group that is not taken. Returns whether all were sold, and those that were.
    /// </summary>
    public async Task<(bool Success, List<ItemSettings> Sold)> SellDetails(IEnumerable<ItemSettings> cards)
    {
        var sold = new List<ItemSettings>();
        var groups = cards.Chunk(CardsInGroup).ToArray();
        foreach (var group in groups)
        {
            if (!await Sell(group, ServerApi.Cars.SellDetails([.. group.Select(static card => card.itemID)]))) return (false, sold);
            sold.AddRange(group);
        }
        return (true, sold);
    }

    private static async Task<bool> Sell(ItemSettings[] cards, Task<Reply> sale)
    {
        var (purse, history) = (Purse.Now, Inventory.Now.History);
        if (await sale is { Success: false } refused)
        {
            Log.Warn($"{cards.Length} cards were not sold: {refused.Message}");
            // Some may have gone with an earlier sale whose answer was lost.
            if (refused.Declined && instance is { } client) await Task.WhenAll(client.Refresh(client.GetUserInvertory), client.Refresh(client.GetUserVirtualCurrency));
            return false;
        }
        history.Add(cards.Length, $"SellDetails_{cards.Length}");
        purse.Silver += cards.Sum(SalePriceOf);
        purse.Tell();
        return true;
    }
}
