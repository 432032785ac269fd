using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// Takes the pictures of the news, cars on a road, and ends. They are kept with the game's data; take them anew with --quality high when a car in them
/// has changed its looks.
/// </summary>
[Scene("Postcards", Furniture.None)]
public static class Postcards
{
    public static void Build() => new SceneObject("Photographer").Add<PostcardPhotographer>();
}

/// <summary>Parks one car after the other beside the road.</summary>
public sealed class PostcardPhotographer : Photographer
{
    private const int Width = 1920;
    private const int Height = 1080;

    private static readonly (string Car, string Paint, float Turn, SkyLook Look, Vector3 Eye, Vector3 Target, float Lens)[] Views =
    [
        ("VESSARI_FOLGA", "#FF7A1A", 172, SkyLook.Evening with { SunHeading = 70, HazeDistance = 360 }, new(-3.9f, 0.8f, -7.4f), new(-0.4f, 1.25f, 0), 34),
        ("BRANNOCK_RAMPART", "#1B3F8F", 8, SkyLook.Dusk with { SunHeading = 14, SunStrength = 1.6f, HazeDistance = 260, Stars = 0 }, new(-4.2f, 0.75f, -7.4f),
            new(-0.5f, 1.3f, 0), 35),
        ("OXHORN_TUNDREL", "#E8E8E4", 205, SkyLook.Day with { SunHeading = 130, HazeDistance = 420 }, new(-4.4f, 1.3f, -8.2f), new(-0.5f, 1.5f, 0), 35),
    ];

    protected override IEnumerator Shoot()
    {
        var road = OpenRoad.Build("Postcards", SkyLook.Evening);
        var camera = new SceneObject("Camera", road).Add<Camera>(static made => (made.Enabled, made.Far) = (false, 1600));
        for (var i = 0; i < Views.Length; i++)
        {
            var (id, paint, turn, look, eye, target, lens) = Views[i];
            road.Get<Sky>()!.Look = look;
            var car = ParkedCar.Build(road, id, Color.Hex(paint));
            (car.Transform.LocalPosition, car.Transform.LocalAngles) = (new Vector3(2.4f, 0, 0), new Vector3(0, turn, 0));
            camera.FieldOfView = lens;
            camera.Transform.Position = eye;
            camera.Transform.LookAt(target);
            yield return null;
            Pictures.Save(Renderer.Photograph(camera, Width, Height), Path.Combine(ContentFolder.Path, "UpdateLog", $"page{i}.jpg"));
            car.Destroy();
        }
    }
}
