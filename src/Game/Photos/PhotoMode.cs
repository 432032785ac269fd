using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.People.Panels;
using Orvo.Game.Widgets;

namespace Orvo.Game.Photos;

/// <summary>
/// Lets the player take pictures in the middle of a match: he flies a camera, lets it follow and look at others, and changes light, lens and scene.
/// Closing it puts light and scene back, and the next opening brings back what the player had set. Each match begins with his first template.
/// </summary>
public sealed partial class PhotoMode : Component, IPhotoMode
{
    /// <summary>The driving camera's view in which the drone takes over.</summary>
    private const int DroneView = 5;
    /// <summary>The order of the photo mode's effects: above all others, which come back when it closes.</summary>
    private const int EffectOrder = 10;
    // What a stick at its end counts as when it turns the camera; degrees for each pixel of a drag; the part of a slider's way that means rest.
    private const float MostPush = 1.5f, DragTurn = 0.14f, DeadZone = 0.05f, SecondsOfDoubleTap = 0.2f;
    /// <summary>How far apart both taps of a double tap may lie, in canvas units: as far as a thumb that comes down a second time strays.</summary>
    private const float TapReach = 100;
    /// <summary>Kilometres an hour below which a car counts as standing.</summary>
    private const float Standing = 10;

    private DroneCamera drone = null!;
    private FollowCamera followCamera = null!;
    private LookCamera lookCamera = null!;
    private FollowAndLookCam followAndLook = null!;
    private CameraControl control = null!;
    private OverRoad over = null!;
    private EffectVolume effects = null!;
    private HiResScreenShots shots = null!;
    private readonly FlightHands hands = new();
    private (double Time, Vector2 Place) lastTap;
    // The frame in which the photo mode opened.
    private long openedIn;

    /// <summary>Sent when the photo mode opens and when it closes.</summary>
    public event Action? OnEnabledEvent, OnDisabledEvent;

    public static PhotoMode? Instance => Current<PhotoMode>.It;

    /// <summary>All that the player has set in this match. Closing also saves it as the template in use.</summary>
    public PhotoModeSettings Settings { get; } = new();

    public bool IsOpen => Object.Active;
    public bool IsFlying => IsOpen && !IsInSheet;
    public bool IsOnTop => over.IsOnTop;
    public int ViewAfter { private get; set; }

    /// <summary>Whether keys and gamepad move through the tools. Meanwhile they neither fly nor drive.</summary>
    private bool IsInSheet
    {
        get;
        set
        {
            field = value;
            ShareRoad();
        }
    }

    /// <summary>Whether the player drives while the camera looks on. Keys that drive then do nothing else.</summary>
    private bool IsDriving => Settings.Booleans[BooleanKey.ControlsEnabled] && !IsInSheet;

    private static UIObject Hud => UIObject.instance!;
    private static LerpCar? OwnCar => MatchCarSpawner.Instance?.PlayerCarLerpCar.Alive();
    private static IMatchPeople? People => Current<IMatchPeople>.It;

    /// <summary>The car in which the player rides along, or else his own, also while he is on foot.</summary>
    private static LerpCar? Seat => People?.Ride ?? OwnCar;

    /// <summary>Where the player is, and where the drone starts.</summary>
    private static Transform? Home => People?.Walker ?? Seat?.Transform;

    public void ModeSwitch()
    {
        if (IsOpen) Close();
        else if (OwnCar is not null && Tarvo_Camera.Instance is not null) Open();
    }

    public void HideForced()
    {
        if (IsOpen) Close();
    }

    public void TakeScreenshot() => shots.TakeHiResShot();

    private void Open()
    {
        var (car, driving) = (OwnCar!.Controller, Tarvo_Camera.Instance!);
        // A car that stands stays where it is; one that rolls goes on rolling.
        if (car.Speed <= Standing && GameManager.Instance!.currentGameMode.LocalPlayerCanHandbrakeUp()) car.HandbrakeUp();
        (ViewAfter, openedIn, hintedFor, ride) = (driving.View, Clock.Frame, null, null);
        hands.Forget();
        effects.Profile = EffectVolume.Current.Copy();
        usualShade = EffectVolume.Current.AmbientOcclusion with { };
        (effects.Profile.ChromaticAberration.IsOn, effects.Profile.SpeedBlur.Strength) = (false, 0);
        driving.ChangeCamera(DroneView);
        Tarvo_Camera.fotoModeStatus = true;
        StandBefore(People?.Walker);
        Object.Active = effects.Object.Active = true;
        Hud.NotificationPanel.Clear();
        rightController.Object.Active = HasTouch;
        outside.Object.Active = PeopleHud.MayWalk;
        // In spite of its name the flag is true while names are hidden.
        hadNames = !Hud.conditionDisplayNick;
        FillPlayers();
        Take(drone, StartCam.Instance!.droneCam.Transform);
        if (usedTemplate < 0) SwitchTemplate(0);
        Settings.Booleans.Change(BooleanKey.OutsideCar, People?.Walker is not null);
        // A camera that was rising the last time would fly away.
        Settings.Floats.Change(FloatKey.HeightChange, 0);
        Settings.Announce();
        // A car that is still driving would soon be out of the picture, so the camera follows it.
        if (People?.Walker is null && Seat!.Controller.Speed > Standing)
        {
            follow.Value = players.FindIndex(static player => player == Seat!.Owner) + 1;
            // The camera is there at once, as such a moment would be over before it had flown round the car.
            StartCam.Instance.Brain.Cut();
        }
        OnEnabledEvent?.Invoke();
    }

    private void Close()
    {
        Settings.ToTemplate().Save(Settings.Integers[IntegerKey.ProfileIndex]);
        (follow.Value, lookAt.Value) = (0, 0);
        PutBack();
        (Object.Active, effects.Object.Active, IsInSheet) = (false, false, false);
        control.View.Object.Active = false;
        Tarvo_Camera.fotoModeStatus = false;
        Tarvo_Camera.Instance?.ChangeCamera(ViewAfter);
        OnDisabledEvent?.Invoke();
    }

    protected override void OnFrame()
    {
        if (OwnCar is null)
        {
            Close();
            return;
        }
        HearKeys();
        if (!IsOpen) return;
        FollowPlayers();
        FollowHimself();
        control.Calculation(ReadHands());
    }

    protected override void OnViewFrame() => Focus();

    protected override void OnDestroyed()
    {
        if (Object.Active) Tarvo_Camera.fotoModeStatus = false;
    }

    private void HearKeys()
    {
        WriteHint();
        // The hint names the keys for flying. It is hidden while the player drives by keys, and while the tools are open, which need its place.
        hint.Transform.Parent!.Object.Active = !tools.Object.Active && (!IsDriving || Devices.Last == DeviceKind.Gamepad);
        // The key that opened the photo mode takes no picture. While another panel lies over the photo mode, all keys are meant for that panel.
        if (Clock.Frame <= openedIn + 1 || !over.IsOnTopForKeys) return;
        var isHidden = Settings.Booleans[BooleanKey.MenuHidden];
        if (Devices.WasPressed(Key.Escape) || (isHidden || !IsDriving) && Devices.WasPressed(PadButton.East))
        {
            if (wasListOpen) CloseLists();
            else if (isHidden) Settings.Booleans.Change(BooleanKey.MenuHidden, false);
            else if (tools.Object.Active) EnterSheet(false);
            else Close();
            return;
        }
        // A gamepad has no pointer, so one button leads into the tools and out of them.
        if (Devices.WasPressed(Key.Tab) || Devices.WasPressed(PadButton.North)) EnterSheet(!IsInSheet);
        if (!IsInSheet && (Devices.WasPressed(Key.Enter) || !IsDriving && Devices.WasPressed(PadButton.South))) TakeScreenshot();
        if (Devices.WasPressed(Key.H) || !IsInSheet && WasTappedTwice()) Settings.Booleans.Change(BooleanKey.MenuHidden, !isHidden);
    }

    private void EnterSheet(bool value)
    {
        IsInSheet = tools.Object.Active = value;
        if (value) Engine.Ui.Focus.Show(tools.Object.GetInChildren<Toggle>().First(static tab => tab.Value));
    }

    // Whether the player has just tapped for the second time in a row at one place, with one finger and beside all buttons.
    private bool WasTappedTwice()
    {
        if (Devices.Touches is not [{ Phase: TouchPhase.Began } touch] || Pointers.Owns(touch.Id)) return false;
        var isSecond = Clock.RealTime - lastTap.Time < SecondsOfDoubleTap
            && Vector2.Distance(touch.Position, lastTap.Place) < TapReach * Screen.Height / Canvas.Height;
        lastTap = (isSecond ? 0 : Clock.RealTime, touch.Position);
        return isSecond;
    }

    private Hands ReadHands()
    {
        // While the player is in the tools or the settings, the camera stands still.
        var (turn, drag, move, climb) = IsInSheet || !over.IsOnTopForKeys ? default : ReadFlight();
        var height = Settings.Floats[FloatKey.HeightChange];
        return new Hands(turn * MostPush, drag, move, Math.Clamp(climb, -1, 1), MathF.Abs(height) > DeadZone ? height : 0, Settings.Floats[FloatKey.MoveSpeed], Settings.Floats[FloatKey.RotationSpeed],
            Settings.Booleans[BooleanKey.StabilizationEnabled]);
    }

    private (Vector2 Turn, Vector2 Drag, Vector2 Move, float Climb) ReadFlight()
    {
        var drag = Vector2.Zero;
        foreach (var touch in Devices.Touches)
            if (!Pointers.Owns(touch.Id)) drag += touch.Move * DragTurn;
        var turn = new Vector2(Devices.Axis(PadAxis.RightX), Devices.Axis(PadAxis.RightY)) + rightController.Value;
        var (move, climb) = (leftController.Value + pressed, 0f);
        if (IsDriving)
        {
            hands.Forget();
        }
        else
        {
            move += new Vector2(hands[PadAxis.LeftX] + hands[Key.D] - hands[Key.A], hands[PadAxis.LeftY]);
            // While the camera looks at a player, the right stick leads to him, and the left one up. W and S always lead forwards and back.
            var forwards = hands[Key.W] - hands[Key.S];
            if (LookedAt is null) move.Y += forwards;
            else turn.Y += forwards;
            climb = hands[PadAxis.RightTrigger] - hands[PadAxis.LeftTrigger] + hands[Key.E] - hands[Key.Q];
        }
        return (turn, drag, move.Length() > 1 ? Vector2.Normalize(move) : move, climb);
    }

    /// <summary>Puts the camera on the first side from which nothing hides the player, or his car.</summary>
    private static void StandBefore(Transform? walker)
    {
        const float EyeSize = 0.25f;
        var (eye, home) = (StartCam.Instance!.droneCam.Transform, Home!);
        var target = home.Position + home.Up;
        if (walker is not null) eye.Position = target + 3.2f * walker.Forward + 0.5f * Vector3.UnitY;
        var from = eye.Position - target;
        // A car on a slope is framed as it would be on a level road.
        var level = Quaternion.Inverse(home.Rotation);
        var framing = walker is null ? Quaternion.Inverse(Maths.LookRotation(Vector3.Transform(-from, level))) * level * eye.Rotation : Quaternion.Identity;
        var nose = walker is null ? Seat!.TriggerSize.Z / 2 * Seat.Transform.Forward : Vector3.Zero;
        eye.Rotation = Maths.LookRotation(-from) * framing;
        // In this order: both corners of a car's front, a side, both corners of its back, the other side.
        foreach (var side in (ReadOnlySpan<float>)[0, -60, 60, 120, 180, -120])
        {
            var way = Vector3.Transform(from, Maths.AxisAngle(Vector3.UnitY, side));
            if (IsHidden(target, target + way) || IsHidden(target + nose, target + way) || IsHidden(target - nose, target + way)) continue;
            eye.SetPose(target + way, Maths.LookRotation(-way) * framing);
            return;
        }

        static bool IsHidden(Vector3 thing, Vector3 place) =>
            Engine.Physics.PhysicsWorld.SphereCast(thing, EyeSize, place - thing, Vector3.Distance(thing, place), out _, GameLayers.HidesCars);
    }

    private void Take(CameraControl next, Transform last)
    {
        next.Begin(last);
        if (control is not null && control != next) control.View.Object.Active = false;
        control = next;
        control.View.Object.Active = true;
        ShowLens();
    }
}
