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
        /// <summary>Through the eyes of the driver or a passenger. Whatever is named after the hood belongs to this view.</summary>
        FPS,
        /// <summary>The wheels from close by, at the finish of a drift match. The player's keys leave this view out.</summary>
        WHEEL,
        /// <summary>Follows without turning with the car.</summary>
        FIXED,
        /// <summary>From the front, driving backwards ahead of the car. Only a key for trying things out changes to it.</summary>
        CINEMATIC,
        /// <summary>No scene switches this view on; see <see cref="useTopCameraMode"/>.</summary>
        ORBITRIG,
        LOOKATBALL,
        /// <summary>Circles the car as the player likes.</summary>
        ORBIT_CAM,
        /// <summary>A drone that stays where it was let go. The photo mode flies it.</summary>
        FLYCAMERA,
        FRONTCAMERA,
        /// <summary>Nothing in the game changes to it: the avatar has a camera of its own.</summary>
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

    /// <summary>The player takes photographs, and may look at cars far away: these are then built in full, too.</summary>
    public static bool fotoModeStatus { get; set; }

    private Tarvo_HoodCamera? hoodCam;
    private Tarvo_FrontCamera? frontCam;
    private Tarvo_WheelCamera? wheelCam;
    /// <summary>A camera by the road. <see cref="CameraMode.FIXED"/> does not look through it, but through <see cref="StartCam.mainCamera"/>.</summary>
    private Tarvo_FixedCamera? fixedCam;
    private Tarvo_CinematicCamera? cinematicCam;
    private CameraMode? lastCameraMode;
    /// <summary>The next view of the player's cycle.</summary>
    private int cameraSwitchCount = 1;
    /// <summary>The view that comes before the present one in the cycle.</summary>
    private int cameraSwitchCountPrev = 4;
    private float autoChangeCameraTimer;
    private int framesBehindCar;
    private PostEffectExclusion exclusion = null!;

    public Tarvo_CarControllerV3? playerCar;
    public Body? playerRigid;
    public Camera thisCam = null!;
    /// <summary>Off, the camera rests and draws nothing.</summary>
    public bool isRendering = true;
    public CameraMode cameraMode { get; private set; }
    /// <summary>The player's place in the cycle of views.</summary>
    public int currentCam;

    /// <summary>The number of the player's present view. Code that shows another one for a while goes back to this.</summary>
    public int View => cameraMode == CameraMode.LOOKATBALL ? BallView : currentCam;

    /// <summary>The passenger's seat that the player looks from; -1 at the wheel. Nothing in the game reads it.</summary>
    public int CurrentPlaceId { get; private set; } = -1;

    /// <summary>Where a passenger's eyes are, as a point of the car. None while the view is that of the driver.</summary>
    public Transform? PassengerEye { get; set; }
    /// <summary>An avatar's camera has taken over.</summary>
    public bool CharacterCamActive;
    public bool CameraShake = true;

    public bool useTopCameraMode;
    public bool useWheelCameraMode = true;
    public bool useOrbitInTPSCameraMode = true;
    public bool useOrbitInHoodCameraMode = true;
    public bool useOcclusion = true;
    /// <summary>Changes to the next view every ten seconds. Nothing in the game switches it on.</summary>
    public bool useAutoChangeCamera;

    public static Tarvo_Camera? Instance => instance.Alive() ?? (instance = Scenes.First<Tarvo_Camera>());

    public Tarvo_HoodCamera? HoodCam => hoodCam.Alive() ?? (hoodCam = playerCar?.Object.FirstInChildren<Tarvo_HoodCamera>());
    public Tarvo_FrontCamera? FrontCam => frontCam.Alive() ?? (frontCam = playerCar?.Object.FirstInChildren<Tarvo_FrontCamera>());

    /// <summary>The camera has followed its car for some frames, so that its picture is taken from there.</summary>
    public bool IsInPlace => framesBehindCar > 2;

    /// <summary>The player drives by its picture; nobody films or photographs.</summary>
    public bool IsForDriving => cameraMode is CameraMode.TPS or CameraMode.FPS && IsShown;

    /// <summary>
    /// The car that the player sees from inside, as its driver or a passenger. Before the start, at the finish and on foot he sees it from outside, whatever
    /// view he has chosen. Parts that look different from inside read this in each view frame.
    /// </summary>
    public static Tarvo_CarControllerV3? Inside => Instance is { cameraMode: CameraMode.FPS, IsShown: true } eye ? eye.playerCar.Alive() : null;

    // No other shot, such as the countdown's, covers this view.
    private bool IsShown => Views.Brain.Active == ViewOf(cameraMode);

    private StartCam Views { get; set; } = null!;

    /// <summary>The car is hidden, and a dog or blocks drive in its place: from the seat one would see their inside.</summary>
    private bool HasNoSeat => playerCar.Alive()?.Object.Get<Looks.CarSkin>() is { IsHidden: true };

    /// <summary>Follows another car from now on.</summary>
    public void SetTarget(SceneObject player)
    {
        (hoodCam, frontCam, PassengerEye) = (null, null, null);
        playerCar = player.Get<Tarvo_CarControllerV3>();
        GetTarget();
    }

    /// <summary>Follows another car from now on, from one of its seats.</summary>
    /// <param name="placeId">The passenger's seat, or -1 for the wheel.</param>
    public void SetTarget(SceneObject player, int placeId)
    {
        SetTarget(player);
        CurrentPlaceId = placeId;
        if (currentCam != 0) ChangeCamera(currentCam);
    }

    /// <summary>Finds the cameras that belong to the car and to the scene, and starts the view from its proper place.</summary>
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

    /// <summary>Shows a view without taking the player out of his cycle of views.</summary>
    public void ChangeCamera(CameraMode mode)
    {
        cameraMode = mode;
        // The chase view is always on, and seen when none of these covers it.
        foreach (var view in (ReadOnlySpan<VirtualCamera>)[Views.fpsVirtCam, Views.orbitCam, Views.mainCamera, Views.droneCam, Views.lookerAtObject])
            view.Object.Active = view == ViewOf(mode);
        OnCameraChanged?.Invoke(mode);
    }

    /// <summary>Changes the view by its number; -1 is the next one and -2 the one before.</summary>
    public void ChangeCamera(int camType)
    {
        // Every view shows the wheels' smoke and dirt.
        playerCar.Alive()?.SetWheelsState(true);
        if (cameraMode == CameraMode.FLYCAMERA) LandDrone();
        if (camType == -1) camType = cameraSwitchCount;
        if (camType == -2) camType = cameraSwitchCountPrev;
        if (camType == 1 && HasNoSeat) camType = currentCam == 0 ? 2 : 0;
        // Take: the view's own number in the player's cycle, then those of the next and the previous view.
        switch (camType)
        {
            case 0:
                Take(CameraMode.TPS, 0, 1, 4);
                (minOrbitY, maxOrbitY) = (-20, 80);
                break;
            case 1:
                Take(CameraMode.FPS, 1, 2, 0);
                (minOrbitY, maxOrbitY) = (fpsMinVerticalLimit, fpsMaxVerticalLimit);
                break;
            // Both circle the car as the player likes; 8 begins behind it.
            case 2 or 8:
                Views.orbitCam.Follow = Views.orbitCam.LookAt = playerCar?.TPCameraAnchor;
                Take(CameraMode.ORBIT_CAM, 2, 3, 1);
                After(0.1f, () => TurnOrbit(behind: camType == 8));
                break;
            case 3:
                Views.mainCamera.Follow = playerCar?.Transform;
                Views.mainCamera.LookAt = playerCar?.TPCameraAnchor;
                Take(CameraMode.FIXED, 3, 4, 2);
                break;
            case 4:
                Take(CameraMode.FRONTCAMERA, 4, 0, 3);
                (minOrbitY, maxOrbitY) = (-30, 60);
                break;
            case 5:
                if (playerCar?.DronCameraAnchor is { } start) Views.droneCam.Transform.SetPose(start.Position, start.Rotation);
                Take(CameraMode.FLYCAMERA, 5, 0, 3);
                break;
            case 6 when useTopCameraMode:
                ChangeCamera(CameraMode.ORBITRIG);
                break;
            case 7 when useWheelCameraMode && wheelCam.Alive() is not null:
                ChangeCamera(CameraMode.WHEEL);
                break;
            case 6 or 7:
                ChangeCamera(-1);
                break;
            case BallView:
                Views.lookerAtObject.LookAt = targetBall;
                ChangeCamera(CameraMode.LOOKATBALL);
                break;
        }

        void Take(CameraMode mode, int place, int next, int previous)
        {
            (currentCam, cameraSwitchCount, cameraSwitchCountPrev) = (place, next, previous);
            ChangeCamera(mode);
        }
    }

    protected override void OnWake()
    {
        OnCameraChanged = null;
        instance ??= this;
        thisCam = Object.GetInChildren<Camera>(hidden: true).Find(camera => camera.Object.Name == "Camera")
            ?? throw new InvalidOperationException("The driving camera needs a camera named \"Camera\" below it.");
        Views = Object.Get<StartCam>() ?? throw new InvalidOperationException("The driving camera needs its views.");
        exclusion = new PostEffectExclusion(thisCam, Layers.Hidden);
        ProjectorsManager.Init(thisCam);
        Object.Add<ProjectorsManager>();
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
        // The cinematic camera has moved on since this camera's turn in the frame.
        if (cameraMode == CameraMode.CINEMATIC && cinematicCam.Alive()?.pivot?.Transform is { } seat) Transform.SetPose(seat.Position, seat.Rotation);
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private void ReadSwitches()
    {
        autoChangeCameraTimer += Clock.FrameTime;
        // A player who drives on in photo mode keeps the camera of photo mode.
        if (!OverRoad.IsAny)
        {
            if (InputManager.Game.Actions.ChangeCameraNext.WasPressed) ChangeCamera(-1);
            if (InputManager.Game.Actions.ChangeCameraPrev.WasPressed) ChangeCamera(-2);
        }
        if (!useAutoChangeCamera || autoChangeCameraTimer <= 10) return;
        autoChangeCameraTimer = 0;
        ChangeCamera(-1);
    }

    // Views without a virtual camera of their own use the chase view's.
    private VirtualCamera ViewOf(CameraMode mode) => mode switch
    {
        CameraMode.FPS => Views.fpsVirtCam,
        CameraMode.ORBIT_CAM => Views.orbitCam,
        CameraMode.FIXED => Views.mainCamera,
        CameraMode.FLYCAMERA => Views.droneCam,
        CameraMode.LOOKATBALL => Views.lookerAtObject,
        _ => Views.virtCam,
    };

    // Gives the wheel back to the driver, who left it to fly the drone.
    private void LandDrone()
    {
        var match = Current<IDrivingMatch>.It;
        if (match is not { IsCarOnShow: true } && playerCar is { engineRunning: false } car) car.StartEngine();
        if (match is { IsConnecting: false }) playerCar?.DriveOn();
    }

    private void TurnOrbit(bool behind)
    {
        var settings = OrvoSettings.Instance;
        Views.orbitCam.X.Value = behind ? settings.behindOrbitXValue : settings.orbitXValue;
        if (behind) Views.orbitCam.Y.Value = settings.behindOrbitYValue;
        else if (Current<IDrivingMatch>.It is { IsCarOnShow: true }) Views.orbitCam.Y.Value = settings.orbitYValue;
    }
}
