using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Game.Progression;

/// <summary>The pass of the season's event: what runs, until when, and the points that it still gives.</summary>
public static partial class EventService
{
    private static readonly TimeSpan toNextTry = TimeSpan.FromSeconds(15);

    public static bool IsEventActive => Passes.Now.RunningEvent is not null;

    /// <summary>Zero while no event runs.</summary>
    public static TimeSpan TimeToEnd => Passes.Now.RunningEvent?.GetTimeToEnd(OnlineServices.Now) ?? TimeSpan.Zero;

    public static int CurrentPoints => Own?.CurrentPoints ?? 0;
    public static bool HasPremium => Own is { HasPremium: true };

    // What was read at sign-in may be of an event that is over, and of yesterday.
    private static UserEventDetail? Own => Passes.Now.EventPass is { } own && own.Event == Passes.Now.RunningEvent?.Event ? own : null;
    private static int EarnedToday => Own is { } own && own.PointsDate.Date == OnlineServices.Now.Date ? own.EarnedPointsPerDay : 0;

    /// <summary>The key of what tells how its points are earned.</summary>
    public static string HowKey(SpecialEvent running) => EventMaps.SeasonOf(running) == GameEventType.Winter ? "eventHowWinter" : "eventHow";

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
    /// <param name="request">The same for the same points, when they are reported again.</param>
    /// <returns>Whether the server has said yes or no. Without an answer the points wait to be sent again.</returns>
    public static async Task<bool> AddPoint(int points, string? request = null) =>
        !IsEventActive || await Earn(ServerApi.EventPass.AddPointsForActivity(points, request)) is { Success: true } or { Declined: true };

    /// <summary>Credits a game of the event; the server knows its worth. Until it answers, the result is sent again, also from other scenes.</summary>
    /// <returns>False when nothing of it counts.</returns>
    public static async Task<bool> AddPoint(int place, int totalSeconds, Medal medal)
    {
        var (passes, request) = (Passes.Now, BackendClient.NewRequest());
        while (IsEventActive && passes == Passes.Now)
        {
            var reply = await Earn(ServerApi.EventPass.AddPoints(place, totalSeconds, medal, request));
            if (reply.Success || reply.Declined) return reply.Success;
            await Task.Delay(toNextTry, Engine.Streams.RealTime);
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
