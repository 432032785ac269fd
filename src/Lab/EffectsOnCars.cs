using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// Photographs every effect that a car can have, at its best moment, neon on the ground, and what stands on roofs, and ends. The pictures go to
/// --sheet FOLDER, or to the current one; --sky day makes it day, --car NAME chooses the car.
/// </summary>
[Scene("EffectsOnCars", Furniture.None)]
public static class EffectsOnCars
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = LabOptions.Sky == "day" ? SkyLook.Day : SkyLook.Dusk;
        new SceneObject("Photographer").Add<EffectsPhotographer>();
    }
}

public sealed class EffectsPhotographer : Photographer
{
    private const int Width = 640, Height = 420;

    protected override IEnumerator Shoot()
    {
        using var target = new RenderTexture(Width, Height);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.FieldOfView, camera.Target) = (25, target);
        camera.Transform.Position = new Vector3(5.6f, 2.9f, 7.2f);
        camera.Transform.LookAt(new Vector3(0, 0.75f, 0.3f));
        Stagecraft.Floor(null, 200, Vector3.Zero);
        var car = CarSkin.Show(Models.Last());
        var effects = car.CarVFX!;
        var sheet = new PictureSheet(Width, Height, 5);
        foreach (var effect in effects.controllers)
        {
            effect.SetActive(true);
            if (effect is Scan scan) scan.SetScannerTransform(car.Transform);
            if (effect is Fist fist) (fist.pickupPhase!.Active, fist.motionPhase.Active) = (true, true);
            yield return Wait.Seconds(effect.Object.Get<Burst>() is null ? 1.2f : 0.45f);
            camera.Render();
            sheet.Add(target.Read());
            effect.SetActive(false);
            effect.Object.Active = false;
        }
        foreach (var (type, color) in new[] { (1, Color.Hex("#FF2E7E")), (2, Color.White) })
        {
            var neon = Template.Create<Game.Car.Performance.ProjectorInstance>("Neon/Projector", car.Visuals)!;
            neon.Init(type, color, car.CarConfig.ProjectorTRS);
            yield return null;
            camera.Render();
            sheet.Add(target.Read());
            neon.Object.Destroy();
        }
        // A car whose outline is seen through whatever stands before it, behind one that lets it through at first, and then hides it.
        var behind = CarSkin.Show(Models.First());
        behind.Transform.Position = new Vector3(-2.2f, 0, -3.4f);
        var outline = behind.CarVFX!.GetVFX<OutlineFill>()!;
        outline.SetActive(true);
        outline.SetOverlayActive(true);
        foreach (var hides in (bool[])[false, true])
        {
            // The mask that hides outlines follows the main camera, which this one is only while it draws into the window.
            camera.Target = null;
            effects.SetOccluderActive(hides);
            for (var frame = 0; frame < 3; frame++) yield return null;
            camera.Target = target;
            camera.Render();
            sheet.Add(target.Read());
        }
        behind.Object.Destroy();
        var folder = LabOptions.Sheet.Value ?? ".";
        sheet.Save(Path.Combine(folder, "effects.png"));
        car.Object.Destroy();
        sheet = new PictureSheet(Width, Height, 4);
        camera.Transform.Position = new Vector3(3, 2.4f, 4);
        camera.Transform.LookAt(new Vector3(0, 1.5f, 0));
        for (var accessory = 1; accessory < 5; accessory++)
        {
            var dressed = CarSkin.Show(CarLook.Stock(Models.First()).With(TunningType.acsry, accessory));
            dressed.Object.FirstInChildren<TexturedPart>()?.UpdateTexture(accessory * 3 - 2);
            yield return Wait.Seconds(0.2f);
            camera.Render();
            sheet.Add(target.Read());
            dressed.Object.Destroy();
        }
        sheet.Save(Path.Combine(folder, "accessories.png"));
    }
}
