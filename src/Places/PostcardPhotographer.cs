using Orvo.Workshop.Drawings;

namespace Orvo.Places;

/// <summary>Pictures of the game's own cars on its roads, for pages and loading screens. They are taken once on each computer.</summary>
internal static class PostcardPhotographer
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

    /// <summary>Takes those that are missing.</summary>
    public static void Take()
    {
        var road = OpenRoad.Build("Postcards", SkyLook.Evening);
        var camera = new SceneObject("Photographer", road).Add<Camera>(made => (made.Enabled, made.Far) = (false, 1600));
        for (var i = 0; i < Views.Length; i++)
        {
            if (File.Exists(PostcardRack.File(i))) continue;
            var (id, paint, turn, look, eye, target, lens) = Views[i];
            road.Get<Sky>()!.Look = look;
            var car = ParkedCar.Build(road, id, Color.Hex(paint));
            (car.Transform.LocalPosition, car.Transform.LocalAngles) = (new Vector3(2.4f, 0, 0), new Vector3(0, turn, 0));
            camera.FieldOfView = lens;
            camera.Transform.Position = eye;
            camera.Transform.LookAt(target);
            KeptPictures.Keep(PostcardRack.File(i), Renderer.Photograph(camera, Width, Height));
            car.Destroy();
        }
        road.Destroy();
    }
}
