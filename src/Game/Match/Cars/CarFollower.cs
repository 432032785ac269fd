using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Cars;

/// <summary>
/// Leads the copy of another player's car along its estimated course. The copy is moved by its speed, so that it rolls on its own wheels,
/// and gives and takes in a collision as a car does. It jumps only when it is far off.
/// </summary>
public sealed class CarFollower
{
    /// <summary>Seconds in which the copy makes up for most of a deviation. The eye notices a wrong direction sooner than a wrong place.</summary>
    private const float Patience = 0.12f, TurningPatience = 0.06f;
    /// <summary>A copy that is more metres off than this is moved at once: its car didn't drive there.</summary>
    private const float Leap = 12;
    /// <summary>How hard a car can push another, in metres per second squared.</summary>
    private const float Shove = 5;
    /// <summary>
    /// A copy that touches the player's car and is more metres off than this lets that car through: the other driver sees the collision differently.
    /// </summary>
    private const float Parting = 2;
    /// <summary>
    /// How hard two cars that are inside each other are pushed apart, in metres per second squared. One is pushed more than the other,
    /// so that they part even if both go to the same side.
    /// </summary>
    private const float Yielding = 2.5f, Insisting = 1;
    /// <summary>Seconds for which cars pass through each other after a lost connection or when one was put back: they may overlap.</summary>
    private const double SecondsToPass = 3;
    /// <summary>Metres behind the middle of the car, where a push from the side turns it least.</summary>
    private const float Astern = 0.5f;

    private readonly Tarvo_CarControllerV3 car;
    private readonly CarCourse course = new();
    private readonly MeshCollider[] hull;
    private StepClock clock;
    private bool isPlaced, isLost;
    /// <summary>Room time until which the player's car passes through the copy.</summary>
    private double passesUntil;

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
        if (course.IsKnown && course.IsLost(sentAt)) passesUntil = sentAt + SecondsToPass;
        isPlaced &= course.Hear(state, sentAt);
    }

    /// <summary>Lets the player's car through for some seconds.</summary>
    /// <param name="time">The room's.</param>
    public void MakeWay(double time) => passesUntil = time + SecondsToPass;

    /// <summary>One physics step.</summary>
    /// <param name="time">The room's.</param>
    /// <param name="touches">Whether the copy touches the player's own car, which may stand a little elsewhere on the other driver's screen.</param>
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
        // A car whose driver is gone lets others through. It becomes solid again only when it doesn't touch the player's car.
        isLost = course.IsLost(time);
        if (isLost || time < passesUntil || (touches && off.Length() > Parting)) LetPass(true);
        else if (!touches) LetPass(false);
        touches &= !LetsPass;

        var next = course.At(clock.Now + Clock.PhysicsStep);
        var move = next.Position + Settle(off, body.Velocity - now.Velocity, Patience) - body.Position;
        var speed = move / Clock.PhysicsStep;
        if (touches) speed = Maths.MoveTowards(body.Velocity, speed, Shove * Clock.PhysicsStep);
        // A copy that stands on the road isn't pulled downwards: the course doesn't know the ground.
        if (car.IsAnyWheelGrounded && body.UsesGravity) speed.Y = Math.Max(speed.Y, body.Velocity.Y);
        body.Velocity = speed;

        var turned = BodyMotion.Turn(now.Rotation, body.Rotation);
        var turn = BodyMotion.Turn(body.Rotation, next.Rotation) + Settle(turned, body.AngularVelocity - now.Spin, TurningPatience);
        if (!touches) body.AngularVelocity = turn / Clock.PhysicsStep;
    }

    /// <summary>While this copy lets the player's car through, pushes that car aside: on the same line the two would stay inside each other.</summary>
    public void Part(Body own, bool yields)
    {
        if (!LetsPass || isLost) return;
        var right = Vector3.Transform(Vector3.UnitX, own.Rotation);
        var side = Vector3.Dot(own.Position - car.RigidBody.Position, right) < 0 ? -right : right;
        // A steady push, which the tyres of a standing car can hold. To a kick at each step they would react too strongly, and push the car back.
        own.PushAt((yields ? Yielding : Insisting) * side, own.WorldCenterOfMass - Astern * Vector3.Transform(Vector3.UnitZ, own.Rotation), PushMode.Acceleration);
    }

    private void PutAt(in BodyMotion motion)
    {
        isPlaced = true;
        // Somebody may stand there.
        LetPass(true);
        car.RigidBody.Place(motion.Position, motion.Rotation);
        (car.RigidBody.Velocity, car.RigidBody.AngularVelocity) = (motion.Velocity, motion.Spin);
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
