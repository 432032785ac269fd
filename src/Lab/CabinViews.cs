using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// Photographs what the driver of each car sees, also with the body kits that bring other instruments, and all instrument clusters close up, and ends.
/// The pictures go to --sheet FOLDER, or to the current one; --car NAME,NAME chooses some cars, --sky night makes it night, and --cat sets a cat on
/// every dashboard.
/// </summary>
[Scene("CabinViews", Furniture.None)]
public static class CabinViews
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = LabOptions.Sky == "night" ? SkyLook.AtNight : SkyLook.Day;
        new SceneObject("Photographer").Add<CabinPhotographer>();
    }
}

/// <summary>Sits down in one car after the other.</summary>
public sealed class CabinPhotographer : Photographer
{
    private const int Width = 640, Height = 360;

    /// <summary>Lets the instruments show what they would in a fast bend.</summary>
    private static void Feed(Dashboard dashboard)
    {
        dashboard.CameraChangeCallback(Tarvo_Camera.CameraMode.FPS);
        dashboard.SetSpeed(LabOptions.Speed);
        dashboard.SetRPM(5600);
        dashboard.SetNos(0.72f);
        dashboard.SetTemperature(0.46f);
        dashboard.SetGear("4");
        dashboard.SetDriveMode(false);
        dashboard.SetOilLevel(0.83f);
        dashboard.SetTiresCondition(0.64f);
        dashboard.SetTotalKm(1284);
        dashboard.SetTotalFlyTime(754);
        dashboard.SetLightEnabled(true);
        dashboard.SetIsDrifting(false);
    }

    protected override IEnumerator Shoot()
    {
        var folder = LabOptions.Sheet.Value ?? ".";
        using var target = new RenderTexture(Width, Height);
        var (cabins, clusters) = (new PictureSheet(Width, Height, 3), new PictureSheet(Width, Height, 4));
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Target, camera.Near) = (target, 0.05f);
        Stagecraft.Floor(null, 60, Vector3.Zero);
        foreach (var (id, kit) in Models.SelectMany(static id => Clusters.KitsOf(id).Prepend(0).Select(kit => (id, kit))))
        {
            var car = CarSkin.Show(CarLook.Stock(id).With(TunningType.bKit, kit));
            car.OnCameraChanged(Tarvo_Camera.CameraMode.FPS, characterCameraActive: false);
            camera.Transform.Position = car.CarConfig.FPCameraPoint.position;
            foreach (var dashboard in car.Object.GetInChildren<Dashboard>(hidden: true)) Feed(dashboard);
            for (var frame = 0; frame < 3; frame++) yield return null;
            // The cat is rarely there in the game; here it sits in every third car.
            if (cabins.Count % 3 == 1 || LabOptions.Cat) car.Object.FirstInChildren<CatBehaviour>(hidden: true)!._parent.Active = true;
            (camera.FieldOfView, camera.Transform.LocalAngles) = (60, Vector3.Zero);
            camera.Render();
            cabins.Add(target.Read());
            car.Object.Destroy();
        }
        // High above the floor, where nothing else gets into the picture.
        camera.Transform.Position = new Vector3(0, 9, -0.4f);
        camera.FieldOfView = 28;
        foreach (var name in Clusters.Names)
        {
            var cluster = Template.Create<Dashboard>(Clusters.PathOf(name))!;
            cluster.Transform.Position = new Vector3(0, 9, 0);
            Feed(cluster);
            yield return null;
            camera.Render();
            clusters.Add(target.Read());
            cluster.Object.Destroy();
        }
        cabins.Save(Path.Combine(folder, "cabins.png"));
        clusters.Save(Path.Combine(folder, "clusters.png"));
    }
}
