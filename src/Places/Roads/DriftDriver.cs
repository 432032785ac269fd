using Orvo.Game.Car.Driving;
using Orvo.Game.Match;

namespace Orvo.Places.Roads;

/// <summary>Slides a car along a route as a practised player would: throws its tail out before a bend and holds it with the wheel.</summary>
public sealed class DriftDriver : Component
{
    /// <summary>Kilometres an hour.</summary>
    private const float Pace = 66;
    private const float SecondsAhead = 1.1f;
    /// <summary>Degrees of slide through a bend, for each degree that the car's way misses it, and the most of them.</summary>
    private const float Slide = 34, SlideForTurn = 1.8f, MostSlide = 48;
    private const float LeastBend = 14;
    /// <summary>The share of the lock that a player's keys reach in a slide.</summary>
    private const float Reach = 0.42f;

    private Vector3[] middle = [];
    private Tarvo_CarControllerV3 car = null!;
    private int nearest;

    public void Follow(PathConfig route) =>
        middle = [.. Enumerable.Range(0, route.leftBorderSpline.Count).Select(i => (route.leftBorderSpline[i] + route.rightBorderSpline[i]) / 2)];

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        car.externalController = true;
    }

    protected override void OnPhysicsStep()
    {
        if (middle.Length == 0) return;
        var (place, velocity) = (car.RigidBody.Position, car.RigidBody.Velocity);
        for (var i = 0; i < 12 && Far(nearest + 1) < Far(nearest); i++) nearest++;
        var goal = nearest;
        for (var way = 6 + velocity.Length() * SecondsAhead; way > 0; goal++) way -= Vector3.Distance(At(goal), At(goal + 1));
        var heading = car.Speed > 8 ? velocity : car.Transform.Forward;
        var slide = Turn(heading, car.Transform.Forward);
        var bend = Turn(At(nearest + 1) - At(nearest), At(goal + 1) - At(goal));
        // On a round bend the goal lies half as far aside as the road turns; whatever is left has to be slid more or less.
        var off = Turn(heading, At(goal) - place) - bend / 2;
        var isBend = MathF.Abs(bend) > LeastBend;
        var wanted = Math.Clamp((isBend ? MathF.Sign(bend) * Slide : bend) + off * SlideForTurn, -MostSlide, MostSlide);
        car.steerInput = Math.Clamp((wanted - slide) / 25, -1, 1) * Reach;
        car.gasInput = isBend ? Math.Clamp((Pace + 14 - car.Speed) / 16, 0.3f, 1) : Math.Clamp((Pace - car.Speed) / 12, 0, 1);
        car.brakeInput = Math.Clamp((car.Speed - Pace - 12) / 20, 0, 1);
        // A pull at the handbrake breaks the tail away; gas keeps it there.
        car.handbrakeInput = isBend && car.Speed > 55 && MathF.Abs(wanted) > 20 && MathF.Abs(slide) < 16 ? 1 : 0;

        float Far(int i) => Vector3.DistanceSquared(At(i), place);
    }

    private Vector3 At(int i) => middle[i % middle.Length];

    /// <summary>Degrees from one way to another, to the right above 0.</summary>
    private static float Turn(Vector3 from, Vector3 to) =>
        Maths.DeltaAngle(MathF.Atan2(from.X, from.Z) * Maths.ToDegrees, MathF.Atan2(to.X, to.Z) * Maths.ToDegrees);
}
