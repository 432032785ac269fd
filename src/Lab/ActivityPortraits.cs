using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Points;
using Orvo.Game.World.Activities;
using Orvo.Places;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Lab;

/// <summary>
/// Takes the pictures by which collections show their speed cameras, ramps, circles and challenges, and ends: --map NAME says on which map. They are
/// kept with the game's data; take them anew with --quality high when a place has changed its looks.
/// </summary>
[Scene("ActivityPortraits", Furniture.None)]
public static class ActivityPortraits
{
    public static void Build()
    {
        var map = LabOptions.Map.Value!;
        MapScene.Build(map);
        LabPicture.WithoutDrivingCamera();
        LabPicture.WithEffects(ChosenEffects.LookOf(map));
        new SceneObject("Photographer").Add<ActivityPhotographer>(photographer => photographer.Map = map);
    }
}

/// <summary>Photographs each activity as a driver who comes to take part sees it.</summary>
public sealed class ActivityPhotographer : Photographer
{
    private const int Width = 392, Height = 220;

    public string Map { get; set; } = "";

    protected override IEnumerator Shoot()
    {
        var world = new MapWorld(Map, new RoadNet(MapWorkshop.Design(Map).Roads));
        world.SetUp(MatchMap.Instance!, Contract.GameType.FreeRoam);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.FieldOfView, camera.Far) = (50, 1650);
        yield return Wait.Seconds(2.5f);
        foreach (var (name, goal, eyes) in world.Things.SelectMany(Views))
        {
            // Houses and pillars block some of the views.
            camera.Transform.Position = eyes.FirstOrDefault(eye => !PhysicsWorld.Ray(goal + Vector3.UnitY, eye - goal, 1.2f * Vector3.Distance(goal, eye), out _), eyes[0]);
            camera.Transform.LookAt(goal);
            yield return Wait.Seconds(0.3f);
            // The name by which CollectionConfig.PictureOf looks for it.
            Pictures.Save(Renderer.Photograph(camera, Width, Height), Path.Combine(ContentFolder.Path, "ActivityPictures", Map + name[name.IndexOf('_')..] + ".jpg"));
        }
    }

    /// <summary>The activities of a thing on the map: what the camera looks at, and from where, the best place first.</summary>
    private static IEnumerable<(string Name, Vector3 Goal, Vector3[] Eyes)> Views(MapThing thing)
    {
        Vector3 at = thing.At.position, ahead = thing.At.Forward;
        switch (thing)
        {
            case SpeedCameraDesign camera:
                var mast = camera.Mast.position + 2.6f * Vector3.UnitY;
                yield return (thing.Name, mast, [Vector3.Lerp(at + 2.2f * Vector3.UnitY, mast, 0.5f)]);
                break;
            case DistanceJumpDesign when thing.Start is { } start:
                var run = Vector3.Normalize((at - start.position) with { Y = 0 });
                var aside = Vector3.Cross(run, Vector3.UnitY);
                yield return (thing.Name, at + 2 * run + Vector3.UnitY, [at - 11 * run + 6 * aside + 4 * Vector3.UnitY, at - 11 * run - 6 * aside + 4 * Vector3.UnitY]);
                break;
            case DriftDonutDesign:
                yield return (thing.Name, at, [.. Enumerable.Range(0, 8).Select(turn => at + Vector3.Transform(-30 * ahead, Maths.FromAngles(0, 45 * turn, 0)) + 17 * Vector3.UnitY)]);
                break;
            case TaskPointDesign point:
                foreach (var places in point.Tasks.Cast<TaskPlaces>().Where(static places => StreetTasks.Instance.challenges.ContainsKey(places.Name)))
                {
                    var start = places.StartOf(0);
                    yield return (places.Name, start.position + 20 * start.Forward + 1.5f * Vector3.UnitY, [start.position - 7 * start.Forward + 3.2f * Vector3.UnitY]);
                }
                break;
        }
    }
}
