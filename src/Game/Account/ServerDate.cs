using Orvo.Online;

namespace Orvo.Game.Account;

/// <summary>The one way to wait for what the server changes at a date: the end of an event, the next task, the day's reward.</summary>
public static class ServerDate
{
    // Seconds.
    private const float FirstPause = 5, LongestPause = 300;

    /// <summary>
    /// Asks the server each time the date has passed, by its own clock, and again after ever longer pauses until it names a later date or none. Start
    /// it once: it runs for as long as its owner is shown.
    /// </summary>
    /// <param name="due">The date as it is known now; none while nothing is to come.</param>
    public static IEnumerator Follow(Func<DateTime?> due, Func<Task> ask)
    {
        var (asked, pause, next) = ((DateTime?)null, FirstPause, 0.0);
        while (true)
        {
            var date = due();
            if (date != asked) (asked, pause, next) = (date, FirstPause, 0);
            if (OnlineServices.Now > date && Clock.RealTime >= next && PlayfabController.instance is { } client)
            {
                yield return client.Refresh(ask);
                (pause, next) = (Math.Min(pause * 2, LongestPause), Clock.RealTime + pause);
            }
            yield return Wait.RealSeconds(1);
        }
    }
}
