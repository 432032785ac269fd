using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.People.Walking;

/// <summary>A drag beside all buttons turns the view of a walking avatar, and so does the right stick.</summary>
public static class CharacterUIDragHandler
{
    /// <summary>The stick tells its pixels for one frame at this frame rate, whatever the real one is.</summary>
    private const float StickFrames = 60;

    /// <summary>How far the view was dragged in this frame, in pixels.</summary>
    public static Vector2 TouchDistance
    {
        get
        {
            foreach (var touch in Devices.Touches)
                if (!Pointers.Owns(touch.Id)) return touch.Move;
            return InputManager.Game.RightStick * (Clock.RealFrameTime * StickFrames);
        }
    }
}
