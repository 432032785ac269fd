using Orvo.Game.Car.Driving;
using Orvo.Game.Match;

namespace Orvo.Places.Roads;

/// <summary>
/// Slides the player's car along a route when the game drives by itself (--watch), as a practised player would: throws its tail out before a bend and holds it
/// with the wheel.
/// </summary>
public sealed class DriftDriver : Component
{
    private const float SecondsAhead = 1.1f;
    /// <summary>Degrees of slide through a bend, how many more for each degree by which the car's way misses the goal, and the most.</summary>
    private const float Slide = 36, SlideForTurn = 1.8f, MostSlide = 50;
    /// <summary>Degrees by which the road ahead turns at least where he slides without weaving.</summary>
    private const float LeastBend = 12;
    /// <summary>Metres a second squared that a sliding car holds in a bend.</summary>
    private const float SideGrip = 6.3f;
    /// <summary>Metres a second.</summary>
    private const float TopSpeed = 26;
    /// <summary>The share of the lock that a player's keys reach in a slide.</summary>
    private const float Reach = 0.78f;

    /// <summary>Degrees by which the car's way may miss the goal before the tail swings over to the other side.</summary>
    private const float Sway = 5;

    /// <summary>Seconds that he stands against a wall before he backs off, and how long he does that.</summary>
    private const float Patience = 1, BackOff = 1.6f;

    private Vector3[] middle = [];
    /// <summary>Where the car's nose points while he slides: 1 to the right of its way, -1 to the left.</summary>
    private int side = 1;
    /// <summary>Seconds since he came to a stand, those of backing off included.</summary>
    private float still;
    private Tarvo_CarControllerV3 car = null!;
    private int nearest;

    /// <summary>Whether he slides along straights too, from side to side, as players do who want every point.</summary>
    public bool Weaves { get; set; }

    /// <summary>The car beside which he keeps: he waits when he is ahead, and hurries when he is behind.</summary>
    public Transform? Partner { get; set; }

    public void Follow(PathConfig route)
    {
        middle = [.. Enumerable.Range(0, route.leftBorderSpline.Count).Select(i => (route.leftBorderSpline[i] + route.rightBorderSpline[i]) / 2)];
        if (route.isLooped) return;
        // He looks beyond the finish, and not back to the start.
        var (end, step) = (middle[^1], Vector3.Normalize(middle[^1] - middle[^2]) * 4);
        middle = [.. middle, .. Enumerable.Range(1, 20).Select(i => end + i * step)];
    }

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        car.externalController = true;
        car.LocalCarRespawned += () => nearest = Enumerable.Range(0, middle.Length).MinBy(i => Vector3.DistanceSquared(middle[i], car.RigidBody.Position));
    }

    protected override void OnPhysicsStep()
    {
        if (middle.Length == 0) return;
        var (place, velocity) = (car.RigidBody.Position, car.RigidBody.Velocity);
        still = still > Patience || velocity.Length() < 1 ? still + Clock.FrameTime : 0;
        if (still > Patience)
        {
            // In reverse the brake pedal gives gas.
            (car.gasInput, car.brakeInput, car.handbrakeInput, car.steerInput) = (0, 1, 0, -side);
            if (car is { gearDirection: > 0, GearChangeDirection: 0 }) car.GearShiftDown();
            if (still < Patience + BackOff) return;
            car.GearShiftUp();
            still = 0;
            return;
        }
        for (var i = 0; i < 12 && Far(nearest + 1) < Far(nearest); i++) nearest++;
        var speed = velocity.Length();
        var ahead = 6 + speed * SecondsAhead;
        var goal = Ahead(nearest, ahead);
        var heading = speed > 2 ? velocity : car.Transform.Forward;
        var slide = Turn(heading, car.Transform.Forward);
        var bend = Bend(nearest, goal);
        // On a round bend the goal lies half as far aside as the road turns. What is left over is put right by sliding more or less.
        var off = Turn(heading, At(goal) - place) - bend / 2;
        var isBend = MathF.Abs(bend) > LeastBend;
        if (MathF.Abs(off) > Sway) side = MathF.Sign(off);
        if (isBend) side = MathF.Sign(bend);
        var slides = isBend || Weaves;
        var wanted = Math.Clamp((slides ? side * Slide : bend) + off * SlideForTurn, -MostSlide, MostSlide);
        var sharpest = Math.Max(MathF.Abs(bend), MathF.Abs(Bend(goal, Ahead(goal, ahead))));
        var pace = Math.Min(TopSpeed, MathF.Sqrt(SideGrip * ahead / Math.Max(0.01f, sharpest / Maths.ToDegrees)));
        if (Partner is { } partner) pace += Math.Clamp(Vector3.Dot(partner.Position - place, Vector3.Normalize(heading)) / 2, -8, 4);
        car.steerInput = Math.Clamp((wanted - slide) / 25, -1, 1) * Reach;
        car.gasInput = Math.Clamp((pace - speed) / 2, slides ? 0.45f : 0, 1);
        car.brakeInput = slides ? 0 : Math.Clamp((speed - pace - 1) / 4, 0, 1);
        // A pull at the handbrake breaks the tail away; gas keeps it there.
        car.handbrakeInput = slides && speed > 14 && MathF.Abs(wanted) > 20 && MathF.Abs(slide) < 18 ? 1 : 0;

        float Far(int i) => Vector3.DistanceSquared(At(i), place);
    }

    private Vector3 At(int i) => middle[i % middle.Length];

    private int Ahead(int from, float metres)
    {
        for (; metres > 0; from++) metres -= Vector3.Distance(At(from), At(from + 1));
        return from;
    }

    private float Bend(int from, int to) => Turn(At(from + 1) - At(from), At(to + 1) - At(to));

    /// <summary>Degrees from one direction to another; above 0 to the right.</summary>
    private static float Turn(Vector3 from, Vector3 to) =>
        Maths.DeltaAngle(MathF.Atan2(from.X, from.Z) * Maths.ToDegrees, MathF.Atan2(to.X, to.Z) * Maths.ToDegrees);
}
