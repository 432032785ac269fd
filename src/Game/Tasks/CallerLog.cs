using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks;

/// <summary>Who has called others to a task lately. Nobody keeps them busy by calling again and again.</summary>
internal sealed class CallerLog
{
    /// <summary>Seconds after which somebody's call is as good as his first.</summary>
    private const float Turn = 60;

    /// <summary>So often in a row somebody is followed though no task has begun.</summary>
    private const int Patience = 2;

    private readonly Dictionary<RoomPlayer, double> turns = [];
    private readonly Dictionary<RoomPlayer, (int Times, double At)> vain = [];

    /// <summary>Whether it is the caller's turn: others make way for his call, and need not be in the ring to hear it.</summary>
    public bool Begin(RoomPlayer caller)
    {
        if (turns.TryGetValue(caller, out var at) && Clock.Time < at + Turn) return false;
        turns[caller] = Clock.Time;
        return true;
    }

    /// <summary>The player has waited for the caller, and nothing came of it.</summary>
    public void NoteInVain(RoomPlayer caller) =>
        vain[caller] = (vain.TryGetValue(caller, out var before) && Clock.Time < before.At + Turn ? before.Times + 1 : 1, Clock.Time);

    public bool Deceives(RoomPlayer caller) => vain.TryGetValue(caller, out var known) && known.Times >= Patience && Clock.Time < known.At + Turn;

    /// <summary>A task has begun with him: he may call for the next one at once.</summary>
    public void Forget(RoomPlayer caller)
    {
        turns.Remove(caller);
        vain.Remove(caller);
    }
}
