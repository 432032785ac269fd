using Orvo.Game.Car.Driving;
using Orvo.Places;
using Orvo.Places.Roads;

namespace Orvo.Lab;

/// <summary>
/// Shows what designers can name on a map: --map NAME --sheet FOLDER saves NAME.plan.png, the map from above with its places, its roads with their metres,
/// and all that stands there, and NAME.places.png, each place as a driver sees it. --way "place; place; ..." draws the way along the roads through them, or
/// over open ground where there are none; it is a loop when it ends where it begins.
/// </summary>
[Scene("PlaceSheet", Furniture.None)]
public static class PlaceSheet
{
    public static void Build()
    {
        var parts = MapScene.Gather(LabOptions.Map.Value ?? "Detroit");
        // From far above one would see nothing but haze.
        MapScene.Build(parts with { Sky = parts.Sky with { HazeDistance = 0 } });
        LabPicture.WithoutDrivingCamera();
        LabPicture.WithEffects(new Effects());
        new SceneObject("Camera").Add<Camera>().Object.Add<PlacePlanner>(planner => (planner.Map, planner.Reach) = (parts.Name, parts.Design.Reach));
    }
}
