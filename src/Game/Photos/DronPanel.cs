using Orvo.Engine.Animation;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Photos;

/// <summary>
/// Photographs the car in the showroom. The player turns its podium, and sets light, lens and rear lamps. Each visit begins with
/// everything off, and leaves everything as it was.
/// </summary>
[OnScreens(ScreenId.ClubDrone)]
public sealed class DronPanel : Component
{
    /// <summary>The order of the screen's effects, above the hall's own.</summary>
    private const int EffectOrder = 10;

    /// <summary>Degrees a second at the slider's end.</summary>
    private const float FastestTurn = 60;
    /// <summary>How far the slider may be from its middle and still mean rest.</summary>
    private const float DeadZone = 0.08f;

    /// <summary>Metres from the middle of a car to the side that is seen.</summary>
    private const float HalfCar = 1;
    private const float HideSeconds = 3;

    /// <summary>How visible the button that brings the controls back remains. At zero, Escape could no longer press it.</summary>
    private const float AlmostGone = 0.06f;

    private EffectVolume effects = null!;
    private HiResScreenShots shots = null!;
    private AmbientOcclusion usualShade = new();
    /// <summary>The controls that can be hidden.</summary>
    private Group hideMode = null!;
    /// <summary>The button that hides them and brings them back.</summary>
    private Group wayBack = null!;
    private Button hideButton = null!;
    private Slider podiumRotation = null!;
    private Toggle flares = null!, depthOfField = null!, occlusion = null!;
    private Image flash = null!;
    // The share of the fastest speed at which the podium turns, negative for the other way.
    private float rotationSpeed;

    public bool IsHidden { get; private set; }

    private static CarManager? Cars => CarManager.instance;

    public void TakeScreenshot() => shots.TakeHiResShot();

    /// <summary>Hides all controls, or brings them back.</summary>
    public void HideAllUI()
    {
        IsHidden = !IsHidden;
        Tween.StopAll(hideMode);
        Tween.StopAll(wayBack);
        // The button that leads back fades as well, but can still be pressed.
        if (IsHidden)
        {
            hideMode.FadeTo(0, HideSeconds);
            wayBack.FadeTo(AlmostGone, HideSeconds);
        }
        else
        {
            hideMode.Alpha = wayBack.Alpha = 1;
        }
        hideMode.CatchesTouches = !IsHidden;
        (hideButton.GoesBack, hideButton.Text) = (IsHidden, IsHidden ? Icon.Show : Icon.Hide);
        UiController.instance?.SetHeaderVisible(!IsHidden);
    }

    /// <summary>Turns the podium. Near its middle the slider springs back, and the podium stops.</summary>
    internal void OnRotationSliderValueChanged(float value)
    {
        rotationSpeed = MathF.Abs(value) < DeadZone ? 0 : value;
        if (rotationSpeed == 0) podiumRotation.SetSilently(0);
    }

    protected override void OnWake()
    {
        effects = new SceneObject("Showroom photo effects") { Active = false }.Add<EffectVolume>(static made => made.Order = EffectOrder);
        shots = Object.Add<HiResScreenShots>();
        shots.Shot += Flash;
        this.Holds(
            flash = Shape(Color.White.WithAlpha(0), 0, "Flash").Fill(-UiController.Side, -UiController.Above, -UiController.Side, -UiController.Bottom),
            Row(36, (32, 16), name: "Drone panel").OnPanel().Pin(Place.Bottom).With(panel => hideMode = panel.Object.Add<Group>()).Holds(
                Column(0).Width(360).Holds(
                    Text(align: Align.Middle).Says("dronePodium"),
                    podiumRotation = Slider(-1, 1, 0, OnRotationSliderValueChanged, name: "Podium")),
                Column(0).Width(400).Holds(
                    depthOfField = Toggle(" ", false, SetStateRealTimeDOF, "Depth of field").Says("photoDofEnabled"),
                    occlusion = Toggle(" ", false, SetStateRealTimeAOclussion, "Darker corners").Says("photoShadowsEnabled")),
                Column(0).Width(360).Holds(
                    flares = Toggle(" ", false, name: "Rear lamps").Says("droneRearLamps")),
                MainButton("", TakeScreenshot, "Take a picture").Says("photoTake")),
            hideButton = IconButton(Icon.Hide, HideAllUI, "Hide the menu").Tells("photoMenuHidden").Pin(Place.TopRight).With(button => wayBack = button.Object.Add<Group>()));
    }

    protected override void OnEnabled()
    {
        // The podium may still be turning back from the last visit.
        Cars?.StopPodium();
        usualShade = EffectVolume.Current.AmbientOcclusion with { };
        effects.Profile = EffectVolume.Current.Copy();
        (Lens.Aperture, Lens.FocalLength) = (10, 90);
        ResetButtonValues();
        effects.Object.Active = true;
    }

    protected override void OnDisabled()
    {
        effects.Object.Alive()?.Active = false;
        Cars?.CarInShowRoom?.RearLampsAreOn = false;
        Cars?.ResetPodium();
    }

    protected override void OnDestroyed() => effects.Object.Alive()?.Destroy();

    protected override void OnFrame()
    {
        if (Devices.WasPressed(Key.H)) HideAllUI();
        if (Devices.WasPressed(Key.Enter) && IsHidden) TakeScreenshot();
        if (rotationSpeed != 0) Cars?.TurnPodium(rotationSpeed * FastestTurn * Clock.FrameTime);
        if (Cars?.CarInShowRoom is not { } car) return;
        // The car may have come to the podium after the lamps were switched on.
        car.RearLampsAreOn = flares.Value;
        if (Camera.Main is { } eye) Lens.FocusDistance = Math.Max(0.5f, Vector3.Distance(eye.Transform.Position, car.Transform.Position) - HalfCar);
    }

    private DepthOfField Lens => effects.Profile.DepthOfField;

    private void ResetButtonValues()
    {
        if (IsHidden) HideAllUI();
        podiumRotation.SetSilently(0);
        rotationSpeed = 0;
        foreach (var toggle in (ReadOnlySpan<Toggle>)[flares, depthOfField, occlusion]) toggle.SetSilently(false, atOnce: true);
        SetStateRealTimeDOF(false);
        SetStateRealTimeAOclussion(false);
    }

    private void SetStateRealTimeDOF(bool isOn) => Lens.IsOn = isOn;

    // When this is off, corners are as dark as the picture's quality makes them. A wider shade would leave spots on smooth bodies.
    private void SetStateRealTimeAOclussion(bool isOn)
    {
        var shade = effects.Profile.AmbientOcclusion;
        (shade.IsOn, shade.AtEveryQuality) = (isOn || usualShade.IsOn, isOn || usualShade.AtEveryQuality);
        (shade.Strength, shade.Radius) = isOn ? (0.9f, 0.45f) : (usualShade.Strength, usualShade.Radius);
    }

    private void Flash()
    {
        SoundManager.instance?.PlayQueued(HiResScreenShots.Click);
        Tween.Run(0.5f, t => flash.Color = Color.White.WithAlpha(0.8f * (1 - t)), flash).InRealTime();
    }
}
