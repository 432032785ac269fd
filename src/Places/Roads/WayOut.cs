using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>Lets the player's car out where it is wedged between a wall and a post or a bench: small things give way to whoever pushes long enough.</summary>
internal sealed class WayOut : Component
{
    private const float SecondsOfPushing = 8;

    /// <summary>Metres that a car which is not wedged has left behind by then.</summary>
    private const float Elbowroom = 6;
    private const float Reach = 4, Clear = 7;

    /// <summary>Nothing larger gives way, such as houses and parked cars.</summary>
    private const float Largest = 2.3f;

    private readonly List<Collider> open = [];
    private Collider[] things = [];
    private Vector3 since;
    private float pushed;

    protected override void OnWake() =>
        things = [.. Object.GetInChildren<BoxCollider>(hidden: true).Where(static box => !box.IsTrigger && Math.Max(box.Size.X, box.Size.Z) < Largest)];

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
        if (!car.canControl || Vector3.DistanceSquared(since, place) > Elbowroom * Elbowroom) (since, pushed) = (place, 0);
        if (Math.Max(car.gasInput, car.brakeInput) > 0.3f) pushed += Clock.FrameTime;
        if (pushed < SecondsOfPushing) return;
        pushed = 0;
        foreach (var thing in things)
        {
            if (!thing.Object.Active || Vector3.DistanceSquared(thing.Transform.Position with { Y = place.Y }, place) > Reach * Reach) continue;
            thing.Object.Active = false;
            open.Add(thing);
        }
    }
}
