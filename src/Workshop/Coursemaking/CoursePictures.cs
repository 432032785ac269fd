/*
 * Paints still pictures of the courses. Register serves them as sprites by course number and
 * ShowPiece hands out a fixed one, both by way of Picture. Picture gives MapPictures.Kept a .png
 * path and a callback, which joins the ground, the course and its rides at time 0 into one map and
 * has MapPainter paint it.
 */
using System.Globalization;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Workshop.Coursemaking;

/// <summary>Pictures of the courses, by their numbers, for those who choose one.</summary>
public static class CoursePictures
{
    private const int Width = 800, Height = 450;
    private const float Angle = 50;

    /// <summary>The course that stands for all of them.</summary>
    private const int Best = 5;

    /// <summary>
    /// The number is an index from 0 and goes unchecked here, so the list must hold at least six
    /// courses.
    /// </summary>
    internal static Texture ShowPiece => Picture(Best);

    public static void Register() => Assets.AddFolder("SkilltestConfigsAtlas", static number =>
        int.TryParse(number, CultureInfo.InvariantCulture, out var course) && course >= 0 && course < CourseWorkshop.Courses.Count
            ? new Sprite(Picture(course))
            : null);

    private static Texture Picture(int number)
    {
        var name = CourseWorkshop.Courses[number];
        return MapPictures.Kept(CourseWorkshop.PathOf(name, ".png"), () =>
        {
            var (design, ground, course) = (MapWorkshop.Design(CourseWorkshop.Map), MapWorkshop.Get(CourseWorkshop.Map), CourseWorkshop.Get(name));
            var whole = ground with { Pieces = [.. ground.Pieces, .. course.Map.Pieces, .. course.Rides.SelectMany(Still)] };
            return MapPainter.Paint(whole, design.Reach, MapSkies.Of(design, design.Time), MapSkies.Find(design.Time),
                new PainterView(course.Eye, course.Sight, Angle, 0), Width, Height);
        });
    }

    /// <summary>What moves, as it lies at the start.</summary>
    private static IEnumerable<MapPiece> Still(RidePlan ride)
    {
        var (place, turn) = ride.At(0);
        foreach (var (material, mesh) in CourseProps.Ride(ride).Parts)
        {
            var page = new MeshPage();
            page.Add(mesh, Maths.Pose(place, turn, Vector3.One), Color.White);
            var made = page.ToMesh();
            // Rides skip the baking that course pieces get, so their light is filled in here, a
            // byte a vertex: full sun for each time of the sky, then zeros for the lamps.
            var (sun, lamps) = (new byte[made.Positions.Length], new byte[made.Positions.Length]);
            Array.Fill(sun, byte.MaxValue);
            yield return new MapPiece(Sight.Building, material, made, null) { Light = [.. MapSkies.Times.Select(_ => sun), lamps] };
        }
    }
}
