using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

// The driver's side: controls become inputs, and the steering input becomes an angle that shrinks with speed.
public sealed partial class Tarvo_CarControllerV3
{
    // How far keys turn the steering in a second, and how far it returns; 1 is full lock.
    private const float LegacySteerSensitivity = 3;
    private const float LegacySteerGravity = 3;
    private const float LegacyGamepadSteerDeadZone = 0.05f;

    // Shares of the slip at which a tyre holds best. A stick may ask for most of it; a key knows no half way, and asks for less.
    private const float StickSlip = 0.8f;
    // By km/h: on a fast road a tap should only nudge the car.
    private static readonly Curve KeySlip = Curve.Through((60, 0.5f), (110, 0.36f), (160, 0.24f), (300, 0.15f));
    // Seconds of a tap.
    private const float Tap = 0.2f;
    // A key held longer means a bend: within these seconds it steers more and more like a stick.
    private const float LeanIn = 0.5f;
    private static readonly Curve HeldKeySlip = Curve.Through((100, StickSlip), (150, 0.4f), (300, 0.2f));

    // Up to this speed in km/h the wheels turn as far as they can.
    private const float ParkingSpeed = 15;
    // From this speed in km/h on they turn only as far as the tyres hold.
    private const float RoadSpeed = 45;

    // Steering always does something, however the car slides.
    private const float LeastReach = 0.1f;

    // The share of full lock for each metre between the axles: in a drift the car counters the slide by itself, and a little more or less of it
    // leads the tail. A short car turns sooner, and four driven wheels pull the nose ahead.
    private const float DriftReach = 0.3f;
    private const float DriftReachOfAllWheels = 0.37f;

    // The share of full lock for each radian a second by which the slide grows or shrinks: a tail that swings is caught before it has gone too far. Without
    // it so much reach would throw the car from side to side, since a player sees the slide late.
    private const float SwingCatch = 0.4f;
    // The slide's angle in radians one step ago, and how fast it grows: see WatchSwing.
    private float slideBefore, swing;

    // The angle in radians between where the front axle moves and where the nose points, and the car's own counter-steering. Both are
    // measured in physics steps and a little smoothed, so that a car steers alike on slow and fast computers.
    private float noseWay;
    private float noseCounter;
    // How fast these two and the swing follow what they smooth, per second.
    private const float WatchSpeed = 12;

    private float _keyboardSteer;
    private int heldSide;
    private float heldFor;

    // Seconds after which a car that stands counts as parked.
    private const float ParkingTime = 0.5f;
    // Up to this speed in km/h it stands.
    private const float StandingSpeed = 0.5f;
    private float stoodFor;
    private bool isBumped;

    /// <summary>The greatest angle of the front wheels at this speed, in degrees.</summary>
    public float steerAngle = 40;
    // The same for a standing car, and for one that is as fast as the speed below.
    public float orgSteerAngle;
    public float highspeedsteerAngle = 15;
    /// <summary>Kilometres an hour.</summary>
    public float highspeedsteerAngleAtspeed = 100;
    /// <summary>Nothing switches it off.</summary>
    public bool applyCounterSteering = true;
    public float counterSteeringFactor = 1;

    public float _counterSteerInput => applyCounterSteering ? driftAngle * counterSteeringFactor * Assistance : 0;
    public float _steerInput => steerInput + _counterSteerInput;

    /// <summary>Somebody has bumped into the parked car. It brakes by itself until it stands again, or its driver sets off.</summary>
    internal bool IsPushedAway => isBumped && engineRunning && Speed > StandingSpeed;

    /// <summary>
    /// The steering input that a stick or an on-screen wheel asks for, -1 to 1: pushed fully, the front tyres hold best. More would
    /// only make them slide and cost speed; and since this counts from the way the car really goes, a slide is caught with full lock.
    /// </summary>
    internal float SteerByStick(float stick) => stick * Reach(MathF.Sign(stick), StickSlip);

    /// <summary>The same for keys and buttons, asked once a frame: it watches how long they are held.</summary>
    internal float SteerByKey(float key)
    {
        var side = MathF.Sign(key);
        (heldFor, heldSide) = (side == heldSide ? heldFor + Clock.FrameTime : 0, side);
        return key * Reach(side, Maths.Lerp(KeySlip.Evaluate(Speed), HeldKeySlip.Evaluate(Speed), (heldFor - Tap) / LeanIn));
    }

    /// <summary>The steering input that a control pushed fully to a side asks for.</summary>
    /// <param name="slip">How much the front tyres may slip for it, as a share of the slip at which they hold best. A drift ignores it.</param>
    private float Reach(int side, float slip)
    {
        var left = FrontLeftWheelCollider;
        if (IsInDriftMode)
        {
            var wheelbase = left.Transform.LocalPosition.Z - RearLeftWheelCollider.Transform.LocalPosition.Z;
            return wheelbase * (WheelTypeChoice == WheelType.AWD ? DriftReachOfAllWheels : DriftReach);
        }
        if (handbrakeInput > 0.5f || Speed < ParkingSpeed || gearDirection < 0) return 1;
        var best = MathF.Asin(Math.Clamp(left.sidewaysFrictionCurve.BestSlip * slip, 0, 1));
        var share = (noseWay * side + best) * Maths.ToDegrees / steerAngle - noseCounter * side;
        return Maths.Lerp(1, Math.Clamp(share, LeastReach, 1), (Speed - ParkingSpeed) / (RoadSpeed - ParkingSpeed));
    }

    /// <summary>Reads the player's controls. On-screen controls write the inputs themselves.</summary>
    public void Inputs()
    {
        if (InputManager.Game.Car.Enabled) ReadDriving();
        ReadSwitches();
        if (permanentGas) gasInput = 1;
    }

    /// <summary>Steering by keys takes a third of a second from straight to full lock, and as long back.</summary>
    public float UpdateLegacyKeyboardSteer(float current, float target)
    {
        if (MathF.Abs(target) < 1e-5f) target = 0;
        return Maths.MoveTowards(current, target, (target == 0 ? LegacySteerGravity : LegacySteerSensitivity) * Clock.FrameTime);
    }

    private void ReadDriving()
    {
        var controls = InputManager.Game.Car;
        gasInput = Press(gasInput, controls.GasPressed);
        brakeInput = Press(brakeInput, controls.BrakePressed);
        if (trigHandBrake) handbrakeInput = controls.HandbrakePressed ? 1 : 0;

        var steer = controls.Steer;
        var byKeys = controls.IsSteerFromKeyboard;
        _keyboardSteer = UpdateLegacyKeyboardSteer(_keyboardSteer, SteerByKey(byKeys ? steer : 0));
        var analogue = byKeys || MathF.Abs(steer) < LegacyGamepadSteerDeadZone ? 0 : SteerByStick(steer);
        steerInput = MathF.Abs(analogue) > MathF.Abs(_keyboardSteer) ? analogue : _keyboardSteer;
        if (isInverseControl) steerInput = -steerInput;
        AskForNitro(controls.BoostPressed);

        static float Press(float pedal, bool pressed) => Math.Clamp(
            pedal + (pressed ? TarvoSettings.UIButtonSensitivity : -TarvoSettings.UIButtonGravity) * Clock.FrameTime, 0, 1);
    }

    // On the ground nitro burns on when its key is let go, until the driver leaves the gas or the tank is nearly empty. In the air it ends with the key.
    private void AskForNitro(bool pressed)
    {
        if (pressed && (isFly || gasInput > 0.5f))
        {
            var tuning = OrvoSettings.Instance;
            var extra = Tacom.sumN > tuning.maxNOS
                ? (tuning.boostMaxN - tuning.boostMaxNOS) * (Tacom.sumN - tuning.maxNOS) / (tuning.maxN - tuning.maxNOS)
                : 0;
            boostInput = tuning.boostMaxNOS + extra;
        }
        else if (NoS < NitroReserve || (isFly ? !pressed : gasInput <= 0.5f))
        {
            boostInput = 1;
        }
    }

    private void ReadSwitches()
    {
        var actions = InputManager.Game.Actions;
        if (actions.LowBeamHeadlights.WasPressed) lowBeamHeadLightsOn = !lowBeamHeadLightsOn;
        Hold(actions.HighBeamHeadlights, ref highBeamHeadLightsOn);
        if (actions.RightIndicator.WasPressed) Indicate(IndicatorsOn.Right);
        // Unless the player changes it, one key gets out and works the left indicator.
        var getsOut = actions.EnterWalk.WasPressed && Current<IDrivingMatch>.It is { MayGetOut: true };
        if (actions.LeftIndicator.WasPressed && !getsOut) Indicate(IndicatorsOn.Left);
        if (actions.HazardIndicator.WasPressed) Indicate(IndicatorsOn.All);
        Hold(actions.NGear, ref NGear);
        if (ShiftsItself) return;
        // The next gear waits until its key is let go; a lower one goes in with each press.
        if (actions.ShiftGearUp.WasReleased) GearShiftUp();
        for (var i = 0; i < actions.ShiftGearDown.Presses; i++) GearShiftDown();

        static void Hold(Engine.Input.InputAction action, ref bool on)
        {
            if (action.WasPressed) on = true;
            if (action.WasReleased) on = false;
        }
    }

    /// <summary>Switches an indicator on, or off when it already blinks.</summary>
    public void Indicate(IndicatorsOn side) => indicatorsOn = indicatorsOn == side ? IndicatorsOn.Off : side;

    /// <summary>A car that stands is parked until its driver gives gas or chooses neutral.</summary>
    private void WatchParking()
    {
        // The copy of another player's car moves as its owner tells.
        if (DrivingPedal > 0.05f || NGear || isFly || IsThrown || IsLed) (isBumped, stoodFor) = (false, 0);
        else stoodFor = Speed <= StandingSpeed ? stoodFor + Clock.PhysicsStep : 0;
    }

    private void WatchNose()
    {
        var axle = (FrontLeftWheelCollider.Transform.LocalPosition.Z + FrontRightWheelCollider.Transform.LocalPosition.Z) / 2 - RigidBody.CenterOfMass.Z;
        var velocity = RigidBody.LocalVelocity;
        var angle = Speed > 5 ? MathF.Atan2(velocity.X + RigidBody.AngularVelocity.Y * axle, MathF.Abs(velocity.Z)) : 0;
        noseWay = Maths.Lerp(noseWay, angle, WatchSpeed * Clock.PhysicsStep);
        noseCounter = Maths.Lerp(noseCounter, _counterSteerInput, WatchSpeed * Clock.PhysicsStep);
    }

    private void LimitSteering()
    {
        steerAngle = Maths.Lerp(orgSteerAngle, highspeedsteerAngle, Speed / highspeedsteerAngleAtspeed);
        if (IsInDriftMode && !OnBurnout) steerAngle = Math.Clamp(2 * steerAngle, 20, 40);
    }

    private void SteerWheels()
    {
        var counter = OnBurnout ? 0 : _counterSteerInput;
        if (IsInDriftMode && !OnBurnout) counter += SwingCatch * WatchSwing();
        var angle = Math.Clamp(steerAngle * (steerInput + counter), -steerAngle, steerAngle);
        FrontRightWheelCollider.ApplySteering(angle);
        FrontLeftWheelCollider.ApplySteering(angle);
    }

    /// <summary>Radians a second by which the slide grows to the right, a little smoothed.</summary>
    private float WatchSwing()
    {
        var velocity = RigidBody.LocalVelocity;
        var slide = Speed > 10 && velocity.Z > 1 ? MathF.Atan2(velocity.X, velocity.Z) : 0;
        swing = Maths.Lerp(swing, (slide - slideBefore) / StepTime, WatchSpeed * StepTime);
        slideBefore = slide;
        return swing;
    }
}
