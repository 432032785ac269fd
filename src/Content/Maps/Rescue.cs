using Orvo.Engine.Physics;
using Orvo.Game.Foundation;
using Orvo.Game.Match;
using Orvo.Game.Vehicle;

namespace Orvo.Content.Mapmaking;

/// <summary>Brings a car that fell into the water, or off the map, back to where it last had the road under its wheels.</summary>
internal sealed class Rescue : Component
{
    private const float Every = 0.5f;
    private readonly Queue<Transformation> trail = new();
    private float next;
    private float sunk;

    public MapDesign Design { get; set; } = new();

    protected override void OnPhysicsStep()
    {
        if (Tarvo_SceneManager.Instance?.activePlayerVehicle.Alive() is not { } car) return;
        var place = car.RigidBody.Position;
        if (IsLost(place))
        {
            sunk += Clock.PhysicsStep;
            // Long enough to see the splash.
            if (sunk < 0.9f) return;
            sunk = 0;
            car.Respawn(trail.Count > 0 ? trail.Peek() : new Transformation(MatchMap.Instance!.RespawnPositionArena[0].Transform));
            return;
        }
        sunk = 0;
        next -= Clock.PhysicsStep;
        if (next > 0 || !IsSafe(car)) return;
        next = Every;
        trail.Enqueue(new Transformation(place, Maths.FromAngles(0, MathF.Atan2(car.Transform.Forward.X, car.Transform.Forward.Z) * Maths.ToDegrees, 0)));
        if (trail.Count > 5) trail.Dequeue();
    }

    /// <summary>Where a car is taken out of trouble.</summary>
    public bool IsLost(Vector3 place)
    {
        var flat = new Vector2(place.X, place.Z);
        if (place.Y < -60 || Math.Max(MathF.Abs(flat.X), MathF.Abs(flat.Y)) > Design.Reach + 35) return true;
        foreach (var area in Design.Land.Areas)
            if (area.Kind == "water" && place.Y < area.Height + 0.2f && Areas.Distance(area.Points, flat) < 0) return true;
        return false;
    }

    /// <summary>On its wheels, on asphalt.</summary>
    private static bool IsSafe(Tarvo_CarControllerV3 car) =>
        car.Transform.Up.Y > 0.8f && PhysicsWorld.Ray(car.RigidBody.Position + Vector3.UnitY * 0.5f, -Vector3.UnitY, 2, out var hit, without: car.RigidBody) && hit.Collider.Surface?.Name == "Asphalt";
}
