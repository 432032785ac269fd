namespace Orvo.Engine.Input;

/// <summary>Which buttons a gamepad has: crosses and circles, or letters.</summary>
public static class GamepadKind
{
    private static readonly string[] Shapes = ["DualShock", "DualSense", "PS3", "PS4", "PS5", "Wireless Controller"];

    public static bool IsDualShock => Devices.Gamepad is { } name && Array.Exists(Shapes, shape => name.Contains(shape, StringComparison.OrdinalIgnoreCase));

    /// <summary>What stands on a button.</summary>
    public static string SignOf(PadButton button) => button switch
    {
        PadButton.South => IsDualShock ? "×" : "A",
        PadButton.East => IsDualShock ? "○" : "B",
        PadButton.West => IsDualShock ? "□" : "X",
        PadButton.North => IsDualShock ? "△" : "Y",
        PadButton.LeftShoulder => "LB",
        PadButton.RightShoulder => "RB",
        // Pressed, not moved.
        PadButton.LeftStick => "L3",
        PadButton.RightStick => "R3",
        _ => button.ToString(),
    };
}
