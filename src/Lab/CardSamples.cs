using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Details;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>Detail cards of all rarities in all states.</summary>
internal static class CardSamples
{
    private const string Model = "HALVREN_PIM", OtherModel = "TOKARI_SARN";

    [Sample("Garage.Cards")]
    private static Component Cards()
    {
        var cards = Enum.GetValues<Rarity>().SelectMany(static rarity => new[]
        {
            Card(rarity, "on"), Card(rarity, "new"), Card(rarity, "worn", condition: 35), Card(rarity, "under repair", condition: 10, repairs: true),
            Card(rarity, "broken", condition: 0), Card(rarity, "for another car", OtherModel),
        });
        return Grid(6, ItemUiSettings.Width, ItemUiSettings.Height, 12, 24, "Cards").OnPanel().Pin(Place.Middle).Holds([.. cards.Select(Show)]);
    }

    /// <summary>The list of a player who has collected a lot, most of it for other cars.</summary>
    [Sample("Garage.CardList")]
    private static Component CardList()
    {
        CarPark.Now.Cars["car"] = new CarInfo
        {
            carId = "car",
            carName = Model,
            carInstalledCards = Enum.GetValues<CarDetailClass>().Select(static place => Card(Rarity.Common, $"{place}", place: place))
                .ToDictionary(static card => card.itemID),
        };
        for (var i = 0; i < 68; i++)
        {
            var card = Card((Rarity)(i % 3), $"{i}", i < 8 ? Model : OtherModel, condition: (byte)(i % 5 == 3 ? 20 : 100), repairs: i % 10 == 3,
                place: CarDetailClass.Camshaft);
            Inventory.Now.Cards[card.itemID] = card;
        }
        return UiController.Create().And<UiController, ListOpener>();
    }

    /// <summary>A card as it looks beside a car. The one called "on" is fitted to that car, and the one called "new" is new to the player.</summary>
    private static Component Show(ItemSettings card)
    {
        var car = new CarInfo { carName = Model, carInstalledCards = { ["other"] = Card(Rarity.Rare, "other") } };
        if (card.itemID == "on") car.carInstalledCards = new() { ["on"] = card };
        card.notificationNeeded = card.itemID == "new";
        var shown = ItemUiSettings.Make(static card => card.Select(value: true, forSale: false));
        shown.Show(card, car);
        return shown;
    }

    /// <param name="place">Its place on the car. Without it the id's length decides, so that many are seen.</param>
    private static ItemSettings Card(Rarity rarity, string id, string model = Model, byte condition = 100, bool repairs = false,
        CarDetailClass? place = null)
    {
        var shown = place ?? (CarDetailClass)(id.Length % 9);
        var strength = 8 + 11 * (int)rarity;
        return new ItemSettings(shown.ToString(), id, model, col: "", shown, DetailPerk.None, (int)rarity, strength, strength + 5, strength - 3, strength,
            condition, repairs, DateTime.UtcNow, mechanicFactor: 20);
    }

    /// <summary>Opens the list after the garage has started, because that first opens a screen of its own choice.</summary>
    private sealed class ListOpener : Component
    {
        protected override void OnStart() => UiController.instance!.SwitchScreen(ScreenId.DetailCards);
    }
}
