using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Views;

/// <summary>
/// The cameras of the garage and which of them is on show: one that circles the player's car, others for the showroom, close-ups of every kind of
/// tuning, of the tools, and of the avatar.
/// </summary>
public sealed partial class CamGarage : Component
{
    /// <summary>Given in place of a close-up's number, closes the one that is open.</summary>
    public const int Leave = 99;

    /// <summary>The close-up of the number plate. Tyres have the same number as a kind of tuning, but are shown with the rims.</summary>
    private const int PlateView = 18;

    /// <summary>Up to this length a car has room in the picture from the usual distance.</summary>
    private const float UsualLength = 4.4f;

    /// <summary>Kinds of tuning for which the whole car is shown.</summary>
    private static readonly int[] WholeCar = [(int)TunningType.nn, (int)TunningType.paint];

    /// <summary>
    /// Close-ups that take the place of the usual ones while the view is at the car's right: they show the part on that side, not on the far one. Their
    /// numbers stand in content/Camera/TuningViews.json.
    /// </summary>
    private static readonly Dictionary<int, int> FromTheRight = new()
    {
        [(int)TunningType.discs] = 19,
        [(int)TunningType.tex] = 28,
        [(int)TunningType.vnl] = 28,
        [(int)TunningType.bSide] = 24,
        [(int)TunningType.bKit] = 27,
        [(int)TunningType.fWing] = 23,
        [(int)TunningType.rWing] = 25,
        [(int)TunningType.mirrors] = 26,
    };

    /// <summary>Screens that show the open close-up. Others show the whole car, and the close-up waits for the way back.</summary>
    private static readonly int[] CloseUpScreens =
    [
        ScreenId.Plate, ScreenId.WheelsWorkshop, ScreenId.TuningGroups, ScreenId.TuningItems, ScreenId.TuningItem, ScreenId.Neon,
        ScreenId.Paint, ScreenId.DriveType, ScreenId.Filter,
    ];

    private Transform stage = null!;
    private CameraBrain brain = null!;
    private GarageCamera hand = null!;
    /// <summary>The camera on show while no close-up is open: the one for the car, the avatar, the showroom, the club or the drone.</summary>
    private OrbitCamera whole = null!;
    /// <summary>From where the car was seen before the first close-up.</summary>
    private float headingBefore;
    /// <summary>The view has turned to the car's side for the tuning, and not yet back.</summary>
    private bool showsFlank;

    public static CamGarage? Instance => Current<CamGarage>.It;

    /// <summary>Circles the player's car.</summary>
    public OrbitCamera OrbitCam { get; private set; } = null!;
    public OrbitCamera OrbitCamCarChoiceMenu { get; private set; } = null!;
    public OrbitCamera OrbitCamClubMembership { get; private set; } = null!;
    public OrbitCamera OrbitDronCam { get; private set; } = null!;

    /// <summary>Close-ups by kind of tuning.</summary>
    public IReadOnlyDictionary<int, PresetTuningCamera> GarageTuningCamers { get; private set; } = null!;

    /// <summary>The close-up that is open.</summary>
    public PresetTuningCamera? TuningCamera { get; private set; }

    /// <summary>The car that the cameras look at. They need its size, and the garage's cars tell it.</summary>
    public CarConfig Car
    {
        get;
        set
        {
            field = value;
            Vector3 size = value.triggerTRS.scale;
            brain.Island = new Island(stage, new Vector2(size.X, size.Z) / 2);
            CarRoom = Math.Max(1, size.Z / UsualLength);
        }
    } = new();

    /// <summary>How many times farther off the camera stands, so that a long car looks no larger than a usual one.</summary>
    internal float CarRoom { get; private set; } = 1;

    /// <summary>Shows the part that a kind of tuning changes.</summary>
    public void ActivateGarageTuningCam(int indexCam)
    {
        if (TuningCamera is null) headingBefore = OrbitCam.X.Value;
        ExitTuning();
        if (indexCam == Leave || WholeCar.Contains(indexCam))
        {
            OrbitCam.X.Value = headingBefore;
            return;
        }
        if (HeadingOf(OrbitCam) > 180) indexCam = FromTheRight.GetValueOrDefault(indexCam, indexCam);
        if (!GarageTuningCamers.TryGetValue(indexCam, out var camera)) return;
        camera.Aim(stage, Car);
        camera.Object.Active = true;
        TuningCamera = camera;
        // When the player turns the view, the whole car is shown from the same side.
        OrbitCam.X.Value = camera.View.Heading;
    }

    public void ExitTuning()
    {
        TuningCamera?.Object.Active = false;
        TuningCamera = null;
    }

    /// <summary>Follows the screens: each has its own way to look at the cars.</summary>
    public void ActivateGarageCamers(int screen)
    {
        switch (screen)
        {
            case ScreenId.Main or ScreenId.Tuning or ScreenId.BodyTuning:
                ActivateGarageTuningCam(Leave);
                break;
            case ScreenId.CarChoice or ScreenId.ClubMembership:
                ActivateGarageEquipmentCam(Leave);
                break;
            case ScreenId.Plate:
                ActivateGarageTuningCam(PlateView);
                break;
        }
        var next = screen switch
        {
            ScreenId.CarChoice => OrbitCamCarChoiceMenu,
            ScreenId.CarShop => CurrentShowRoomCam,
            ScreenId.ClubMembership => OrbitCamClubMembership,
            ScreenId.ClubDrone => OrbitDronCam,
            _ => _isCharacterTarget ? OrbitCamCharacter : OrbitCam,
        };
        TuningCamera?.Object.Active = CloseUpScreens.Contains(screen);
        if (next == whole) return;
        // After the list of cars the view stays on the side from which the player has looked at them.
        if (whole == OrbitCamCarChoiceMenu) RecenteringOrbitCam();
        if (next == OrbitCamCarChoiceMenu && whole == OrbitCam) (next.X.Value, next.Y.Value) = (OrbitCam.X.Value, OrbitCam.Y.Value);
        else if (next == OrbitCamCarChoiceMenu) RecenteringCarChoiceMenuCam();
        if (next != OrbitCam) ExitTuning();
        Show(next);
    }

    /// <summary>Looks at the car in the list from where it looks best.</summary>
    public void RecenteringCarChoiceMenuCam()
    {
        (OrbitCamCarChoiceMenu.X.Value, OrbitCamCarChoiceMenu.Y.Value) = (HomeHeading, HomeHeight);
        RecenteringOrbitCam();
    }

    /// <summary>Leads the view round a new car, and ends where the car looks best.</summary>
    public void Present()
    {
        ExitTuning();
        RecenteringCarChoiceMenuCam();
        if (whole == OrbitCamCharacter) return;
        hand.ResetGarageZoom();
        // The blend from the showroom's view would circle the car once, against the direction of the ride.
        var start = hand.RideTo(HomeHeading, HomeHeight);
        (OrbitCam.X.Value, OrbitCam.Y.Value) = (start.X, start.Y);
        brain.Cut();
    }

    /// <summary>Turns the usual view to the side from which the cars in the list are seen.</summary>
    public void RecenteringOrbitCam() => (OrbitCam.X.Value, OrbitCam.Y.Value) = (OrbitCamCarChoiceMenu.X.Value, OrbitCamCarChoiceMenu.Y.Value);

    protected override void OnWake()
    {
        Current<CamGarage>.It = this;
        Probes.Add("garage.heading", static () => Instance?.whole.X.Value);
        UiController.GroundSwitched.Add(this, OnScreenSwitched);
    }

    private void OnScreenSwitched(int screen, int previous)
    {
        if (previous == ScreenId.Plate) ActivateGarageTuningCam(Leave);
        ActivateGarageCamers(screen);
        // The tuning screen shows the car from its side; back on the main screen the view returns to the usual heading.
        if (screen == ScreenId.Tuning && previous == ScreenId.Main) hand.TurnTo(OrbitCam, FlankHeading, FlankDistance);
        else if (screen == ScreenId.Main && showsFlank) hand.TurnTo(OrbitCam, HomeHeading, 1);
        showsFlank = screen != ScreenId.Main && (showsFlank || screen == ScreenId.Tuning);
    }

    private void Show(OrbitCamera next)
    {
        if (next != whole) hand.ResetGarageZoom();
        whole.Object.Active = false;
        whole = next;
        next.Object.Active = true;
    }

    /// <summary>From 0 to 360 degrees.</summary>
    private static float HeadingOf(OrbitCamera camera) => (camera.X.Value % 360 + 360) % 360;
}
