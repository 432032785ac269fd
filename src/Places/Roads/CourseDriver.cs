using Orvo.Game.Car.Driving;
using Orvo.Game.Match.SkillsTests;
using Orvo.Workshop.Coursemaking;

namespace Orvo.Places.Roads;

/// <summary>
/// Drives a course of the skills test when the game drives by itself (--watch). Like a practised player he keeps to its line, hits jumps at their speed, and
/// waits for what moves.
/// </summary>
public sealed class CourseDriver : Component
{
    /// <summary>Metres a second squared when he brakes hard.</summary>
    private const float BrakePower = 7;
    /// <summary>The same when he brakes calmly.</summary>
    private const float CalmBraking = 4.2f;
    /// <summary>The same with gas.</summary>
    private const float Acceleration = 4;
    /// <summary>Metres a second at which he passes a danger at least.</summary>
    private const float SlowestPass = 6;

    /// <summary>Points of the line ahead in which he sees a danger: as far as he needs to stop calmly at full speed.</summary>
    private const int Sight = 32;

    /// <summary>Metres that a danger has to keep from the middle of the car.</summary>
    private const float Room = 1.7f;

    /// <summary>The share of the reckoned time by which he may reach a danger late.</summary>
    private const float Lateness = 0.06f;

    /// <summary>Seconds that a ferry must still lie there for somebody who drives onto it.</summary>
    private const float Boarding = 1.6f;

    private Tarvo_CarControllerV3 car = null!;
    private CourseModel course = null!;
    /// <summary>What moves on the course: ferries, and dangers that the car must not touch.</summary>
    private CourseRide[] rides = [];
    /// <summary>The highest speed at each point of the course's line.</summary>
    private float[] speeds = [];
    private int nearest;
    /// <summary>The number of the ferry on which he stands.</summary>
    private int? aboard;
    /// <summary>The number of the danger which he has decided to pass.</summary>
    private int? trusted;

    /// <summary>The share of the line's speeds that the driver dares.</summary>
    public float Courage { get; set; } = 1;

    private IReadOnlyList<LinePoint> Line => course.Line;

    internal void Follow(CourseModel chosen)
    {
        course = chosen;
        rides = [.. Scenes.First<SkillTestSettings>()!.Object.GetInChildren<CourseRide>()];
        speeds = [.. Line.Select(point => point.Exact ? point.Speed : point.Speed * Courage)];
        for (var i = speeds.Length - 2; i >= 0; i--)
            speeds[i] = Math.Min(speeds[i], MathF.Sqrt(speeds[i + 1] * speeds[i + 1] + 2 * BrakePower * Vector3.Distance(Line[i].Place, Line[i + 1].Place)));
        Find();
    }

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        car.externalController = true;
        car.LocalCarRespawned += Find;
    }

    protected override void OnPhysicsStep()
    {
        if (speeds.Length == 0 || !car.canControl) return;
        var (place, speed) = (car.RigidBody.Position, car.Speed / 3.6f);
        if (!car.IsAnyWheelGrounded)
        {
            // In the air the pedals would turn the car over.
            (car.steerInput, car.gasInput, car.brakeInput) = (0, 0, 0);
            return;
        }
        if (aboard is { } ferry)
        {
            Travel(ferry, place);
            return;
        }
        Advance(place);
        Steer(place, Ahead(4 + speed * 0.32f));
        var wanted = speeds[Math.Min(nearest + 1, speeds.Length - 1)];
        for (var i = nearest; i < Math.Min(nearest + Sight, Line.Count); i++)
            if (Line[i].Ride is >= 0 and var ride && ride != trusted) wanted = Math.Min(wanted, Respect(i, ride, place, speed));
        Drive(wanted, speed);
    }

    /// <summary>The speed at which he can still stop before something that moves. Once he has decided to go on, he does not hesitate.</summary>
    private float Respect(int at, int ride, Vector3 place, float speed)
    {
        // A ferry is waited for at the edge of the way, any other danger where the line says.
        var isFerry = course.Rides[ride].Kind == RideKind.Ferry;
        var left = Math.Max(0, Vector3.Distance(place, Line[at].Place) - (isFerry ? CourseBuilder.FerryLength / 2 + 4 : 1.5f));
        if (left > speed * speed / (2 * CalmBraking) + 1) return float.MaxValue;
        if (!IsOpen(at, ride, place, speed)) return MathF.Sqrt(2 * CalmBraking * left);
        if (!isFerry) trusted = ride;
        // Once he is on the ferry he only stands there until it has arrived.
        else if (Vector3.Distance(place, course.Rides[ride].From.Place) < CourseBuilder.FerryLength / 2 + 1) aboard = ride;
        return float.MaxValue;
    }

    private void Drive(float wanted, float speed)
    {
        // He waits with the handbrake: the brake pedal would drive a standing car backwards.
        var isWaiting = wanted < 0.3f && speed < 0.5f;
        car.handbrakeInput = isWaiting ? 1 : 0;
        car.gasInput = isWaiting ? 0 : Math.Clamp((wanted - speed) * 0.6f, 0, 1);
        car.brakeInput = isWaiting ? 0 : wanted < 0.3f ? 1 : Math.Clamp((speed - wanted - 0.4f) * 0.4f, 0, 1);
    }

    private void Steer(Vector3 place, Vector3 goal)
    {
        var toGoal = Vector3.Transform(goal - place, Quaternion.Inverse(car.RigidBody.Rotation));
        car.steerInput = Math.Clamp(MathF.Atan2(toGoal.X, toGoal.Z) * Maths.ToDegrees / Math.Max(4, car.steerAngle) * 1.6f, -1, 1);
    }

    /// <summary>Whether he can drive onto a ferry now, or pass any other danger.</summary>
    private bool IsOpen(int at, int ride, Vector3 place, float speed)
    {
        var (plan, now) = (course.Rides[ride], TimeOf(ride));
        if (plan.Kind == RideKind.Ferry) return Lies(plan, plan.From, now) && Lies(plan, plan.From, now + Boarding);
        // Reckons when he will be where on the next metres, and whether the danger is there then.
        var time = now;
        for (var i = nearest; i + 1 < Math.Min(at + 24, Line.Count); i++)
        {
            var length = Vector3.Distance(i == nearest ? place : Line[i].Place, Line[i + 1].Place);
            speed = Math.Clamp(speed + Acceleration * length / Math.Max(speed, 3), 3, Math.Max(speeds[i + 1], SlowestPass));
            time += length / speed;
            // A car has a nose and a tail, and may come a little late.
            var late = Lateness * (time - now) + 0.05;
            for (var part = i; part < Math.Min(i + 3, Line.Count); part++)
                if (plan.Distance(Line[part].Place, time) < Room || plan.Distance(Line[part].Place, time + late) < Room) return false;
        }
        return true;
    }

    /// <summary>Stands in the middle of a ferry until it has arrived.</summary>
    private void Travel(int ride, Vector3 place)
    {
        var (plan, now) = (course.Rides[ride], TimeOf(ride));
        var left = Vector3.Dot(plan.At(now).Place - place, plan.From.Forward);
        car.steerInput = 0;
        Drive(Math.Clamp(left, 0, 4), car.Speed / 3.6f);
        if (!Lies(plan, plan.To, now)) return;
        aboard = null;
        while (nearest < Line.Count - 1 && Vector3.Distance(Line[nearest].Place, plan.To.Place) > 0.1f) nearest++;
        nearest = Math.Min(nearest + 1, Line.Count - 1);
    }

    /// <summary>Whether a ferry lies at this end of its way.</summary>
    private static bool Lies(RidePlan plan, Rib end, double time) => Vector3.Distance(plan.At(time).Place, end.Place) < 0.05f;

    private double TimeOf(int ride) => rides[ride].Time;

    private void Advance(Vector3 place)
    {
        for (var steps = 0; steps < 12 && nearest + 1 < Line.Count; steps++)
        {
            if (Vector3.DistanceSquared(Line[nearest + 1].Place, place) > Vector3.DistanceSquared(Line[nearest].Place, place)) break;
            nearest++;
        }
    }

    private Vector3 Ahead(float metres)
    {
        var i = nearest;
        for (; metres > 0 && i + 1 < Line.Count; i++) metres -= Vector3.Distance(Line[i].Place, Line[i + 1].Place);
        return Line[i].Place;
    }

    // Finds the point of the line that is nearest to the car, wherever that was put.
    private void Find()
    {
        aboard = trusted = null;
        if (speeds.Length > 0) nearest = Enumerable.Range(0, Line.Count).MinBy(i => Vector3.DistanceSquared(Line[i].Place, car.RigidBody.Position));
    }
}
