namespace Orvo.Game.Car.Driving;

// Gears: what each pulls at each speed, when they change, and the change itself.
public sealed partial class Tarvo_CarControllerV3
{
    /// <summary>Without traction control, whether the car slides or not, the gears change later upwards and sooner downwards.</summary>
    private const float driftChangeGearCoefUp = 1;
    private const float driftChangeGearCoefDown = 0.9f;

    public int totalGears = 6;
    /// <summary>0 is first gear, and reverse.</summary>
    public int currentGear;
    /// <summary>Seconds that a change of gear takes.</summary>
    public float gearShiftingDelay = 0.35f;
    /// <summary>The part of the top speed over which the gears are spread.</summary>
    public float gearShiftingThreshold = 0.85f;
    public bool changingGear;
    /// <summary>The gears change by themselves, but braking does not lead into reverse. No car of the game has this switched on.</summary>
    public bool semiAutomaticGear;
    public bool canGoReverseNow;
    /// <summary>1 forwards, -1 backwards, 0 neutral.</summary>
    public int gearDirection = 1;
    /// <summary>Always on: no car of the game has curves or speeds of its own.</summary>
    public bool autoGenerateGearCurves = true;
    public bool autoGenerateTargetSpeedsForChangingGear = true;
    /// <summary>By gear: the share of the torque at a speed in km/h.</summary>
    public Curve[] engineTorqueCurve = [];
    /// <summary>By gear: the speed in km/h about which the next one goes in, and that at which the engine can turn no faster.</summary>
    public float[] targetSpeedForGear = [];
    public float[] maxSpeedForGear = [];

    // The values for which the torque curves were last worked out.
    private float orgMaxSpeed;
    private float orgGearShiftingThreshold;
    private int gearChangeDirection;

    /// <summary>A gear change begins; -1 is reverse.</summary>
    public event Action<int>? OnGearChanged;

    /// <summary>1 while shifting up, -1 while shifting down.</summary>
    public int GearChangeDirection => changingGear ? gearChangeDirection : 0;

    /// <summary>The car is set up for drifting, whether it slides now or not.</summary>
    private bool IsInDriftMode => BehaviorType == Tarvo_Settings.BehaviorType.Drift;

    public void GearShiftUp()
    {
        if (currentGear < totalGears - 1 && !changingGear) Shift(gearDirection == -1 ? 0 : currentGear + 1);
    }

    /// <summary>From first gear this is reverse.</summary>
    public void GearShiftDown()
    {
        if (currentGear >= 0) Shift(currentGear - 1);
    }

    /// <summary>Works out the gears' speeds, and their curves when the top speed or the spread changed.</summary>
    public async Task SetTorqueCurves(bool useAsync)
    {
        totalGears = Math.Max(totalGears, 1);
        if (maxSpeedForGear.Length != totalGears) maxSpeedForGear = new float[totalGears];
        if (targetSpeedForGear.Length != totalGears - 1) targetSpeedForGear = new float[totalGears - 1];
        for (var i = 0; i < totalGears; i++) maxSpeedForGear[i] = 1.1f * maxspeed * (i + 1) / totalGears;
        if (autoGenerateTargetSpeedsForChangingGear)
            for (var i = 0; i < totalGears - 1; i++)
                targetSpeedForGear[i] = maxspeed * Math.Clamp(gearShiftingThreshold, 0, 1) * (i + 1) / totalGears;

        var known = engineTorqueCurve.Length == totalGears && maxspeed == orgMaxSpeed && gearShiftingThreshold == orgGearShiftingThreshold;
        if (!autoGenerateGearCurves || known) return;
        (orgMaxSpeed, orgGearShiftingThreshold) = (maxspeed, gearShiftingThreshold);
        // A card that wears out on the road changes the top speed, and must not throw the car back into first gear.
        currentGear = Math.Min(currentGear, totalGears - 1);
        // While another player's car is built, his stats may arrive and bring other gears; the first physics step works those out.
        var curves = new Curve[totalGears];
        for (var i = 0; i < curves.Length; i++)
        {
            curves[i] = GearCurve(i, curves.Length, orgMaxSpeed);
            if (useAsync) await Loop.NextFrame();
        }
        engineTorqueCurve = curves;
    }

    /// <summary>What a gear pulls: first gear most, every higher one less and later. The higher ones brake the car beyond their top speed.</summary>
    internal static Curve GearCurve(int gear, int gears, float topSpeed)
    {
        if (gear == 0)
        {
            var top = 1.1f * topSpeed / gears;
            return new Curve(new CurveKey(0, 2), new CurveKey(top / 5, 2.5f), new CurveKey(top, 0));
        }
        var end = topSpeed * (gear + 1) / gears;
        return new Curve(
            new CurveKey(0, Maths.Lerp(1, 0.05f, (gear + 1f) / gears)),
            new CurveKey(0.5f * topSpeed * gear / gears, Maths.Lerp(1, 0.4f, gear / ((gears - 1) * 0.85f) - 0.05f)),
            new CurveKey(end, 0.15f - 0.015f * gear),
            new CurveKey(2 * end, -3));
    }

    private void ShiftByItself()
    {
        if (OnBurnout)
        {
            if (currentGear != 0) Shift(0);
            return;
        }
        if (!externalController && UsesAutomatic && !changingGear)
        {
            var ahead = RigidBody.LocalVelocity.Z;
            if (brakeInput > 0.85f && ahead < 1 && canGoReverseNow && gearDirection != -1) Shift(-1);
            else if (brakeInput < 0.1f && ahead > -1 && gearDirection == -1) Shift(0);
        }
        if (!ShiftsItself) return;

        if (currentGear < totalGears - 1 && !changingGear
            && Speed >= targetSpeedForGear[Math.Min(currentGear, targetSpeedForGear.Length - 1)] * (IsInDriftMode ? driftChangeGearCoefUp : 0.9f)
            && FrontLeftWheelCollider.RPM > 0 && (!semiAutomaticGear || gearDirection != -1))
            Shift(currentGear + 1);
        if (currentGear >= 1 && !changingGear
            && Speed < targetSpeedForGear[Math.Min(currentGear - 1, targetSpeedForGear.Length - 1)] * (IsInDriftMode ? driftChangeGearCoefDown : 0.7f)
            && gearDirection != -1)
            Shift(currentGear - 1);
    }

    /// <summary>Begins a gear change; -1 is reverse.</summary>
    internal void Shift(int gear) => StartRoutine(ChangeGear(gear));

    private IEnumerator ChangeGear(int gear)
    {
        changingGear = true;
        if (TarvoSettings.useTelemetry) Log.Info("Shifted to: " + gear);
        gearChangeDirection = currentGear < gear ? 1 : -1;
        OnGearChanged?.Invoke(gear);
        currentGear = Math.Max(gear, 0);
        gearDirection = gear == -1 ? -1 : 1;
        for (var time = 0f; time < gearShiftingDelay; time += Clock.PhysicsStep)
        {
            fakeGearShiftingRatio = fakeRpmOnGearShifting.Evaluate(time);
            yield return Wait.PhysicsStep;
        }
        fakeGearShiftingRatio = 0;
        changingGear = false;
    }
}
