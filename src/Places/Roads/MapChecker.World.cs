using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.World.Activities;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Places.Roads;

public static partial class MapChecker
{
    /// <summary>Finds faults in the things on a map, and places named or used there that cars can't get to.</summary>
    internal static IEnumerable<string> World(MatchMap map, Maps name)
    {
        var world = new MapWorld(name.ToString(), new RoadNet(MapWorkshop.Design(name.ToString()).Roads));
        if (world.FindNamed().Count == 0) yield return "no place has a name";
        foreach (var problem in world.Problems) yield return problem;
        foreach (var (by, place) in world.Places)
            if (FaultOf(place.position, map) is { } fault) yield return $"{by} {fault}, at {(Vector3)place.position:0}";
        foreach (var thing in world.Things)
            if (FaultOf(thing) is { } fault) yield return fault;
        foreach (var donut in world.Things.OfType<DriftDonutDesign>())
            if (FaultOf(donut, map) is { } fault) yield return $"{donut.Name} {fault}";
    }

    /// <summary>
    /// Sets the thing up for a moment, because only then it tells what it lacks, and many things stand in some kinds of matches only.
    /// </summary>
    private static string? FaultOf(MapThing thing)
    {
        try
        {
            thing.FindRules();
            thing.Stand().Destroy();
            return null;
        }
        catch (InvalidDataException fault)
        {
            return fault.Message;
        }
    }

    /// <summary>A car that slides around a donut needs level ground on which a slide counts, and nothing in its way.</summary>
    private static string? FaultOf(DriftDonutDesign donut, MatchMap map)
    {
        const int Around = 12;
        // Metres by which the ground may be higher or lower than in the middle.
        const float Uneven = 1.2f;
        // Metres between two rings of places that are checked.
        const float Steps = 2;
        // Cars drive well inside the ring of lights, within this share; only a tail may hang over it.
        const float Driven = 0.75f;
        var rules = Assets.Load<DriftCalculatorSettings>("Tarvo Assets/DriftCalculatorSettings") ?? new DriftCalculatorSettings();
        var (middle, radius) = ((Vector3)donut.At.position, donut.Ring.Max(light => Vector3.Distance(light.position, donut.At.position)));
        for (var away = radius * Driven; away > 3; away -= Steps)
            for (var i = 0; i < Around; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / Around);
                var place = middle + new Vector3(sin, 0, cos) * away;
                if (!PhysicsWorld.Ray(place + Vector3.UnitY * 3, -Vector3.UnitY, 6, out var ground) || MathF.Abs(ground.Point.Y - middle.Y) > Uneven)
                    return $"is not level at {place:0}";
                if (FaultOf(ground.Point, map) is { } fault) return $"{fault}, at {place:0}";
                if (!rules.IsGroundIndexValid(Tarvo_GroundMaterials.Instance.IndexOf(ground.Collider.Surface))) return $"lies on {ground.Collider.Surface?.Name}, where no slide counts, at {place:0}";
            }
        return null;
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
