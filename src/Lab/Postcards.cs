using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// Takes the first picture of the news, a car on a road, and ends. It is kept with the game's data; take it anew with --quality high when the car has
/// changed its looks. The others are of places, see <see cref="PlacePortraits"/>.
/// </summary>
[Scene("Postcards", Furniture.None)]
public static class Postcards
{
    public static void Build() => new SceneObject("Photographer").Add<PostcardPhotographer>();
}

public sealed class PostcardPhotographer : Photographer
{
    private const int Width = 1920;
    private const int Height = 1080;

    protected override IEnumerator Shoot()
    {
        var road = OpenRoad.Build("Postcards", SkyLook.Evening with { SunHeading = 70, HazeDistance = 360 });
        var camera = new SceneObject("Camera", road).Add<Camera>(static made => (made.Enabled, made.Far, made.FieldOfView) = (false, 1600, 34));
        camera.Transform.Position = new Vector3(-2.2f, 0.8f, -7.6f);
        camera.Transform.LookAt(new Vector3(0.4f, 1.25f, 0));
        var car = ParkedCar.Build(road, "VESSARI_FOLGA", Color.Hex("#FF7A1A"));
        (car.Transform.LocalPosition, car.Transform.LocalAngles) = (new Vector3(2.4f, 0, 0), new Vector3(0, 172, 0));
        yield return null;
        Pictures.Save(Renderer.Photograph(camera, Width, Height), Path.Combine(ContentFolder.Path, "UpdateLog", "page0.jpg"));
    }
}
