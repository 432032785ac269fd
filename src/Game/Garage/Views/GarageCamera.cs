using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Views;

/// <summary>
/// The player's hand on the garage's cameras: a drag, the mouse wheel, two fingers or the right stick turn and zoom what is on show. When
/// nobody touches anything, the view begins to circle the car by itself, ever so slowly.
/// </summary>
public sealed class GarageCamera : Component
{
    /// <summary>Quiet seconds before the view begins to circle the car.</summary>
    private const float delayRotation = 10;

    /// <summary>Degrees a second.</summary>
    private const float maxSpeedRotation = 3;
    /// <summary>Degrees a second that it gains in each second.</summary>
    private const float stepAcceleration = 0.2f;

    /// <summary>Degrees per second by which the turning slows each second, once the player touches anything.</summary>
    private const float Braking = 4;

    /// <summary>The height to which the view settles while it circles.</summary>
    private const float RestingHeight = 0.46f;
    /// <summary>How much nearer height and distance come to those at rest with each degree that the view circles.</summary>
    private const float Settling = 0.01f;

    /// <summary>Degrees that a drag across the whole screen turns; how much a notch of the wheel zooms, and a pinch as long as the screen is high.</summary>
    private const float DegreesAScreen = 200, WheelStep = 1.6f, PinchAScreen = 12;

    /// <summary>Metres from the car to where the hall's things stand along its walls.</summary>
    private const float Farthest = 7.8f;

    /// <summary>Degrees by which a stick turns the view in a second, and the share of its height by which it raises it.</summary>
    private static readonly Vector2 StickSpeed = new(110, 0.8f);

    /// <summary>How soon a view that was pushed comes to rest, per second.</summary>
    private const float Friction = 7;

    /// <summary>A ride round a new car: how long, how far, and from which height.</summary>
    private const float RideSeconds = 4, RideDegrees = 230, RideHeight = 0.2f;

    /// <summary>Seconds in which the view goes to another side of the car.</summary>
    private const float TurnSeconds = 1.6f;

    private CameraBrain brain = null!;
    /// <summary>When the view was last turned, zoomed or changed by anything but its own circling.</summary>
    private double startTime;
    /// <summary>How much of the ride is left, from 1 to 0.</summary>
    private float ride;
    /// <summary>How long all of it takes.</summary>
    private float rideSeconds;
    /// <summary>Each a heading and a height.</summary>
    private Vector2 rideStart, rideEnd;

    /// <summary>The camera that rides; null for whichever shows the player's car.</summary>
    private OrbitCamera? rider;
    /// <summary>Degrees a second at which the view circles the car by itself.</summary>
    private float speedRotation;
    private readonly HandSpeed hand = new();
    /// <summary>How fast the view still turns after the player has let it go.</summary>
    private Vector2 push;
    private bool isHeld;
    /// <summary>
    /// As parts of the camera's own distance: where it goes, where it is (0 until the first frame puts it there), and where it returns to when it is left
    /// alone.
    /// </summary>
    private float _garageTargetDistanceScale = 1, _garageDistanceScale, usualDistance = 1;
    private float lens = GarageZoomSettings.Instance.BaseFOV;
    /// <summary>Metres at which a close-up is sharp; 0 while nothing is blurred.</summary>
    private float focus;

    /// <summary>The view circles the car by itself.</summary>
    public bool IsTurning => speedRotation > 0;

    private static GarageZoomSettings Zoom => GarageZoomSettings.Instance;

    /// <summary>Begins a view anew: at its usual distance, and for a while without turning.</summary>
    public void ResetGarageZoom() => (usualDistance, _garageTargetDistanceScale, lens, startTime) = (1, 1, Zoom.BaseFOV, Clock.RealTime);

    /// <summary>Leads the view round a new car to this heading and height. It ends at once when the player turns the view himself.</summary>
    /// <returns>The heading and height where the ride begins.</returns>
    public Vector2 RideTo(float heading, float height)
    {
        (ride, rideSeconds, rider) = (1, RideSeconds, null);
        (rideStart, rideEnd) = (new Vector2(heading + RideDegrees, RideHeight), new Vector2(heading, height));
        return rideStart;
    }

    /// <summary>Shows another side of the car, from a multiple of its usual distance.</summary>
    public void TurnTo(OrbitCamera view, float heading, float distance)
    {
        // The short way round.
        var degrees = (view.X.Value - heading) % 360;
        degrees -= 360 * MathF.Round(degrees / 360);
        (ride, rideSeconds, rider, rideStart, rideEnd) =
            (1, TurnSeconds, view, new Vector2(heading + degrees, view.Y.Value), new Vector2(heading, view.Y.Value));
        usualDistance = _garageTargetDistanceScale = distance;
    }

    /// <summary>Brings the car nearer (below 0) or takes it away.</summary>
    /// <param name="delta">Degrees of the lens. Where the zoom moves the camera instead, its settings tell how far.</param>
    public void AddGarageZoomInput(float delta)
    {
        // During a close-up there is no zoom, neither of the close-up nor of the view behind it.
        if (brain.Active is { Priority: > 0 }) return;
        if (Zoom.Mode == GarageZoomMode.Distance)
        {
            _garageTargetDistanceScale = Math.Clamp(_garageTargetDistanceScale + Zoom.DistanceZoomSensitivity * delta,
                Zoom.MinimumDistanceScale, Zoom.MaximumDistanceScale);
            return;
        }
        lens = Math.Clamp(lens + delta, Zoom.MinimumFOV, Zoom.MaximumFOV);
        if (Zoom.Mode == GarageZoomMode.Combined) _garageTargetDistanceScale = Zoom.GetDistanceScaleForFOV(lens);
    }

    protected override void OnWake()
    {
        brain = Object.Get<CameraBrain>()!;
        UiController.OnScreenSwitchedEvent.RefreshWhileShown(this, () => startTime = Clock.RealTime);
    }

    protected override void OnDisabled() => Focus(null);

    protected override void OnFrame()
    {
        if (CamGarage.Instance is not { } views) return;
        var time = Math.Min(Clock.RealFrameTime, Clock.LongestFrame);
        var turn = ReadTurn(time);
        if (turn != Vector2.Zero)
        {
            startTime = Clock.RealTime;
            ride = 0;
            views.ExitTuning();
        }
        var isLed = isHeld || turn != Vector2.Zero;
        if (isLed)
        {
            hand.Add(turn);
            hand.Pass(time);
            push = hand.Value;
        }
        else
        {
            hand.Begin();
            push *= MathF.Exp(-Friction * time);
        }
        if (brain.Active is OrbitCamera view)
        {
            var step = isLed ? turn : push * time;
            view.Turn(step.X, step.Y);
            // The ride waits while another camera is on show. Otherwise the player would come back to his car and see it from behind.
            if (ride > 0 && (rider == view || rider is null && (view == views.OrbitCam || view == views.OrbitCamCarChoiceMenu))) Ride(view, time);
            if (view.Priority == 0) Circle(view, time, turns: view != views.OrbitCamCharacter);
        }
        Focus(views.TuningCamera);
    }

    private void Ride(OrbitCamera view, float time)
    {
        ride = Math.Max(0, ride - time / rideSeconds);
        startTime = Clock.RealTime;
        // It slows down towards its end.
        var left = ride * ride;
        (view.X.Value, view.Y.Value) = (Maths.Lerp(rideEnd.X, rideStart.X, left), Maths.Lerp(rideEnd.Y, rideStart.Y, left));
    }

    private void Circle(OrbitCamera view, float time, bool turns)
    {
        var isQuiet = turns && Clock.RealTime - Math.Max(startTime, Devices.LastUse) > delayRotation;
        speedRotation = isQuiet ? Math.Min(speedRotation + stepAcceleration * time, maxSpeedRotation) : Math.Max(speedRotation - Braking * time, 0);
        if (IsTurning)
        {
            var step = speedRotation * time * Settling;
            view.Turn(speedRotation * time, Math.Clamp(RestingHeight - view.Y.Value, -step, step));
            _garageTargetDistanceScale += Math.Clamp(usualDistance - _garageTargetDistanceScale, -step, step);
            lens += Math.Clamp(Zoom.BaseFOV - lens, -speedRotation * time, speedRotation * time);
        }
        var (room, farthest) = CamGarage.Instance is { } views && view == views.OrbitCam ? (views.CarRoom, Farthest) : (1, float.MaxValue);
        var share = _garageDistanceScale > 0 ? Math.Min(1, time * Zoom.DistanceZoomDamping) : 1;
        _garageDistanceScale = Maths.Lerp(_garageDistanceScale, _garageTargetDistanceScale * room, share);
        view.FieldOfView = Maths.Lerp(view.FieldOfView, lens, Math.Min(1, 5 * time));
        if (Zoom.GetOrbitPreset(view.Object.Name) is not { } orbits) return;
        var distance = CamGarage.Instance is { } cameras && view == cameras.OrbitCamCharacter ? cameras.Approach(_garageDistanceScale) : _garageDistanceScale;
        for (var i = 0; i < view.Orbits.Length; i++)
        {
            var orbit = orbits.GetOrbit(i);
            view.Orbits[i] = new Orbit(orbit.Height * distance, Math.Min(orbit.Radius * distance, farthest));
        }
    }

    /// <summary>Degrees to the side, and a share of the height.</summary>
    private Vector2 ReadTurn(float time)
    {
        Touch first = default, second = default;
        var free = 0;
        foreach (var touch in Devices.Touches)
        {
            if (Pointers.Owns(touch.Id)) continue;
            if (free == 0) first = touch;
            else if (free == 1) second = touch;
            free++;
        }
        isHeld = free > 0;
        if (free == 2)
        {
            var before = Vector2.Distance(first.Position - first.Move, second.Position - second.Move);
            AddGarageZoomInput((before - Vector2.Distance(first.Position, second.Position)) / Screen.Height * PinchAScreen);
            return Vector2.Zero;
        }
        if (Devices.Wheel.Y != 0 && !Pointers.IsOver(Devices.Pointer))
        {
            AddGarageZoomInput(-Devices.Wheel.Y * WheelStep);
            startTime = Clock.RealTime;
        }
        var stick = InputManager.Game.Actions.RightStick.Direction;
        var turn = stick.LengthSquared() > 0.01f ? stick * StickSpeed * time : Vector2.Zero;
        return turn + new Vector2(first.Move.X / Screen.Width * DegreesAScreen, -first.Move.Y / Screen.Height);
    }

    /// <summary>Blurs the background of a close-up, if the player has chosen so in the settings.</summary>
    private void Focus(PresetTuningCamera? closeUp)
    {
        var isWanted = closeUp is not null && Store.Main.GetInt(SettingKeys.DepthOfField) == 1;
        var sharp = EffectVolume.Current.DepthOfField;
        if (!isWanted)
        {
            if (focus > 0) sharp.IsOn = false;
            focus = 0;
            return;
        }
        // The focus moves from the far wall to the part, as when one turns a lens.
        const float FarWall = 12;
        focus = Maths.Lerp(focus > 0 ? focus : FarWall, closeUp!.Distance, Math.Min(1, 4 * Clock.RealFrameTime));
        (sharp.IsOn, sharp.FocusDistance) = (true, focus);
    }
}
