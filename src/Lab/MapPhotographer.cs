using Orvo.Places;
using Orvo.Workshop.Coursemaking;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Lab;

/// <summary>
/// Takes the pictures by which a map is judged, at a low and at a high quality: its views, and on the map of the skills test, unless the command line
/// names the views, also what drivers see of each course.
/// </summary>
public sealed class MapPhotographer : Photographer
{
    private const int Width = 800, Height = 450, Columns = 3;

    public string Map { get; set; } = "";
    /// <summary>Six numbers for each: x, y and z of the eye, and of what it looks at.</summary>
    public float[][] Views { get; set; } = [];

    protected override IEnumerator Shoot()
    {
        var time = DriveOptions.Time.Value ?? MapWorkshop.Design(Map).Time;
        foreach (var level in new[] { QualityLevel.Low, QualityLevel.High })
        {
            Quality.Level = level;
            var sheet = new PictureSheet(Width, Height, Columns);
            foreach (var view in Views) yield return Take(sheet, new Vector3(view[0], view[1], view[2]), new Vector3(view[3], view[4], view[5]));
            if (Map == CourseWorkshop.Map && !LabOptions.Views.IsGiven)
                foreach (var name in CourseWorkshop.Courses)
                {
                    var course = Template.Create(name)!;
                    var (eye, goal) = ChaseView(CourseWorkshop.Get(name));
                    yield return Take(sheet, eye, goal);
                    course.Destroy();
                }
            sheet.Save(Path.Combine(LabOptions.Sheet.Value!, $"{Map}.{time}.{level}.png".ToLowerInvariant()));
        }
    }

    /// <summary>The view from behind a car that has driven a third of the way.</summary>
    private static (Vector3 Eye, Vector3 Goal) ChaseView(CourseModel course)
    {
        var (here, ahead) = (course.Line[course.Line.Count / 3].Place, course.Line[course.Line.Count / 3 + 8].Place);
        var back = Vector3.Normalize(here - ahead);
        return (here + back * 6 + Vector3.UnitY * 3, ahead + Vector3.UnitY * 1.5f);
    }

    private IEnumerator Take(PictureSheet sheet, Vector3 eye, Vector3 goal)
    {
        Console.WriteLine(FormattableString.Invariant($"[{eye.X:0.#}, {eye.Y:0.#}, {eye.Z:0.#}, {goal.X:0.#}, {goal.Y:0.#}, {goal.Z:0.#}]"));
        Transform.Position = eye;
        Transform.LookAt(goal);
        // Reflections, lamps and rain follow the eye a frame later.
        for (var frame = 0; frame < 3; frame++) yield return null;
        sheet.Add(Renderer.Photograph(Object.Get<Camera>()!, Width, Height, Quality.AntiAliasing));
    }
}
