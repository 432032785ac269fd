using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>The player's cars and the garage around them; keys are the cars' instance ids.</summary>
public sealed class CarPark : PlayerState<CarPark>
{
    private const string DriveTypesKey = "WheelTypes";

    private CarInfo? lent;

    static CarPark() => Loop.Restarted += ExtensionsLoaded.Clear;

    public static Signal ExtensionsLoaded { get; } = new();

    private static string CurrentKey => Identity.Own("currentCarIndex");

    /// <summary>In the order in which they came.</summary>
    public OrderedDictionary<string, CarInfo> Cars { get; set; } = [];
    /// <summary>Known only for the cars that were shown so far.</summary>
    public Dictionary<string, CarInstanceTuning> Tuning { get; set; } = [];
    public int Capacity { get; set; } = 2;
    public List<GarageExtension> Extensions { get; set; } = [];
    /// <summary>What more places and the garage's tools cost.</summary>
    public GarageInfo? Info { get; set; }
    /// <summary>The player has just driven the demonstration race to its end. Nothing in the game reads it.</summary>
    public bool DemoRace { get; set; }
    /// <summary>The server has given cars that the garage still has to take in.</summary>
    public bool RequestToLoadCarPack => AwaitedPacks > 0;

    /// <summary>How many such cars there are: several may have been won one after another.</summary>
    public int AwaitedPacks { get; set; }
    /// <summary>Which wheels drive each car, as far as that is known. This computer keeps it, so that the garage can show it before a car's tuning is loaded.</summary>
    public Dictionary<string, WheelType> DriveTypes => field ??= Store.Main.Get<Dictionary<string, WheelType>>(DriveTypesKey) ?? [];

    /// <summary>Which wheels drive a car: those of its model, until its tuning is known.</summary>
    public WheelType DriveOf(CarInfo car) => DriveTypes.TryGetValue(car.carId, out var known) ? known : CarList.DriveOf(car.carName);

    /// <summary>The position of the car that the player has chosen, also for his matches; the first car's if that one is gone.</summary>
    public int CurrentIndex
    {
        get => Store.Main.GetInt(CurrentKey) is var index && index >= 0 && index < Cars.Count ? index : 0;
        set => Store.Main.Set(CurrentKey, value);
    }

    /// <summary>The chosen car; a player without one drives what he is lent. Which car stands in the garage by now is the CarManager's currentCar.</summary>
    public CarInfo? Current => Cars.Count > 0 ? Cars.GetAt(CurrentIndex).Value : lent;

    /// <summary>Lets a player who has no car yet drive this model. It has no instance id, and nothing of it is kept.</summary>
    public void Lend(string model)
    {
        lent = new CarInfo { carName = model };
        Tuning[lent.carId] = new CarInstanceTuning();
    }

    /// <summary>The number of places that sets the price of the next one. Those of cars from the club and from daily rewards don't count.</summary>
    public int PaidCapacity => Capacity - Cars.Values.Count(static car => car.Origin().HasOwnPlace());

    /// <summary>There is no place for one more car.</summary>
    public bool IsFull => Cars.Count >= Capacity;

    /// <summary>The key of the text that tells what helps when the garage is full.</summary>
    public string FullHint => Info is not null && NextPlacePrice is null ? "sellCarForPlace" : "buyCarCapacity";

    /// <summary>What the next place costs; none when there are no more, or until <see cref="Info"/> is loaded.</summary>
    public CurrencyAmount? NextPlacePrice => Info?.garageCapacityPrices.ElementAtOrDefault(PaidCapacity);

    /// <summary>Takes over the player's cars; what is known of those that he had stays until it is read afresh.</summary>
    public void Fill(IEnumerable<Character> owned)
    {
        const string FromShop = "car";
        var cars = new OrderedDictionary<string, CarInfo>();
        foreach (var (id, model, origin) in owned)
            cars[id] = Cars.GetValueOrDefault(id) ?? new CarInfo { carId = id, carName = model, pack = origin == FromShop ? null : origin };
        Cars = cars;
    }

    public void Keep(string car, CarInstanceTuning tuning)
    {
        Tuning[car] = tuning;
        var model = Cars.GetValueOrDefault(car)?.carName;
        DriveTypes[car] = model is null ? tuning.WheelType : tuning.DriveOf(CarList.DriveOf(model));
        Store.Main.Set(DriveTypesKey, DriveTypes);
    }

    /// <summary>One more place for a car. Open lists show it at once.</summary>
    public void AddPlace()
    {
        Capacity++;
        TellExtensions();
    }

    public void TellExtensions() => ExtensionsLoaded.Raise();
}
