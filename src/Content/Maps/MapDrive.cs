/*
 * Sets up a drive without a match: it adds effects, builds a car at a start place, registers it as
 * the player's and points the camera at it. The scene's camera must exist before Start is called.
 */
using Orvo.Game.Match;
using Orvo.Game.Vehicle;

namespace Orvo.Content.Mapmaking;

/// <summary>Lets a player drive on a map when no match brought a car.</summary>
internal static class MapDrive
{
    public static Tarvo_CarControllerV3 Start(MatchMap map)
    {
        new SceneObject("Effects").Add<EffectVolume>(volume => (volume.Order, volume.Profile) = (1, new Effects()));
        var camera = Tarvo_Camera.Instance!;
        var start = map.pathConfigs.Count > 0 ? map.pathConfigs[0].spawnPointsParent.Children[0] : map.RespawnPositionArena[0].Transform;
        var car = DriveCar.Build(CarSheet.Find(App.Options.GetValueOrDefault("car", "SARN")) ?? "TOKARI_SARN", start.Position + Vector3.UnitY * 0.1f);
        car.Transform.Rotation = start.Rotation;
        car.Object.Add<DriveGuide>();
        // The leading 0 keeps an empty value readable: "2" becomes "02" and picks path 2, while
        // nothing picks path 0.
        if (App.Options.ContainsKey("watch")) car.Object.Add<RouteDriver>().Follow(map.pathConfigs[int.Parse("0" + App.Options["watch"])]);
        Tarvo.RegisterPlayerVehicle(car, isControllable: true);
        camera.SetTarget(car.Object);
        DrivingScreen.Build();
        return car;
    }
}
