namespace Orvo.Game.Match;

/// <summary>The room's time at the physics steps. Frames are uneven, and what moves by it must not be.</summary>
public struct StepClock
{
    /// <summary>The part of the way to the right time that each step makes good, and the seconds from which it leaps there.</summary>
    private const double Pull = 0.02, Leap = 0.25;

    public double Now { get; private set; }

    /// <summary>One physics step.</summary>
    /// <param name="time">The room's.</param>
    public double Step(double time)
    {
        Now += Clock.PhysicsStep;
        return Now = Math.Abs(time - Now) > Leap ? time : Now + (time - Now) * Pull;
    }
}
