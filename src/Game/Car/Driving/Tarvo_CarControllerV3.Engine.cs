using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

// Engine, nitro, fuel and heat. An input with an underscore is what the car makes of the driver's: the wheels turn those into torque.
public sealed partial class Tarvo_CarControllerV3
{
    // Nitro burns only while its tank holds more than this.
    internal const float NitroReserve = 5;
    // The torque of a strong engine. Cars with a weaker one are pushed less by nitro.
    private const float StrongEngine = 2900;
    // Newtons with which nitro pushes a car with a strong engine.
    private const float NitroPush = 12500;
    private static readonly Curve PlainResponse = Curve.Constant(1);
    private static readonly Curve PlainNitroPower = Curve.Through((0, 1), (120, 0.9f), (220, 0.55f), (340, 0.2f));

    private Routine? starter;

    public bool engineRunning;
    /// <summary>1 while the engine runs.</summary>
    public float fuelInput;
    public float engineTorque = 2000;
    /// <summary>How hard this model's engine pulls, compared with other models with the same cards.</summary>
    public float engineShare = 1;
    public float brakeTorque = 2000;
    public float minEngineRPM = 1000;
    public float maxEngineRPM = 7000;
    /// <summary>How quickly the engine's revolutions change. Despite its name, more is quicker; so it is with <see cref="fakeEngineInertia"/>.</summary>
    public float engineInertia = 1;
    /// <summary>Kilometres an hour.</summary>
    public float maxspeed = 220;
    public bool useRevLimiter = true;
    public bool useExhaustFlame = true;
    /// <summary>The limiter takes the gas away, since the engine turns too fast.</summary>
    public bool cutGas;
    /// <summary>1 parts the engine from the wheels.</summary>
    public float clutchInput;
    public float idleInput;
    /// <summary>What <see cref="engineRPM"/> follows smoothly.</summary>
    public float rawEngineRPM;
    public float engineRPM;

    // Gauges and sound have revolutions of their own, which are not those of the wheels.
    public bool useFakeRPM = true;
    public bool fakeRevLimiter;
    public float fakeEngineInertia = 1;
    public Curve? fakeEngineResponseCurve;
    /// <summary>By the seconds since a gear change began: the share by which they fall when shifting up, and rise when shifting down.</summary>
    public Curve fakeRpmOnGearShifting = new();
    public float fakeRawEngineRPM;
    public float fakeGearShiftingRatio;
    // The last part of a gear's top speed, as a share, in which they rise no further: usually, and in a drift.
    public float fakeRpmUpLimitRatio = 0.1f;
    public float fakeRpmUpDriftLimitRatio = 0.25f;
    /// <summary>How quickly they fall, compared with how they rise.</summary>
    public float fakeRpmDropRatio = 0.8f;
    // Changes within a step up to which they count as steady: for DiscreteRpmDirection, and for RPMDirection.
    public float discreteRPMTreshold;
    public float rpmTreshold = 10;
    /// <summary>How much <see cref="RPMDirection"/> changes in a second.</summary>
    public float rpmDirectionCoef = 5;

    /// <summary>No car of the game has this switched on, nor the use of fuel, nor the engine's heat below.</summary>
    public bool useTurbo;
    public float turboBoost;
    public bool useNOS;
    public float NoS;
    public float NosCapacity;
    /// <summary>What burns in a second, in the units of the tank.</summary>
    public float NoSConsumption = 50;
    public bool useFuelConsumption;
    public float fuelTankCapacity = 62;
    public float fuelTank = 62;
    public float fuelConsumptionRate = 0.1f;
    /// <summary>Not the heat that wears cards: that is <see cref="Tacom.Overheat"/>.</summary>
    public bool useEngineHeat;
    public float engineHeat = 15;
    public float engineCoolingWaterThreshold = 60;
    public float engineHeatRate = 1;
    public float engineCoolRate = 1;
    public float driftBurnoutForce = 1.8f;

    /// <summary>
    /// Nitro is used up now. The push, perks and contests go by <see cref="_boostInput"/>, sounds and flames by <see cref="WantsNitro"/>: both need less
    /// gas than this.
    /// </summary>
    public bool NosActive { get; private set; }
    public bool OnBurnout { get; private set; }
    /// <summary>The picture gets colour fringes, since nitro or a jump pad pushes the car.</summary>
    public bool showChromaticAbberation => isPushedByNitro || IsThrown;

    /// <summary>A jump pad drives the car on.</summary>
    public bool IsThrown { get; set; }

    private bool isPushedByNitro;
    public float FakeRPM { get; private set; }
    /// <summary>-1 falling to 1 rising. Nothing in the game reads it: the engine's sound goes by <see cref="DiscreteRpmDirection"/>.</summary>
    public float RPMDirection { get; private set; }
    /// <summary>The same without a glide: -1, 0 or 1.</summary>
    public int DiscreteRpmDirection { get; set; }

    /// <summary>0 to 100.</summary>
    public float RelativeRPM => 100 * Maths.Fraction(minEngineRPM, maxEngineRPM, FakeRPM);

    public float _fuelInput
    {
        get
        {
            if (fuelTank > 0) return fuelInput;
            if (engineRunning) KillEngine();
            return 0;
        }
    }

    /// <summary>How far the pedal that drives the car is pressed: the gas, or in an automatic's reverse gear the brake.</summary>
    public float DrivingPedal => !UsesAutomatic || gearDirection == 1 ? gasInput : brakeInput;

    /// <summary>The gas that reaches the engine.</summary>
    public float _gasInput
    {
        get
        {
            if (_fuelInput <= 0 || changingGear || cutGas) return 0;
            return Math.Clamp(DrivingPedal, 0, 1);
        }
        set => gasInput = value;
    }

    public float _brakeInput
    {
        get
        {
            if (!UsesAutomatic) return Math.Clamp(brakeInput, 0, 1);
            return cutGas ? 0 : Math.Clamp(gearDirection == 1 ? brakeInput : gasInput, 0, 1);
        }
        set => brakeInput = value;
    }

    public float _handbrakeInput => Tacom.freezingBooster ? 1 : handbrakeInput;

    /// <summary>Above 1 while nitro burns.</summary>
    public float _boostInput
    {
        get
        {
            if (!useNOS || NoS <= NitroReserve || (_gasInput < 0.5f && !isFly)) return 1;
            return boostInput > 1 ? boostInput * (Tacom.nitroPowerCoefPerk + 1) : boostInput;
        }
        set => boostInput = value;
    }

    /// <summary>Only the player at his own wheel may want to shift by hand.</summary>
    private bool ShiftsItself => externalController || !InputManager.Game.Car.ShiftsByHand;

    private bool UsesAutomatic => ShiftsItself && !semiAutomaticGear;

    /// <summary>Turns the key: the engine runs after a second.</summary>
    public void StartEngine()
    {
        starter?.Stop();
        starter = StartRoutine(TurnKey());
    }

    public void StartEngine(bool instantStart)
    {
        if (!instantStart)
        {
            StartEngine();
            return;
        }
        starter?.Stop();
        fuelInput = 1;
        engineRunning = true;
    }

    public void KillEngine()
    {
        starter?.Stop();
        fuelInput = 0;
        engineRunning = false;
    }

    /// <summary>Nothing in the game calls it.</summary>
    public void SetEngine(bool state)
    {
        if (state) StartEngine();
        else KillEngine();
    }

    public void FillNoS() => NoS = Math.Min(NosCapacity, 100_000_000);

    public void InitCarSoundConfiguration(string carName) => InitCarSoundConfiguration(OrvoSettings.Instance.GetCarSoundConfig(carName));

    /// <summary>Sets how quickly the revolutions follow the gas and the gears, to suit the sound of the car's engine.</summary>
    public void InitCarSoundConfiguration(CarSoundConfig carSoundConfig)
    {
        fakeEngineInertia = carSoundConfig.engineResponse;
        fakeEngineResponseCurve = carSoundConfig.engineResponseCurve;
        fakeRpmDropRatio = carSoundConfig.rpmDropRatio;
        fakeRpmOnGearShifting = carSoundConfig.gearChangeCurve;
        fakeRpmUpLimitRatio = carSoundConfig.rpmLimitRatio;
        fakeRpmUpDriftLimitRatio = carSoundConfig.rpmDriftLimitRatio;
    }

    private IEnumerator TurnKey()
    {
        engineRunning = false;
        PlayStarter();
        yield return Wait.Seconds(1);
        engineRunning = true;
        fuelInput = 1;
    }

    /// <summary>Speed, steering angle and revolutions, once a physics step.</summary>
    private void TurnEngine()
    {
        Speed = RigidBody.Velocity.Length() * 3.6f;
        LimitSteering();
        var before = FakeRPM;
        var topOfGear = maxSpeedForGear[Math.Clamp(currentGear, 0, maxSpeedForGear.Length - 1)];
        TurnRealEngine(topOfGear);
        if (useFakeRPM) TurnShownEngine(topOfGear);
        else FakeRPM = engineRPM;

        var change = FakeRPM - before;
        DiscreteRpmDirection = change > discreteRPMTreshold ? 1 : change < -discreteRPMTreshold ? -1 : 0;
        RPMDirection = MathF.Abs(change) <= rpmTreshold
            ? 0
            : Math.Clamp(RPMDirection + MathF.Sign(change) * rpmDirectionCoef * Clock.PhysicsStep, -1, 1);

        if (TarvoSettings.autoReverse || (_brakeInput < 0.5f && Speed < 5)) canGoReverseNow = true;
        else if (_brakeInput > 0 && RigidBody.LocalVelocity.Z > 1) canGoReverseNow = false;
    }

    private void TurnRealEngine(float topOfGear)
    {
        var (right, left) = WheelTypeChoice == WheelType.FWD ? (wheelColliders[0], wheelColliders[1]) : (wheelColliders[2], wheelColliders[3]);
        var wheels = right.wheelRPMToSpeed + left.wheelRPMToSpeed;
        var fromWheels = Math.Clamp((1 - clutchInput) * (wheels * gearDirection * 0.5f / topOfGear), 0, 1);
        var target = maxEngineRPM * 1.1f * Math.Clamp(_gasInput * clutchInput + idleInput + fromWheels, 0, 1);
        rawEngineRPM = Math.Clamp(Maths.MoveTowards(rawEngineRPM, target, engineInertia * 100), 0, 1.1f * maxEngineRPM);
        engineRPM = Follow(engineRPM, rawEngineRPM);
    }

    private void TurnShownEngine(float topOfGear)
    {
        var wheels = wheelColliders[2].wheelRPMToSpeedFake + wheelColliders[3].wheelRPMToSpeedFake;
        if (WheelTypeChoice == WheelType.FWD) wheels = (wheels + wheelColliders[0].wheelRPMToSpeedFake + wheelColliders[1].wheelRPMToSpeedFake) * 0.5f;
        var dip = changingGear && gearChangeDirection == 1 ? -fakeGearShiftingRatio : fakeGearShiftingRatio;
        var reach = 1 - (BehaviorType == Tarvo_Settings.BehaviorType.Drift ? fakeRpmUpDriftLimitRatio : fakeRpmUpLimitRatio);
        var fromWheels = Math.Clamp((1 - clutchInput) * (MathF.Abs(wheels) * 0.5f / (reach * topOfGear)), 0, 1);
        var pedal = gearDirection == -1 ? brakeInput : gasInput;
        var target = fakeRevLimiter ? 0 : maxEngineRPM * 1.1f * Math.Clamp(clutchInput * pedal + idleInput + fromWheels, 0, 1);

        var response = fakeEngineResponseCurve is { Keys.Count: > 0 } curve ? curve : PlainResponse;
        var drop = DiscreteRpmDirection == -1 && brakeInput < 0.5f ? fakeRpmDropRatio : 1;
        var step = fakeEngineInertia * response.Evaluate(Tacom.accelerationCoef) * drop * 100;
        fakeRawEngineRPM = Math.Clamp((1 + dip) * Maths.MoveTowards(fakeRawEngineRPM, target, step), minEngineRPM, 1.1f * maxEngineRPM);
        FakeRPM = Follow(FakeRPM, fakeRawEngineRPM);
        if (currentGear == totalGears - 1) FakeRPM = Math.Clamp(FakeRPM, minEngineRPM, 0.9f * maxEngineRPM);
    }

    private float Follow(float value, float target) =>
        Maths.Lerp(value, target, Maths.Lerp(5 * StepTime, 50 * StepTime, target / maxEngineRPM));

    private void ClutchAndIdle()
    {
        idleInput = engineRunning ? 1 - Math.Clamp(engineRPM / minEngineRPM, 0, 1) : 0;
        clutchInput = cutGas || handbrakeInput >= 0.1f || NGear ? 1 : 0;
    }

    private void LimitRevolutions()
    {
        cutGas = Limited(cutGas, engineRPM);
        fakeRevLimiter = Limited(fakeRevLimiter, FakeRPM);

        bool Limited(bool now, float rpm) => useRevLimiter && rpm >= maxEngineRPM || (now && rpm >= 0.95f * maxEngineRPM);
    }

    private void Turbo()
    {
        var pressure = MathF.Pow(_gasInput, 10) * 30 + MathF.Pow(engineRPM / maxEngineRPM, 10) * 30;
        turboBoost = Maths.Lerp(turboBoost, Math.Clamp(pressure, 0, 30), 10 * Clock.FrameTime);
        if (turboSound.Alive() is null) SetTurboSound();
        turboSound!.Volume = Maths.Lerp(turboSound.Volume, turboBoost / 30, 5 * Clock.FrameTime);
        turboSound.Pitch = Maths.Lerp(Math.Clamp(turboSound.Pitch, 2, 3), turboBoost / 30 * 2, 5 * Clock.FrameTime);
    }

    /// <summary>The driver asks for nitro, and there is some.</summary>
    public bool WantsNitro => boostInput >= 1.5f && NoS > NitroReserve;

    private void BurnNitro()
    {
        var burns = boostInput > 1.5f && NoS > NitroReserve && (isFly || _gasInput >= 0.8f);
        NosActive = burns;
        isPushedByNitro = burns && canControl;
        if (burns && canControl) NoS -= NoSConsumption * Clock.FrameTime;
    }

    private void PushNitro()
    {
        if (_boostInput <= 1) return;
        var power = OrvoSettings.Instance.nitroPowerCurve is { Keys.Count: > 0 } curve ? curve : PlainNitroPower;
        var push = NitroPush * Math.Min(1, engineTorque * engineShare / StrongEngine);
        RigidBody.PushLocal(Vector3.UnitZ * (power.Evaluate(Speed) * gasInput * (Tacom.nitroPowerCoefPerk + 1) * push));
    }

    private void BurnFuel() =>
        fuelTank = Math.Clamp(fuelTank - engineRPM / 10000 * fuelConsumptionRate * Clock.FrameTime, 0, fuelTankCapacity);

    private void HeatEngine()
    {
        engineHeat += engineRPM / 10000 * engineHeatRate * StepTime;
        if (engineHeat > engineCoolingWaterThreshold) engineHeat -= engineCoolRate * StepTime;
        engineHeat = Math.Clamp(engineHeat - engineCoolRate / 10 * StepTime, 15, 120);
    }

    /// <summary>Gas and brake together in first gear spin the driven rear wheels on the spot.</summary>
    private void DetectBurnout()
    {
        if (currentGear < 1 && gasInput > 0.5f && brakeInput > 0.5f && handbrakeInput < 0.2f && WheelTypeChoice is WheelType.RWD or WheelType.AWD)
        {
            OnBurnout = true;
            gearDirection = 1;
            return;
        }
        if (!OnBurnout) return;
        OnBurnout = false;
        if (gasInput > 0.8f) return;
        foreach (var wheel in wheelColliders) wheel.StopBurnout();
    }

    private void PushBurnout()
    {
        if (!OnBurnout || Speed >= 10 || MathF.Abs(steerInput) <= 0.5f) return;
        PushTail(-MathF.Sign(steerInput) * driftBurnoutForce * engineTorque / 3 * gasInput
            * (Math.Clamp(Tacom.accelerationCoef, 0.6f, 0.7f) / (1.45f - Tacom.massCoef) + 2));
    }

    /// <summary>Pushes the rear-left wheel to the right.</summary>
    private void PushTail(float force)
    {
        var tail = RearLeftWheelCollider.Transform;
        RigidBody.PushAt(tail.Right * force, tail.Position, PushMode.Force);
    }
}
