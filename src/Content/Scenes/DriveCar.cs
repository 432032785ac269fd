/*
 * Turns one of the game's car configurations into a drivable car. Build measures the
 * configuration, has BareCar make the working car to those measures, copies over camera points and
 * wheel type, lets Dress hang the visible shell and wheels on it, and calls BareCar.Start once all
 * that is in place.
 */
using Orvo.Content.Cars;
using Orvo.Game.Vehicle;

namespace Orvo.Content;

/// <summary>A car for the test ground: one of the game's own, with the body and the wheels that its size asks for.</summary>
public static class DriveCar
{
    public static Tarvo_CarControllerV3 Build(string id, Vector3 place, CarDress? dress = null)
    {
        var config = CarWorkshop.Config(id) ?? throw new ArgumentException($"There is no car \"{id}\".", nameof(id));
        // Wheel 0 serves as a front wheel and wheel 2 as a rear one. The track is twice the front
        // wheel's X, so the wheels must mirror about the car's middle, and the hub's height stands
        // in for the radius, which holds when the car's origin lies at ground level.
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
        thing.FirstInChildren<Tarvo_HoodCamera>()!.Transform.LocalPosition = config.FPCameraPoint.position;
        thing.FirstInChildren<Tarvo_FrontCamera>()!.Transform.LocalPosition = config.FrontCameraPoint.position;
        if (Tarvo_Camera.Instance is { } camera) (camera.TPSDistance, camera.TPSHeight) = (config.TPCDistance, config.TPCHeight);
        (car.useNOS, car.NoS, car.NosCapacity) = (true, 100, 100);
        Dress(car, CarPreview.Build(id, dress, thing));
        _ = BareCar.Start(car);
        return car;
    }

    // The shell leans on its springs; the wheels leave it for their mounts.
    private static void Dress(Tarvo_CarControllerV3 car, SceneObject looks)
    {
        car.chassis = looks;
        looks.Add<Tarvo_Chassis>().Init(car);
        // The list is taken before any wheel moves, because SetParent changes the children being
        // walked. Wheels pair with mounts by order.
        var wheels = looks.Transform.Children.Where(part => part.Object.Name == "Wheel").ToList();
        for (var i = 0; i < wheels.Count; i++)
        {
            wheels[i].SetParent(car.wheelTransforms[i], keepWorld: false);
            wheels[i].SetLocalPose(Vector3.Zero, Quaternion.Identity);
        }
    }
}
