using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Progression;

/// <summary>Reads the passes of events anew when one begins or ends, whatever the player does then.</summary>
public sealed class EventKeeper : MonoSingleton<EventKeeper>
{
    static EventKeeper() => Probes.Add("event.points", static () => EventService.CurrentPoints);

    protected override void OnEnabled() => StartRoutine(ServerDate.Follow(NextChange, static () => PlayfabController.instance!.GetEventPassData()));

    private static DateTime? NextChange()
    {
        if (!Identity.Now.IsLoaded) return null;
        if (Passes.Now.RunningEvent is not { } running) return EventService.TryGetNextEventDetail(out var next) ? next.StartDate : null;
        // The player's place in it is not known yet.
        return Passes.Now.EventPass?.Event == running.Event ? running.EndDate : running.StartDate;
    }
}
