using Orvo.Contract;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;

namespace Orvo.Tests.Workshop.Places;

public sealed class OwnCarTests : WholeGame
{
    private readonly CarManager cars;

    public OwnCarTests()
    {
        Own("one", "HALVREN_PIM");
        Own("broken", "NOBODY_MADE_THIS");
        cars = CarManager.Create(new SceneObject("Stage").Transform);
        Until(() => cars.currentCarInstanceId == "one");
    }

    /// <summary>A car that cannot be put together is no reason to lose the one that stands there.</summary>
    [Fact]
    public void A_broken_car_changes_nothing_and_the_next_one_can_be_chosen()
    {
        Expect("NOBODY_MADE_THIS");
        var old = cars.currentCarInstance;
        var attempt = cars.CreateCar(CarPark.Now.Cars["broken"]);
        Until(() => attempt.IsCompleted);
        Assert.Equal(("one", old, 0), (cars.currentCarInstanceId, cars.currentCarInstance, CarManager.currentCarIndex));

        Own("two", "HALVREN_PIM");
        cars.SetCar(2);
        Until(() => cars.currentCarInstanceId == "two");
        Assert.True(old!.IsDestroyed);
        Assert.Equal((2, CarPark.Now.Cars["two"]), (CarManager.currentCarIndex, CarPark.Now.Current));
    }

    /// <summary>The reflection in the floor is a car of its own. It shows the same parts, and its wheels stand at the same angles.</summary>
    [Fact]
    public void The_mirrored_car_wears_what_the_real_one_wears()
    {
        cars.Set(Alignment.FrontCamber, 0.9f);
        cars.currentCarSkin!.ReplaceOnePart(TunningType.splr, 2);
        var all = cars.currentCarInstance!.Object.GetInChildren<CarSkin>(hidden: true);
        // Place 7 is the spoiler's.
        Until(() => all.All(static car => car.Look.Parts[7] == 2));
        // The car itself, the one that casts its shadow, and the mirrored one.
        Assert.Equal([0.9f, 0.9f, 0.9f], all.Select(static car => car.Look.Front.Stance.Camber));
        Assert.Equal(0.9f, WheelFitment.Get("one", WheelFitment.FrontCamber, 0));
        Assert.Equal(0, WheelFitment.Get("two", WheelFitment.FrontCamber, 0));
    }

    private static void Own(string id, string model)
    {
        CarPark.Now.Cars[id] = new CarInfo { carId = id, carName = model };
        CarPark.Now.Tuning[id] = new CarInstanceTuning();
    }
}
