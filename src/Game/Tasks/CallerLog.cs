using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks;

/// <summary>Remembers who has called others to a task lately, so that nobody keeps them busy by calling again and again.</summary>
internal sealed class CallerLog
{
    /// <summary>Seconds after which a player's earlier calls are forgotten.</summary>
    private const float Turn = 60;

    /// <summary>How many calls in a row may come to nothing before the caller is ignored.</summary>
    private const int Patience = 2;

    /// <summary>When each player last had a call that counted.</summary>
    private readonly Dictionary<RoomPlayer, double> turns = [];
    /// <summary>How often in a row each player has called in vain, and when last.</summary>
    private readonly Dictionary<RoomPlayer, (int Times, double At)> vain = [];

    /// <summary>
    /// Notes a call. False too soon after the caller's last one: then only players who stand in the ring at the task's place hear it, and the place is
    /// not kept for him.
    /// </summary>
    public bool Begin(RoomPlayer caller)
    {
        if (turns.TryGetValue(caller, out var at) && Clock.Time < at + Turn) return false;
        turns[caller] = Clock.Time;
        return true;
    }

    /// <summary>The player has waited for the caller, but no task began.</summary>
    public void NoteInVain(RoomPlayer caller) =>
        vain[caller] = (vain.TryGetValue(caller, out var before) && Clock.Time < before.At + Turn ? before.Times + 1 : 1, Clock.Time);

    /// <summary>Whether a player has called in vain so often that nobody listens to him for a while.</summary>
    public bool IsIgnored(RoomPlayer caller) => vain.TryGetValue(caller, out var known) && known.Times >= Patience && Clock.Time < known.At + Turn;

    /// <summary>A task has begun with this caller, who may now call for the next one at once.</summary>
    public void Forget(RoomPlayer caller)
    {
        turns.Remove(caller);
        vain.Remove(caller);
    }
}
