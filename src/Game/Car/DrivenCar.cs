using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;

namespace Orvo.Game.Car;

/// <summary>
/// One of the game's cars, ready to drive in any scene: body, wheels, engine, lamps, flames and sounds. Register it as the player's, or
/// write its inputs.
/// </summary>
public static class DrivenCar
{
    /// <param name="prepare">Changes the skin's settings before it builds the car, such as <see cref="CarSkin.IsMerged"/>.</param>
    public static Tarvo_CarControllerV3 Build(CarLook look, Vector3 place, Action<CarSkin>? prepare = null)
    {
        var thing = new SceneObject("Car");
        thing.Transform.Position = place;
        var skin = thing.Add<CarSkin>();
        skin.Choose(look);
        prepare?.Invoke(skin);
        var config = skin.CarConfig;
        var car = BuildChassis(thing, config);
        skin.Drive(car);
        car.Tacom.SetFactoryANOM(look.Model);
        thing.Add<NitroSound>(nitro => nitro._carController = car);
        BareCar.Start(car).ByItself();
        return car;
    }

    /// <summary>The same with a car as it left the works.</summary>
    public static Tarvo_CarControllerV3 Build(string model, Vector3 place) => Build(CarLook.Stock(model), place);

    /// <summary>What every car needs to drive, whatever builds its looks: wheels where its model has them, nitro, and places for cameras.</summary>
    public static Tarvo_CarControllerV3 BuildChassis(SceneObject thing, CarConfig config)
    {
        var car = BareCar.Build(thing, CarMeasures.Of(config));
        car.useNOS = true;
        PlaceEyes(thing, config);
        return car;
    }

    /// <summary>Fits a chassis to another model than the one that it was built for, since some matches lend cars.</summary>
    public static void Reshape(Tarvo_CarControllerV3 car, CarConfig config)
    {
        var measures = CarMeasures.Of(config);
        BareCar.Shape(car.Object, measures);
        car.Outline = BareCar.OutlineOf(measures);
        PlaceEyes(car.Object, config);
        car.InitCarSoundConfiguration(config.CarName);
    }

    private static void PlaceEyes(SceneObject thing, CarConfig config)
    {
        thing.FirstInChildren<Tarvo_HoodCamera>()!.Transform.LocalPosition = config.FPCameraPoint.position;
        thing.FirstInChildren<Tarvo_FrontCamera>()!.Transform.LocalPosition = config.FrontCameraPoint.position;
    }
}
