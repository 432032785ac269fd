using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.People;
using Orvo.Game.People.Panels;
using Orvo.Game.People.Seats;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Photos;

// What each setting does, and how it is put back.
public sealed partial class PhotoMode
{
    // Seconds in which the menu fades, and how visible the buttons in the corner remain.
    private const float FadeTime = 0.5f, AlmostGone = 0.02f;
    private const int FramesBetweenMirrors = 6;

    // Ways in which a hand shakes the camera: up and down, aside, rolling. The first one is none.
    private static readonly (string Name, Vector3 Shape, float Pace)[] Shakes =
        [("notInstalled", Vector3.Zero, 0), ("shakeHand", new(1, 0.8f, 0.3f), 1), ("shakeWalk", new(1.6f, 0.3f, 0.5f), 2.2f), ("shakeEngine", new(0.5f, 0.2f, 0.5f), 9), ("shakeStorm", new(0.6f, 1.8f, 1.2f), 0.6f)];

    private readonly List<Action> resets = [];
    // The number of the stored look that is in use; -1 until the photo mode opens for the first time.
    private int usedTemplate = -1;
    // Whether names were shown when the photo mode was opened.
    private bool hadNames;
    // How far the player has turned the wheels of his parked car.
    private float steered;
    // The driver beside whom the player sat before he got out, and the seat.
    private (RoomPlayer Driver, int Seat)? ride;
    private AmbientOcclusion usualShade = new();
    private ReflectionProbe? mirror;

    private void BindSettings()
    {
        var (booleans, floats) = (Settings.Booleans, Settings.Floats);
        // What these settings change is undone when the photo mode closes.
        WhileOpen(BooleanKey.NamesHidden, isHidden => Hud.SwitchNickname(hadNames && !isHidden));
        WhileOpen(BooleanKey.ActivityHidden, static isHidden => Current<AllMapIcons>.It?.SetAlpha(isHidden ? 0 : Store.Main.GetFloat(SettingKeys.MarkerVisibility, 1)));
        WhileOpen(BooleanKey.HeadLightsDisabled, static areOff => Hud.Object.Get<AllMapFlares>()?.SetState(!areOff));
        WhileOpen(BooleanKey.CarNumbersDisabled, static areOff => OwnCar?.Skin.SetActivePlates(!areOff));
        WhileOpen(BooleanKey.GridEnabled, grid.SetGridActive);
        WhileOpen(BooleanKey.BakedLightsEnabled, MirrorSurroundings);
        WhileOpen(BooleanKey.ControlsEnabled, OfferDriving);
        WhileOpen(BooleanKey.MenuHidden, HideMenu);
        booleans.AddListener(BooleanKey.ButtonsEnabled, isOn => (buttonDron.Object.Active, leftController.Object.Active) = (isOn, !isOn && HasTouch));
        booleans.AddListener(BooleanKey.OutsideCar, StepOut);

        booleans.AddListener(BooleanKey.ShadowsEnabled, _ => ShowShade());
        floats.AddListener(FloatKey.ShadowsIntensity, _ => ShowShade());
        floats.AddListener(FloatKey.ShadowsRadius, _ => ShowShade());
        booleans.AddListener(BooleanKey.DofEnabled, isOn =>
        {
            (Lens.IsOn, Lens.Aperture) = (isOn, 10);
            if (isOn) LeaveZero(FloatKey.DepthOfSharpness, 90);
        });
        floats.AddListener(FloatKey.DepthOfSharpness, value => Lens.FocalLength = Math.Max(1, value));

        foreach (var key in (ReadOnlySpan<FloatKey>)[FloatKey.Lens, FloatKey.Incline, FloatKey.ShakeAmplitude, FloatKey.ShakeFrequency]) floats.AddListener(key, _ => ShowLens());
        Settings.Integers.AddListener(IntegerKey.ShakeProfileIndex, chosen =>
        {
            if (chosen > 0)
            {
                LeaveZero(FloatKey.ShakeAmplitude, 1);
                LeaveZero(FloatKey.ShakeFrequency, 1);
            }
            ShowLens();
        });
        floats.AddListener(FloatKey.WheelRotation, SteerWheels);
        resets.Add(() => SteerWheels(0));

        void WhileOpen(BooleanKey key, Action<bool> listener)
        {
            booleans.AddListener(key, listener);
            resets.Add(() => listener(false));
        }

        // An effect that is switched on is seen at once, so it may not begin at 0.
        void LeaveZero(FloatKey key, float value)
        {
            if (floats[key] == 0) floats.Change(key, value);
        }
    }

    /// <summary>Whether the photo mode makes the car's reflections itself. Then the street's own mirror may rest.</summary>
    public bool HasMirror => mirror.Alive() is not null;

    private DepthOfField Lens => effects.Profile.DepthOfField;

    private void PutBack()
    {
        foreach (var reset in resets) reset();
    }

    // When this is off, corners are as dark as the picture's quality makes them.
    private void ShowShade()
    {
        var (shade, isChosen) = (effects.Profile.AmbientOcclusion, Settings.Booleans[BooleanKey.ShadowsEnabled]);
        (shade.IsOn, shade.AtEveryQuality) = (isChosen || usualShade.IsOn, isChosen);
        // Even the first values are plainly darker than the best quality's.
        shade.Strength = isChosen ? 0.7f * Settings.Floats[FloatKey.ShadowsIntensity] : usualShade.Strength;
        shade.Radius = isChosen ? 0.45f * Settings.Floats[FloatKey.ShadowsRadius] : usualShade.Radius;
    }

    /// <summary>Sets the camera's lens, how it is inclined, and how it shakes.</summary>
    private void ShowLens()
    {
        var (view, (_, shape, pace)) = (control.View, Shakes[Settings.Integers[IntegerKey.ShakeProfileIndex]]);
        (view.FieldOfView, view.Roll) = (Settings.Floats[FloatKey.Lens], Settings.Floats[FloatKey.Incline]);
        (view.NoiseShape, view.NoiseAmplitude) = (shape, pace > 0 ? Settings.Floats[FloatKey.ShakeAmplitude] : 0);
        view.NoiseFrequency = pace * Settings.Floats[FloatKey.ShakeFrequency];
        foreach (var slider in (ReadOnlySpan<FloatKey>)[FloatKey.ShakeAmplitude, FloatKey.ShakeFrequency]) lines[slider].Active = pace > 0;
    }

    // Turns the wheels of the parked car for the picture. A player who drives steers them himself.
    private void SteerWheels(float value)
    {
        if (MathF.Abs(value) <= DeadZone) value = 0;
        if (value == 0 && steered != 0) OwnCar?.Controller.ResetSteerInput();
        steered = value;
    }

    protected override void OnLateFrame()
    {
        wasListOpen = IsListOpen;
        // Little moves around a parked car, so its reflections are not made anew in every frame.
        mirror?.IsLive = Clock.Frame % FramesBetweenMirrors == 0 || OwnCar?.Controller.Speed > 1;
        // Steers only now, because the controls, which were read earlier in this frame, have set the wheels straight.
        if (steered != 0 && !Settings.Booleans[BooleanKey.ControlsEnabled] && People?.Walker is null) OwnCar?.Controller.steerInput = -steered;
    }

    private void MirrorSurroundings(bool isOn)
    {
        mirror.Alive()?.Object.Destroy();
        mirror = null;
        if (!isOn || OwnCar is not { } car) return;
        mirror = new SceneObject("Photo mirror", car.Object).Add<ReflectionProbe>(static probe => (probe.Size, probe.IsLive) = (512, true));
        mirror.Transform.LocalPosition = 1.2f * Vector3.UnitY;
        // The mirror hangs in the car, and would show little but the car itself.
        mirror.Mask &= ~(1 << GameLayers.CarOther | 1 << GameLayers.CarShadow);
    }

    // Lets the player drive while the camera follows him or stands at the roadside.
    private void OfferDriving(bool isOn)
    {
        ShareRoad();
        Hud.menuForCar.Active = !isOn;
        // The driving controls lie in the corner, so the shutter makes room.
        shutter.Pin(isOn ? Place.Bottom : Place.BottomLeft, isOn ? 0 : 40, 40);
        if (!isOn) return;
        OwnCar?.Controller.DriveOn();
        Settings.Floats.Change(FloatKey.WheelRotation, 0);
    }

    private void ShareRoad()
    {
        var mayDrive = Settings.Booleans[BooleanKey.ControlsEnabled];
        (over.LeavesScreen, over.LeavesKeys) = (mayDrive, mayDrive && !IsInSheet);
    }

    private void HideMenu(bool isHidden)
    {
        menu.FadeTo(isHidden ? 0 : 1, FadeTime);
        menu.CatchesTouches = !isHidden;
        if (isHidden) IsInSheet = false;
        // The driving screen is hidden along with the tools.
        Hud.gameUI.GetOrAdd<Group>().Alpha = isHidden ? 0 : 1;
        // The buttons in the corner, one of which brings the menu back, fade slowly, so that they are noticed.
        cornerButtons.FadeTo(isHidden ? AlmostGone : 1, isHidden ? 3 : 0.01f);
    }

    private void StepOut(bool isOutside)
    {
        // On foot there are no wheels to turn. In a car the player is as sharp as the car, and needs no choice.
        (lines[FloatKey.WheelRotation].Active, himself.Object.Active) = (!isOutside, isOutside);
        // A player who gets out is what the picture is about, so the lens focuses on him.
        Settings.Booleans.Change(BooleanKey.DofTarget, isOutside);
        if (!PeopleHud.MayWalk || MatchPeople.Instance?.Player is not { } player || player.IsWalking == isOutside) return;
        if (isOutside) player.EnterWalkingState(forceEnter: false);
        else if (ride is var (driver, seat) && IsFree(driver, seat)) player.EnterPassengerState(driver, seat);
        else player.EnterDrivingState();

        static bool IsFree(RoomPlayer driver, int seat) => GameManager.Instance!.GetPlayerCar(driver).Alive()?.Object.Get<PassengerPlacement>() is { } seats
            && !seats.GetPlaceStatus(seat) && (driver.IsLocal || !seats.IsPlaceLocked(seat));
    }

    // The player can also get out by key, or find no room to get out, so the switch follows him.
    private void FollowHimself()
    {
        if (MatchPeople.Instance?.Player is not { } player) return;
        if (!player.IsWalking) ride = player is { IsPassenger: true, PassengerDriver: { } driver } ? (driver, player.PassengerPlaceId) : null;
        if (Settings.Booleans[BooleanKey.OutsideCar] != player.IsWalking) Settings.Booleans.Change(BooleanKey.OutsideCar, player.IsWalking);
    }

    private void SwitchTemplate(int profile)
    {
        if (profile == usedTemplate) return;
        if (usedTemplate >= 0) Settings.ToTemplate().Save(usedTemplate);
        usedTemplate = profile;
        Settings.Integers.Change(IntegerKey.ProfileIndex, profile);
        Settings.UpdateValuesFrom(PhotoTemplate.Load(profile) ?? new PhotoModeSettings().ToTemplate());
    }

    private void ResetSettings() => Settings.UpdateValuesFrom(new PhotoModeSettings().ToTemplate());
}
