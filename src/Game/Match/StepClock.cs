namespace Orvo.Game.Match;

/// <summary>The room's time at the physics steps, smoothed: frames are uneven, and what moves by this time must not be.</summary>
public struct StepClock
{
    /// <summary>The part of the gap to the room's time that each step closes.</summary>
    private const double Pull = 0.02;
    /// <summary>A gap of so many seconds is closed at once.</summary>
    private const double Leap = 0.25;

    public double Now { get; private set; }

    /// <summary>One physics step.</summary>
    /// <param name="time">The room's.</param>
    public double Step(double time)
    {
        Now += Clock.PhysicsStep;
        return Now = Math.Abs(time - Now) > Leap ? time : Now + (time - Now) * Pull;
    }
}
