using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Game.Garage.Cars;

/// <summary>Tells a tap on something in the garage from a drag that turns the view.</summary>
public sealed class Tap
{
    /// <summary>
    /// Seconds. A finger that stays longer is about to turn the view. A mouse button may be held longer: it turns nothing until the mouse moves.
    /// </summary>
    private const float LongestTouch = 0.15f, LongestClick = 0.6f;

    /// <summary>Share of the window's height. A touch that moves further turns the view, however quick it is.</summary>
    private const float Widest = 0.02f;

    /// <summary>The number by which the mouse counts as a finger.</summary>
    private const int Mouse = 0;

    /// <summary>When the touch began, in seconds. Null between two touches, and for a touch that something on the screen has taken.</summary>
    private double? begunAt;
    /// <summary>Where it began, in pixels.</summary>
    private Vector2 begunIn;

    /// <summary>Has to be called with each touch; true for the last one of a tap.</summary>
    public bool IsDone(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Began) (begunAt, begunIn) = (Pointers.Owns(touch.Id) ? null : Clock.RealTime, touch.Position);
        if (touch.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled)) return false;
        // The touch may have ended right after the last frame, so the time since then does not count.
        var seconds = Clock.RealTime - Clock.RealFrameTime - begunAt;
        begunAt = null;
        return touch.Phase == TouchPhase.Ended && seconds < (touch.Id == Mouse ? LongestClick : LongestTouch)
            && Vector2.Distance(touch.Position, begunIn) < Widest * Screen.Height;
    }
}
