using SDL;

namespace Orvo.Engine.Input;

/// <summary>The computer's clipboard; without a window a text of our own stands in.</summary>
public static class Clipboard
{
    private static string own = "";

    public static string Text
    {
        get => HasWindow ? SDL3.SDL_GetClipboardText() ?? "" : own;
        set
        {
            own = value;
            if (HasWindow) SDL3.SDL_SetClipboardText(value);
        }
    }

    private static bool HasWindow => (SDL3.SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) & SDL_InitFlags.SDL_INIT_VIDEO) != 0;
}
