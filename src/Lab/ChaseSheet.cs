using System.Globalization;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Places;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Lab;

/// <summary>
/// Photographs all cars on one street as their players see them most of the time, from behind, and ends. The picture goes to --sheet FILE, or to chase.png.
/// --map NAME, --time noon, dusk or night and --at "road@metres" say where and when, --turn 180 lets the cars face the other way, --zoom 2 brings them
/// nearer, --car NAME,NAME chooses some, and --brakes lets them brake.
/// </summary>
[Scene("ChaseSheet", Furniture.None)]
public static class ChaseSheet
{
    public static void Build()
    {
        MapScene.Build(LabOptions.Map.Value ?? "Detroit");
        LabPicture.WithoutDrivingCamera();
        LabPicture.WithEffects(new Effects());
        new SceneObject("Photographer").Add<ChasePhotographer>();
    }
}

/// <summary>Puts one car after the other onto the same place.</summary>
public sealed class ChasePhotographer : Photographer
{
    private const int Width = 800, Height = 450;

    /// <summary>The field of view of the driving camera at 90 km/h, in degrees.</summary>
    private const float Lens = 62;

    protected override IEnumerator Shoot()
    {
        using var target = new RenderTexture(Width, Height);
        var sheet = new PictureSheet(Width, Height, 3);
        var zoom = LabOptions.Zoom.Value;
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Enabled, camera.Target, camera.FieldOfView, camera.Far) = (false, target, Lens / zoom, 1500);
        var design = MapWorkshop.Design(LabOptions.Map.Value ?? "Detroit");
        var spot = (LabOptions.Spot.Value ?? design.Roads[0].Name + "@60").Split('@');
        var road = new RoadNet(design.Roads).Find(spot[0]);
        var metres = float.Parse(spot[1], CultureInfo.InvariantCulture);
        var (place, ahead) = (road.At(metres).Place, road.At(metres + 3).Place);
        var turn = LabOptions.Turn.Value;
        foreach (var id in Models)
        {
            var car = DrivenCar.Build(id, place + new Vector3(0, 0.1f, 0));
            car.Transform.Rotation = Maths.LookRotation(ahead - place) * Maths.FromAngles(0, turn, 0);
            car.externalController = true;
            var heading = car.Transform.Rotation;
            var frame = ChaseFrame.Of(car.Outline, Lens, (float)Width / Height);
            camera.Transform.Position = place + new Vector3(0, frame.Height, 0) - Vector3.Transform(Vector3.UnitZ, heading) * frame.Distance;
            if (zoom > 1) camera.Transform.LookAt(place + new Vector3(0, 0.45f, 0));
            else camera.Transform.Rotation = heading * Maths.FromAngles(frame.Pitch, 0, 0);
            car.lowBeamHeadLightsOn = Sky.Current.Night > 0.1f;
            car.brakeInput = LabOptions.Brakes ? 1 : 0;
            Tarvo.RegisterPlayerVehicle(car);
            yield return Wait.Seconds(1.2f);
            camera.Render();
            sheet.Add(target.Read());
            car.Object.Destroy();
        }
        sheet.Save(LabOptions.Sheet.Value ?? "chase.png");
    }
}
