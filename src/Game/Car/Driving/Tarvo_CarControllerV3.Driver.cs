using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

// The driver's side: controls become inputs, and the steering input becomes an angle that shrinks with speed.
public sealed partial class Tarvo_CarControllerV3
{
    private const float LegacySteerSensitivity = 3;
    private const float LegacySteerGravity = 3;
    private const float LegacyGamepadSteerDeadZone = 0.05f;

    // By km/h. More would only make the front wheels slide and the car lose its speed.
    private static readonly Curve ButtonLock = Curve.Through((20, 1), (50, 0.6f), (100, 0.42f), (160, 0.32f), (300, 0.18f));

    private float _keyboardSteer;

    /// <summary>The greatest angle of the front wheels at this speed, in degrees.</summary>
    public float steerAngle = 40;
    public float orgSteerAngle;
    public float highspeedsteerAngle = 15;
    /// <summary>Kilometres an hour.</summary>
    public float highspeedsteerAngleAtspeed = 100;
    public bool applyCounterSteering = true;
    public float counterSteeringFactor = 1;

    public float _counterSteerInput => applyCounterSteering ? driftAngle * counterSteeringFactor : 0;
    public float _steerInput => steerInput + _counterSteerInput;

    /// <summary>
    /// What a steering key or button asks for. It knows no half way, so that it takes less of the lock the faster the car is, and all
    /// of it where the car is meant to slide.
    /// </summary>
    internal float ButtonSteer => IsDrifting || handbrakeInput > 0.5f ? 1 : ButtonLock.Evaluate(Speed);

    /// <summary>Reads the player's controls. On-screen controls write the inputs themselves.</summary>
    public void Inputs()
    {
        if (InputManager.Game.Car.Enabled) ReadDriving();
        ReadSwitches();
        if (permanentGas) gasInput = 1;
    }

    /// <summary>A key turns the wheel from one lock to straight in a third of a second, and lets it back as fast.</summary>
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
        _keyboardSteer = UpdateLegacyKeyboardSteer(_keyboardSteer, byKeys ? steer * ButtonSteer : 0);
        var analogue = byKeys || MathF.Abs(steer) < LegacyGamepadSteerDeadZone ? 0 : steer;
        steerInput = MathF.Abs(analogue) > MathF.Abs(_keyboardSteer) ? analogue : _keyboardSteer;
        if (isInverseControl) steerInput = -steerInput;
        AskForNitro(controls.BoostPressed);

        static float Press(float pedal, bool pressed) => Math.Clamp(
            pedal + (pressed ? TarvoSettings.UIButtonSensitivity : -TarvoSettings.UIButtonGravity) * Clock.FrameTime, 0, 1);
    }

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
        if (actions.LeftIndicator.WasPressed) Indicate(IndicatorsOn.Left);
        if (actions.HazardIndicator.WasPressed) Indicate(IndicatorsOn.All);
        Hold(actions.NGear, ref NGear);
        if (TarvoSettings.useAutomaticGear) return;
        if (actions.ShiftGearUp.WasReleased) GearShiftUp();
        if (actions.ShiftGearDown.WasPressed) GearShiftDown();

        static void Hold(Engine.Input.InputAction action, ref bool on)
        {
            if (action.WasPressed) on = true;
            if (action.WasReleased) on = false;
        }
    }

    /// <summary>Switches an indicator on, or off when it already blinks.</summary>
    public void Indicate(IndicatorsOn side) => indicatorsOn = indicatorsOn == side ? IndicatorsOn.Off : side;

    private void LimitSteering()
    {
        steerAngle = Maths.Lerp(orgSteerAngle, highspeedsteerAngle, Speed / highspeedsteerAngleAtspeed);
        if (IsDrifting && !OnBurnout) steerAngle = Math.Clamp(2 * steerAngle, 20, 40);
    }

    private void SteerWheels()
    {
        var counter = OnBurnout ? 0 : _counterSteerInput;
        var angle = Math.Clamp(steerAngle * (steerInput + counter), -steerAngle, steerAngle);
        FrontRightWheelCollider.ApplySteering(angle);
        FrontLeftWheelCollider.ApplySteering(angle);
    }
}
