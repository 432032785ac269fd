using Orvo.Engine.Input;
using static Orvo.Engine.Input.Binding;

namespace Orvo.Game.Car.Driving;

/// <summary>Everything the player can do with keys, buttons and sticks. A key may stand for several things; the state of the game decides.</summary>
public sealed class InputActions
{
    public GameActions Game { get; } = new(new ActionMap("Game"));
    public ScreenActions Screens { get; } = new(new ActionMap("Screens"));

    public sealed class GameActions(ActionMap map)
    {
        /// <summary>Off while keys and buttons work a screen over the road.</summary>
        public bool AreOn { get => map.IsOn; set => map.IsOn = value; }

        public InputAction Gas { get; } = map.Add("Gas", Key.W, Key.Up, PadAxis.RightTrigger);
        public InputAction Brake { get; } = map.Add("Brake", Key.S, Key.Down, PadAxis.LeftTrigger);
        public InputAction Steer { get; } = map.Add("Steer", Pair(Key.A, Key.D), Pair(Key.Left, Key.Right), PadAxis.LeftX);
        public InputAction Handbrake { get; } = map.Add("Handbrake", Key.Space, PadButton.South);
        public InputAction Boost { get; } = map.Add("Boost", Key.F, PadButton.East);

        /// <summary>Invites others to the task of the street at which the player stands; <see cref="StartTask"/> begins it.</summary>
        public InputAction InviteTask { get; } = map.Add("InviteTask", Key.D9, Key.Keypad9, PadButton.Left);
        public InputAction StartTask { get; } = map.Add("StartTask", Key.E, PadButton.Up);
        public InputAction EnterWalk { get; } = map.Add("EnterWalk", Key.Q, PadButton.Down);
        public InputAction EnterCar { get; } = map.Add("EnterCar", Key.E, PadButton.Down);
        public InputAction Respawn { get; } = map.Add("Respawn", Key.D0, Key.Keypad0, PadButton.Right);
        public InputAction Flip { get; } = map.Add("Flip", Key.D9, Key.Keypad9, PadButton.Left);
        /// <summary>Parks the car for show, in free roam.</summary>
        public InputAction CongregationMode { get; } = map.Add("CongregationMode", Key.M);
        public InputAction ChangeCameraPrev { get; } = map.Add("ChangeCameraPrev", Key.D1, Key.Keypad1, PadButton.LeftShoulder);
        public InputAction ChangeCameraNext { get; } = map.Add("ChangeCameraNext", Key.D2, Key.Keypad2, PadButton.RightShoulder);
        /// <summary>Changes between racing and drifting.</summary>
        public InputAction SwitchTCS { get; } = map.Add("SwitchTCS", Key.D8, Key.Keypad8, PadButton.North);
        public InputAction Jump { get; } = map.Add("Jump", Key.Space, PadButton.South);
        public InputAction Run { get; } = map.Add("Run", Key.LeftShift, Key.RightShift);
        /// <summary>In a map of its own, so that a player can talk while the driving keys are off.</summary>
        public InputAction Talk { get; } = new ActionMap("Voices").Add("Talk", Key.V, PadButton.West);
        public InputAction Chat { get; } = map.Add("Chat", Key.Enter, Key.KeypadEnter, PadButton.RightStick);
        /// <summary>Leads from driving to the buttons on the screen.</summary>
        public InputAction Buttons { get; } = map.Add("Buttons", Key.Tab, PadButton.LeftStick);
        /// <summary>In every scene, whatever else the keys do there.</summary>
        public InputAction TakeScreenshot { get; } = new ActionMap("Pictures").Add("TakeScreenshot", Key.F12, PadButton.Back);

        public InputAction LeftStick { get; } = map.Add("LeftStick",
            Stick(PadAxis.LeftX, PadAxis.LeftY), Directions(Key.A, Key.D, Key.S, Key.W), Directions(Key.Left, Key.Right, Key.Down, Key.Up));
        public InputAction RightStick { get; } = map.Add("RightStick", Stick(PadAxis.RightX, PadAxis.RightY));

        public InputAction LowBeamHeadlights { get; } = map.Add("LowBeamHeadlights", Key.L);
        public InputAction HighBeamHeadlights { get; } = map.Add("HighBeamHeadlights", Key.K);
        public InputAction RightIndicator { get; } = map.Add("RightIndicator", Key.E);
        public InputAction LeftIndicator { get; } = map.Add("LeftIndicator", Key.Q);
        public InputAction HazardIndicator { get; } = map.Add("HazardIndicator", Key.Z);
        public InputAction ShiftGearUp { get; } = map.Add("ShiftGearUp", Key.LeftShift, Key.RightShift);
        public InputAction ShiftGearDown { get; } = map.Add("ShiftGearDown", Key.LeftControl, Key.RightControl);
        /// <summary>Neutral, as long as it is held.</summary>
        public InputAction NGear { get; } = map.Add("NGear", Key.N);
    }

    public sealed class ScreenActions(ActionMap map)
    {
        public InputAction Settings { get; } = map.Add("Settings", Key.F10, PadButton.Start);
    }
}
