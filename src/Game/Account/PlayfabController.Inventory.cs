using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Account;

// Cards: free in the inventory, fitted to a car, or fresh from a chest.
public partial class PlayfabController
{
    public async Task GetUserInvertory()
    {
        var inventory = Inventory.Now;
        // A car from a pack brings cards.
        await Loaded(PacksStep);
        inventory.Fill(await Backend.GetInventory());
    }

    /// <summary>A free card has changed on the server: repaired, or under repair.</summary>
    public static void UpdateItemInInventory(ItemInstance item) => Update(Inventory.Now.Cards, item);

    /// <summary>A card that lies on a car has changed on the server.</summary>
    public static void UpdateItemInCharacterInventory(ItemInstance item, string carId)
    {
        if (CarPark.Now.Cars.TryGetValue(carId, out var car)) Update(car.carInstalledCards, item);
    }

    /// <summary>The server has fitted a card: it leaves the inventory.</summary>
    public static void OnAnyDetailEquipped(ItemSettings card, string carId)
    {
        if (CarPark.Now.Cars.TryGetValue(carId, out var car)) car.carInstalledCards[card.itemID] = card;
        Inventory.Now.Remove(card.itemID);
    }

    /// <summary>The server has taken a card off: it is free again.</summary>
    public static void OnAnyDetailUnequipped(ItemSettings card, string carId)
    {
        Inventory.Now.Add(card);
        if (CarPark.Now.Cars.TryGetValue(carId, out var car)) car.carInstalledCards.Remove(card.itemID);
    }

    /// <summary>Buys a chest for a car model. On success <see cref="Inventory.ChestCards"/> are its cards; the inventory has them too.</summary>
    public async Task<bool> BuyChest(ChestRarity rarity, Currency currency, string carModel)
    {
        var (inventory, journal) = (Inventory.Now, Journal.Now);
        var reply = await ServerApi.Shop.BuyChest(rarity, currency, carModel);
        Deal.TellFailure(reply);
        if (!reply) return false;
        inventory.History.Add(rarity.ToString());
        inventory.OpenChest([.. reply.Data.Select(static item => item.GetItemSettings()).OfType<ItemSettings>()]);
        if (journal != Journal.Now) return true;
        if (rarity == ChestRarity.Rare) Journal.Count(Feat.RareChest);
        else if (rarity == ChestRarity.Legendary) Journal.Count(Feat.LegendaryChest);
        return true;
    }

    private static void Update(Dictionary<string, ItemSettings> cards, ItemInstance item)
    {
        if (!cards.TryGetValue(item.ItemInstanceId, out var old) || item.GetItemSettings() is not { } card) return;
        card.carID = old.carID;
        cards[item.ItemInstanceId] = card;
    }
}
