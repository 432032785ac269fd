using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Places.Roads;

public static partial class MapChecker
{
    /// <summary>Every place that a designer has named or used is one that cars get to.</summary>
    internal static IEnumerable<string> World(MatchMap map, Maps name)
    {
        var world = new MapWorld(name.ToString(), new RoadNet(MapWorkshop.Design(name.ToString()).Roads));
        if (world.FindNamed().Count == 0) yield return "no place has a name";
        foreach (var problem in world.Problems) yield return problem;
        foreach (var (by, place) in world.Places)
            if (FaultOf(place.position, map) is { } fault) yield return $"{by} {fault}, at {(Vector3)place.position:0}";
    }

    private static string? FaultOf(Vector3 place, MatchMap map)
    {
        const float Waist = 0.9f, Room = 0.5f, Waves = 0.25f;
        if (map.IsLost?.Invoke(place + Vector3.UnitY * Waves) == true) return "lies under water or off the map";
        var near = new List<Collider>();
        PhysicsWorld.InSphere(place + Vector3.UnitY * Waist, Room, near);
        // Cars drive up ramps, which are meshes like all ground.
        return near.Find(static thing => thing is { Body: null } and not MeshCollider) is { } wall ? $"lies in a wall of {wall.Surface?.Name}" : null;
    }
}
