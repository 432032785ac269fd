using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Props;

/// <summary>
/// Leads the copy of a body that another player's game moves. The copy falls, rolls and bounces by the same laws, so only the difference is made good:
/// what arrives is compared with where the copy was at that time. Speeds change at once, places within a moment. Only a copy that is far off or stuck
/// jumps.
/// </summary>
public sealed class BodyFollower(Body body)
{
    /// <summary>Seconds within which the copy gets over most of a difference.</summary>
    private const float Patience = 0.15f;
    /// <summary>A copy that is more metres off than this is moved at once: the body didn't move there by itself.</summary>
    private const float Leap = 12;
    /// <summary>Metres that the copy may be off for a few messages in a row. After that, something that is only here must be in its way.</summary>
    private const float Lost = 1;
    private const int MostLost = 3;
    /// <summary>Metres and radians that are not worth a push.</summary>
    private const float Slight = 0.002f;

    private static readonly List<Collider> Near = [];

    // The copy's motion in the last 1.3 seconds, corrected by all that was heard since.
    private readonly (double Time, BodyMotion Motion)[] past = new (double, BodyMotion)[64];
    // How many motions were ever noted; the next one takes the place of the oldest.
    private int next;
    // For how many messages in a row the copy has been far off.
    private int lostFor;

    // The deviations in place and turn that are left.
    private Vector3 offset, turn;
    // The extra speed and spin by which they are corrected.
    private Vector3 pull, twist;
    // The speed that the last step gave the body.
    private Vector3 expected;

    private BodyMotion Corrected => new(body.Position + offset, BodyMotion.Turned(body.Rotation, turn), body.Velocity - pull, body.AngularVelocity - twist);

    /// <summary>Whether a place is free of heavier things that move, such as cars: a body that is put inside another is hurled out of it.</summary>
    public static bool IsFree(Body body, Vector3 place)
    {
        // Only the middle has to be free: a car that pushes the body touches its edge.
        const float Middle = 0.4f;
        PhysicsWorld.InSphere(place, body.Object.Get<Collider>()!.Bounds.Size.X * Middle, Near, PhysicsWorld.LayersAgainst(body.Object.Layer));
        return !Near.Exists(other => other.Body is { Kinematic: false } thing && thing != body && thing.Mass > body.Mass);
    }

    /// <summary>One physics step.</summary>
    public void Step(double time)
    {
        // A wall or a car has stopped the body, and with it the correcting speed: subtracting that again would throw the body off.
        if (Vector3.Dot(expected - body.Velocity, pull) > pull.LengthSquared() / 2) offset = pull = Vector3.Zero;
        past[next++ % past.Length] = (time, Corrected);
        if (offset == Vector3.Zero && turn == Vector3.Zero && pull == Vector3.Zero && twist == Vector3.Zero) return;
        if (offset.Length() + turn.Length() < Slight) offset = turn = Vector3.Zero;
        // No correction downwards: the body falls by itself.
        var (toPlace, toAttitude) = (offset with { Y = Math.Max(offset.Y, 0) } / Patience, turn / Patience);
        body.Velocity += toPlace - pull;
        body.AngularVelocity += toAttitude - twist;
        (pull, twist, expected) = (toPlace, toAttitude, body.Velocity);
        offset -= offset * (Clock.PhysicsStep / Patience);
        turn -= twist * Clock.PhysicsStep;
    }

    /// <summary>Corrects the copy by what the other player's game tells of the body.</summary>
    /// <param name="then">The time at which the body moved so.</param>
    public void Hear(in BodyMotion told, double then, double now)
    {
        var (seen, age) = (At(then), (float)Math.Max(now - then, 0));
        var (off, speed, spin) = (Significant(told.Position - seen.Position), Significant(told.Velocity - seen.Velocity), told.Spin - seen.Spin);
        var away = (off + speed * age).Length();
        lostFor = away > Lost ? lostFor + 1 : 0;
        if (away > Leap || lostFor > MostLost)
        {
            lostFor = 0;
            // If a car stands there, it may be gone with the next message.
            if (Put(told with { Position = told.Position + told.Velocity * age }, now) || away > Leap) return;
        }
        var askew = BodyMotion.Turn(seen.Rotation, told.Rotation);
        for (var i = 0; i < past.Length; i++)
        {
            ref var one = ref past[i];
            if (one.Time < then) continue;
            var since = (float)(one.Time - then);
            one.Motion = new BodyMotion(one.Motion.Position + off + speed * since, BodyMotion.Turned(one.Motion.Rotation, askew + spin * since),
                one.Motion.Velocity + speed, one.Motion.Spin + spin);
        }
        offset += off + speed * age;
        turn += askew + spin * age;
        body.Velocity += speed;
        body.AngularVelocity += spin;
        body.Wake();
    }

    /// <summary>Puts the body somewhere at once, as if it had always been on the way there.</summary>
    /// <returns>False where a car stands; the body stays where it is.</returns>
    public bool Put(in BodyMotion place, double now)
    {
        if (!IsFree(body, place.Position)) return false;
        Forget();
        body.Place(place.Position, place.Rotation);
        (body.Velocity, body.AngularVelocity) = (place.Velocity, place.Spin);
        foreach (ref var one in past.AsSpan()) one.Motion = place with { Position = place.Position + place.Velocity * (float)(one.Time - now) };
        return true;
    }

    /// <summary>Stops correcting: from now on the body moves by itself.</summary>
    public void Forget()
    {
        body.Velocity -= pull;
        body.AngularVelocity -= twist;
        offset = turn = pull = twist = Vector3.Zero;
    }

    /// <summary>Drops deviations that are smaller than the steps in which places are sent.</summary>
    private static Vector3 Significant(Vector3 off) => new(Significant(off.X), Significant(off.Y), Significant(off.Z));

    private static float Significant(float off) => MathF.Abs(off) < StepRange.Precision ? 0 : off;

    private BodyMotion At(double time)
    {
        var (before, after) = (default((double Time, BodyMotion Motion)), (Time: double.MaxValue, Motion: Corrected));
        foreach (var one in past)
        {
            if (one.Time <= time && one.Time > before.Time) before = one;
            if (one.Time > time && one.Time < after.Time) after = one;
        }
        // Nothing is known from then, or it is newer than the last step.
        if (before.Time == 0 || after.Time == double.MaxValue) return after.Motion;
        var part = (float)((time - before.Time) / (after.Time - before.Time));
        return new BodyMotion(Vector3.Lerp(before.Motion.Position, after.Motion.Position, part),
            Quaternion.Slerp(before.Motion.Rotation, after.Motion.Rotation, part), Vector3.Lerp(before.Motion.Velocity, after.Motion.Velocity, part),
            Vector3.Lerp(before.Motion.Spin, after.Motion.Spin, part));
    }
}
