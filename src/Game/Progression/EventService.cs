using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Progression;

/// <summary>The pass of the season's event: what runs, until when, and the points that it still gives.</summary>
public static partial class EventService
{
    public static bool IsEventActive => Passes.Now.RunningEvent is not null;

    /// <summary>Zero while no event runs.</summary>
    public static TimeSpan TimeToEnd => Passes.Now.RunningEvent?.GetTimeToEnd(OnlineServices.Now) ?? TimeSpan.Zero;

    public static int CurrentPoints => Own?.CurrentPoints ?? 0;
    public static bool HasPremium => Own is { HasPremium: true };

    // What was read at sign-in may be of an event that is over, and of yesterday.
    private static UserEventDetail? Own => Passes.Now.EventPass is { } own && own.Event == Passes.Now.RunningEvent?.Event ? own : null;
    private static int EarnedToday => Own is { } own && own.PointsDate.Date == OnlineServices.Now.Date ? own.EarnedPointsPerDay : 0;

    public static bool TryGetCurrentEventDetail(out EventDetail detail) => (detail = Passes.Now.RunningEvent!) is not null;

    /// <summary>The one that begins next.</summary>
    public static bool TryGetNextEventDetail(out EventDetail detail) =>
        (detail = Passes.Now.EventPasses?.EventPass.Where(static pass => pass.IsWaiting(OnlineServices.Now, out _)).MinBy(static pass => pass.StartDate)!) is not null;

    /// <summary>A day brings only so many points.</summary>
    /// <param name="availablePoints">How many of them still count.</param>
    public static bool CanEarnPoints(int pointsToEarn, out int availablePoints)
    {
        var left = Passes.Now.RunningEvent is { } running ? running.DailyPointsLimit - EarnedToday : 0;
        availablePoints = Math.Clamp(pointsToEarn, 0, Math.Max(left, 0));
        return availablePoints > 0;
    }

    /// <summary>Credits what the player has found on a map.</summary>
    /// <returns>False when nothing of it counts.</returns>
    public static Task<bool> AddPoint(int points) => Earn(() => ServerApi.EventPass.AddPointsForActivity(points));

    /// <summary>Credits a game of the event; the server knows what it is worth.</summary>
    /// <inheritdoc cref="AddPoint(int)"/>
    public static Task<bool> AddPoint(int place, int totalSeconds, int medal) => Earn(() => ServerApi.EventPass.AddPoints(place, totalSeconds, medal));

    private static async Task<bool> Earn(Func<Task<Reply<UserEventDetail>>> ask)
    {
        if (!IsEventActive) return false;
        var passes = Passes.Now;
        var (success, _, state) = await ask();
        if (success) passes.EventPass = state;
        return success;
    }
}
