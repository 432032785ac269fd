using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>
/// Frees the player's car where it is stuck: small things give way when it has pushed against them for long enough, and a car that hangs on an edge or lies
/// in a ditch gets a shove.
/// </summary>
internal sealed class StuckCarRescue : Component
{
    private const float SecondsOfPushing = 8;

    /// <summary>A car that has come so many metres in that time is not wedged.</summary>
    private const float Elbowroom = 6;
    /// <summary>Metres from the car within which things give way, and beyond which they stand again.</summary>
    private const float Reach = 2.9f, Clear = 8;

    /// <summary>Metres. At first only smaller things give way: posts, benches and the like.</summary>
    private const float Small = 2.3f;
    /// <summary>Then larger ones do, such as parked cars. What is larger than this never does: it is a house.</summary>
    private const float Largest = 5.5f;

    /// <summary>Seconds for which its wheels may spin in vain.</summary>
    private const float SecondsOfSpinning = 2.5f;
    /// <summary>What then lifts and moves it, in metres a second squared.</summary>
    private const float Shove = 5;

    /// <summary>Kilometres an hour; a faster car needs no help.</summary>
    private const float Creep = 3;

    /// <summary>
    /// Below this the car's upward axis points so little up that it lies on its side or roof. Nothing pushes it then: the match puts it back once it has
    /// lain still for a while.
    /// </summary>
    private const float Upright = 0.4f;

    /// <summary>The things that have given way and are gone until the car has left them.</summary>
    private readonly List<Collider> open = [];
    /// <summary>Everything on the map that is small enough to give way.</summary>
    private BoxCollider[] things = [];
    private Vector3 heldAt;
    /// <summary>Seconds for which the player has driven without getting away from there, and for which the wheels have spun in vain.</summary>
    private float pushed, spun;
    /// <summary>Whether small things have given way to it there already, in vain.</summary>
    private bool isHeld;

    protected override void OnWake() =>
        things = [.. Object.GetInChildren<BoxCollider>(hidden: true).Where(static box => !box.IsTrigger && SizeOf(box) < Largest)];

    protected override void OnFrame()
    {
        if (Tarvo_SceneManager.Instance?.activePlayerVehicle.Alive() is not { } car) return;
        var place = car.Transform.Position;
        for (var i = open.Count - 1; i >= 0; i--)
        {
            if (Vector3.DistanceSquared(open[i].Transform.Position with { Y = place.Y }, place) < Clear * Clear) continue;
            open[i].Object.Active = true;
            open.RemoveAt(i);
        }
        if (!car.canControl || Vector3.DistanceSquared(heldAt, place) > Elbowroom * Elbowroom) (heldAt, pushed, isHeld) = (place, 0, false);
        if (Drives(car)) pushed += Clock.FrameTime;
        if (pushed < SecondsOfPushing) return;
        pushed = 0;
        foreach (var thing in things)
        {
            if (!thing.Object.Active || !isHeld && SizeOf(thing) > Small) continue;
            if (Vector3.Distance(thing.Transform.Position with { Y = place.Y }, place) > Reach + SizeOf(thing) / 2) continue;
            thing.Object.Active = false;
            open.Add(thing);
        }
        isHeld = true;
    }

    protected override void OnPhysicsStep()
    {
        if (Tarvo_SceneManager.Instance?.activePlayerVehicle.Alive() is not { } car) return;
        if (!car.canControl || !Drives(car) || car.Transform.Up.Y <= Upright) spun = 0;
        else spun = Math.Clamp(spun + (car.Speed < Creep ? Clock.PhysicsStep : -4 * Clock.PhysicsStep), 0, SecondsOfSpinning + 1);
        if (spun > SecondsOfSpinning) car.RigidBody.Push((Vector3.UnitY + car.Transform.Forward * car.gearDirection) * Shove, PushMode.Acceleration);
    }

    /// <summary>A player who brakes wants to stand, even with spinning wheels.</summary>
    private static bool Drives(Tarvo_CarControllerV3 car) => car is { OnBurnout: false, _handbrakeInput: < 0.1f, DrivingPedal: > 0.3f };

    private static float SizeOf(BoxCollider box) => Math.Max(box.Size.X, box.Size.Z);
}
