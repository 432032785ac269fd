using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>
/// The time by which everything on a map moves and blinks, the same for all players of a room. It runs with the game's own time, and in a shared room it is
/// led gently to the service's: nothing leaps when the master changes, when somebody comes back or after a long frame.
/// A thing that carries cars asks for this time in each physics step, and goes on with its body's MoveTo, so that the cars travel along.
/// </summary>
public static class MapClock
{
    /// <summary>Seconds in which a small gap shrinks to a third.</summary>
    private const double Calm = 1;

    /// <summary>To close a gap, things move quicker or slower by no more than this share.</summary>
    private const double MostHaste = 0.5;

    /// <summary>A gap of more seconds is closed at once: nobody remembers where things stood before.</summary>
    private const double Forgotten = 5;

    /// <summary>Seconds for which nobody has asked for the time: nobody has seen anything move then, and the time may leap.</summary>
    private const double Unseen = 1;

    // The number of the latest physics step for which the time was worked out.
    private static long steps;
    // The time at that step, and at the one before.
    private static double time, before;

    static MapClock() => Loop.Restarted += static () => (time, before, steps) = (0, 0, 0);

    /// <summary>Seconds. Between two physics steps it lies where bodies are drawn.</summary>
    public static double Now
    {
        get
        {
            // The first caller in a physics step moves the time on. On a new map nobody has seen anything move yet, so it may leap.
            var goal = RoomClient.Current is { InRoom: true, Offline: false } client ? client.ServerTime : (double?)null;
            if ((Clock.PhysicsSteps - steps) * Clock.PhysicsStep > Unseen && goal is { } present) (before, time, steps) = (present, present, Clock.PhysicsSteps);
            for (; steps < Clock.PhysicsSteps; steps++) (before, time) = (time, Lead(time, goal));
            return Clock.InPhysicsStep ? time : before + (time - before) * Clock.PhysicsBlend;
        }
    }

    /// <summary>How much of the present round has passed, from 0 to 1, when each takes this many seconds.</summary>
    public static float Share(double seconds)
    {
        // The service counts since 1970: computers that reckon the length a little differently would not agree on the present round.
        seconds = Math.Round(seconds, 2);
        return (float)(Now % seconds / seconds);
    }

    /// <summary>The time one physics step later. It runs on evenly, and is led gently to the goal, if there is one.</summary>
    public static double Lead(double time, double? goal)
    {
        var next = time + Clock.PhysicsStep;
        var gap = (goal ?? next) - next;
        return Math.Abs(gap) > Forgotten ? next + gap : next + Clock.PhysicsStep * Math.Clamp(gap / Calm, -MostHaste, MostHaste);
    }
}
