using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// The driving camera of a scene: it follows the player's car in one of several views, leans into corners, draws back with
/// speed and feels every impact.
/// </summary>
public sealed partial class Tarvo_Camera : Component
{
    public enum CameraMode
    {
        /// <summary>Behind the car.</summary>
        TPS,
        /// <summary>From the hood, or through the driver's eyes.</summary>
        FPS,
        WHEEL,
        /// <summary>Follows without turning with the car.</summary>
        FIXED,
        CINEMATIC,
        ORBITRIG,
        LOOKATBALL,
        /// <summary>Circles the car as the player likes.</summary>
        ORBIT_CAM,
        /// <summary>A drone that stays where it was let go.</summary>
        FLYCAMERA,
        FRONTCAMERA,
        CHARACTER,
    }

    /// <summary>The number of the view of the ball, which is not among those that the player goes through.</summary>
    public const int BallView = 9;

    public delegate void onVexaCameraSpawned(SceneObject VexaCamera);
    public delegate void onCameraChanged(CameraMode mode);

    /// <summary>A driving camera is on.</summary>
    public static event onVexaCameraSpawned? OnVexaCameraSpawned;

    /// <summary>The view changed. Subscribe when enabled or later: a camera that wakes forgets earlier listeners.</summary>
    public static event onCameraChanged? OnCameraChanged;

    private static Tarvo_Camera? instance;

    /// <summary>The player takes photographs; his lens reaches farther than his eyes.</summary>
    public static bool fotoModeStatus { get; set; }

    private Tarvo_HoodCamera? hoodCam;
    private Tarvo_FrontCamera? frontCam;
    private Tarvo_WheelCamera? wheelCam;
    private Tarvo_FixedCamera? fixedCam;
    private Tarvo_CinematicCamera? cinematicCam;
    private CameraMode? lastCameraMode, told;
    private int cameraSwitchCount = 1;
    private int cameraSwitchCountPrev = 4;
    private float autoChangeCameraTimer;
    private int framesBehindCar;
    private PostEffectExclusion exclusion = null!;

    public Tarvo_CarControllerV3? playerCar;
    public Body? playerRigid;
    public Camera thisCam = null!;
    /// <summary>Where the camera sends its picture; off, the camera rests.</summary>
    public bool isRendering = true;
    public CameraMode cameraMode;
    /// <summary>The player's place in the cycle of views.</summary>
    public int currentCam;

    /// <summary>The number of the view that the player has now: whoever takes it from him for a while gives it back by this.</summary>
    public int View => cameraMode == CameraMode.LOOKATBALL ? BallView : currentCam;

    /// <summary>The seat that the player looks from; -1 before he took one.</summary>
    public int CurrentPlaceId { get; private set; } = -1;

    /// <summary>What a passenger sees the road through, in place of the driver's eyes; it is one of the car's points.</summary>
    public Transform? PassengerEye { get; set; }
    /// <summary>An avatar's camera has taken over.</summary>
    public bool CharacterCamActive;
    public bool CameraShake = true;

    public bool useTopCameraMode;
    public bool useWheelCameraMode = true;
    public bool useOrbitInTPSCameraMode = true;
    public bool useOrbitInHoodCameraMode = true;
    public bool useOcclusion = true;
    public bool useAutoChangeCamera;

    public static Tarvo_Camera? Instance => instance.Alive() ?? (instance = Scenes.First<Tarvo_Camera>());

    public Tarvo_HoodCamera? HoodCam => hoodCam.Alive() ?? (hoodCam = playerCar?.Object.FirstInChildren<Tarvo_HoodCamera>());
    public Tarvo_FrontCamera? FrontCam => frontCam.Alive() ?? (frontCam = playerCar?.Object.FirstInChildren<Tarvo_FrontCamera>());

    /// <summary>It has followed its car for long enough that the picture is taken from there.</summary>
    public bool IsInPlace => framesBehindCar > 2;

    /// <summary>The player drives by its picture; nobody films or photographs.</summary>
    public bool IsForDriving => cameraMode is CameraMode.TPS or CameraMode.FPS && !CharacterCamActive
        && Views.Brain.Active is { } shot && (shot == Views.virtCam || shot == Views.fpsVirtCam);

    private StartCam Views { get; set; } = null!;

    /// <summary>In place of the car there is something that one would see from within.</summary>
    private bool HasNoSeat => playerCar.Alive()?.Object.Get<Looks.CarSkin>() is { IsHidden: true };

    /// <summary>Follows another car from now on.</summary>
    public void SetTarget(SceneObject player)
    {
        (hoodCam, frontCam, PassengerEye) = (null, null, null);
        playerCar = player.Get<Tarvo_CarControllerV3>();
        GetTarget();
    }

    /// <summary>The same from another seat of the car.</summary>
    public void SetTarget(SceneObject player, int placeId)
    {
        SetTarget(player);
        CurrentPlaceId = placeId;
        if (currentCam != 0) ChangeCamera(currentCam);
    }

    public void GetTarget()
    {
        if (playerCar.Alive() is not { } car) return;
        playerRigid = car.RigidBody;
        wheelCam = car.Object.FirstInChildren<Tarvo_WheelCamera>();
        fixedCam = Scenes.First<Tarvo_FixedCamera>();
        cinematicCam = Scenes.First<Tarvo_CinematicCamera>();
        ResetCamera();
    }

    /// <summary>Shows a thing as it is, whatever effects lie over the picture.</summary>
    public void SetIgnoredByPostEffects(SceneObject thing) => exclusion.Exclude(thing);
    public void ReturnActiveByPostEffects(SceneObject thing) => exclusion.ReturnIncluding(thing);

    /// <summary>The car's body was built anew.</summary>
    public void UpdateHoodCam() => hoodCam = null;
    public void UpdateFrontCam() => frontCam = null;

    public void ChangeCamera(CameraMode mode) => cameraMode = mode;

    /// <summary>Changes the view by its number; -1 is the next one and -2 the one before.</summary>
    public void ChangeCamera(int camType)
    {
        // Whoever filmed without smoke and dirt gives them back.
        playerCar.Alive()?.SetWheelsState(true);
        if (cameraMode == CameraMode.FLYCAMERA) LandDrone();
        Views.lookerAtObject.Object.Active = false;
        if (camType == -1) camType = cameraSwitchCount;
        if (camType == -2) camType = cameraSwitchCountPrev;
        if (camType == 1 && HasNoSeat) camType = currentCam == 2 ? 0 : 2;
        switch (camType)
        {
            case 0:
                Show(null);
                Views.virtCam.Glance = Quaternion.Identity;
                Take(CameraMode.TPS, 0, 1, 4);
                (minOrbitY, maxOrbitY) = (-20, 80);
                break;
            case 1:
                Show(Views.fpsVirtCam);
                Take(CameraMode.FPS, 1, 2, 0);
                (minOrbitY, maxOrbitY) = (fpsMinVerticalLimit, fpsMaxVerticalLimit);
                break;
            case 2 or 8:
                Views.orbitCam.Follow = Views.orbitCam.LookAt = playerCar?.TPCameraAnchor;
                Show(Views.orbitCam);
                Take(CameraMode.ORBIT_CAM, 2, 3, 1);
                After(0.1f, () => TurnOrbit(behind: camType == 8));
                break;
            case 3:
                Views.mainCamera.Follow = playerCar?.Transform;
                Views.mainCamera.LookAt = playerCar?.TPCameraAnchor;
                Show(Views.mainCamera);
                Take(CameraMode.FIXED, 3, 4, 2);
                break;
            case 4:
                Show(null);
                Take(CameraMode.FRONTCAMERA, 4, 0, 3);
                (minOrbitY, maxOrbitY) = (-30, 60);
                break;
            case 5:
                if (playerCar?.DronCameraAnchor is { } start) Views.droneCam.Transform.SetPose(start.Position, start.Rotation);
                Show(Views.droneCam);
                Take(CameraMode.FLYCAMERA, 5, 0, 3);
                break;
            case 6 when useTopCameraMode:
                cameraMode = CameraMode.ORBITRIG;
                break;
            case 7 when useWheelCameraMode && wheelCam.Alive() is not null:
                Show(null);
                cameraMode = CameraMode.WHEEL;
                break;
            case 6 or 7:
                ChangeCamera(-1);
                return;
            case BallView:
                Views.lookerAtObject.LookAt = targetBall;
                Show(null);
                Views.lookerAtObject.Object.Active = true;
                cameraMode = CameraMode.LOOKATBALL;
                break;
        }
        // Before the start and after the finish he is seen from outside, whatever he chooses.
        if (Views.Brain.Active is not { Priority: >= StartCam.OfShots }) OnCameraChanged?.Invoke((told = cameraMode).Value);

        void Take(CameraMode mode, int place, int next, int previous) =>
            (cameraMode, currentCam, cameraSwitchCount, cameraSwitchCountPrev) = (mode, place, next, previous);
    }

    protected override void OnWake()
    {
        OnCameraChanged = null;
        instance ??= this;
        thisCam = Object.GetInChildren<Camera>(hidden: true).Find(camera => camera.Object.Name == "Camera")
            ?? throw new InvalidOperationException("The driving camera needs a camera named \"Camera\" below it.");
        Views = Object.Get<StartCam>() ?? throw new InvalidOperationException("The driving camera needs its views.");
        Views.Brain.Changed += TellShot;
        exclusion = new PostEffectExclusion(thisCam, Layers.Hidden);
        ProjectorsManager.Init(thisCam);
        Object.Add<ProjectorsManager>();
    }

    /// <summary>Whoever looks out of the car may be shown from outside for a while, with his head and behind glass.</summary>
    private void TellShot(VirtualCamera shot)
    {
        var seen = shot == Views.fpsVirtCam ? CameraMode.FPS : cameraMode == CameraMode.FPS ? CameraMode.TPS : cameraMode;
        if (seen != told) OnCameraChanged?.Invoke((told = seen).Value);
    }

    protected override void OnEnabled()
    {
        OnVexaCameraSpawned?.Invoke(Object);
        Tarvo_CarControllerV3.OnTarvoPlayerCollision += Collision;
    }

    protected override void OnDisabled() => Tarvo_CarControllerV3.OnTarvoPlayerCollision -= Collision;

    protected override void OnStart()
    {
        CameraShake = Store.Main.GetInt(SettingKeys.CameraShake, 1) == 1;
        if (Scenes.Active.Name != OrvoSettings.Instance.GarageSceneName) ChosenEffects.Apply();
    }

    protected override void OnFrame()
    {
        BlurBySpeed();
        if (CharacterCamActive) return;
        thisCam.Object.Active = isRendering;
        if (!isRendering) return;
        if (playerCar.Alive() is not { } car || playerRigid.Alive() is null)
        {
            GetTarget();
            return;
        }
        if (cameraMode == CameraMode.FPS && HasNoSeat) ChangeCamera(0);
        Follow(car);
        framesBehindCar++;
        if (cameraMode != lastCameraMode) ResetCamera();
        lastCameraMode = cameraMode;
        ReadSwitches();
    }

    protected override void OnLateFrame()
    {
        // The film car has moved on since the frame's turn came to the camera.
        if (cameraMode == CameraMode.CINEMATIC && cinematicCam.Alive()?.pivot?.Transform is { } seat) Transform.SetPose(seat.Position, seat.Rotation);
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private void ReadSwitches()
    {
        autoChangeCameraTimer += Clock.FrameTime;
        // Who drives on while he photographs keeps the photographer's camera.
        if (!OverRoad.IsAny)
        {
            if (InputManager.Game.Actions.ChangeCameraNext.WasPressed) ChangeCamera(-1);
            if (InputManager.Game.Actions.ChangeCameraPrev.WasPressed) ChangeCamera(-2);
        }
        if (!useAutoChangeCamera || autoChangeCameraTimer <= 10) return;
        autoChangeCameraTimer = 0;
        ChangeCamera(-1);
    }

    private void Show(VirtualCamera? view)
    {
        foreach (var one in (ReadOnlySpan<VirtualCamera>)[Views.fpsVirtCam, Views.orbitCam, Views.mainCamera, Views.droneCam])
            one.Object.Active = one == view;
    }

    // The driver left the wheel to fly the drone; he takes it again.
    private void LandDrone()
    {
        var match = Current<IDrivingMatch>.It;
        if (match is not { IsCarMeet: true } && playerCar is { engineRunning: false } car) car.StartEngine();
        if (match is { IsConnecting: false }) playerCar?.DriveOn();
    }

    private void TurnOrbit(bool behind)
    {
        var settings = OrvoSettings.Instance;
        Views.orbitCam.X.Value = behind ? settings.behindOrbitXValue : settings.orbitXValue;
        if (behind) Views.orbitCam.Y.Value = settings.behindOrbitYValue;
        else if (Current<IDrivingMatch>.It is { IsCarMeet: true }) Views.orbitCam.Y.Value = settings.orbitYValue;
    }
}
