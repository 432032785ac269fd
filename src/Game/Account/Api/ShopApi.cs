using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Online.Backend;
using static Orvo.Game.Account.Api.ServerCalls;

namespace Orvo.Game.Account.Api;

public sealed class ShopApi
{
    /// <summary>Buys something that is offered for real money. Purchases are tests so far: the player gets it and pays nothing.</summary>
    /// <param name="isGift">For a friend: it then waits among the player's gifts to be sent.</param>
    public Task<Reply<bool>> BuyProduct(string product, bool isGift = false) => Once($"product/{product}/{isGift}", "", async request =>
    {
        var shop = new TestShop(Backend);
        await (isGift ? shop.BuyGift(product, request) : shop.Buy(product, request));
        return true;
    }).Read();

    /// <summary>Answers with the cards that were in the chest.</summary>
    /// <param name="model">The car model that the cards are for.</param>
    public async Task<Reply<List<ItemInstance>>> BuyChest(ChestRarity rarity, Currency currency, string model)
    {
        var reply = await Once(ShopScripts.BuyChest, new(rarity, currency, model)).Watched().Read<List<ItemInstance>>();
        if (reply.Success) PurchaseReports.Chest(rarity, currency);
        return reply;
    }
}
