namespace Orvo.Engine.Input;

/// <summary>Keys by their place on a Latin keyboard.</summary>
public enum Key
{
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    D0, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Escape, Enter, Tab, Space, Backspace, Delete, Insert, Home, End, PageUp, PageDown,
    Left, Right, Up, Down,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, LeftSuper, RightSuper,
    Minus, Equals, LeftBracket, RightBracket, Backslash, Semicolon, Apostrophe, Grave, Comma, Period, Slash,
    KeypadEnter, KeypadPlus, KeypadMinus, Keypad0, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
}

/// <summary>A key that went down, or repeats while it is held, and what was held beside it at that moment.</summary>
/// <param name="IsCommand">Control or Super was held, so the key means a command such as copying, and no letter.</param>
public readonly record struct Stroke(Key Key, bool IsRepeated = false, bool HasShift = false, bool IsCommand = false)
{
    public static implicit operator Stroke(Key key) => new(key);
}

public enum MouseButton { Left, Right, Middle, Back, Forward }

/// <summary>In the order of SDL's numbers, as <see cref="PadAxis"/>: what a gamepad reports is taken over as it is.</summary>
public enum PadButton
{
    South, East, West, North, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up, Down, Left, Right,
}

public enum PadAxis { LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger }

public enum DeviceKind { Keyboard, Mouse, Gamepad, Touch }
