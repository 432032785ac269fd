using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Game.Car.Driving;

// The marks that the tyre leaves on the ground.
public sealed partial class Tarvo_WheelCollider
{
    /// <summary>The lowest intensity that still sounds. What is drawn begins at Tarvo_Skidmarks.LowestIntensity, which is as high.</summary>
    public const float SkidAudioThreshold = 0.2f;

    // Wet tyres leave the marks of the second ground everywhere, and sound like it.
    private const int WetMarks = 1;

    private bool _useSkidmarks = true;
    private float _marksWidth = 0.275f;
    // Seconds for which a trail can be taken up again, so that brakes that let go for a moment do not chop it into pieces.
    private const double TrailPatience = 0.1;

    private int lastSkidmark = -1;
    private double lastMarked;
    private float _driftWheelSlip;

    public float wheelSlipAmountForward { get; private set; }
    public float wheelSlipAmountSideways { get; private set; }
    /// <summary>Both slips together, smoothed.</summary>
    public float totalSlip { get; private set; }
    /// <summary>0, or from <see cref="SkidAudioThreshold"/> to 1.</summary>
    public float SkidMarkIntensity { get; private set; }

    private void SkidMarks(Tarvo_CarControllerV3 car)
    {
        var ground = currGroundMat;
        if (!IsGrounded || !ground.useSkidmarks)
        {
            BreakTrail();
            return;
        }
        var speed = car.RigidBody.Velocity.Length();
        wheelSlipAmountForward = MathF.Abs(currWheelHit.ForwardSlip);
        wheelSlipAmountSideways = MathF.Abs(currWheelHit.SidewaysSlip);
        var slip = wheelSlipAmountForward + wheelSlipAmountSideways;
        totalSlip = Maths.Lerp(totalSlip, slip, 3 * Clock.PhysicsStep * car.fixedTimeMultiplier);
        if (CurrentWetAmount > 0)
        {
            if (speed <= 0.1f) BreakTrail();
            else Mark(car, 2 * CurrentWetAmount, WetMarks);
            return;
        }

        if (car.OnBurnout)
        {
            if (_isFrontAxisWheel) return;
            Mark(car, ground.skidmarksIntensityMult, GroundIndex);
            SkidMarkIntensity = 1;
        }
        else if (ground.SkidmarksDrawAlways)
        {
            if (speed <= 0.1f) BreakTrail();
            else Mark(car, ground.skidmarksIntensityMult, GroundIndex);
        }
        else if (car.BehaviorType == BehaviorType.Drift)
        {
            _driftWheelSlip = totalSlip > startSlipValue ? totalSlip : 0;
            if (_driftWheelSlip == 0 || speed <= 1) BreakTrail();
            else Mark(car, _driftWheelSlip * ground.skidmarksIntensityMult, GroundIndex);
        }
        else if (slip > startSlipValue && speed > 1)
        {
            Mark(car, totalSlip * ground.skidmarksIntensityMult, GroundIndex);
        }
        else
        {
            BreakTrail();
        }
    }

    private void Mark(Tarvo_CarControllerV3 car, float intensity, int groundIndex)
    {
        SkidMarkIntensity = intensity < SkidAudioThreshold ? 0 : Math.Min(intensity, 1);
        if (!_useSkidmarks) return;
        // The mesh is drawn after the car has moved on.
        var ahead = car.RigidBody.Velocity * (2 * Clock.PhysicsStep * car.fixedTimeMultiplier);
        var mark = Tarvo_Skidmarks.Instance.AddSkidMark(currWheelHit.Point + ahead, currWheelHit.Normal, _marksWidth, intensity, groundIndex, lastSkidmark);
        if (mark >= 0) (lastSkidmark, lastMarked) = (mark, Clock.Time);
        else BreakTrail();
    }

    private void BreakTrail()
    {
        if (!IsGrounded || Clock.Time - lastMarked > TrailPatience) lastSkidmark = -1;
        SkidMarkIntensity = 0;
    }
}
