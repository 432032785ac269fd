using System.Globalization;
using Orvo.Engine.Input;
using Orvo.Game.Car.Driving;
using Orvo.Places;
using Orvo.Places.Roads;
using Orvo.Workshop.Coursemaking;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Lab;

/// <summary>
/// Looks at a map from anywhere: --map NAME, --time noon, dusk or night, --views "x,y,z>x,y,z; ..." from place to place, or "road@metres; ..." as a driver
/// sees it, with a minus before the metres the other way. --course N adds a course of the skills test; the view "way@metres" looks along it. Without
/// --views those of the map's design are shown. The right arrow key goes to the next one. --sheet FOLDER saves them all in one picture at Low and one at
/// High there, NAME.TIME.QUALITY.png, prints each view as designs write it, and ends.
/// </summary>
[Scene("MapSheet", Furniture.None)]
public static class MapSheet
{
    public static void Build()
    {
        var map = LabOptions.Map.Value ?? "Desert";
        MapScene.Build(map);
        if (map == CourseWorkshop.Map) CourseScene.Register();
        var course = LabOptions.Course.Value;
        if (course is { } number) Template.Create(CourseWorkshop.Courses[number]);
        LabPicture.WithoutDrivingCamera();
        LabPicture.WithEffects(ChosenEffects.LookOf(map));
        var views = LabOptions.Views.Value is { } text ? [.. text.Split(';').Select(Read)] : MapWorkshop.Design(map).Views;
        var camera = new SceneObject("Camera").Add<Camera>(camera => (camera.FieldOfView, camera.Far) = (60, 1500)).Object;
        if (LabOptions.Sheet.IsGiven) camera.Add<MapPhotographer>(photographer => (photographer.Map, photographer.Views) = (map, views));
        else camera.Add<MapSheetViews>(sheet => sheet.Views = views);

        float[] Read(string view)
        {
            if (view.Split('@') is not [var name, var metres]) return Numbers(view);
            var at = float.Parse(metres, CultureInfo.InvariantCulture);
            if (name.Trim() == "way") return Ahead(at);
            var road = new RoadNet(MapWorkshop.Design(map).Roads).Find(name.Trim());
            var (eye, goal) = (road.At(MathF.Abs(at)).Place, road.At(MathF.Abs(at) + (at < 0 ? -25 : 25)).Place);
            return [eye.X, eye.Y + 2.6f, eye.Z, goal.X, goal.Y + 1.8f, goal.Z];
        }

        // Behind a car that has driven that far on the course.
        float[] Ahead(float metres)
        {
            var ribs = CourseWorkshop.Get(CourseWorkshop.Courses[course!.Value]).Way;
            var at = 1;
            for (; at < ribs.Count - 1 && metres > 0; at++) metres -= Vector3.Distance(ribs[at - 1].Place, ribs[at].Place);
            var (eye, goal) = (ribs[at].At(0, 3, -6), ribs[at].At(0, 1.5f, 16));
            return [eye.X, eye.Y, eye.Z, goal.X, goal.Y, goal.Z];
        }

        static float[] Numbers(string view) => [.. view.Split('>', ',').Select(number => float.Parse(number, CultureInfo.InvariantCulture))];
    }
}

/// <summary>Shows one view at a time.</summary>
public sealed class MapSheetViews : Component
{
    private int shown;

    /// <summary>Six numbers for each: x, y and z of the eye, and of what it looks at.</summary>
    public float[][] Views { get; set; } = [];

    protected override void OnStart() => Show();

    protected override void OnFrame()
    {
        if (!Devices.WasPressed(Key.Right)) return;
        shown = (shown + 1) % Views.Length;
        Show();
    }

    private void Show()
    {
        var view = Views[shown];
        Transform.Position = new Vector3(view[0], view[1], view[2]);
        Transform.LookAt(new Vector3(view[3], view[4], view[5]));
    }
}
