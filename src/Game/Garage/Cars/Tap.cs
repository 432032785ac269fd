using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Game.Garage.Cars;

/// <summary>Tells a tap on what stands in the garage from a hand that turns the view.</summary>
public sealed class Tap
{
    /// <summary>A finger that stays longer is about to turn the view. The mouse only points until it is moved, however calmly one clicks.</summary>
    private const float LongestTouch = 0.15f, LongestClick = 0.6f;

    /// <summary>Share of the window's height. What goes further turns the view, however quick it is.</summary>
    private const float Widest = 0.02f;

    private double? begunAt;
    private Vector2 begunIn;

    /// <summary>To be told each touch; true for the last one of a tap.</summary>
    public bool IsDone(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Began) (begunAt, begunIn) = (Pointers.Owns(touch.Id) ? null : Clock.RealTime, touch.Position);
        if (touch.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled)) return false;
        // It may have ended as soon as the last frame was over, and where frames are slow that is long ago.
        var seconds = Clock.RealTime - Clock.RealFrameTime - begunAt;
        begunAt = null;
        return touch.Phase == TouchPhase.Ended && seconds < (touch.Id == 0 ? LongestClick : LongestTouch)
            && Vector2.Distance(touch.Position, begunIn) < Widest * Screen.Height;
    }
}
