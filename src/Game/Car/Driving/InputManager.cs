using Orvo.Engine.Input;

namespace Orvo.Game.Car.Driving;

/// <summary>What the player's hands do: one place to ask, whatever the device.</summary>
public static class InputManager
{
    // A stick pushed fully turns the camera like a finger that moves so many pixels in a sixtieth of a second.
    private const float RightStickSpeed = 12;
    private static readonly InputActions _inputActions = new();

    public static GameHandler Game { get; } = new(_inputActions.Game);
    public static InputActions.ScreenActions Screens => _inputActions.Screens;
    public static AccelerometerHandler Accelerometer { get; } = new();

    public sealed class GameHandler(InputActions.GameActions actions)
    {
        public InputActions.GameActions Actions => actions;
        public CarHandler Car { get; } = new(actions);
        public Vector2 LeftStick => actions.LeftStick.Direction;
        /// <summary>As a finger's drag: pixels in a sixtieth of a second.</summary>
        public Vector2 RightStick => actions.RightStick.Direction * RightStickSpeed;
    }

    /// <summary>Driving. Keys and gamepad count only while the player has chosen them to drive with.</summary>
    public sealed class CarHandler(InputActions.GameActions actions)
    {
        /// <summary>The player drives by keyboard or gamepad, and not by controls on the screen.</summary>
        public bool IsGamepadMode => Tarvo_Settings.Instance.mobileController == Tarvo_Settings.MobileController.Joystick;
        public bool GamepadAllowed => IsGamepadMode;
        public bool KeyboardAllowed => IsGamepadMode;
        public bool Enabled => GamepadAllowed || KeyboardAllowed;

        /// <summary>Only a keyboard has keys for the gears: with a gamepad or by touch the car shifts by itself.</summary>
        public bool ShiftsByHand => !Tarvo_Settings.Instance.useAutomaticGear && Devices.Last is not (DeviceKind.Gamepad or DeviceKind.Touch);

        public bool GasPressed => IsPressed(actions.Gas);
        public bool BrakePressed => IsPressed(actions.Brake);
        public bool HandbrakePressed => IsPressed(actions.Handbrake);
        public bool BoostPressed => IsPressed(actions.Boost);

        /// <summary>-1 is left, 1 is right.</summary>
        public float Steer => ReadAxis(actions.Steer);
        public bool IsSteerFromKeyboard => actions.Steer is { Value: not 0, Device: DeviceKind.Keyboard };

        public bool IsPressed(InputAction action) => action.IsHeld && IsDeviceAllowed(action.Device);

        public float ReadAxis(InputAction action) => action.Value is var value && IsDeviceAllowed(action.Device) ? value : 0;

        public bool IsDeviceAllowed(DeviceKind device) => device switch
        {
            DeviceKind.Gamepad => GamepadAllowed,
            DeviceKind.Keyboard => KeyboardAllowed,
            _ => true,
        };
    }

    /// <summary>Steering by tilting the device. A desktop has no sensor for that, so this is never available.</summary>
    public sealed class AccelerometerHandler
    {
        public bool IsAvailable => false;
        public Vector3 Acceleration => Vector3.Zero;
        public void SetEnabled(bool value) { }
    }
}
