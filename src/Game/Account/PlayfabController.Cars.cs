using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// The player's cars. All are known from the start; tuning, cards and wear are read for the one in the garage, and for others when first shown.
public partial class PlayfabController
{
    public async Task GetUserCars()
    {
        var park = CarPark.Now;
        await Loaded(PacksStep);
        park.Fill(await ServerApi.Cars.GetUserCars().Needed());
    }

    public Task GetUserCarsTuning() => OfCurrentCar(ReadTuning);
    public Task GetUserCarsEquippedDetails() => OfCurrentCar(ReadCards);
    public Task GetOilTiresAndOdo() => OfCurrentCar(ReadWear);

    /// <summary>Reads the cards that lie on a car afresh. Only tests call it: the game keeps them up to date by the server's other answers.</summary>
    public Task GetCarEquippedDetails(string carId) => OfCar(carId, ReadCards);

    /// <summary>Reads everything about a car that is new or shown for the first time. Throws when the server does not answer.</summary>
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
        var park = CarPark.Now;
        // A car from a pack may bring a place of its own, so packs are unpacked first.
        await Loaded(PacksStep);
        (park.Capacity, park.Extensions) = await ServerApi.Garage.GetGarageExtensions().Needed();
        park.TellExtensions();
    }

    /// <summary>The cars for sale, as they leave the works.</summary>
    public async Task GetAvailableCars()
    {
        var catalogue = Catalogue.Now;
        var models = await ServerApi.Cars.GetAvailableCars().Needed();
        var (cards, colors) = (ServerApi.Cars.GetCarANOM(), ServerApi.Cars.GetDefaultColors(models));
        foreach (var (model, factoryCards) in await cards.Needed())
        {
            if (catalogue.Cars.TryGetValue(model, out var offer))
                offer.carInstalledCards = [.. factoryCards.Select(card => CardItems.ReadFactoryCard(card, model)).OfType<ItemSettings>()];
            else Log.Warn($"carServerInfo not contains key: {model}.");
        }
        var painted = new Dictionary<string, CarColors>();
        foreach (var color in await colors.Needed()) painted[color.carId] = color;
        (catalogue.CarColors, catalogue.Models) = (painted, models);
    }

    private static async Task ReadTuning(CarPark park, CarInfo car) => park.Keep(car.carId, await ServerApi.Cars.Tuning.GetCarTuning(car.carId).Needed());

    private static async Task ReadCards(CarPark park, CarInfo car)
    {
        var items = await ServerApi.Cars.GetEquippedDetails(car.carId, car.carName).Needed();
        car.carInstalledCards = items.ToDictionary(static item => item.ItemInstanceId, item => item.GetItemSettings() ?? item.GetPlainCard(car.carName));
    }

    private static async Task ReadWear(CarPark park, CarInfo car) =>
        (car.oil, car.tires, car.odometer) = await ServerApi.Cars.GetOilTiresAndOdo(car.carId).Needed();

    private async Task OfCurrentCar(Func<CarPark, CarInfo, Task> read)
    {
        var park = CarPark.Now;
        await Loaded("Cars");
        if (park.Current is { } car) await read(park, car);
    }

    private static Task OfCar(string id, Func<CarPark, CarInfo, Task> read) =>
        CarPark.Now.Cars.TryGetValue(id, out var car) ? read(CarPark.Now, car) : Task.CompletedTask;
}
