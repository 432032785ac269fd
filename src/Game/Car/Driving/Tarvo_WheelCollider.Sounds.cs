using Orvo.Engine.Audio;
using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Game.Car.Driving;

// What one hears of the tyres: how they roll and how they skid. The rear-left wheel plays both sounds for all four. A skid is as loud as the wheel
// that slides most, and sounds of the ground under the front-right one.
public sealed partial class Tarvo_WheelCollider
{
    // In km/h: slower, only pedals make tyres squeal.
    private const float _raceSpeedThreshold = 35;
    private const float _driftSpeedThreshold = 15;
    // A burnout sounds as fast as this, though the car stands.
    private const float BurnoutSpeed = 150;

    private static readonly SoundParameter SpeedParameter = SoundParameter.Named("Speed");
    private static readonly SoundParameter Area = SoundParameter.Named("Area");
    private static readonly SoundParameter Intensity = SoundParameter.Named("Intensity");
    private static readonly SoundParameter BigDrift = SoundParameter.Named("BigDrift");

    private bool speaks;
    private SeatSound? rolling;
    private SeatSound? skidding;

    public bool SkidMarkPlaying => skidding is { IsPlaying: true };

    private bool Skids => totalSlip > startSlipValue;

    /// <summary>The ground whose sound the tyre makes: a wet tyre sounds of water anywhere.</summary>
    private int HeardGround => GroundIndex >= 0 && CurrentWetAmount > WetTyre ? WetMarks : GroundIndex;

    private void SetSounds()
    {
        speaks = carController!.RearLeftWheelCollider == this;
        if (!speaks) return;
        rolling ??= new SeatSound(Object, "event:/Cars/Roll", "event:/Cars/RollInside");
        skidding ??= new SeatSound(Object, "event:/Cars/Skid", "event:/Cars/SkidInside");
    }

    private void UpdateSounds(Tarvo_CarControllerV3 car)
    {
        Roll(car);
        Skid(car);
    }

    private void Roll(Tarvo_CarControllerV3 car)
    {
        // A skidding tyre drowns its own rolling.
        if (Skids && rolling!.IsPlaying) return;
        rolling!.Keep(currGroundMat.SkidmarksDrawAlways ? car.Speed > 0.01f : car.RigidBody.Velocity.LengthSquared() > 1, car);
        rolling.Set(SpeedParameter, car.Speed);
        // Ground 0 is asphalt.
        rolling.Set(Area, HeardGround == 0 && Tarvo_GroundMaterials.Instance.AreStreetsWet ? WetMarks : HeardGround);
    }

    // Wet tyres, and all tyres on loose ground, leave a trail even where they only roll: there a trail is no sign of a slide.
    private float SlideIntensity(Tarvo_CarControllerV3 car)
    {
        if (car.OnBurnout || CurrentWetAmount == 0 && !currGroundMat.SkidmarksDrawAlways) return SkidMarkIntensity;
        return Skids && SkidMarkIntensity > 0 ? Math.Min(totalSlip, 1) : 0;
    }

    private void Skid(Tarvo_CarControllerV3 car)
    {
        var loudest = 0f;
        foreach (var wheel in car.wheelColliders) loudest = Math.Max(loudest, wheel.SlideIntensity(car));
        var drifts = car.BehaviorType == BehaviorType.Drift;
        var calm = !car.OnBurnout && car is { gasInput: <= 0.5f, brakeInput: <= 0.5f, handbrakeInput: <= 0.5f }
            && car.Speed <= (drifts ? _driftSpeedThreshold : _raceSpeedThreshold);
        var plays = !calm && loudest >= SkidAudioThreshold;
        if (plays && !skidding!.IsPlaying)
        {
            var small = car is { Speed: < 35, gasInput: < 0.2f } && car.gearDirection != -1 && !(drifts && Skids);
            skidding.Set(BigDrift, small ? 0 : 1);
        }
        skidding!.Keep(plays, car);
        skidding.Set(SpeedParameter, car.OnBurnout ? BurnoutSpeed : car.Speed);
        skidding.Set(Area, car.FrontRightWheelCollider.HeardGround);
        skidding.Set(Intensity, loudest);
    }

    private void StopSounds()
    {
        rolling?.Stop();
        skidding?.Stop();
    }
}
