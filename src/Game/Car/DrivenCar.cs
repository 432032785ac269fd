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
    /// <param name="dress">Chooses parts and paint before the car is built; without it the car is as it left the works.</param>
    public static Tarvo_CarControllerV3 Build(string id, Vector3 place, Action<CarSkin>? dress = null)
    {
        var thing = new SceneObject("Car");
        thing.Transform.Position = place;
        var skin = thing.Add<CarSkin>();
        skin.Become(id);
        dress?.Invoke(skin);
        var config = skin.CarConfig;
        var car = BuildChassis(thing, config);
        if (Tarvo_Camera.Instance is { } camera) (camera.TPSDistance, camera.TPSHeight) = (config.TPCDistance, config.TPCHeight);
        skin.Drive(car);
        car.Tacom.SetFactoryANOM(id);
        thing.Add<NitroSound>(nitro => nitro._carController = car);
        BareCar.Start(car).ByItself();
        return car;
    }

    /// <summary>What every car drives on, whoever dresses it: wheels where its model has them, nitro, and places to look from.</summary>
    public static Tarvo_CarControllerV3 BuildChassis(SceneObject thing, CarConfig config)
    {
        var car = BareCar.Build(thing, CarMeasures.Of(config));
        car.useNOS = true;
        thing.FirstInChildren<Tarvo_HoodCamera>()!.Transform.LocalPosition = config.FPCameraPoint.position;
        thing.FirstInChildren<Tarvo_FrontCamera>()!.Transform.LocalPosition = config.FrontCameraPoint.position;
        return car;
    }
}
