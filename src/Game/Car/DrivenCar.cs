using Orvo.Game.Base;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Car;

/// <summary>
/// One of the game's cars, ready to drive in any scene: body, wheels, engine, lamps, flames and sounds. Register it as the player's, or
/// write its inputs.
/// </summary>
public static class DrivenCar
{
    public static Tarvo_CarControllerV3 Build(string id, Vector3 place, CarDress? dress = null)
    {
        var config = CarSpawner.ReadCarConfig(id) ?? throw new ArgumentException($"There is no car \"{id}\".", nameof(id));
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

        CarHandling.Of(id).Fit(car);
        car.useNOS = true;
        car.Tacom.SetFactoryANOM(id);

        var shown = ShownCar.Build(id, dress, thing);
        // It is measured by the wheels, which leave for their mounts.
        CarShade.Lay(shown.Object, ~(1 << GameLayers.CarOther));
        Mount(car, shown);
        _ = BareCar.Start(car);
        return car;
    }

    // The shell leans on its springs; the wheels leave it for their mounts.
    private static void Mount(Tarvo_CarControllerV3 car, ShownCar shown)
    {
        var body = shown.Body;
        car.chassis = body.VisualsObject;
        body.VisualsObject.Get<Tarvo_Chassis>()!.Init(car);
        var wheels = shown.WheelObjects.ToArray();
        for (var i = 0; i < wheels.Length; i++)
        {
            wheels[i].SetParent(car.wheelTransforms[i], keepWorld: false);
            wheels[i].SetLocalPose(Vector3.Zero, Quaternion.Identity);
            shown.Wheels.RimSettings[i].Init(car.wheelColliders[i]);
        }
        car.Dashboards = [.. body.Dashboards.OfType<Dashboard>()];
        car.InitDashboards(isLocalPlayer: true);
        if (Camera.Main is { } camera) body.VisualsObject.Get<Tarvo_LightsController>()!.Init(car, camera.Transform, Layers.All);
        body.EngineSound?.Init(car);
        var range = OrvoSettings.Instance.GetCarSoundConfig(shown.Config.CarName).exhaustRange;
        foreach (var pipe in body.ExhaustsControllers)
            pipe.Init(car, body.Exhausts, body.EngineSound?.FlameEvent ?? "", body.EngineSound?.FlameTailEvent ?? "", range);
        car.Object.Add<NitroSound>(nitro => nitro._carController = car);
    }
}
