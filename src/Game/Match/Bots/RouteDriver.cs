using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.Match.Bots;

/// <summary>
/// Drives a car along a route like a careful player: looks ahead, brakes before corners, cuts them a little. It flees in a chase, and drives the
/// player's car for him where a script asks for that.
/// </summary>
public sealed class RouteDriver : Component
{
    /// <summary>Metres a second squared.</summary>
    private const float BrakePower = 6;

    private Vector3[] left = [];
    private Vector3[] right = [];
    /// <summary>The speed planned for each point of the route, in metres a second. He drives it times <see cref="Courage"/>.</summary>
    private float[] speeds = [];
    private Tarvo_CarControllerV3 car = null!;
    private PathConfig? followed;
    /// <summary>The point of the route beside the car.</summary>
    private int nearest;
    /// <summary>How many points the car has passed, in all laps together.</summary>
    private int passed;

    /// <summary>Metres a second squared that the driver plans for corners. Set it before <see cref="Follow"/>.</summary>
    public float SideGrip { get; set; } = 8;

    /// <summary>The highest speed that the driver plans, in metres a second. Set it before <see cref="Follow"/>.</summary>
    public float TopSpeed { get; set; } = float.MaxValue;

    /// <summary>How much of the planned speed he drives now; above 1 he drives faster than planned.</summary>
    public float Courage { get; set; } = 1;

    /// <summary>How far he keeps from his usual line: -1 at the left edge of the road, 1 at the right one.</summary>
    public float Aside { get; set; }

    /// <summary>A place on the road to drive through; with null he follows his line.</summary>
    public Func<Vector3?>? Errand { get; set; }

    /// <summary>The laps driven, including the fraction of the current one.</summary>
    public float Laps => left.Length == 0 ? 0 : passed / (float)left.Length;

    /// <summary>How far the car is off the asphalt, in metres.</summary>
    public float OffRoad { get; private set; }

    public bool IsLooped { get; private set; }

    /// <summary>Takes whatever route the match has chosen.</summary>
    public bool FollowsMatch { get; set; }

    public void Follow(PathConfig route)
    {
        (followed, IsLooped) = (route, route.isLooped);
        left = [.. Enumerable.Range(0, route.leftBorderSpline.Count).Select(i => route.leftBorderSpline[i])];
        right = [.. Enumerable.Range(0, route.rightBorderSpline.Count).Select(i => route.rightBorderSpline[i])];
        speeds = Enumerable.Range(0, left.Length).Select(i => Math.Min(TopSpeed, MathF.Sqrt(SideGrip / Math.Max(1e-4f, Bend(i))))).ToArray();
        // Backwards, so that the car has slowed down before each corner; twice round, for corners just after the start line.
        for (var i = speeds.Length * 2 - 2; i >= 0; i--)
        {
            var (here, next) = (i % speeds.Length, (i + 1) % speeds.Length);
            if (next == 0 && !IsLooped) continue;
            speeds[here] = Math.Min(speeds[here], MathF.Sqrt(speeds[next] * speeds[next] + 2 * BrakePower * Vector3.Distance(Middle(here), Middle(next))));
        }
        (nearest, passed) = (0, 0);
    }

    /// <summary>Takes the route up where the car is now, not at its beginning.</summary>
    public void Join() => nearest = Enumerable.Range(0, left.Length).MinBy(i => Vector3.DistanceSquared(Middle(i), car.RigidBody.Position));

    /// <summary>Puts the car back onto the road where it has left it.</summary>
    public void ReturnToRoad() => car.Respawn(new Transformation(Middle(nearest), Maths.LookRotation((Middle(Index(nearest + 1)) - Middle(nearest)) with { Y = 0 })));

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        car.externalController = true;
    }

    protected override void OnPhysicsStep()
    {
        if (FollowsMatch && PathManager.instance?.selectedConfig is { } chosen && chosen != followed) Follow(chosen);
        if (left.Length == 0) return;
        var position = car.RigidBody.Position;
        Advance(position);
        var speed = car.Speed / 3.6f;
        // The faster the car, the farther ahead its driver looks.
        var ahead = nearest + 2 + (int)(speed * 0.11f);
        var goal = Errand?.Invoke() ?? Line(ahead);
        var toGoal = Vector3.Transform(goal - position, Quaternion.Inverse(car.RigidBody.Rotation));
        car.steerInput = Math.Clamp(MathF.Atan2(toGoal.X, toGoal.Z) * Maths.ToDegrees / Math.Max(4, car.steerAngle) * 1.5f, -1, 1);
        var wanted = Courage * speeds[Index(nearest + 1 + (int)(speed * 0.03f))];
        car.gasInput = Math.Clamp((wanted - speed) * 0.5f, 0, 1);
        car.brakeInput = Math.Clamp((speed - wanted - 0.7f) * 0.35f, 0, 1);
    }

    private void Advance(Vector3 position)
    {
        for (var steps = 0; steps < 12; steps++)
        {
            if (!IsLooped && nearest >= left.Length - 1) break;
            var next = Index(nearest + 1);
            if (Vector3.DistanceSquared(Middle(next), position) > Vector3.DistanceSquared(Middle(nearest), position)) break;
            nearest = next;
            passed++;
        }
        var (middle, across) = (Middle(nearest), right[nearest] - left[nearest]);
        OffRoad = Math.Max(0, MathF.Abs(Vector3.Dot(position - middle, Vector3.Normalize(across))) - across.Length() / 2);
    }

    private int Index(int i) => IsLooped ? (i % left.Length + left.Length) % left.Length : Math.Clamp(i, 0, left.Length - 1);

    private Vector3 Middle(int i) => (left[i] + right[i]) / 2;

    /// <summary>The point to drive through: towards the inside where the road bends.</summary>
    private Vector3 Line(int i)
    {
        i = Index(i);
        return Vector3.Lerp(left[i], right[i], Math.Clamp(0.5f + 0.2f * MathF.Tanh(SignedBend(i) * 110) + 0.4f * Aside, 0.12f, 0.88f));
    }

    /// <summary>How sharply the road bends around a point, to either side: the average of three.</summary>
    private float Bend(int i)
    {
        var sum = 0f;
        for (var j = i - 1; j <= i + 1; j++) sum += MathF.Abs(SignedBend(Index(j)));
        return sum / 3;
    }

    /// <summary>Radians a metre; above 0 the road bends to the right.</summary>
    private float SignedBend(int i)
    {
        var (a, b, c) = (Middle(Index(i - 2)), Middle(i), Middle(Index(i + 2)));
        var (into, from) = (b - a, c - b);
        // A route doesn't bend at its ends.
        if (into == Vector3.Zero || from == Vector3.Zero) return 0;
        var length = into.Length() + from.Length();
        return 2 * MathF.Atan2(into.Z * from.X - into.X * from.Z, into.X * from.X + into.Z * from.Z) / length;
    }
}
