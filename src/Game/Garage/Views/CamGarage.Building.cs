using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage.Views;

// Puts the cameras up.
public sealed partial class CamGarage
{
    /// <summary>The usual view of the car: from where, in degrees round it, and how high between the lowest orbit, 0, and the highest, 1.</summary>
    private const float HomeHeading = 158, HomeHeight = 0.46f;
    /// <summary>The view from its side, for the tuning screen: degrees, and how many times the usual distance.</summary>
    private const float FlankHeading = 126, FlankDistance = 1.2f;
    private const float CloseLens = 30;

    /// <summary>How many metres the cameras see: as far as the city in the windows. The nearer the limit, the sharper the shadows.</summary>
    internal const float Far = 60;

    private const string TuningViews = "Camera/TuningViews", AvatarViews = "Camera/AvatarViews";

    /// <summary>Where the avatar stands beside the car: far enough back that the player's money in the header does not hide his head.</summary>
    public static readonly Vector3 AvatarPlace = new(-1.9f, 0, -1.8f);

    /// <summary>The height on which a picture of the whole avatar is centred.</summary>
    private const float AvatarMiddle = 0.9f;

    /// <summary>The headings round the avatar that a camera may take. The car stands in the way of the others.</summary>
    private static readonly (float Low, float High) OffTheCar = (-15, 190);

    /// <summary>The car, when it is looked at. Nothing in the game reads it.</summary>
    public Transform GarageTarget { get; private set; } = null!;
    /// <summary>The avatar beside it.</summary>
    public Transform CharacterTarget { get; private set; } = null!;

    /// <param name="Slot">The place of the avatar whose garments are chosen in this view.</param>
    /// <param name="Height">Metres above the avatar's soles.</param>
    /// <param name="Tall">Metres that the picture shows from top to bottom.</param>
    /// <param name="Groups">Only for these garments; none for all others of the place.</param>
    private sealed record AvatarView(SkinPartType Slot, float Height, float Tall, float Heading = 0, SkinPartGroup[]? Groups = null);

    /// <summary>Loads the settings of the cameras. It may be called in the background.</summary>
    public static void Prepare() =>
        _ = (GarageZoomSettings.Instance, Assets.Load<TuningView[]>(TuningViews), Assets.Load<AvatarView[]>(AvatarViews));

    /// <param name="stage">Where the player's car stands, and which way it looks.</param>
    public static CamGarage Create(Transform stage)
    {
        var made = new SceneObject("Cameras") { Active = false }.Add<CamGarage>();
        made.stage = stage;
        made.Build();
        made.Object.Active = true;
        return made;
    }

    private void Build()
    {
        var eye = new SceneObject("Camera", Object);
        eye.Add<Camera>(static camera =>
        {
            camera.Far = Far;
            camera.Mask &= ~(1 << GameLayers.Mirror);
        });
        brain = eye.Add<CameraBrain>(static brain => brain.BlendTime = 0.7f);
        hand = eye.Add<GarageCamera>();
        eye.Add<CarCameras>();

        var car = GarageTarget = Point(stage, new Vector3(0, 0.62f, 0));
        OrbitCam = Orbit(nameof(OrbitCam), Object, car);
        OrbitCamCarChoiceMenu = Orbit(nameof(OrbitCamCarChoiceMenu), Object, car);
        OrbitCamClubMembership = Orbit(nameof(OrbitCamClubMembership), Object, car);
        OrbitDronCam = Orbit(nameof(OrbitDronCam), Object, car);
        OrbitCamShowRoom = ShowRoom(nameof(OrbitCamShowRoom), car);
        OrbitCamShowRoomBundle = ShowRoom(nameof(OrbitCamShowRoomBundle), car);
        GarageTuningCamers = Assets.Load<TuningView[]>(TuningViews)!.ToDictionary(static view => view.Index, view =>
            new SceneObject($"Tuning {view.Index}", Object) { Active = false }.Add<PresetTuningCamera>(camera => camera.View = view));

        var avatar = avatarPlace = Point(stage, AvatarPlace);
        CharacterTarget = Point(avatar, new Vector3(0, AvatarMiddle, 0));
        OrbitCamCharacter = Orbit(nameof(OrbitCamCharacter), Object, CharacterTarget);
        OrbitCamCharacter.X.Limits = OffTheCar;
        CharacterCamers = [.. Assets.Load<AvatarView[]>(AvatarViews)!.GroupBy(static view => view.Slot).OrderBy(static slot => slot.Key)
            .Select(slot => Chooser(avatar, slot))];
        Car = new CarConfig();
        whole = OrbitCam;
        OrbitCam.Object.Active = true;
    }

    private static Transform Point(Transform parent, Vector3 place)
    {
        var point = new SceneObject("Point", parent.Object).Transform;
        point.LocalPosition = place;
        return point;
    }

    private static OrbitCamera Orbit(string name, SceneObject parent, Transform target)
    {
        var camera = new SceneObject(name, parent) { Active = false }.Add<OrbitCamera>();
        (camera.Follow, camera.LookAt, camera.Damping, camera.Far) = (target, target, 0.1f, Far);
        (camera.FieldOfView, camera.X.Value, camera.Y.Value) = (GarageZoomSettings.Instance.BaseFOV, HomeHeading, HomeHeight);
        if (GarageZoomSettings.Instance.GetOrbitPreset(name) is { } orbits)
            for (var i = 0; i < camera.Orbits.Length; i++) camera.Orbits[i] = orbits.GetOrbit(i);
        return camera;
    }

    /// <summary>A camera that can be turned a little round something near.</summary>
    private static OrbitCamera CloseUp(string name, SceneObject parent, Transform target, float tall, float heading)
    {
        var camera = Orbit(name, parent, target);
        var away = tall / 2 / MathF.Tan(CloseLens * Maths.ToRadians / 2);
        (camera.FieldOfView, camera.X.Value, camera.Priority) = (CloseLens, heading, 1);
        (camera.Orbits[0], camera.Orbits[1], camera.Orbits[2]) = (new(away * 0.5f, away * 0.85f), new(away * 0.1f, away), new(away * -0.15f, away * 0.97f));
        return camera;
    }

    private ResolutionCameraChanger ShowRoom(string name, Transform car)
    {
        // Width by height of a window up to which another camera is used.
        const float Narrow = 1.5f;
        var cameras = new SceneObject(name, Object);
        return cameras.Add<ResolutionCameraChanger>(changer =>
        {
            changer.Cameras =
            [
                new ResolutionCamera { Camera = Orbit(name + "Narrow", cameras, car).Object, MaxAspect = Narrow },
                new ResolutionCamera { Camera = Orbit(name, cameras, car).Object, MinAspect = Narrow, MaxAspect = float.MaxValue },
            ];
            changer.CameraChanged += FollowWindow;
        });
    }

    private CharacterCameraChooser Chooser(Transform avatar, IGrouping<SkinPartType, AvatarView> slot)
    {
        var place = new SceneObject($"Avatar {slot.Key}", Object) { Active = false };
        var usual = slot.First(static view => view.Groups is null);
        return place.Add<CharacterCameraChooser>(chooser =>
        {
            (chooser.DefaultCamera, chooser.DefaultX, chooser.DefaultY) = (Camera(usual), usual.Heading, 0.5f);
            chooser.GroupCameras = [.. slot.Where(static view => view.Groups is not null).Select(view =>
            {
                var camera = Camera(view);
                return camera.Object.Add<CharacterGroupCamera>(group =>
                    (group.Camera, group.TargetGroups, group.DefaultX, group.DefaultY) = (camera, view.Groups!, view.Heading, 0.5f));
            })];
        });

        OrbitCamera Camera(AvatarView view)
        {
            var camera = CloseUp("Camera", place, Point(avatar, new Vector3(0, view.Height, 0)), view.Tall, view.Heading);
            camera.X.Limits = OffTheCar;
            return camera;
        }
    }
}
