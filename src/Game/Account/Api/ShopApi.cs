using Orvo.Contract;
using Orvo.Contract.Scripts;
using static Orvo.Game.Account.Api.ServerCalls;

namespace Orvo.Game.Account.Api;

public sealed class ShopApi
{
    /// <summary>Answers with the cards that were in the chest.</summary>
    /// <param name="model">The car that they are for.</param>
    public Task<Reply<List<ItemInstance>>> BuyChest(ChestRarity rarity, Currency currency, string model) =>
        Run(ShopScripts.BuyChest, new(rarity, currency, model)).Read<List<ItemInstance>>();
}
