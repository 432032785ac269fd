using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Cars;

/// <summary>
/// Leads the copy of another player's car. It is drawn after its course by speed alone, so that it never jumps, rolls on its own wheels, and gives
/// and takes in a collision as a car does.
/// </summary>
public sealed class CarFollower
{
    /// <summary>Seconds within which the copy gets over most of a surprise. One sees sooner that a car points elsewhere than that it is elsewhere.</summary>
    private const float Patience = 0.12f, TurningPatience = 0.06f;
    /// <summary>Metres from which the car was put somewhere else and did not drive there.</summary>
    private const float Leap = 12;
    /// <summary>What a car can push another with, in metres per second squared.</summary>
    private const float Shove = 5;
    /// <summary>Metres from its place at which it lets the player's car through. Both drivers would see a different crush.</summary>
    private const float Parting = 2;
    /// <summary>Metres per second squared that lead two cars out of each other, as a side wind would. One driver gives way more than the other: both might take the same side.</summary>
    private const float Yielding = 2.5f, Insisting = 1;
    /// <summary>Seconds for which two cars pass through each other after a gap in the line, or when one was put back: one may stand where the other drives.</summary>
    private const double SecondsToSee = 3;
    /// <summary>Metres behind the middle of the car, where a push from the side turns it least.</summary>
    private const float Astern = 0.5f;

    private readonly Tarvo_CarControllerV3 car;
    private readonly CarCourse course = new();
    private readonly MeshCollider[] hull;
    private StepClock clock;
    private bool isPlaced, isLost;
    private double unseenUntil;

    public CarFollower(Tarvo_CarControllerV3 car)
    {
        this.car = car;
        hull = [.. car.Object.GetInChildren<MeshCollider>(hidden: true)];
        car.Lead();
    }

    /// <summary>The player's car passes through it.</summary>
    public bool LetsPass { get; private set; }

    public void Hear(in CarState state, double sentAt)
    {
        if (course.IsKnown && course.IsLost(sentAt)) unseenUntil = sentAt + SecondsToSee;
        isPlaced &= course.Hear(state, sentAt);
    }

    public void MakeWay(double time) => unseenUntil = time + SecondsToSee;

    /// <summary>One physics step.</summary>
    /// <param name="time">The room's.</param>
    /// <param name="touches">It leans against the player's own car, which for its driver may stand a little elsewhere.</param>
    public void Step(double time, bool touches)
    {
        if (!course.IsKnown) return;
        var (body, now) = (car.RigidBody, course.At(clock.Step(time)));
        var off = body.Position - now.Position;
        if (!isPlaced || off.Length() > Leap)
        {
            PutAt(now);
            return;
        }
        // A car whose driver is gone stands in nobody's way. None becomes solid around another one.
        isLost = course.IsLost(time);
        if (isLost || time < unseenUntil || (touches && off.Length() > Parting)) LetPass(true);
        else if (!touches) LetPass(false);
        touches &= !LetsPass;

        var next = course.At(clock.Now + Clock.PhysicsStep);
        var way = next.Position + Settle(off, body.Velocity - now.Velocity, Patience) - body.Position;
        var speed = way / Clock.PhysicsStep;
        if (touches) speed = Maths.MoveTowards(body.Velocity, speed, Shove * Clock.PhysicsStep);
        // What stands on the road needs no pull downwards: the road is the same for everybody, and the course does not know of it.
        if (car.IsAnyWheelGrounded && body.UsesGravity) speed.Y = Math.Max(speed.Y, body.Velocity.Y);
        body.Velocity = speed;

        var turned = BodyMotion.Turn(now.Rotation, body.Rotation);
        var goal = BodyMotion.Turn(body.Rotation, next.Rotation) + Settle(turned, body.AngularVelocity - now.Spin, TurningPatience);
        if (!touches) body.AngularVelocity = goal / Clock.PhysicsStep;
    }

    /// <summary>Two on the same line would drive on inside each other: as long as it lets the player's car through, that one slides to its nearer side.</summary>
    public void Part(Body own, bool yields)
    {
        if (!LetsPass || isLost) return;
        var right = Vector3.Transform(Vector3.UnitX, own.Rotation);
        var side = Vector3.Dot(own.Position - car.RigidBody.Position, right) < 0 ? -right : right;
        // A steady push, which the tyres of a car that stands can hold. A kick before each step they would answer too strongly, and bring it into the other one.
        own.PushAt((yields ? Yielding : Insisting) * side, own.WorldCenterOfMass - Astern * Vector3.Transform(Vector3.UnitZ, own.Rotation), PushMode.Acceleration);
    }

    private void PutAt(in BodyMotion place)
    {
        isPlaced = true;
        // Somebody may stand there.
        LetPass(true);
        car.RigidBody.Place(place.Position, place.Rotation);
        (car.RigidBody.Velocity, car.RigidBody.AngularVelocity) = (place.Velocity, place.Spin);
    }

    /// <summary>What is left of a deviation a step later, when it dies away as quickly as it can without swinging back.</summary>
    private static Vector3 Settle(Vector3 off, Vector3 speed, float patience) =>
        (off + (speed + off / patience) * Clock.PhysicsStep) * MathF.Exp(-Clock.PhysicsStep / patience);

    private void LetPass(bool value)
    {
        if (LetsPass == value) return;
        LetsPass = value;
        foreach (var part in hull) part.Object.Layer = value ? GameLayers.OpenToCars : GameLayers.CarOtherCollider;
    }
}
