using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Places.Roads;

/// <summary>
/// Brings a car that fell into the water or off the map back to where it last had the road under its wheels. Outside of matches, which have
/// their own rules, it also helps one that lies on its roof or cannot get away.
/// </summary>
internal sealed class Rescue : Component
{
    private const float Every = 0.5f;
    private const float Patience = 6;
    private readonly Queue<Transformation> trail = new();
    private float next;
    private float sunk;
    private float helpless;
    private Vector3 anchor;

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
            car.Respawn(LastRoad);
            return;
        }
        sunk = 0;
        if (Current<IDrivingMatch>.It is null && IsHelpless(car))
        {
            car.Respawn(LastRoad);
            return;
        }
        next -= Clock.PhysicsStep;
        if (next > 0 || !IsSafe(car)) return;
        next = Every;
        trail.Enqueue(new Transformation(place, Maths.FromAngles(0, MathF.Atan2(car.Transform.Forward.X, car.Transform.Forward.Z) * Maths.ToDegrees, 0)));
        if (trail.Count > 5) trail.Dequeue();
    }

    /// <summary>Where the player's car was safe a moment ago.</summary>
    public Transformation LastRoad => trail.Count > 0 ? trail.Peek() : new Transformation(MatchMap.Instance!.RespawnPositionArena[0].Transform);

    /// <summary>Whether it has been on its roof, or has pushed without getting anywhere, for longer than one likes to wait.</summary>
    private bool IsHelpless(Tarvo_CarControllerV3 car)
    {
        var place = car.RigidBody.Position;
        var pushes = car.gasInput > 0.5f != car.brakeInput > 0.5f && car.handbrakeInput < 0.5f;
        if (Vector3.Distance(place, anchor) > 1.5f || (!pushes && car.Transform.Up.Y > 0.4f)) (anchor, helpless) = (place, 0);
        helpless += Clock.PhysicsStep;
        if (helpless < Patience) return false;
        helpless = 0;
        return true;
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
        car.Transform.Up.Y > 0.8f && PhysicsWorld.Ray(car.RigidBody.Position + Vector3.UnitY * 0.5f, -Vector3.UnitY, 2, out var hit, without: car.RigidBody)
            && hit.Collider.Surface?.Name == "Asphalt";
}
