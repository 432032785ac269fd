using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Game.Progression;

/// <summary>The pass of the season's event: what runs, until when, and the points that it still gives.</summary>
public static partial class EventService
{
    private static readonly TimeSpan TimeToNextTry = TimeSpan.FromSeconds(15);

    public static bool IsEventActive => Passes.Now.RunningEvent is not null;

    /// <summary>Zero while no event runs.</summary>
    public static TimeSpan TimeToEnd => Passes.Now.RunningEvent?.GetTimeToEnd(OnlineServices.Now) ?? TimeSpan.Zero;

    public static int CurrentPoints => Own?.CurrentPoints ?? 0;
    public static bool HasPremium => Own is { HasPremium: true };

    // The player's pass was read at sign-in, so it may belong to an event that is over, and its daily count may be yesterday's.
    private static UserEventDetail? Own => Passes.Now.EventPass is { } own && own.Event == Passes.Now.RunningEvent?.Event ? own : null;
    private static int EarnedToday => Own is { } own && own.PointsDate.Date == OnlineServices.Now.Date ? own.EarnedPointsPerDay : 0;

    /// <summary>The key of the text that tells how the event's points are earned.</summary>
    public static string HowKey(SpecialEvent running) => EventMaps.SeasonOf(running) == GameEventType.Winter ? "eventHowWinter" : "eventHow";

    public static bool TryGetCurrentEventDetail(out EventDetail detail) => (detail = Passes.Now.RunningEvent!) is not null;

    public static bool TryGetNextEventDetail(out EventDetail detail) =>
        (detail = Passes.Now.EventPasses?.EventPass.Where(static pass => pass.IsWaiting(OnlineServices.Now, out _)).MinBy(static pass => pass.StartDate)!) is not null;

    /// <summary>Whether any of these points still count today: a day has its limit.</summary>
    /// <param name="availablePoints">How many of them count.</param>
    public static bool CanEarnPoints(int pointsToEarn, out int availablePoints)
    {
        var left = Passes.Now.RunningEvent is { } running ? running.DailyPointsLimit - EarnedToday : 0;
        availablePoints = Math.Clamp(pointsToEarn, 0, Math.Max(left, 0));
        return availablePoints > 0;
    }

    /// <summary>Credits what the player has found on a map.</summary>
    /// <param name="request">Names this report. It stays the same when the report is sent again, so that the points count only once.</param>
    /// <returns>True when this is settled, even by a refusal; false when the server did not answer and the points have to be sent again.</returns>
    public static async Task<bool> AddPoint(int points, string? request = null) =>
        !IsEventActive || await Earn(ServerApi.EventPass.AddPointsForActivity(points, request)) is { Success: true } or { Declined: true };

    /// <summary>Reports the result of an event's match; the server credits the points. Sent again until it answers, also from other scenes.</summary>
    /// <returns>Whether the server has credited the match: not if it refuses, or if the event ends before it answers.</returns>
    public static async Task<bool> AddPoint(int place, int totalSeconds, Medal medal)
    {
        var (passes, request) = (Passes.Now, BackendClient.NewRequest());
        while (IsEventActive && passes == Passes.Now)
        {
            var reply = await Earn(ServerApi.EventPass.AddPoints(place, totalSeconds, medal, request));
            if (reply.Success || reply.Declined) return reply.Success;
            await Task.Delay(TimeToNextTry, Engine.Streams.RealTime);
        }
        return false;
    }

    private static async Task<Reply<UserEventDetail>> Earn(Task<Reply<UserEventDetail>> asked)
    {
        var passes = Passes.Now;
        var reply = await asked;
        if (reply.Success) passes.EventPass = reply.Data;
        return reply;
    }
}
