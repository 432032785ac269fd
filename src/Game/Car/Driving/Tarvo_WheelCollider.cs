using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// One wheel of a car. It reads the ground, turns the driver's wishes into torque and brake, sets the tyre's grip, lays
/// marks, and places the wheel that one sees.
/// </summary>
public sealed partial class Tarvo_WheelCollider : Component
{
    public delegate void OnGroundIndexChangedDelegate(int prevGroundIndex, int currentGroundIndex);

    // Revolutions a minute, times the radius in metres and divided by this, are about kilometres an hour. The gears go by that estimate.
    private const float RpmPerSpeed = 2.9f;
    // Metres. A larger wheel gets more torque, so that it pushes the car as hard as this one.
    private const float NormalRadius = 0.33f;

    private Tarvo_CarControllerV3? carController;
    private Wheel? _wheelCollider;
    private bool _isInitialized;
    private bool _isFrontAxisWheel;
    private bool isRight;
    private float _wheelTorqueMultiplier;

    public Tarvo_WheelColliderConfig config = Tarvo_WheelColliderConfig.Standard;
    public Transform? wheelModel;
    /// <summary>Nothing in the game sets it: the caliper that one sees belongs to the rim, where BrakeCaliper keeps it in its place.</summary>
    public Transform? wheelCaliper;

    /// <summary>Where the wheel sits on its car before any tuning. Nothing in the game reads it.</summary>
    public TRS DefaultPlace { get; private set; } = new();
    /// <summary>0 front right, 1 front left, 2 rear right, 3 rear left.</summary>
    public int WheelIndex { get; private set; }

    /// <summary>The mount's own height, to which it returns after bumps.</summary>
    public float defaultYCoordinateOfTheWheel;
    /// <summary>Lets rough ground shake the wheel.</summary>
    public bool WheelMovementEnabled = true;

    public event OnGroundIndexChangedDelegate? OnGroundIndexChanged;

    public Wheel WheelCollider => _wheelCollider ??= Object.Get<Wheel>()
        ?? throw new InvalidOperationException($"{Object} has no wheel to drive on.");

    public bool IsGrounded { get; private set; }
    public WheelContact currWheelHit { get; private set; }
    /// <summary>The kind of ground, -1 in the air.</summary>
    public int GroundIndex { get; private set; }
    /// <summary>The ground under the wheel; in the air the last one.</summary>
    public GroundMaterial currGroundMat { get; private set; } = Tarvo_GroundMaterials.Instance.groundMaterials[0];
    public float RPM => WheelCollider.Rpm;

    /// <summary>How fast the wheel runs, in about kilometres an hour.</summary>
    public float wheelRPMToSpeed { get; private set; }
    /// <summary>The same for the engine that one sees on gauges and hears: it runs faster while the car slides.</summary>
    public float wheelRPMToSpeedFake { get; private set; }
    /// <summary>The car's velocity along the wheel object's axes.</summary>
    public Vector3 RelativeVelocity { get; private set; }
    /// <summary>0 to 1, kept up to date by the wheel's effects.</summary>
    public float CurrentWetAmount { get; internal set; }

    /// <summary>
    /// How far the wheel has come down in its travel: 0 pressed in, 1 hanging or in the air; a kerb presses it a little beyond 0. The limits are for
    /// a car that was put elsewhere since the last step: its last contact is far away.
    /// </summary>
    internal float Travel => IsGrounded
        ? Math.Clamp((WheelCollider.Center.Y - WheelCollider.Transform.PointToLocal(currWheelHit.Point).Y - WheelCollider.Radius)
            / WheelCollider.SuspensionDistance, -1, 2)
        : 1;

    private bool IsHandbrakeHeld => carController!._handbrakeInput > 0.5f;
    private Tarvo_WheelCollider OtherFrontWheel => isRight ? carController!.FrontLeftWheelCollider : carController!.FrontRightWheelCollider;

    /// <summary>Sets the wheel up for its car; may be called again when the car is rebuilt.</summary>
    public async Task Init(Tarvo_CarControllerV3 carController, TRS defaultWheelTRS, int index, bool useAsync)
    {
        _isInitialized = false;
        this.carController = carController;
        DefaultPlace = defaultWheelTRS;
        WheelIndex = index;
        RecalculateWheelMass();
        if (Scenes.Active.Name == OrvoSettings.Instance.loadingSceneName)
        {
            Enabled = false;
            return;
        }
        if (((Vector3)defaultWheelTRS.position).LengthSquared() < 1e-10f) defaultWheelTRS.position = Transform.LocalPosition;
        GroundIndex = -1;
        _useSkidmarks = Store.Main.GetBool(SettingKeys.Skidmarks, true);
        currGroundMat = Tarvo_GroundMaterials.Instance.groundMaterials[0];
        defaultYCoordinateOfTheWheel = WheelCollider.Transform.LocalPosition.Y;
        if (useAsync) await Loop.NextFrame();
        if (IsDestroyed) return;

        isRight = carController.FrontRightWheelCollider == this || carController.RearRightWheelCollider == this;
        _isFrontAxisWheel = carController.FrontRightWheelCollider == this || carController.FrontLeftWheelCollider == this;
        SetPresetFriction(carController.BehaviorType);
        ShareTorque();
        UpdateWheelSide();
        Transform.LocalRotation = _wheelSideRotation;
        _marksWidth = 0.5f * Transform.LocalScale.X;
        WheelAlign();
        SetEffects();
        _isInitialized = true;
    }

    public void EnableWheelCollider() => WheelCollider.Enabled = true;

    /// <summary>Changes spring, damper and travel; the standing car keeps its height.</summary>
    internal void Suspend(float travel, float spring, float damper)
    {
        var wheel = WheelCollider;
        var rest = wheel.Center.Y - wheel.SuspensionDistance * (1 - wheel.TargetPosition);
        (wheel.SuspensionDistance, wheel.Spring, wheel.Damper) = (travel, spring, damper);
        wheel.Center = wheel.Center with { Y = rest + travel * (1 - wheel.TargetPosition) };
    }

    private void ShareTorque() => _wheelTorqueMultiplier = carController!.WheelTypeChoice switch
    {
        WheelType.FWD => _isFrontAxisWheel ? 1 : 0,
        WheelType.RWD => _isFrontAxisWheel ? 0 : 1,
        WheelType.AWD => _isFrontAxisWheel ? 0.25f : 0.7f,
        _ => _wheelTorqueMultiplier,
    };

    public void ApplySteering(float steerAngle) => WheelCollider.SteerAngle = steerAngle;

    public void RecalculateWheelMass()
    {
        if (carController is not null && Tarvo_Settings.Instance.useFixedWheelColliders) WheelCollider.Mass = carController.Mass / 20;
    }

    protected override void OnFrame()
    {
        if (!_isInitialized || carController.Alive() is not { } car) return;
        if (car.IsHighQuality) WheelAlign();
        if (!car.Enabled || (car.isSleeping && MathF.Abs(RPM) < 0.1f && currCloudPartsPower <= 0)) return;
        if (speaks) UpdateSounds(car);
        Soak(car);
        if (_useParticles && isParticlesEmissionEnabled) Smoke(car);
    }

    protected override void OnDisabled() => StopSounds();

    protected override void OnPhysicsStep()
    {
        if (!_isInitialized || carController.Alive() is not { Enabled: true } car) return;
        // Also a car that sleeps may lose its ground: it is put elsewhere, or onto its roof.
        if (car.isSleeping && MathF.Abs(RPM) < 0.1f && IsGrounded == WheelCollider.IsGrounded) return;
        if (Clock.PhysicsSteps % car.fixedTimeMultiplier != 0) return;
        FeelGround();
        EstimateSpeed(car);
        DriveAndBrake(car);
        Frictions(car);
        SkidMarks(car);
    }

    private void FeelGround()
    {
        IsGrounded = WheelCollider.TryGetContact(out var hit);
        currWheelHit = hit;
        var before = GroundIndex;
        GroundIndex = IsGrounded ? Tarvo_GroundMaterials.Instance.IndexOf(hit.Surface) : -1;
        if (GroundIndex >= 0) currGroundMat = Tarvo_GroundMaterials.Instance.groundMaterials[GroundIndex];
        if (GroundIndex == before) return;
        OnGroundIndexChanged?.Invoke(before, GroundIndex);
        if (WheelMovementEnabled) SetMountHeight(defaultYCoordinateOfTheWheel);
    }

    private void EstimateSpeed(Tarvo_CarControllerV3 car)
    {
        wheelRPMToSpeed = RPM * WheelCollider.Radius / RpmPerSpeed * car.Transform.Scale.Y;
        wheelRPMToSpeedFake = wheelRPMToSpeed;
        if (RelativeVelocity.Z == 0) return;
        var slide = Math.Min(MathF.Abs(RelativeVelocity.X / RelativeVelocity.Z), 5);
        var pedal = car.gearDirection == -1 ? car.brakeInput : car.gasInput;
        wheelRPMToSpeedFake *= 1 + config.fakeRPMFromVelocityXZCurve.Evaluate(slide) * pedal;
    }

    private void SetMountHeight(float height)
    {
        var mount = WheelCollider.Transform;
        mount.LocalPosition = mount.LocalPosition with { Y = height };
    }
}

/// <summary>How sliding feels and sounds. All cars share the standard one.</summary>
public sealed class Tarvo_WheelColliderConfig
{
    public static readonly Tarvo_WheelColliderConfig Standard = new();

    /// <summary>Gives some grip back to a drifting car whose driver lifts off. The next three say how fast and how much.</summary>
    public bool UseFrictionCorrection = true;
    public float correctionPower = 2;
    /// <summary>Each second.</summary>
    public float correctionSpeed = 10;
    /// <summary>By speed in km/h: how much grip comes back to a drifting car that lifts off.</summary>
    public Curve speedToIntensity = Curve.Through((0, 0), (40, 0.12f), (120, 0.3f), (220, 0.35f));
    /// <summary>By the ratio of sideways to forward speed: how much faster the engine sounds.</summary>
    public Curve fakeRPMFromVelocityXZCurve = Curve.Through((0, 0), (0.3f, 0.1f), (1, 0.45f), (5, 0.8f));
}
