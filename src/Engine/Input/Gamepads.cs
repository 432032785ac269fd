using SDL;
using static SDL.SDL3;

namespace Orvo.Engine.Input;

/// <summary>All gamepads that are plugged in. The player may take up any of them at any time.</summary>
public sealed unsafe class Gamepads
{
    private readonly List<SDL_JoystickID> open = [];

    /// <summary>Passes on what happened to a gamepad; other events are ignored.</summary>
    public void Take(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED when SDL_OpenGamepad(happened.gdevice.which) != null:
                open.Add(happened.gdevice.which);
                TellName();
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED when open.Remove(happened.gdevice.which):
                SDL_CloseGamepad(SDL_GetGamepadFromID(happened.gdevice.which));
                // No event will come for the buttons that were held on it.
                Devices.FeedGamepad(null);
                TellName();
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP when happened.gbutton.button <= (byte)PadButton.Right:
                Devices.Feed((PadButton)happened.gbutton.button, happened.gbutton.down);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION when happened.gaxis.axis <= (byte)PadAxis.RightTrigger:
                var axis = (PadAxis)happened.gaxis.axis;
                var value = Math.Clamp(happened.gaxis.value / 32767f, -1, 1);
                Devices.Feed(axis, axis is PadAxis.LeftY or PadAxis.RightY ? -value : value);
                break;
        }
    }

    private void TellName()
    {
        if (open.Count > 0) Devices.FeedGamepad(SDL_GetGamepadName(SDL_GetGamepadFromID(open[^1])));
    }
}
