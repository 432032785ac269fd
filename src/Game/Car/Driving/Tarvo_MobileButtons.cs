using Orvo.Engine.Ui;
using static Orvo.Game.Car.Driving.Tarvo_Settings;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// The driving buttons on the screen. They show what the chosen way of steering needs, and drive the player's car; with
/// keyboard and gamepad they stay out of the way.
/// </summary>
public sealed partial class Tarvo_MobileButtons : Component
{
    /// <summary>What the nitro button gives the car as its boost input; 1 is no nitro.</summary>
    private const float NitroAsked = 2.5f;

    private static float handbrakeInput;
    /// <summary>The button works the handbrake; otherwise the car is held, whatever the button shows.</summary>
    private static bool trigHandBrake;

    public Tarvo_UIController? gasButton;
    public Tarvo_UIController? brakeButton;
    public Tarvo_UIController? leftButton;
    public Tarvo_UIController? rightButton;
    public Tarvo_UIController? handbrakeButton;
    public Tarvo_UIController? NOSButton;
    public SimpleSteeringWheel? steeringWheel;
    /// <summary>None: the game makes no joystick for the screen.</summary>
    public Tarvo_UIJoystick? joystick;

    public float gasInput;
    public float brakeInput;
    public float leftInput;
    public float rightInput;
    public float steeringWheelInput;
    public float gyroInput;
    public float joystickInput;
    public float NOSInput = 1;
    /// <summary>There is a nitro button. Nothing in the game changes this.</summary>
    public bool canUseNos = true;

    // One tap on nitro holds gas and nitro until the driver does something else.
    private bool nosKey;
    private bool gasKey;
    /// <summary>The finger has left the nitro button since its last tap.</summary>
    private bool canChangeNosKey;
    /// <summary>The driver flies the car. Nitro then needs no gas.</summary>
    private bool isFly;
    private bool isInverse;

    public static Tarvo_MobileButtons? Instance { get; private set; }

    private static Tarvo_CarControllerV3? Car => Tarvo_SceneManager.Instance.activePlayerVehicle.Alive();

    /// <summary>The car is released to its driver.</summary>
    public static void HandbrakerMobileDown() => (trigHandBrake, handbrakeInput) = (true, 0);

    /// <summary>The car is held, whatever the button shows.</summary>
    public static void HandbrakerMobileUP() => (trigHandBrake, handbrakeInput) = (false, 1);

    public static float GetInput(Tarvo_UIController? button) => button?.input ?? 0;

    public void ChangeCamera() => Tarvo_SceneManager.Instance.activePlayerCamera.Alive()?.ChangeCamera(-1);

    protected override void OnWake()
    {
        Instance ??= this;
        trigHandBrake = true;
    }

    // A player who drives by keys never sees the buttons, not even in the first frame.
    protected override void OnEnabled() => Adapt();

    protected override void OnFrame()
    {
        if (!Adapt()) return;
        Read();
        LatchNitro();
        Mix();
        if (Car is { canControl: true, externalController: false } car) Drive(car);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Shows what the way of steering needs; false when keyboard or gamepad drives.</summary>
    private bool Adapt()
    {
        var settings = Tarvo_Settings.Instance;
        // This value means keyboard and gamepad. The joystick on the screen is never shown.
        var byKeysOrPad = settings.mobileController == MobileController.Joystick;
        settings.controllerType = byKeysOrPad ? ControllerType.Gamepad : ControllerType.Mobile;
        Show(settings.mobileController == MobileController.SteeringWheel, steeringWheel);
        Show(settings.mobileController == MobileController.TouchScreen, leftButton, rightButton);
        Show(!byKeysOrPad, gasButton, brakeButton, handbrakeButton);
        Show(canUseNos && !byKeysOrPad, NOSButton);
        Show(false, joystick);
        if (settings.mobileController == MobileController.Gyro)
        {
            if (!InputManager.Accelerometer.IsAvailable) InputManager.Accelerometer.SetEnabled(true);
            gyroInput = InputManager.Accelerometer.Acceleration.X * settings.gyroSensitivity;
        }
        else
        {
            gyroInput = 0;
        }
        return !byKeysOrPad;
    }

    private void Read()
    {
        if (Car is { canControl: true, externalController: false } car) (isFly, isInverse) = (car.isFly, car.isInverseControl);
        brakeInput = GetInput(brakeButton);
        (leftInput, rightInput) = (GetInput(leftButton), GetInput(rightButton));
        if (isInverse) (leftInput, rightInput) = (rightInput, leftInput);
        if (trigHandBrake) handbrakeInput = GetInput(handbrakeButton);
    }

    private void LatchNitro()
    {
        var asked = GetInput(NOSButton);
        if (asked > 0.01f && canChangeNosKey)
        {
            canChangeNosKey = false;
            gasKey = nosKey = !nosKey;
        }
        if (asked <= 0) canChangeNosKey = true;
        if (handbrakeInput > 0.01f || (brakeInput > 0.01f && !isFly)) nosKey = gasKey = false;
        var gas = GetInput(gasButton);
        if (gas > 0.5f) gasKey = false;
        if (gas <= 0.3f && !gasKey && !isFly) nosKey = false;
        if (Car is { NoS: < Tarvo_CarControllerV3.NitroReserve }) gasKey = nosKey = false;
    }

    private void Mix()
    {
        if (!gasKey) gasInput = GetInput(gasButton);
        else gasInput = isFly ? 0 : 1;
        NOSInput = nosKey ? NitroAsked : 1;
        var side = isInverse ? -1 : 1;
        if (steeringWheel is not null) steeringWheelInput = steeringWheel.input * side;
        if (joystick is not null) joystickInput = joystick.inputHorizontal * side;
    }

    private void Drive(Tarvo_CarControllerV3 car)
    {
        car.gasInput = gasInput;
        car.brakeInput = brakeInput;
        car.steerInput = car.SteerByStick(Math.Clamp(joystickInput + gyroInput + steeringWheelInput, -1, 1)) + car.SteerByKey(rightInput - leftInput);
        car.handbrakeInput = handbrakeInput;
        car.boostInput = NOSInput;
    }

    private static void Show(bool shown, params ReadOnlySpan<Component?> widgets)
    {
        foreach (var widget in widgets)
            if (widget is not null) widget.Object.Active = shown;
    }
}
