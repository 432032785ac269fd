using Orvo.Engine.Animation;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Places;
using Orvo.Places.Halls;
using Orvo.Places.Roads;
using Orvo.Workshop.Coursemaking;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Lab;

/// <summary>
/// Takes the picture under which a place is loaded and chosen, and ends: --place NAME names its scene, --view NUMBER one of the views of a map's design,
/// --course NUMBER one of the courses that hang in it. With --mode NAME it is the strip behind that mode's name, with --news NUMBER the background
/// of that page of the news, which an advert shows, too.
/// It is kept with the game's data; take it anew with --quality high when a place has changed its looks.
/// </summary>
[Scene("PlacePortraits", Furniture.None)]
public static class PlacePortraits
{
    private static readonly (Vector3 Eye, Vector3 Goal) InGarage = (new(-4.2f, 1.3f, 4.9f), new(0.5f, 0.95f, 0)),
        OnStage = (new(0, 1.9f, -8.4f), new(0, 1.05f, 0));

    public static IEnumerable Build()
    {
        var place = LabOptions.Place.Value;
        var (eye, goal) = place == "Roulette" ? OnStage : InGarage;
        if (MapWorkshop.Maps.Contains(place))
        {
            MapScene.Build(place);
            LabPicture.WithoutDrivingCamera();
            var view = MapWorkshop.Design(place).Views[LabOptions.View];
            (eye, goal) = (new(view[0], view[1], view[2]), new(view[3], view[4], view[5]));
            if (LabOptions.Course.Value is { } number)
            {
                place = CourseWorkshop.Courses[number];
                CourseScene.Register();
                Template.Create(place);
                (eye, goal) = (CourseWorkshop.Get(place).Eye, CourseWorkshop.Get(place).Target);
            }
        }
        else if (place == "Roulette")
        {
            foreach (var part in RouletteStage.Build()) yield return part;
        }
        else
        {
            foreach (var part in OldGarage.Room(new SceneObject("Stage").Transform)) yield return part;
            CarSkin.Show("TOKARI_SARN");
        }
        LabPicture.WithEffects(ChosenEffects.LookOf(LabOptions.Place.Value));
        new SceneObject("Photographer").Add<PlacePhotographer>(photographer => (photographer.Eye, photographer.Goal, photographer.Name) = (eye, goal, place));
    }
}

/// <summary>Waits until everything stands and shines as it does for players.</summary>
public sealed class PlacePhotographer : Photographer
{
    private const int Width = 1280, Height = 720, StripHeight = 256;
    private const float Angle = 52;

    public Vector3 Eye { get; set; }
    public Vector3 Goal { get; set; }
    public string Name { get; set; } = "";

    protected override IEnumerator Shoot()
    {
        // The floor's mirror follows the one camera that fills the window, so this must be the only one.
        foreach (var other in Scenes.All<Camera>())
            if (other.Target is null) other.Enabled = false;
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.FieldOfView, camera.Far, camera.Transform.Position) = (Angle, 1650, Eye);
        camera.Transform.LookAt(Goal);
        yield return Wait.Seconds(2.5f);
        if (DriveOptions.Mode.IsGiven)
        {
            // The middle of the same view.
            camera.FieldOfView = 2 * MathF.Atan(MathF.Tan(Angle / 2 * Maths.ToRadians) * StripHeight / Height) * Maths.ToDegrees;
            Pictures.Save(Renderer.Photograph(camera, Width, StripHeight), Path.Combine(ContentFolder.Path, "ModePictures", $"{DriveOptions.Mode.Value}.jpg"));
        }
        else if (LabOptions.News.Value is { } page)
        {
            Pictures.Save(Renderer.Photograph(camera, Width * 3 / 2, Height * 3 / 2), Path.Combine(ContentFolder.Path, "UpdateLog", $"page{page}.jpg"));
        }
        else
        {
            Pictures.Save(Renderer.Photograph(camera, Width, Height), Path.Combine(ContentFolder.Path, "PlacePictures", Name + ".jpg"));
        }
    }
}
