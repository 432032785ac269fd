using System.Globalization;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Workshop.Coursemaking;

/// <summary>Pictures of the courses, by their numbers, for those who choose one.</summary>
public static class CoursePictures
{
    private const int Width = 800, Height = 450;

    public static void Register(string map) => Assets.AddFolder("SkilltestConfigsAtlas", number =>
        int.TryParse(number, CultureInfo.InvariantCulture, out var course) && course >= 0 && course < CourseWorkshop.Courses.Count
            ? new Sprite(Picture(CourseWorkshop.Courses[course], map))
            : null);

    private static Texture Picture(string name, string map) => MapPictures.Kept(CourseWorkshop.PathOf(name, map, ".png"), () =>
    {
        var (place, ground, course) = (MapWorkshop.Design(map), MapWorkshop.Get(map), CourseWorkshop.Get(name, map));
        return MapPainter.Paint(ground with { Pieces = [.. ground.Pieces, .. course.Map.Pieces] }, place.Reach, MapSkies.Of(place, place.Time),
            MapSkies.Find(place.Time), PainterView.From(CourseDesign.Read(name).View), Width, Height);
    });
}
