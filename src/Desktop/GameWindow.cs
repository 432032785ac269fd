using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using SDL;
using static SDL.SDL3;

namespace Orvo.Desktop;

/// <summary>The native window: its drawing context, its size and everything the player does in it.</summary>
internal sealed unsafe partial class GameWindow : IDisposable
{
    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;
    private readonly Gamepads gamepads = new();
    private readonly Arrow arrow = new(static shows => _ = shows ? SDL_ShowCursor() : SDL_HideCursor());

    private WindowPlace place;
    /// <summary>Whether the window is still to appear, with its first picture.</summary>
    private bool appears;

    public GameWindow(string title, WindowPlace place, bool hidden)
    {
        this.place = place;
        // A click that brings the player back from another window also presses the button that it hits.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // Closing the window does not end the program at once, because the game may ask a question first.
        SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0"u8);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO | SDL_InitFlags.SDL_INIT_GAMEPAD))
            throw new StartException("No window can be opened here: " + SDL_GetError());
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        // The window appears with its first picture: nobody wants to look at an empty one.
        flags |= SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        appears = !hidden;
        if (place.FullScreen) flags |= SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;
        // Called before there is a window, because opening it loads the graphics driver.
        Renderer.Prepare();
        window = SDL_CreateWindow(title, place.Width, place.Height, flags);
        if (window == null) throw new StartException("No window can be opened here: " + SDL_GetError());
        if (!hidden)
        {
            SDL_SetWindowMinimumSize(window, Math.Min(place.Width, WindowPlace.ReadableWidth), Math.Min(place.Height, WindowPlace.ReadableHeight));
            // Screens are laid out broad; in a slim window their letters would become too small to read.
            SDL_SetWindowAspectRatio(window, Math.Min(WindowPlace.Slimmest, (float)place.Width / place.Height), max_aspect: 0);
        }
        if (place is { X: { } x, Y: { } y } && IsOnSomeDisplay(x, y)) SDL_SetWindowPosition(window, x, y);
        context = SDL_GL_CreateContext(window);
        if (context == null) throw new StartException("The graphics card offers no OpenGL 3.3: " + SDL_GetError());
        SDL_GL_SetSwapInterval(1);
        Display.IsFullScreen = place.FullScreen;
        Display.Changed += ApplyDisplay;
        TakeScreen();
        TakeSize();
        Renderer.Start(name => SDL_GL_GetProcAddress(name));
    }

    public bool IsClosed { get; private set; }

    public void Show()
    {
        if (appears)
        {
            SDL_ShowWindow(window);
            SDL_RaiseWindow(window);
        }
        Renderer.Show(window, isUrgent: appears);
        appears = false;
    }

    /// <summary>Applies the player's display settings to the window.</summary>
    private void ApplyDisplay()
    {
        SDL_GL_SetSwapInterval(Display.WaitsForScreen ? 1 : 0);
        if (place.FullScreen == Display.IsFullScreen) return;
        TakePlace();
        place = place with { FullScreen = Display.IsFullScreen };
        SDL_SetWindowFullscreen(window, place.FullScreen);
        place.Keep();
    }

    /// <summary>Keeps the window's place for the next start.</summary>
    public void Remember()
    {
        TakePlace();
        place.Keep();
    }

    // In full screen the window's last place is kept.
    private void TakePlace()
    {
        if (place.FullScreen) return;
        int x, y, width, height;
        SDL_GetWindowPosition(window, &x, &y);
        SDL_GetWindowSize(window, &width, &height);
        place = place with { X = x, Y = y, Width = width, Height = height };
    }

    private static bool IsOnSomeDisplay(int x, int y)
    {
        // At least this many pixels of the window have to be visible, so that the player can pull the rest back.
        const int Grip = 50;
        var point = new SDL_Point { x = x + Grip, y = y + Grip / 2 };
        return SDL_GetDisplayForPoint(&point) != 0;
    }

    public void Dispose()
    {
        Display.Changed -= ApplyDisplay;
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    private void TakeScreen()
    {
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        Display.NoticeScreen(mode == null ? 0 : (int)MathF.Round(mode->refresh_rate));
    }

    private void TakeSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        Screen.Resize(width, height);
    }

    /// <summary>Passes on everything that happened since the last frame.</summary>
    public void Listen()
    {
        ListenToLetters();
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
        {
            switch (happened.Type)
            {
                // The system ends the program, as when the computer shuts down.
                case SDL_EventType.SDL_EVENT_QUIT:
                    IsClosed = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    IsClosed |= !WayOut.AsksFirst();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                    TakeSize();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
                    TakeScreen();
                    break;
                // The desktop has its own ways to full screen and back.
                case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN:
                case SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                    place = place with { FullScreen = happened.Type == SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN };
                    Display.IsFullScreen = place.FullScreen;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    Devices.LetGo();
                    App.NoticeFocus(false);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                    App.NoticeFocus(true);
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN:
                case SDL_EventType.SDL_EVENT_KEY_UP:
                    Devices.Feed(KeyOf(happened.key.scancode), happened.key.down, happened.key.repeat);
                    break;
                case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                    Devices.FeedText(happened.text.GetText() ?? "");
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_MOTION when happened.motion.which != SDL_TOUCH_MOUSEID:
                    Devices.FeedPointer(ToPixels(happened.motion.x, happened.motion.y), ToPixelMove(happened.motion.xrel, happened.motion.yrel));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when happened.button.which != SDL_TOUCH_MOUSEID:
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when happened.button.which != SDL_TOUCH_MOUSEID:
                    Devices.FeedPointer(ToPixels(happened.button.x, happened.button.y), Vector2.Zero);
                    if (ButtonOf(happened.button.button) is { } button) Devices.Feed(button, happened.button.down);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE when !Devices.IsHeld(MouseButton.Left):
                    Arrow.PointNowhere();
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                    // An arrow that rests counts as outside the window. Turning the wheel brings it back.
                    Devices.FeedPointer(ToPixels(happened.wheel.mouse_x, happened.wheel.mouse_y), Vector2.Zero);
                    Devices.FeedWheel(new Vector2(happened.wheel.x, happened.wheel.y));
                    break;
                case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                case SDL_EventType.SDL_EVENT_FINGER_UP:
                case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                    ListenToFinger(happened);
                    break;
                default:
                    gamepads.Take(happened);
                    break;
            }
        }
        arrow.Follow();
    }

    // Text input is on in text fields only. Elsewhere keys steer, and no input method or keyboard on the screen may get in their way.
    private void ListenToLetters()
    {
        var takesText = Devices.IsTyping || Focus.AwaitsLetters;
        if (takesText == SDL_TextInputActive(window)) return;
        // The system's keyboard on the screen stays away while the game shows its own, and while the focus only passes over a field.
        SDL_SetHint(SDL_HINT_ENABLE_SCREEN_KEYBOARD, ScreenKeyboard.IsOpen || !Devices.IsTyping ? "0"u8 : "auto"u8);
        if (takesText) SDL_StartTextInput(window);
        else SDL_StopTextInput(window);
    }

    /// <summary>The number that the game gives to each finger that the system knows.</summary>
    private readonly Dictionary<ulong, int> fingers = [];

    private void ListenToFinger(in SDL_Event happened)
    {
        var id = (ulong)happened.tfinger.fingerID;
        var position = new Vector2(happened.tfinger.x * Screen.Width, (1 - happened.tfinger.y) * Screen.Height);
        if (!fingers.TryGetValue(id, out var number))
        {
            number = 1;
            while (fingers.ContainsValue(number)) number++;
            fingers[id] = number;
        }
        var phase = happened.Type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => TouchPhase.Began,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => TouchPhase.Moved,
            SDL_EventType.SDL_EVENT_FINGER_UP => TouchPhase.Ended,
            _ => TouchPhase.Cancelled,
        };
        Devices.FeedTouch(number, position, phase);
        if (phase is TouchPhase.Ended or TouchPhase.Cancelled) fingers.Remove(id);
    }

    private Vector2 ToPixels(float x, float y)
    {
        var density = SDL_GetWindowPixelDensity(window);
        return new Vector2(x * density, Screen.Height - y * density);
    }

    private Vector2 ToPixelMove(float x, float y)
    {
        var density = SDL_GetWindowPixelDensity(window);
        return new Vector2(x * density, -y * density);
    }

    private static MouseButton? ButtonOf(byte button) => button switch
    {
        1 => MouseButton.Left,
        2 => MouseButton.Middle,
        3 => MouseButton.Right,
        4 => MouseButton.Back,
        5 => MouseButton.Forward,
        _ => null,
    };

    private static Key KeyOf(SDL_Scancode code) => code switch
    {
        >= SDL_Scancode.SDL_SCANCODE_A and <= SDL_Scancode.SDL_SCANCODE_Z => Key.A + (code - SDL_Scancode.SDL_SCANCODE_A),
        >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_9 => Key.D1 + (code - SDL_Scancode.SDL_SCANCODE_1),
        SDL_Scancode.SDL_SCANCODE_0 => Key.D0,
        >= SDL_Scancode.SDL_SCANCODE_F1 and <= SDL_Scancode.SDL_SCANCODE_F12 => Key.F1 + (code - SDL_Scancode.SDL_SCANCODE_F1),
        >= SDL_Scancode.SDL_SCANCODE_KP_1 and <= SDL_Scancode.SDL_SCANCODE_KP_9 => Key.Keypad1 + (code - SDL_Scancode.SDL_SCANCODE_KP_1),
        SDL_Scancode.SDL_SCANCODE_KP_0 => Key.Keypad0,
        SDL_Scancode.SDL_SCANCODE_KP_ENTER => Key.KeypadEnter,
        SDL_Scancode.SDL_SCANCODE_KP_PLUS => Key.KeypadPlus,
        SDL_Scancode.SDL_SCANCODE_KP_MINUS => Key.KeypadMinus,
        SDL_Scancode.SDL_SCANCODE_ESCAPE => Key.Escape,
        SDL_Scancode.SDL_SCANCODE_RETURN => Key.Enter,
        SDL_Scancode.SDL_SCANCODE_TAB => Key.Tab,
        SDL_Scancode.SDL_SCANCODE_SPACE => Key.Space,
        SDL_Scancode.SDL_SCANCODE_BACKSPACE => Key.Backspace,
        SDL_Scancode.SDL_SCANCODE_DELETE => Key.Delete,
        SDL_Scancode.SDL_SCANCODE_INSERT => Key.Insert,
        SDL_Scancode.SDL_SCANCODE_HOME => Key.Home,
        SDL_Scancode.SDL_SCANCODE_END => Key.End,
        SDL_Scancode.SDL_SCANCODE_PAGEUP => Key.PageUp,
        SDL_Scancode.SDL_SCANCODE_PAGEDOWN => Key.PageDown,
        SDL_Scancode.SDL_SCANCODE_LEFT => Key.Left,
        SDL_Scancode.SDL_SCANCODE_RIGHT => Key.Right,
        SDL_Scancode.SDL_SCANCODE_UP => Key.Up,
        SDL_Scancode.SDL_SCANCODE_DOWN => Key.Down,
        SDL_Scancode.SDL_SCANCODE_LSHIFT => Key.LeftShift,
        SDL_Scancode.SDL_SCANCODE_RSHIFT => Key.RightShift,
        SDL_Scancode.SDL_SCANCODE_LCTRL => Key.LeftControl,
        SDL_Scancode.SDL_SCANCODE_RCTRL => Key.RightControl,
        SDL_Scancode.SDL_SCANCODE_LALT => Key.LeftAlt,
        SDL_Scancode.SDL_SCANCODE_RALT => Key.RightAlt,
        SDL_Scancode.SDL_SCANCODE_LGUI => Key.LeftSuper,
        SDL_Scancode.SDL_SCANCODE_RGUI => Key.RightSuper,
        SDL_Scancode.SDL_SCANCODE_MINUS => Key.Minus,
        SDL_Scancode.SDL_SCANCODE_EQUALS => Key.Equals,
        SDL_Scancode.SDL_SCANCODE_LEFTBRACKET => Key.LeftBracket,
        SDL_Scancode.SDL_SCANCODE_RIGHTBRACKET => Key.RightBracket,
        SDL_Scancode.SDL_SCANCODE_BACKSLASH => Key.Backslash,
        SDL_Scancode.SDL_SCANCODE_SEMICOLON => Key.Semicolon,
        SDL_Scancode.SDL_SCANCODE_APOSTROPHE => Key.Apostrophe,
        SDL_Scancode.SDL_SCANCODE_GRAVE => Key.Grave,
        SDL_Scancode.SDL_SCANCODE_COMMA => Key.Comma,
        SDL_Scancode.SDL_SCANCODE_PERIOD => Key.Period,
        SDL_Scancode.SDL_SCANCODE_SLASH => Key.Slash,
        _ => Key.None,
    };
}
