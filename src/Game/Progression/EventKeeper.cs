using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;

namespace Orvo.Game.Progression;

/// <summary>Reads the passes of events anew when one begins or ends, in whatever scene the player is.</summary>
public sealed class EventKeeper : MonoSingleton<EventKeeper>, IEventPass
{
    static EventKeeper()
    {
        Probes.Add("event.points", static () => EventService.CurrentPoints);
        Probes.Add("event.pass", static () => EventService.HasPremium);
    }

    public Task<bool> EarnPoints(int points, string request) => EventService.AddPoint(points, request);

    protected override void OnWake()
    {
        base.OnWake();
        Current<IEventPass>.It = this;
    }

    protected override void OnEnabled() => StartRoutine(ServerDate.Follow(NextChange, static () => PlayfabController.instance!.GetEventPassData()));

    private static DateTime? NextChange()
    {
        if (!Identity.Now.IsLoaded) return null;
        if (Passes.Now.RunningEvent is not { } running) return EventService.TryGetNextEventDetail(out var next) ? next.StartDate : null;
        // A running event whose pass the player's data do not have yet is due at once: its start has passed.
        return Passes.Now.EventPass?.Event == running.Event ? running.EndDate : running.StartDate;
    }
}
