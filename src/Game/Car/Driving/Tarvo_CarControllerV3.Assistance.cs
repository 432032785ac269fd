using Orvo.Engine.Physics;
using Orvo.Game.Base;
using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Game.Car.Driving;

// What keeps the car manageable, and what makes it playful.
public sealed partial class Tarvo_CarControllerV3
{
    /// <summary>The sideways slip of the right rear tyre from which the car counts as drifting.</summary>
    private const float SlidingSlip = 0.25f;

    // Cars do not drive with all of these values. Each begins with SwitchBehaviorType(Racing), which raises the strengths of both helpers to 0.25 and the
    // anti-roll bars to 10000. BareCar sets ESPStrength, CarHandling sets TCSStrength and downForce, and Tacom sets ABSThreshold by the car's cards.
    public bool ABS = true;
    public bool TCS = true;
    public bool ESP = true;
    public bool steeringHelper = true;
    public bool tractionHelper = true;
    public float ABSThreshold = 0.35f;
    public float TCSStrength = 1;
    public float ESPThreshold = 0.25f;
    public float ESPStrength = 0.5f;
    // How much the steering helper turns the way in which the car moves, and then how much the car itself.
    public float steerHelperLinearVelStrength = 0.1f;
    public float steerHelperAngularVelStrength = 0.1f;
    public float tractionHelperStrength = 0.1f;
    public float antiRollFrontHorizontal = 5000;
    public float antiRollRearHorizontal = 5000;
    public float antiRollVertical;
    /// <summary>Newtons for each kilometre an hour.</summary>
    public float downForce = 25;
    public float defaultAngularDrag = 0.05f;

    // Flying: how fast the driver turns the car in the air, and how it settles.
    public float angleStrength = 45;
    public float angularDragTime = 0.5f;
    public float inertiaTime = 0.5f;
    /// <summary>Seconds in the air after which the driver can turn the car.</summary>
    public float timeOnFlyControl = 0.5f;
    /// <summary>How strongly the car's spin is damped in the end, when it has flown for a while.</summary>
    public float angular = 2;

    private Routine? flip;
    private Quaternion velocityDirection = Quaternion.Identity;
    private float steerHelperOldRotation;
    private bool firstChangeOfDirection;
    private bool secondChangeOfDirection;
    /// <summary>The side to which the start pushes the tail: 1 is right.</summary>
    private int driftDirection;
    private float startHeading;
    /// <summary>When the car was first seen in the air, or began to fly; 0 on the ground.</summary>
    private double flightTime;
    private float angularDrag;
    private float angularVel;
    private float pitchSpeed;
    private float rollSpeed;
    // What the smoothing of pitchSpeed remembers: while the driver gives gas, brakes, or does neither. Then the same of rollSpeed, for steering.
    private float movingForwardVel;
    private float movingBackVel;
    private float movingForwardBackVel;
    private float movingLeftVel;
    private float movingRightVel;
    private float movingLeftRightVel;

    public BehaviorType BehaviorType { get; private set; } = BehaviorType.Racing;
    public bool ABSAct { get; internal set; }
    public bool TCSAct { get; internal set; }
    public bool ESPAct { get; private set; }
    public bool underSteering { get; private set; }
    public bool overSteering { get; private set; }
    /// <summary>The summed sideways slip of the axle's wheels.</summary>
    public float frontSlip { get; private set; }
    public float rearSlip { get; private set; }
    /// <summary>The tail slides at this moment, however the car is set up.</summary>
    public bool driftingNow { get; private set; }
    /// <summary>Not degrees, but three quarters of the right rear tyre's sideways slip.</summary>
    public float driftAngle { get; private set; }
    /// <summary>The car is in the air, and its driver can turn it there. <see cref="isFly"/> is the trick that lets him fly about.</summary>
    public bool carIsFlying { get; private set; }

    /// <summary>Changes how the car behaves. A value that is already within the new limits stays as it is.</summary>
    public void SwitchBehaviorType(BehaviorType behaviorType)
    {
        BehaviorType = behaviorType;
        if (behaviorType is BehaviorType.Custom || !Enum.IsDefined(behaviorType)) return;
        var rollStiffness = behaviorType switch
        {
            BehaviorType.Racing or BehaviorType.SemiArcade => 10000,
            BehaviorType.Fun => 20000,
            _ => 1000,
        };
        antiRollFrontHorizontal = Math.Max(antiRollFrontHorizontal, rollStiffness);
        antiRollRearHorizontal = Math.Max(antiRollRearHorizontal, rollStiffness);
        if (behaviorType == BehaviorType.Simulator) return;

        ABS = TCS = ESP = behaviorType == BehaviorType.Racing;
        steeringHelper = tractionHelper = true;
        switch (behaviorType)
        {
            case BehaviorType.Racing:
                steerHelperLinearVelStrength = Within(steerHelperLinearVelStrength, 0.25f, 1);
                steerHelperAngularVelStrength = Within(steerHelperAngularVelStrength, 0.25f, 1);
                tractionHelperStrength = Within(tractionHelperStrength, 0.25f, 1);
                defaultAngularDrag = 0.05f;
                break;
            case BehaviorType.SemiArcade:
                steerHelperLinearVelStrength = Within(steerHelperLinearVelStrength, 0.5f, 1);
                steerHelperAngularVelStrength = 1;
                tractionHelperStrength = Within(tractionHelperStrength, 0.25f, 1);
                gearShiftingDelay = Within(gearShiftingDelay, 0, 0.1f);
                break;
            case BehaviorType.Drift:
                steerHelperLinearVelStrength = 0;
                steerHelperAngularVelStrength = tractionHelperStrength = 0.05f;
                highspeedsteerAngleAtspeed = Within(highspeedsteerAngleAtspeed, 100, maxspeed);
                gearShiftingDelay = Within(gearShiftingDelay, 0, 0.15f);
                defaultAngularDrag = 0.4f;
                break;
            case BehaviorType.Fun:
                steerHelperLinearVelStrength = Within(steerHelperLinearVelStrength, 0.5f, 1);
                steerHelperAngularVelStrength = 1;
                highspeedsteerAngle = Within(highspeedsteerAngle, 30, 50);
                highspeedsteerAngleAtspeed = Within(highspeedsteerAngleAtspeed, 100, maxspeed);
                gearShiftingDelay = Within(gearShiftingDelay, 0, 0.1f);
                break;
        }

        // The lower limit wins when a slow car's limits cross.
        static float Within(float value, float low, float high) => Math.Max(Math.Min(value, high), low);
    }

    /// <summary>Lifts the car and turns it back onto its wheels.</summary>
    /// <param name="height">Metres by which the car is lifted.</param>
    public void FlippingCar(float height = 5)
    {
        const float Time = 0.5f;
        flip?.Stop();
        flip = StartRoutine(Flip());

        IEnumerator Flip()
        {
            var (place, turn) = (RigidBody.Position, RigidBody.Rotation);
            var upright = Maths.FromAngles(0, Maths.ToAngles(turn).Y, 0);
            for (var time = 0f; time < Time; time += Clock.FrameTime)
            {
                SetVelocityToZero();
                RigidBody.Place(place + Vector3.UnitY * (height * Maths.Smooth(time / Time)), Quaternion.Slerp(turn, upright, Maths.Smooth(time / Time)));
                yield return null;
            }
            SetVelocityToZero();
            RigidBody.Place(place + Vector3.UnitY * height, upright);
        }
    }

    private void MeasureDrift()
    {
        if (!RearRightWheelCollider.IsGrounded) return;
        var slip = RearRightWheelCollider.currWheelHit.SidewaysSlip;
        driftingNow = MathF.Abs(slip) > SlidingSlip;
        driftAngle = Speed > 10 ? 0.75f * slip : 0;
    }

    /// <summary>Turns the car, and the way that it moves, towards where its front wheels point.</summary>
    private void HelpSteering()
    {
        if (OnBurnout || !IsAllWheelsGrounded) return;
        var ahead = RigidBody.LocalVelocity.Z;
        var turning = RigidBody.AngularVelocity.Y * Math.Clamp(ahead, -1, 1) * Maths.ToDegrees;
        velocityDirection = Quaternion.Slerp(velocityDirection, Maths.FromAngles(0, Math.Clamp(turning / 3, -45, 45), 0), Math.Clamp(20 * StepTime, 0, 1));
        var steeringDirection = Maths.FromAngles(0, FrontLeftWheelCollider.WheelCollider.SteerAngle, 0);
        var difference = Maths.Angle(velocityDirection, steeringDirection) * (steeringDirection.Y > velocityDirection.Y ? 1 : -1);
        RigidBody.TurnLocal(Vector3.UnitY * (difference * (Math.Clamp(ahead, -10, 10) / 600) * steerHelperAngularVelStrength), PushMode.SpeedChange);

        var heading = Maths.ToAngles(RigidBody.Rotation).Y;
        var turned = Maths.DeltaAngle(steerHelperOldRotation, heading);
        if (MathF.Abs(turned) < 10)
            RigidBody.Velocity = Vector3.Transform(RigidBody.Velocity, Maths.FromAngles(0, turned * steerHelperLinearVelStrength * 0.5f, 0));
        steerHelperOldRotation = heading;
    }

    /// <summary>Takes grip from the front wheels while they steer into a slide, so that catching it does not overshoot.</summary>
    private void HelpTraction()
    {
        if (OnBurnout)
        {
            FrontLeftWheelCollider.tractionHelpedSidewaysStiffness = FrontRightWheelCollider.tractionHelpedSidewaysStiffness = 1;
            return;
        }
        var (up, forward) = (Transform.Up, Transform.Forward);
        var way = RigidBody.Velocity;
        way -= up * Vector3.Dot(way, up);
        way = way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;
        var slide = -MathF.Asin(Math.Clamp(Vector3.Dot(Vector3.Cross(forward, way), up), -1, 1));
        var softened = 1 - Math.Clamp(tractionHelperStrength * MathF.Abs(RigidBody.AngularVelocity.Y), 0, 1);
        foreach (var wheel in (ReadOnlySpan<Tarvo_WheelCollider>)[FrontLeftWheelCollider, FrontRightWheelCollider])
            wheel.tractionHelpedSidewaysStiffness = slide * wheel.WheelCollider.SteerAngle < 0 ? softened : 1;
    }

    private void CheckSlip()
    {
        frontSlip = FrontLeftWheelCollider.currWheelHit.SidewaysSlip + FrontRightWheelCollider.currWheelHit.SidewaysSlip;
        rearSlip = RearLeftWheelCollider.currWheelHit.SidewaysSlip + RearRightWheelCollider.currWheelHit.SidewaysSlip;
        underSteering = MathF.Abs(frontSlip) >= ESPThreshold;
        overSteering = MathF.Abs(rearSlip) >= ESPThreshold;
        ESPAct = underSteering || overSteering;
    }

    /// <summary>Anti-roll bars press the body down over the wheel of a pair that hangs lower, and lift it over the other.</summary>
    private void HoldRoll()
    {
        if (OnBurnout) return;
        Bar(FrontLeftWheelCollider, FrontRightWheelCollider, antiRollFrontHorizontal);
        Bar(RearLeftWheelCollider, RearRightWheelCollider, antiRollRearHorizontal);
        if (antiRollVertical == 0) return;
        Bar(FrontLeftWheelCollider, RearLeftWheelCollider, antiRollVertical);
        Bar(FrontRightWheelCollider, RearRightWheelCollider, antiRollVertical);

        void Bar(Tarvo_WheelCollider first, Tarvo_WheelCollider second, float stiffness)
        {
            var force = (first.Travel - second.Travel) * stiffness;
            if (first.IsGrounded) RigidBody.PushAt(first.Transform.Up * -force, first.Transform.Position);
            if (second.IsGrounded) RigidBody.PushAt(second.Transform.Up * force, second.Transform.Position);
        }
    }

    /// <summary>
    /// No two starts are alike: the car steps out a little, first to one side, then back. It keeps to its lane, and where a wheel holds less than on dry
    /// asphalt it needs no push.
    /// </summary>
    private void PushStart()
    {
        // Degrees by which the car steps out.
        const float StepOut = 1.7f;
        // Seconds that a turn goes on by itself.
        const float Swing = 0.6f;
        // Metres per second squared.
        const float MostPush = 1.5f;
        if (!useStartRandomForces || OnBurnout) return;
        var holds = IsOnAsphalt && !Array.Exists(wheelColliders, static wheel => wheel.currGroundMat.sidewaysStiffness < 1);
        if (isFly || !holds || Speed is <= 1 or >= 30 || steerInput != 0 || gasInput <= 0.3f || gearDirection != 1)
        {
            firstChangeOfDirection = secondChangeOfDirection = false;
            return;
        }
        var heading = Maths.ToAngles(RigidBody.Rotation).Y;
        if (!firstChangeOfDirection && !secondChangeOfDirection) startHeading = heading;
        if (Speed < 15 && !firstChangeOfDirection)
        {
            firstChangeOfDirection = true;
            driftDirection = Draw.Chance(0.5f) ? 1 : -1;
        }
        if (Speed > 15 && !secondChangeOfDirection)
        {
            secondChangeOfDirection = true;
            driftDirection = -driftDirection;
        }
        // Pushed to the right, the tail turns the car to the left.
        var turned = -driftDirection * (Maths.DeltaAngle(startHeading, heading) + RigidBody.AngularVelocity.Y * Maths.ToDegrees * Swing);
        if (turned > (secondChangeOfDirection ? 0 : StepOut)) return;
        var push = engineTorque / 3 * gasInput * (Tacom.accelerationCoef / (1.45f - Tacom.massCoef) + 2);
        PushTail(driftDirection * Math.Min(push, MostPush * Mass));
    }

    /// <summary>On the ground the air presses the car down; in the air the driver may turn it.</summary>
    private void FeelAir()
    {
        var match = Current<IDrivingMatch>.It;
        var stunts = match is { HasStunts: true };
        if (IsAnyWheelGrounded)
        {
            RigidBody.AngularDamping = defaultAngularDrag;
            flightTime = 0;
            if (carIsFlying)
            {
                carIsFlying = false;
                angularVel = movingForwardVel = movingBackVel = movingForwardBackVel = movingLeftVel = movingRightVel = movingLeftRightVel = 0;
            }
            RigidBody.PushLocal(-Vector3.UnitY * (Speed * downForce));
            if (canControl && stunts && match!.ShowsFlipButton) match.ShowsFlipButton = false;
            return;
        }

        // One perk steadies the car in the air, and the other one lets its driver turn it there.
        RigidBody.AngularDamping = defaultAngularDrag + Tacom.perk210Value;
        if (BehaviorType != BehaviorType.Simulator) SteadyFlight();
        if (match is null || (!stunts && !Tacom.perk211Value)) return;
        if (carIsFlying)
        {
            Fly();
            // No wheel on the ground, and hardly moving: the car lies on its roof or side.
            if (stunts && canControl && Speed < 3 && Airborne(seconds: 2) && !match.ShowsFlipButton) match.ShowsFlipButton = true;
        }
        else if (Airborne(timeOnFlyControl))
        {
            flightTime = 0;
            carIsFlying = true;
        }
        if (canControl && Speed > 3 && stunts && match.ShowsFlipButton) match.ShowsFlipButton = false;

        bool Airborne(float seconds)
        {
            if (flightTime == 0) flightTime = Clock.Time;
            return Clock.Time - flightTime > seconds;
        }
    }

    /// <summary>A car that leaves a ramp would tip over its nose. This slows its spin, so that it lands on its wheels.</summary>
    private void SteadyFlight()
    {
        const float Steadying = 1.3f;
        var spin = Vector3.Transform(RigidBody.AngularVelocity, Quaternion.Inverse(RigidBody.Rotation));
        RigidBody.TurnLocal(new Vector3(-spin.X, 0, -spin.Z) * Steadying, PushMode.Acceleration);
    }

    private void Fly()
    {
        angularDrag = Maths.SmoothDamp(angularDrag, angular, ref angularVel, angularDragTime);
        if (gasInput > 0) Tilt(ref pitchSpeed, angleStrength, ref movingForwardVel);
        else movingForwardVel = 0;
        if (brakeInput > 0) Tilt(ref pitchSpeed, -angleStrength, ref movingBackVel);
        else movingBackVel = 0;
        if (gasInput == 0 && brakeInput == 0) Tilt(ref pitchSpeed, 0, ref movingForwardBackVel);
        else movingForwardBackVel = 0;

        if (steerInput == 0)
        {
            movingLeftVel = movingRightVel = 0;
            Tilt(ref rollSpeed, 0, ref movingLeftRightVel);
        }
        else
        {
            movingLeftRightVel = 0;
            if (steerInput < 0) Tilt(ref rollSpeed, angleStrength, ref movingLeftVel);
            else Tilt(ref rollSpeed, -angleStrength, ref movingRightVel);
        }
        RigidBody.MoveTo(RigidBody.Position, RigidBody.Rotation * Maths.FromAngles(new Vector3(pitchSpeed, 0, rollSpeed) * Clock.PhysicsStep));
        RigidBody.AngularDamping = defaultAngularDrag + angularDrag;

        void Tilt(ref float speed, float target, ref float remembered) => speed = Maths.SmoothDamp(speed, target, ref remembered, inertiaTime);
    }

    /// <summary>Turns the car back when it slides too wide. At low speed it may turn on the spot.</summary>
    private void HoldSlide()
    {
        // Radians between where the car points and where it goes.
        const float Widest = 0.8f;
        // How strongly the car turns back for each radian beyond that, and against its swing.
        const float Pull = 14, Calm = 4;
        // Kilometres an hour between which this sets in.
        const float Slow = 25, Fast = 45;
        if (Handling is not { HoldsSlide: true }) return;
        var velocity = RigidBody.LocalVelocity;
        var slide = MathF.Atan2(velocity.X, velocity.Z);
        var over = MathF.Abs(slide) - Widest;
        if (over <= 0) return;
        var push = MathF.Sign(slide) * over * Pull + swing * Calm;
        RigidBody.TurnLocal(Vector3.UnitY * (push * Math.Clamp((Speed - Slow) / (Fast - Slow), 0, 1)), PushMode.Acceleration);
    }

    /// <summary>
    /// In drift mode gas keeps a drift going: it pushes the tail in the direction in which it slides. In reverse it pushes the nose against the steering.
    /// </summary>
    private void PushDrift()
    {
        if (!IsInDriftMode || OnBurnout || !RearLeftWheelCollider.IsGrounded) return;
        HoldSlide();
        var (right, forward) = (Transform.Right, Transform.Forward);
        var middle = RigidBody.Position + RigidBody.CenterOfMass;
        if (gearDirection == 1) RigidBody.PushAt(right * (driftAngle * _gasInput * 1.5f), middle - forward * 2, PushMode.Acceleration);
        else RigidBody.PushAt(right * (_gasInput * steerInput * -1.5f), middle + forward * 2, PushMode.Acceleration);
    }
}
