using Orvo.Game.Match;
using Orvo.Game.Vehicle;

namespace Orvo.Content.Maps;

/// <summary>Lets a player drive on a map when no match brought a car.</summary>
internal static class MapDrive
{
    public static Tarvo_CarControllerV3 Start(string map)
    {
        new SceneObject("Effects").Add<EffectVolume>(volume => (volume.Order, volume.Profile) = (1, new Effects()));
        var camera = StartCam.Create();
        var net = new RoadNet(MapWorkshop.Design(map).Roads);
        var spot = net.Sections[0].Spots[3];
        var car = DriveCar.Build(CarSheet.Find(App.Options.GetValueOrDefault("car", "SARN")) ?? "TOKARI_SARN", spot.Place + Vector3.UnitY * 0.1f);
        car.Transform.Rotation = Maths.LookRotation(spot.Forward);
        car.Object.Add<DriveGuide>();
        Tarvo.RegisterPlayerVehicle(car, isControllable: true);
        camera.SetTarget(car.Object);
        DrivingScreen.Build();
        return car;
    }
}
