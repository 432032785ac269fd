using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Details;
using Orvo.Game.Widgets;
using Orvo.Places;
using Orvo.Places.Halls;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>The garage with a panel for those who make cars.</summary>
[Scene("CarTests")]
public static class CarTests
{
    private const int OverScreens = 3;

    public static IEnumerable Build()
    {
        foreach (var step in OldGarage.Build()) yield return step;
        Canvas.Create("Car tests", OverScreens).Holds(CarTestHelper.Make());
    }
}

/// <summary>
/// Brings any car into the garage without buying it, tries its parts in turn, sells cards and grants experience. Only the sale and the experience are kept.
/// </summary>
public sealed class CarTestHelper : Component
{
    private const int Stat = 100;
    private const string Plate = "test", Grey = "797979";

    private int idCounter;
    private TextInput carNameIF = null!, InputExperience = null!;

    public static Component Make()
    {
        var panel = Column(10, (20, 16), name: "Car tests").OnPanel().Width(520).Pin(Place.Left, 24);
        var made = panel.Object.Add<CarTestHelper>();
        return panel.Holds(
            Row(8).Holds(made.carNameIF = TextInput(maxLength: 40, name: "carNameIF").Grow(), Button("Add car", made.AddCarInfo, "Add car")),
            Row(8).Holds(
                made.InputExperience = TextInput(maxLength: 10, name: "InputExperience").Grow(),
                Button("Add XP", made.AddExperience, "Add experience")),
            Toggle("Fit without buying", changed: SetTestMode),
            Button("Sell all free cards", static () => DetailWorkshop.Sell([.. Inventory.Now.Cards.Values]), "Clean"),
            Stepper("Front bumper", TunningType.bFront),
            Stepper("Rear bumper", TunningType.bBack),
            Stepper("Side skirts", TunningType.bSide),
            Stepper("Spoiler", TunningType.splr),
            Stepper("Bonnet", TunningType.bHood),
            Stepper("Body kit", TunningType.bKit));
    }

    private static void SetTestMode(bool value) => CarManager.instance?.testMode = value;

    private static Component Stepper(string text, TunningType place) => Row(8).Holds(
        Text(text, Theme.Small).Grow(),
        IconButton(Icon.Left, () => UpdateCarTunning(place, -1), text + " -"),
        IconButton(Icon.Right, () => UpdateCarTunning(place, 1), text + " +"));

    // The parts form a ring: past the last one comes the stock one, and the other way round.
    private static void UpdateCarTunning(TunningType place, int step)
    {
        if (CarManager.instance?.currentCarSkin is not { } car) return;
        var point = PartPlace.Of(place)!.Point;
        var count = Math.Max(1, car.CarConfig.CountAt(point));
        car.Wear(car.Look.With(place, (car.Look.Parts[point] + step + count) % count));
    }

    private async Task AddCarInfo()
    {
        var model = carNameIF.Text;
        if (CarList.Find(model) is null)
        {
            AnimationManager.instance?.ShowPopUpMessage("PREFAB NOT FOUND!");
            return;
        }
        var car = new CarInfo { carId = idCounter.ToString(), carName = model };
        foreach (var part in Enum.GetValues<CarDetailClass>())
        {
            var id = ((int)part).ToString();
            car.carInstalledCards[id] = new ItemSettings("itemName", id, model, col: "", part, DetailPerk.None, rarity: 0, Stat, Stat, Stat, Stat,
                condition: 100, repairs: false, repairsStartTime: default, mechanicFactor: 1);
        }
        var park = CarPark.Now;
        park.Cars[car.carId] = car;
        park.Tuning[car.carId] = new CarInstanceTuning { paint = new Paint { color = Grey }, plate = Plate, glass = new Glass { alpha = 2, color = "000000" } };
        idCounter++;
        if (await CarManager.instance!.CreateCar(car)) park.CurrentIndex = park.Cars.IndexOf(car.carId);
    }

    private async Task AddExperience()
    {
        if (!uint.TryParse(InputExperience.Text, out var amount) || PlayfabController.instance is not { } client) return;
        Log.Info(await client.AddCareerExperience((int)Math.Min(amount, int.MaxValue)) ? $"{amount} experience added." : "The experience was refused.");
    }
}
