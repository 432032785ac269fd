namespace Orvo.Engine.Input;

/// <summary>Which buttons a gamepad has: crosses and circles, or letters.</summary>
public static class GamepadKind
{
    private static readonly string[] Shapes = ["DualShock", "DualSense", "PS3", "PS4", "PS5", "Sony"];
    private const string Nameless = "Wireless Controller";

    /// <summary>
    /// Whether its buttons show a cross, a circle, a square and a triangle. Some of these gamepads call themselves just <see cref="Nameless"/>; gamepads
    /// with letters may have those words within a longer name.
    /// </summary>
    public static bool IsDualShock => Devices.Gamepad is { } name
        && (name == Nameless || Array.Exists(Shapes, shape => name.Contains(shape, StringComparison.OrdinalIgnoreCase)));

    /// <summary>What stands on a button, as a rich text shows it.</summary>
    public static string SignOf(PadButton button) => button switch
    {
        PadButton.South => IsDualShock ? "<sprite=PadCross>" : "A",
        PadButton.East => IsDualShock ? "<sprite=PadCircle>" : "B",
        PadButton.West => IsDualShock ? "<sprite=PadSquare>" : "X",
        PadButton.North => IsDualShock ? "<sprite=PadTriangle>" : "Y",
        PadButton.LeftShoulder => IsDualShock ? "L1" : "LB",
        PadButton.RightShoulder => IsDualShock ? "R1" : "RB",
        // These are presses on a stick, not its movement.
        PadButton.LeftStick => "L3",
        PadButton.RightStick => "R3",
        _ => button.ToString(),
    };

    /// <summary>The letters that stand for a trigger or a stick.</summary>
    public static string SignOf(PadAxis axis) => axis switch
    {
        PadAxis.LeftTrigger => IsDualShock ? "L2" : "LT",
        PadAxis.RightTrigger => IsDualShock ? "R2" : "RT",
        PadAxis.LeftX or PadAxis.LeftY => "LS",
        _ => "RS",
    };
}
