using Orvo.Engine.Physics;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match.Party;
using Orvo.Game.World;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>Everything that party modes put onto roads and roofs. --sky night makes it dark.</summary>
[Scene("PartyThings", Furniture.None)]
public static class PartyThings
{
    private static readonly string[] OnRoad = ["NewBoosters/BoosterGear", "Crown", "Well", "NewBoosters/Pumpkin"];
    private static readonly string[] OnRoofs = ["CrownOnRoof", "BombOnRoof", "HunterOnRoof"];

    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = LabOptions.Sky == "night" ? SkyLook.AtNight : SkyLook.Day;
        Stagecraft.Floor(null, 300, Vector3.Zero);
        new SceneObject("Ground").Add<BoxCollider>(static ground => (ground.Size, ground.Center) = (new Vector3(300, 1, 300), new Vector3(0, -0.5f, 0)));
        PartyTemplates.Register();
        for (var i = 0; i < OnRoad.Length; i++) Template.Create(OnRoad[i])!.Transform.Position = new Vector3((i - 1.5f) * 4.2f, 0, 2);
        for (var i = 0; i < OnRoofs.Length; i++)
        {
            var car = CarSkin.Show(CarList.All[i * 4 + 1].Id);
            car.Transform.Position = new Vector3((i - 1) * 4, 0, -4);
            Template.Create(OnRoofs[i], car.Object)!.Transform.LocalPosition = new Vector3(0, car.CarConfig.triggerTRS.scale.y + 0.35f, 0);
        }
        VororuvCan.Hide("Sample", new Vector3(4.2f, 0, -8));
        new SceneObject("Well and bomb").Add<WellAndBomb>();
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = 50;
        camera.Transform.Position = new Vector3(3, 3.4f, -14);
        camera.Transform.LookAt(new Vector3(0, 1.4f, 0));
    }

    /// <summary>Opens the well again and again, and lets a bomb fall behind it each time.</summary>
    private sealed class WellAndBomb : Component
    {
        private const float SecondsBetween = 5;

        protected override void OnStart() => StartRoutine(Repeat());

        private IEnumerator Repeat()
        {
            while (true)
            {
                Scenes.First<Well>()!.Open(static () => { });
                Template.Create("Game/Bombardment")!.Transform.Position = new Vector3(-8, 30, 14);
                yield return Wait.Seconds(SecondsBetween);
            }
        }
    }
}
