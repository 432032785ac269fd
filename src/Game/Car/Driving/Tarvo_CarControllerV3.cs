using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// Drives one car: the player's, another player's, a bot's. Its driver writes the inputs; each physics step turns them into
/// forces on the body, and the four wheels do their share.
/// </summary>
public sealed partial class Tarvo_CarControllerV3 : Component
{
    public enum IndicatorsOn { Off, Right, Left, All }

    public delegate void onTarvoPlayerSpawned(Tarvo_CarControllerV3 car);
    public delegate void onTarvoPlayerDestroyed(Tarvo_CarControllerV3 car);
    public delegate void onTarvoPlayerCollision(Tarvo_CarControllerV3 car, Contact collision);
    public delegate void VoidDelegate();

    /// <summary>A car is ready to drive. Not raised for one that another player, a bot, a path or a replay drives.</summary>
    public static event onTarvoPlayerSpawned? OnTarvoPlayerSpawned;
    public static event onTarvoPlayerDestroyed? OnTarvoPlayerDestroyed;
    /// <summary>Any car was put back on the road. Nothing in the game listens.</summary>
    public static event VoidDelegate? Respawned;

    /// <summary>This very car was put back on the road, whoever drives it.</summary>
    public event Action? LocalCarRespawned;

    private Body? rigidbody;
    private Tacom? tacom;
    private ICarNetwork? lerpCar;
    private bool _isInitialized;
    /// <summary>Nothing changes it.</summary>
    private bool _enabledPhysics = true;
    private float _deltaTime;

    // Links, in the fixed order front right, front left, rear right, rear left.
    public Tarvo_WheelCollider[] wheelColliders = new Tarvo_WheelCollider[4];
    public Transform?[] wheelTransforms = new Transform?[4];
    /// <summary>Nothing in the game reads it.</summary>
    public Transform?[] caliperTransforms = new Transform?[4];
    /// <summary>The part of the car that leans.</summary>
    public SceneObject? chassis;
    /// <summary>How much it leans when the car speeds up or brakes.</summary>
    public float chassisVerticalLean = 4;
    /// <summary>How much it leans in bends.</summary>
    public float chassisHorizontalLean = 4;
    public Transform? TPCameraAnchor;
    public Transform? DronCameraAnchor;
    /// <summary>From the road to the roof, and as wide as its rear; the chase view frames it.</summary>
    public Bounds Outline;

    /// <summary>
    /// The driver, this player or a bot, may work the pedals and the wheel now. It is off for the copies of other players' cars, and for the player's
    /// own after the finish and while he walks.
    /// </summary>
    public bool canControl = true;
    /// <summary>The inputs come from another player's game, a bot, a path or a replay, and not from this player's hands.</summary>
    public bool externalController;
    /// <summary>Nothing reads it.</summary>
    public bool blockedByMode;
    /// <summary>The car is led along its way from outside. It still rolls, steers, leans and sounds, but nothing that it does moves it.</summary>
    public bool IsLed { get; private set; }
    /// <summary>The car is worked out only every n-th physics step, with steps n times as long. In a match all cars but the player's use 2.</summary>
    public int fixedTimeMultiplier = 1;
    /// <summary>Its driver flies the car for a while. Nitro then needs no gas.</summary>
    public bool isFly;
    /// <summary>Steers to the wrong side; set by a joke command alone.</summary>
    public bool isInverseControl;
    /// <summary>Nothing in the game sets it.</summary>
    public bool permanentGas;
    /// <summary>The driver works the handbrake. If not, something else holds the car or releases it.</summary>
    public bool trigHandBrake;
    /// <summary>When it starts, the car steps out a little, to a side that chance decides.</summary>
    public bool useStartRandomForces;

    // What the driver does: pedals 0 to 1, steering -1 (left) to 1 (right). What the car makes of it has an underscore: _gasInput and so on.
    public float gasInput;
    public float brakeInput;
    public float steerInput;
    public float handbrakeInput;
    /// <summary>1 is no nitro, more asks for it.</summary>
    public float boostInput = 1;
    /// <summary>Neutral.</summary>
    public bool NGear;
    public bool lowBeamHeadLightsOn;
    public bool highBeamHeadLightsOn;
    public IndicatorsOn indicatorsOn;
    public float indicatorTimer;

    /// <summary>Kilometres an hour.</summary>
    public float Speed { get; private set; }
    public bool IsAllWheelsGrounded { get; private set; }
    public bool IsAnyWheelGrounded { get; private set; }
    public bool IsOnAsphalt { get; private set; }
    /// <summary>How much the car helps its driver against slides, by the ground under its rear wheels.</summary>
    internal float Assistance => (RearRightWheelCollider.currGroundMat.assistance + RearLeftWheelCollider.currGroundMat.assistance) / 2;
    /// <summary>The car stands still and nobody asks anything of it.</summary>
    public bool isSleeping { get; set; }

    public static Tarvo_Settings TarvoSettings => Tarvo_Settings.Instance;
    public Body RigidBody => rigidbody.Alive() ?? (rigidbody = Object.Get<Body>()
        ?? throw new InvalidOperationException($"{Object} has no body and cannot drive."));
    public Tacom Tacom => tacom.Alive() ?? (tacom = Object.GetOrAdd<Tacom>());

    /// <summary>How the car's model is built to drive; none for a car that belongs to no model.</summary>
    public CarHandling? Handling { get; set; }
    public ICarNetwork? LerpCar => Neighbour(ref lerpCar);
    public Tarvo_WheelCollider FrontRightWheelCollider => wheelColliders[0];
    public Tarvo_WheelCollider FrontLeftWheelCollider => wheelColliders[1];
    public Tarvo_WheelCollider RearRightWheelCollider => wheelColliders[2];
    public Tarvo_WheelCollider RearLeftWheelCollider => wheelColliders[3];
    public WheelType WheelTypeChoice { get; set; } = WheelType.RWD;

    public Vector3 CenterOfMass
    {
        get => RigidBody.CenterOfMass;
        set => RigidBody.CenterOfMass = value;
    }

    public float Mass
    {
        get => RigidBody.Mass;
        set
        {
            RigidBody.Mass = value;
            foreach (var wheel in wheelColliders) wheel?.RecalculateWheelMass();
        }
    }

    /// <summary>Drawn and worked out in full: every car but those of other players that are far away.</summary>
    public bool IsHighQuality => LerpCar?.IsHighQuality ?? true;

    /// <summary>The player's own car in a room.</summary>
    public bool IsLocal => LerpCar is { HasView: true, IsMine: true };
    private float StepTime => Clock.PhysicsStep * fixedTimeMultiplier;

    /// <summary>Makes the car ready to drive, in one go or spread over frames. Until then it does nothing.</summary>
    public async Task Init(bool useAsync)
    {
        if (Scenes.Active.Name == OrvoSettings.Instance.loadingSceneName)
        {
            canControl = false;
            Enabled = false;
            return;
        }
        var match = Current<IDrivingMatch>.It;
        if (match is not null) useStartRandomForces = !match.StartsSteady;
        RigidBody.MaxAngularSpeed = TarvoSettings.maxAngularVelocity;
        orgSteerAngle = steerAngle;
        await SetTorqueCurves(useAsync);
        if (IsDestroyed) return;
        SetSounds();
        if (useAsync) await Loop.NextFrame();
        if (IsDestroyed) return;
        if (TarvoSettings.runEngineAtAwake || externalController) StartEngine(instantStart: true);
        SwitchBehaviorType(Tarvo_Settings.BehaviorType.Racing);
        if (useAsync) await Loop.NextFrame();
        if (IsDestroyed) return;

        trigHandBrake = true;
        if (LerpCar is { HasView: true, IsMine: true, IsSceneView: false })
        {
            canControl = true;
            match?.PrepareRespawn(this);
        }
        if (LerpCar is IRoomCar { Bot: not null }) match?.PrepareRespawn(this);
        if (LerpCar is { } network) InitCarSoundConfiguration(network.CarName);
        StartRoutine(AnnounceSpawn());
        currentGear = 0;
        changingGear = false;
        _isInitialized = true;
    }

    /// <summary>From now on the car is led along its way from outside.</summary>
    public void Lead() => (IsLed, RigidBody.TyresHold) = (true, false);

    /// <summary>Releases the car to its driver.</summary>
    public void HandbrakeDown()
    {
        handbrakeInput = 0;
        trigHandBrake = true;
        if (canControl) Tarvo_MobileButtons.HandbrakerMobileDown();
    }

    /// <summary>Gives the car back to the player after something else has held it. An empty car, or one that stands for show, stays held.</summary>
    public void DriveOn()
    {
        if (IsDriverCar && Current<IDrivingMatch>.It is not { IsCarOnShow: true }) HandbrakeDown();
    }

    /// <summary>Holds the car where it is.</summary>
    public void HandbrakeUp()
    {
        trigHandBrake = false;
        handbrakeInput = 1;
        boostInput = gasInput = brakeInput = 0;
        if (canControl) Tarvo_MobileButtons.HandbrakerMobileUP();
    }

    /// <summary>
    /// Releases the handbrake to the driver, or stops the car at once and holds it, with its engine running. <see cref="canControl"/> stays as it is.
    /// </summary>
    public void SetIsControllable(bool state)
    {
        if (state)
        {
            HandbrakeDown();
            return;
        }
        if (!engineRunning) StartEngine();
        SetVelocityToZero();
        steerInput = 0;
        isPushedByNitro = false;
        HandbrakeUp();
    }

    /// <summary>The driver's avatar took the wheel, or left it.</summary>
    public void SetCharacterControllable(bool state)
    {
        var match = Current<IDrivingMatch>.It;
        if (!state || match is { IsCarOnShow: true })
        {
            isPushedByNitro = false;
            HandbrakeUp();
        }
        else
        {
            HandbrakeDown();
        }
        canControl = state;
        match?.SetDriftScoring(this, state);
    }

    /// <summary>Takes the car from its driver and brings it to a stand, wheels turned.</summary>
    /// <param name="changeDrag">Slows the body itself, too, and not only the wheels.</param>
    public void ForceStop(bool changeDrag)
    {
        canControl = isPushedByNitro = trigHandBrake = false;
        handbrakeInput = steerInput = 1;
        boostInput = gasInput = brakeInput = 0;
        if (changeDrag) RigidBody.LinearDamping = 5;
    }

    public void ResetSteerInput() => steerInput = 0;

    public void SetVelocityToZero() => RigidBody.Stop();

    /// <summary>Puts the car back on the road, a little above it.</summary>
    public void Respawn(Transformation transformation)
    {
        const float SettleTime = 0.02f;
        flip?.Stop();
        RigidBody.Place(transformation.Position + Vector3.UnitY, transformation.Rotation);
        SetVelocityToZero();
        Current<IDrivingMatch>.It?.EndDrift(this);
        Respawned?.Invoke();
        LocalCarRespawned?.Invoke();
        // A jump pad or the like may have gone on pushing the car until now.
        After(SettleTime, SetVelocityToZero);
    }

    protected override void OnStart()
    {
        if (IsLocal) StartRoutine(WatchSpeedRecord());
    }

    protected override void OnFrame()
    {
        if (!_isInitialized) return;
        _deltaTime = Clock.FrameTime;
        if (!canControl && gasInput <= 0.5f) boostInput = 1;
        if (!canControl) ShowDisks();
        if (canControl && !externalController) Inputs();
        WatchContestSpeeds();
        CheckSleep();
        Blow();
        Land();
        if (useTurbo) Turbo();
        if (useNOS) BurnNitro();
        if (useFuelConsumption) BurnFuel();
        FeedDashboards();
        TintNitro();
        indicatorTimer += _deltaTime;
    }

    protected override void OnPhysicsStep()
    {
        if (!_isInitialized) return;
        // Gears change in steps and not in frames, so that a car is as fast on a slow computer as on a fast one.
        DetectBurnout();
        SetTorqueCurves(useAsync: false).GetAwaiter().GetResult();
        // Another player's car shifts its gears on his own computer.
        if (!IsLed) ShiftByItself();
        ClutchAndIdle();
        WatchParking();
        MeasureDrift();
        if (canControl && !externalController) WatchNose();
        LimitRevolutions();

        // A frame may hold no step or several, so the steps themselves are counted.
        if (!_enabledPhysics || Clock.PhysicsSteps % fixedTimeMultiplier != 0) return;
        FeelGround();
        if (IsLed)
        {
            SteerWheels();
            TurnEngine();
            return;
        }
        if (useEngineHeat) HeatEngine();
        if (steeringHelper) HelpSteering();
        if (tractionHelper) HelpTraction();
        if (ESP) CheckSlip();
        SteerWheels();
        PushBurnout();
        TurnEngine();
        HoldRoll();
        PushStart();
        PushNitro();
        FeelAir();
        PushDrift();
    }

    protected override void OnDestroyed()
    {
        OnTarvoPlayerDestroyed?.Invoke(this);
        if (IsLocal) CheckSpeedRecord();
    }

    // The other component may join the car at any time, and leave it.
    private T? Neighbour<T>(ref T? known) where T : class =>
        known is null or IMortal { IsDestroyed: true } ? known = Object.Get<T>() : known;

    private IEnumerator AnnounceSpawn()
    {
        yield return Wait.EndOfFrame;
        if (!externalController) OnTarvoPlayerSpawned?.Invoke(this);
    }

    private void FeelGround()
    {
        IsAllWheelsGrounded = true;
        IsAnyWheelGrounded = IsOnAsphalt = false;
        foreach (var wheel in wheelColliders)
        {
            IsAllWheelsGrounded &= wheel.IsGrounded;
            IsAnyWheelGrounded |= wheel.IsGrounded;
            IsOnAsphalt |= wheel.GroundIndex == 0;
        }
    }

    private void CheckSleep()
    {
        if (LerpCar is not { HasView: true }) return;
        const float Still = 0.0001f;
        isSleeping = RigidBody.Velocity.LengthSquared() < Still && RigidBody.AngularVelocity.LengthSquared() < Still
            && MathF.Abs(_steerInput) < 0.01f && MathF.Abs(_gasInput) < 0.01f && !OnBurnout && !NGear;
    }
}
