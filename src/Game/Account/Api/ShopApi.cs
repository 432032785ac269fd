using Orvo.Contract;
using Orvo.Contract.Scripts;
using static Orvo.Game.Account.Api.ServerCalls;

namespace Orvo.Game.Account.Api;

public sealed class ShopApi
{
    /// <summary>Answers with the cards that were in the chest.</summary>
    /// <param name="model">The car that they are for.</param>
    public async Task<Reply<List<ItemInstance>>> BuyChest(ChestRarity rarity, Currency currency, string model)
    {
        var reply = await Once(ShopScripts.BuyChest, new(rarity, currency, model)).Watched().Read<List<ItemInstance>>();
        if (reply.Success) PurchaseReports.Chest(rarity, currency);
        return reply;
    }
}
