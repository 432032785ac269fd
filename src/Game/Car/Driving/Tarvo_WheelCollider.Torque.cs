namespace Orvo.Game.Car.Driving;

// Engine, brakes, and the helpers that meddle with them.
public sealed partial class Tarvo_WheelCollider
{
    // Newton metres that stop any wheel.
    private const float LockingBrake = 10000;

    // In metres per second: a car in gear is held while it rolls ahead slower than this, or against its gear. A car that is put back on a slope lands no
    // faster, so that it stays there.
    private const float HoldSpeed = 1;

    /// <summary>The slip from which a wheel counts as skidding.</summary>
    public float startSlipValue = 0.25f;

    private bool _onStopBurnout;

    /// <summary>Brakes the wheel until its burnout is over.</summary>
    public void StopBurnout() => _onStopBurnout = true;

    private void DriveAndBrake(Tarvo_CarControllerV3 car)
    {
        if (_onStopBurnout)
        {
            WheelCollider.MotorTorque = 0;
            WheelCollider.BrakeTorque = LockingBrake;
            if (RPM < 10) _onStopBurnout = false;
            return;
        }

        var burnsAtFront = car.OnBurnout && _isFrontAxisWheel;
        if (IsHandbrakeHeld && !car.IsPushedAway) HoldByHand(car);
        else if (burnsAtFront) SteerBurnout(car);
        else ApplyBrakeTorque(car, car.OnBurnout ? 0 : car.brakeTorque * Math.Max(Pedal(car), HoldsOnHill(car) ? 1 : 0));

        if (!burnsAtFront) ApplyMotorTorque(car, car.engineTorque * car.engineShare * _wheelTorqueMultiplier * WheelCollider.Radius / NormalRadius);
    }

    /// <summary>In gear, with its engine running, a car that its driver leaves alone stays on a hill.</summary>
    private static bool HoldsOnHill(Tarvo_CarControllerV3 car)
    {
        if (!car.engineRunning || car.clutchInput > 0 || car._gasInput > 0.05f) return false;
        var ahead = car.Transform.Forward * car.gearDirection;
        return MathF.Abs(ahead.Y) > 0.01f && Vector3.Dot(car.RigidBody.Velocity, ahead) < HoldSpeed && car.Speed < 5;
    }

    private void HoldByHand(Tarvo_CarControllerV3 car)
    {
        if (!_isFrontAxisWheel)
        {
            ApplyBrakeTorque(car, car.brakeTorque * car._handbrakeInput);
            return;
        }
        // While the handbrake is pulled, the pedal can let the front wheels go, but not brake them harder.
        var pedal = car.brakeTorque * car._brakeInput;
        if (pedal < WheelCollider.BrakeTorque) WheelCollider.BrakeTorque = pedal;
    }

    /// <summary>In a burnout the front wheels hold the car. Steered, the outer one lets go, and the car turns around the inner one.</summary>
    private void SteerBurnout(Tarvo_CarControllerV3 car)
    {
        var steer = WheelCollider.SteerAngle;
        var holds = MathF.Abs(steer) < 15 || (isRight ? steer > 0 : steer < 0) || OtherFrontWheel.RPM > 0;
        WheelCollider.BrakeTorque = holds ? LockingBrake : 0;
        WheelCollider.MotorTorque = holds ? 0 : 0.3f * car.engineTorque * WheelCollider.Radius / NormalRadius;
    }

    /// <summary>
    /// The share of the brakes that acts here. Stability control brakes single wheels; it lets go of a tail that steps out, but never
    /// takes the front brakes from the driver.
    /// </summary>
    private float Pedal(Tarvo_CarControllerV3 car)
    {
        var pedal = (car.IsPushedAway ? 1 : car._brakeInput) * (_isFrontAxisWheel ? 1 : 0.5f);
        if (!car.ESP || !(_isFrontAxisWheel ? car.underSteering : car.overSteering)) return pedal;
        var slip = _isFrontAxisWheel ? car.rearSlip : car.frontSlip;
        var steadying = car.ESPStrength * Math.Max(0, isRight ? slip : -slip);
        return _isFrontAxisWheel ? Math.Max(pedal, steadying) : steadying;
    }

    private void ApplyBrakeTorque(Tarvo_CarControllerV3 car, float brake)
    {
        if (car.ABS && car._handbrakeInput <= 0.1f && !car.OnBurnout)
        {
            // However sensitive the brakes are, they let go only near the slip at which the tyre holds best.
            var threshold = Math.Max(car.ABSThreshold, forwardFrictionCurve.BestSlip * 0.8f);
            var locks = car.Speed > 30 && threshold <= Math.Clamp(brake, 0, 1) * MathF.Abs(currWheelHit.ForwardSlip);
            if (locks) brake = 0;
            car.ABSAct = locks;
        }
        WheelCollider.BrakeTorque = brake;
    }

    private void ApplyMotorTorque(Tarvo_CarControllerV3 car, float torque)
    {
        if (car.TCS || car.OnBurnout) torque = LimitSpin(car, torque);
        if (car.Speed > car.maxspeed || !car.engineRunning) torque = 0;
        var curves = car.engineTorqueCurve;
        var gear = curves[Math.Clamp(car.currentGear, 0, curves.Length - 1)].Evaluate(wheelRPMToSpeed * car.gearDirection);
        var driven = car._gasInput * torque * (1 - car.clutchInput) * gear * car.gearDirection;
        // Boosters and mini games change the engine's pull. Despite their names, these values are no revolutions.
        if (car.IsLocal || !car.OnBurnout) driven *= car.Tacom.rpmCoef;
        WheelCollider.MotorTorque = driven * car.Tacom.rpmStaticCoef + car.Tacom.addToRpm;
    }

    private float LimitSpin(Tarvo_CarControllerV3 car, float torque)
    {
        if (MathF.Abs(RPM) < 100)
        {
            car.TCSAct = false;
            return torque;
        }
        var slip = currWheelHit.ForwardSlip;
        car.TCSAct = slip > startSlipValue;
        var cut = slip * torque * car.TCSStrength * car.Assistance;
        return car.TCSAct ? torque - Math.Clamp(cut, 0, car.engineTorque) : torque + Math.Clamp(cut, -car.engineTorque, 0);
    }
}
