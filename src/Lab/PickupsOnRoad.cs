using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Pickups;
using Orvo.Places;
using static Orvo.Game.Data.Booster;

namespace Orvo.Lab;

/// <summary>Every pickup that a match can lay on its road, and a car to compare. --sky night makes it dark.</summary>
[Scene("PickupsOnRoad", Furniture.None)]
public static class PickupsOnRoad
{
    private const int InRow = 7;
    private const float Apart = 3.4f;

    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = LabOptions.Sky == "night" ? SkyLook.AtNight : SkyLook.Day;
        Stagecraft.Floor(null, 300, Vector3.Zero);
        MatchTemplates.Register();
        var kinds = Enum.GetValues<BoosterType>().Where(static kind => PickupLooks.GetBoosterIcon(kind) is not null).ToArray();
        for (var i = 0; i < kinds.Length; i++)
            BoosterSpawner.SpawnBooster(kinds[i], new Vector3((i % InRow - InRow / 2) * Apart, 0, i / InRow * 6), parent: null,
                boosterPoint: i, onlyLocalDestroy: false, enableHighLight: true);
        CarSkin.Show(CarList.All[3].Id).Transform.Position = new Vector3(0, 0, -6);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = 55;
        camera.Transform.Position = new Vector3(5, 2.8f, -14);
        camera.Transform.LookAt(new Vector3(0, 1.4f, 4));
    }
}
