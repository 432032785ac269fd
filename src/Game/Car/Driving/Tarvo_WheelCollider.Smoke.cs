using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

// Smoke, dirt and water: what the tyres throw up, by the ground and how hard they work on it.
public sealed partial class Tarvo_WheelCollider
{
    private const float particleEmissionPowerThreshold = 0.2f;
    private const int WetLayers = 1 << GameLayers.WetZone;
    private const int FramesBetweenProbes = 5;
    private const int DropsEachSecond = 240;

    private static readonly List<Collider> Around = [];

    // A tyre throws things up only while both are true. The first is false for a hidden car, and where the player's settings leave its smoke out. Nothing
    // in the game switches the second off.
    private bool _useParticles = true;
    private bool isParticlesEmissionEnabled = true;
    /// <summary>The smoke or dust of the tyre is growing; otherwise it dies down.</summary>
    private bool isPartsPowerIncreasing;
    private float currCloudPartsPower;
    private float puffsEachMetre;
    private float dropsDue;
    private bool isNowInWetZone;
    private bool _wetZoneTriggered;
    private Particles? cloud;
    private Particles? debris;
    private Particles? splashes;

    /// <summary>The player drives this car, or it is in no match.</summary>
    private bool IsOwn => carController!.LerpCar is { HasView: true, IsMine: true } or null;

    /// <summary>How much smoke and dirt there is, and how long it stays: for other cars less at a lower quality.</summary>
    private float QualityShare => IsOwn ? 1 : Math.Clamp(0.25f * Store.Main.GetInt(SettingKeys.Preset), 0, 1);

    /// <summary>A setting leaves out the smoke of other cars, except in a film. A driver always sees that of his own tyres.</summary>
    private bool HasParticles => Store.Main.GetBool(SettingKeys.Particles, true) || IsOwn || Current<IMovieRecorder>.It is not null;

    /// <summary>The smoke of other players is thinner, and that of bots, who have no view, hardly hides the road.</summary>
    private float OpacityShare => IsOwn ? 1 : carController!.LerpCar is { HasView: true } ? 0.5f : 0.15f;

    /// <summary>Allows smoke and marks as far as the player's settings do, or switches both off.</summary>
    public void SetFxEnabled(bool isEnabled)
    {
        _useParticles = isEnabled && HasParticles;
        _useSkidmarks = isEnabled && Store.Main.GetBool(SettingKeys.Skidmarks, true);
    }

    public void SetParticlesEnabled(bool state)
    {
        if (!_useParticles) return;
        isParticlesEmissionEnabled = state;
        if (state) return;
        if (cloud is not null) cloud.Emits = false;
        if (debris is not null) debris.Emits = false;
    }

    private void SetEffects()
    {
        _useParticles = HasParticles && !Tarvo_Settings.Instance.dontUseAnyParticleEffects;
        SetSounds();
        if (!_useParticles || cloud is not null) return;
        cloud = TyreSmoke.Make(Object, WheelIndex);
        debris = new SceneObject("Dirt", Object).Add<Particles>(dirt =>
        {
            (dirt.Material, dirt.ReceivesShadows) = (new Material("Particles/Dirt"), true);
            (dirt.Emits, dirt.Rate, dirt.Most, dirt.Seed) = (false, 0, 160, WheelIndex + 11);
            (dirt.Shape, dirt.ShapeAngle, dirt.ShapeSize, dirt.ShapeAngles) = (EmitterShape.Cone, 28, new Vector3(0.1f), new Vector3(-38, 180, 0));
            (dirt.Speed, dirt.Gravity, dirt.Inherit) = (new Spread(1.5f, 5), 1, 0.45f);
            dirt.ColorOverLife = new Gradient(new(0, Color.White), new(0.7f, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        OnGroundIndexChanged -= UpdateParticleSystems;
        OnGroundIndexChanged += UpdateParticleSystems;
        UpdateParticleSystems(-1, 0);
    }

    private void UpdateParticleSystems(int prevGroundIndex, int currentGroundIndex)
    {
        if (cloud is null || debris is null) return;
        if (currentGroundIndex < 0)
        {
            cloud.Emits = debris.Emits = false;
            return;
        }
        var look = currGroundMat.particlesConfig;
        var quality = QualityShare;
        (cloud.Life, debris.Life) = (Vary(look.cloudPartsLifetime * quality), Vary(look.groundPartsLifetime * quality));
        (cloud.Size, debris.Size) = (Vary(look.cloudPartsStartSize), Vary(look.groundPartsStartSize));
        (puffsEachMetre, debris.RateByDistance) = (look.cloudPartsEmisRate * quality, look.groundPartsEmisRate * quality);
        debris.Color = look.groundPartsColor;

        static Spread Vary(float value) => new(value * 0.7f, value * 1.3f);
    }

    /// <summary>A sliding tyre that is driven heats up. On loose ground dust rises from the first gas on, until the wheel leaves the ground.</summary>
    private void HeatTyre(Tarvo_CarControllerV3 car)
    {
        if (currGroundMat.particlesConfig.cloudPartsEmitAlways) isPartsPowerIncreasing |= car._gasInput > 0.1f;
        else isPartsPowerIncreasing = totalSlip > currGroundMat.slip && _wheelTorqueMultiplier > 0 && CurrentWetAmount < WetTyre;
        if (!IsGrounded) isPartsPowerIncreasing = false;
    }

    private void Smoke(Tarvo_CarControllerV3 car)
    {
        if (cloud is null || debris is null || (GroundIndex < 0 && currCloudPartsPower <= 0)) return;
        HeatTyre(car);
        var look = currGroundMat.particlesConfig;
        // Rubber has to get hot first; dust lies ready.
        var growth = look.cloudPartsEmitAlways ? 2.5f : 0.5f;
        currCloudPartsPower = IsGrounded ? Math.Clamp(currCloudPartsPower + Clock.FrameTime * (isPartsPowerIncreasing ? growth : -2), 0, 1) : 0;
        var color = car.CloudColor() ?? look.cloudPartsColor;
        if (IsGrounded)
        {
            cloud.Ground = (currWheelHit.Point, currWheelHit.Normal);
            // Smoke starts where the wheel is drawn: the physical wheel leaps from step to step, and would fling its smoke after the car.
            var fromPhysicalToDrawn = car.Transform.Position - car.RigidBody.Position;
            cloud.Transform.Position = debris.Transform.Position = currWheelHit.Point + currWheelHit.Normal * 0.2f + fromPhysicalToDrawn;
        }

        if (car.OnBurnout && !_isFrontAxisWheel)
        {
            // The tyre turns on the spot, so that the smoke comes by time and not by the way.
            (cloud.Rate, cloud.EmitterVelocity, cloud.Inherit) = (look.cloudPartsEmisRate * 5, car.Transform.Forward * -3, 1);
            (cloud.Emits, cloud.Color) = (look.useCloudParticles, color);
        }
        else
        {
            (cloud.Rate, cloud.EmitterVelocity, cloud.Inherit) = (look.cloudPartsEmitAlways ? puffsEachMetre * Digging(car) : 0, null, 0.8f);
            cloud.Emits = look.useCloudParticles && currCloudPartsPower > particleEmissionPowerThreshold;
            // A fast car trails a thinner cloud, and not one with gaps whenever all its puffs are out.
            cloud.RateByDistance = Math.Min(puffsEachMetre, cloud.Most / (Math.Max(car.Speed / 3.6f, 1) * cloud.Life.To));
            cloud.Color = color.WithAlpha(currCloudPartsPower * OpacityShare);
        }
        var thrown = Math.Min(1, 2 * currCloudPartsPower);
        debris.Emits = look.useGroundParticles && thrown > particleEmissionPowerThreshold;
        debris.Rate = debris.RateByDistance * Digging(car);
    }

    /// <summary>How much faster a driven tyre turns than it rolls, in metres a second. On loose ground it then digs itself in and throws dirt.</summary>
    private float Digging(Tarvo_CarControllerV3 car)
    {
        const float Most = 8;
        var rolling = RPM * MathF.Tau / 60 * WheelCollider.RollingRadius;
        return IsGrounded ? Math.Clamp(MathF.Abs(rolling) - MathF.Abs(car.Speed) / 3.6f, 0, Most) : 0;
    }

    /// <summary>A tyre is soaked within half a second in a puddle and dry two seconds later.</summary>
    private void Soak(Tarvo_CarControllerV3 car)
    {
        if (Clock.Frame % FramesBetweenProbes == 0) Probe();
        CurrentWetAmount = Math.Clamp(CurrentWetAmount + Clock.FrameTime * (isNowInWetZone ? 2 : -0.5f), 0, 1);
        var speed = car.RigidBody.Velocity.Length();
        if (!isNowInWetZone || speed <= 2) return;
        if (_useParticles && isParticlesEmissionEnabled) Splash(car, speed);
        if (speed <= 10 || !_wetZoneTriggered || car.IgnoreWaterImpact) return;
        HitWater(car);
    }

    private static void HitWater(Tarvo_CarControllerV3 car)
    {
        car.IgnoreWaterImpact = true;
        car.After(OrvoSettings.Instance.WaterImpactDelay, () => car.IgnoreWaterImpact = false);
        Sound.Play(OrvoSettings.Instance.CarWaterImpact, car.Transform.Position);
    }

    private void Probe()
    {
        var before = isNowInWetZone;
        PhysicsWorld.InSphere(Transform.Position, 1.5f * WheelCollider.Radius, Around, WetLayers, triggers: true);
        isNowInWetZone = Around.Count > 0;
        _wetZoneTriggered = isNowInWetZone && !before;
    }

    private void Splash(Tarvo_CarControllerV3 car, float speed)
    {
        splashes ??= new SceneObject("Splashes", Object).Add<Particles>(water =>
        {
            water.Material = new Material("Particles/Smoke");
            (water.PlaysAtStart, water.Most, water.Life) = (false, 120, new Spread(0.35f, 0.8f));
            (water.Gravity, water.Stretch) = (1, 0.05f);
            (water.Color, water.SizeOverLife) = (Color.Hex("#DCE8F0").WithAlpha(0.55f), Curve.Linear(0, 0.5f, 1, 2));
        });
        var side = WheelSide * car.Transform.Right;
        dropsDue = dropsDue % 1 + DropsEachSecond * Clock.FrameTime;
        for (var i = 0; i < (int)dropsDue; i++)
        {
            var way = side * (speed * Draw.Float(0.08f, 0.3f)) + Vector3.UnitY * (speed * Draw.Float(0.08f, 0.25f)) + car.RigidBody.Velocity * 0.35f;
            splashes.Emit(currWheelHit.Point + side * 0.1f, way, Math.Min(0.03f * speed, 0.5f) * Draw.Float(0.5f, 1));
        }
    }
}
