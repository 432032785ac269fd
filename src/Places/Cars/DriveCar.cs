using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Workshop.Carmaking;

namespace Orvo.Places.Cars;

/// <summary>
/// One of the game's cars, ready to drive in any scene: body, wheels, engine, lamps, flames and sounds. Register it as the player's, or
/// write its inputs.
/// </summary>
public static class DriveCar
{
    private static readonly string[] Classes = ["D", "C", "B", "A", "S"];

    public static Tarvo_CarControllerV3 Build(string id, Vector3 place, CarDress? dress = null)
    {
        dress ??= new CarDress();
        var config = CarWorkshop.Config(id) ?? throw new ArgumentException($"There is no car \"{id}\".", nameof(id));
        Vector3 front = config.wheels[0]!.position, rear = config.wheels[2]!.position;
        var size = (Vector3)config.triggerTRS.scale;
        var thing = new SceneObject("Car");
        thing.Transform.Position = place;
        var car = BareCar.Build(thing, new CarMeasures
        {
            Length = size.Z,
            Width = size.X,
            Height = size.Y,
            FrontAxle = front.Z,
            Wheelbase = front.Z - rear.Z,
            Track = front.X * 2,
            WheelRadius = front.Y,
        });
        car.WheelTypeChoice = config.wheelsType;
        car.TPCameraAnchor!.LocalPosition = config.TPCameraAnchor.position;
        thing.FirstInChildren<Tarvo_HoodCamera>()!.Transform.LocalPosition = (Vector3)config.FPCameraPoint.position + new Vector3(0, -0.03f, 0.14f);
        thing.FirstInChildren<Tarvo_FrontCamera>()!.Transform.LocalPosition = config.FrontCameraPoint.position;
        if (Tarvo_Camera.Instance is { } camera) (camera.TPSDistance, camera.TPSHeight) = (config.TPCDistance, config.TPCHeight);

        var rank = Array.IndexOf(Classes, CarWorkshop.Cars.First(entry => entry.Id == id).Class);
        var (power, hold) = (0.1f + 0.2f * rank, 0.15f + 0.18f * rank);
        thing.Add<ClassPerformance>(performance => (performance.accelerationCoef, performance.massCoef) = (power, hold));
        CarPower.Apply(car, power, hold);
        CarHandling.Of(id).Fit(car);
        (car.useNOS, car.NoS, car.NosCapacity, car.NoSConsumption) = (true, 100, 100, 20);

        var looks = CarPreview.Build(id, dress, thing);
        CarShade.Add(looks);
        Mount(car, looks);
        DriveFittings.Add(car, looks, id, [.. PartsOf(config, dress)]);
        _ = BareCar.Start(car);
        return car;
    }

    // The shell leans on its springs; the wheels leave it for their mounts.
    private static void Mount(Tarvo_CarControllerV3 car, SceneObject looks)
    {
        car.chassis = looks;
        looks.Add<Tarvo_Chassis>().Init(car);
        var wheels = looks.Transform.Children.Where(part => part.Object.Name == "Wheel").ToList();
        for (var i = 0; i < wheels.Count; i++)
        {
            wheels[i].SetParent(car.wheelTransforms[i], keepWorld: false);
            wheels[i].SetLocalPose(Vector3.Zero, Quaternion.Identity);
        }
    }

    private static IEnumerable<TuningPart> PartsOf(CarConfig config, CarDress dress)
    {
        IEnumerable<string?> paths = dress.Parts[1] > 0
            ? [config.TuningPartsPaths![1][dress.Parts[1]]]
            : Enumerable.Range(2, dress.Parts.Length - 2).Select(slot => config.TuningPartsPaths![slot][dress.Parts[slot]]);
        return paths.Prepend(config.BasePartsPath).Select(AssetsLoader.LoadAsset<TuningPart>).OfType<TuningPart>().SelectMany(All);

        static IEnumerable<TuningPart> All(TuningPart part) => part.ChildParts.SelectMany(All).Prepend(part);
    }
}
