using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// The player's cars. All are known from the start; tuning, cards and wear are read for the one in the garage, and for another when it is shown first.
public partial class PlayfabController
{
    private static readonly string[] WearKeys = ["oil", "tir", "odo"];

    public async Task GetUserCars()
    {
        var park = CarPark.Now;
        park.Fill(await Backend.GetCharacters());
    }

    public Task GetUserCarsTuning() => OfCurrentCar(ReadTuning);
    public Task GetUserCarsEquippedDetails() => OfCurrentCar(ReadCards);
    public Task GetOilTiresAndOdo() => OfCurrentCar(ReadWear);

    /// <summary>Reads the cards that lie on a car afresh.</summary>
    public Task GetCarEquippedDetails(string carId) => OfCar(carId, ReadCards);

    /// <summary>Reads everything about a car that is shown for the first time, or has just been bought. Fails like every request.</summary>
    /// <param name="newCar">The player did not have it before.</param>
    public async Task AddUserCarRoutine(string carId, string carName, bool newCar, string? pack = null)
    {
        var park = CarPark.Now;
        if (newCar) park.Cars[carId] = new CarInfo { carId = carId, carName = carName, pack = pack };
        if (!park.Cars.TryGetValue(carId, out var car)) return;
        await Task.WhenAll(ReadCards(park, car), ReadTuning(park, car), ReadWear(park, car));
        RaiseCarDataAdded(carId, park.Tuning[carId]);
    }

    public async Task GetUserGarageExtensions()
    {
        const int UsualCapacity = 2;
        var park = CarPark.Now;
        var result = await Backend.Run(GarageScripts.GetExtensions);
        park.Extensions = [.. Read<int[]>(Answer(result) ?? "").Select(static number => (GarageExtension)number).Where(Enum.IsDefined)];
        park.Capacity = int.TryParse(result.Response?.e, CultureInfo.InvariantCulture, out var capacity) ? capacity : UsualCapacity;
        park.TellExtensions();
    }

    /// <summary>Buys one more place; the garage pays for it and counts it when this has not failed.</summary>
    public Task ExtendGarageCapacity() => Answer(GarageScripts.BuyCapacity);

    public int GetUserGCapacityWithoutRewardedCar() => CarPark.Now.PaidCapacity;

    /// <summary>The cars for sale, as they leave the works.</summary>
    public async Task GetAvailableCars()
    {
        var catalogue = Catalogue.Now;
        var models = await Get<string[]>(CarScripts.GetAvailable);
        var (cards, colors) = (Get<CarANOM[]>(CarScripts.GetDefaultCards), Answer(CarScripts.GetDefaultColors, new ByIds(models)));
        foreach (var (model, anom) in await cards)
        {
            if (catalogue.Cars.TryGetValue(model, out var offer)) offer.carInstalledCards = [.. anom.Select(card => CardItems.ReadFactoryCard(card, model)).OfType<ItemSettings>()];
            else Log.Warn($"carServerInfo not contains key: {model}.");
        }
        var painted = new Dictionary<string, CarColors>();
        foreach (var color in Read<CarColors[]>(await colors ?? "")) painted[color.carId] = color;
        (catalogue.CarColors, catalogue.Models) = (painted, models);
    }

    private static async Task ReadTuning(CarPark park, CarInfo car) =>
        park.Keep(car.carId, Read<CarInstanceTuning>(await Answer(TuneScripts.Get, new ByCar(car.carId)) ?? ""));

    private static async Task ReadCards(CarPark park, CarInfo car)
    {
        var items = Read<ItemInstance[]>(await Answer(CarScripts.GetEquipped, new Equipped(car.carId, car.carName)) ?? "");
        car.carInstalledCards = items.ToDictionary(static item => item.ItemInstanceId, item => item.GetItemSettings() ?? item.GetPlainCard(car.carName));
    }

    private static async Task ReadWear(CarPark park, CarInfo car)
    {
        var wear = await Backend.GetCharacterData(car.carId, WearKeys);
        (car.oil, car.tires, car.odometer) = (Value("oil", 1), Value("tir", 1), Value("odo", 0));

        float Value(string key, float asNew) => float.TryParse(wear.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var value) ? value : asNew;
    }

    private async Task OfCurrentCar(Func<CarPark, CarInfo, Task> read)
    {
        await Loaded("Cars");
        var park = CarPark.Now;
        if (park.Current is { } car) await read(park, car);
    }

    private static Task OfCar(string id, Func<CarPark, CarInfo, Task> read) => CarPark.Now.Cars.TryGetValue(id, out var car) ? read(CarPark.Now, car) : Task.CompletedTask;

    /// <param name="id">The model.</param>
    /// <param name="anom">One text a card.</param>
    private sealed record CarANOM(string id, string[] anom);
}
