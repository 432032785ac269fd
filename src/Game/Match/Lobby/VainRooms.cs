using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>Rooms in which the player has waited in vain. His search passes them by for a while, or until somebody else has come there.</summary>
internal sealed class VainRooms : PlayerState<VainRooms>
{
    /// <summary>Seconds after which the list no longer counts the player in the room that he has left.</summary>
    private const double SecondsToSettle = 10;

    /// <summary>Seconds after which a room may be tried again: otherwise two friends might wait for ever, each in a room of his own.</summary>
    private const double SecondsToForget = 120;

    /// <summary>The rooms that the player has left, by name, with the number of players who stayed.</summary>
    private readonly Dictionary<string, (int Others, double SettledAt, double ForgottenAt)> left = new(StringComparer.Ordinal);

    // How often the player has left each room in vain.
    private readonly Dictionary<string, int> timesLeft = new(StringComparer.Ordinal);
    // For each room: how many rooms the player had left in vain when he first saw it in the list.
    private readonly Dictionary<string, int> firstSeen = new(StringComparer.Ordinal);
    /// <summary>How many rooms the player has left in vain.</summary>
    private int roomsLeft;

    /// <summary>Notes that the player gives this room up. The caller takes him out of it.</summary>
    public void Leave(Room room)
    {
        left[room.Name] = (room.PlayerCount - 1, Clock.RealTime + SecondsToSettle, Clock.RealTime + SecondsToForget);
        timesLeft[room.Name] = timesLeft.GetValueOrDefault(room.Name) + 1;
        roomsLeft++;
        foreach (var listed in RoomClient.Current.Rooms) firstSeen.TryAdd(listed.Name, roomsLeft);
    }

    /// <summary>A player who tries one room after the other goes to the one with the lowest turn next.</summary>
    public (int TimesLeft, int Seen) TurnOf(RoomModel room) =>
        (timesLeft.GetValueOrDefault(room.Name), firstSeen.GetValueOrDefault(room.Name, int.MaxValue));

    /// <summary>Whether the player's search may try a room: he has not waited there in vain, or it is worth another try.</summary>
    public bool HasHope(RoomModel room)
    {
        if (!left.TryGetValue(room.Name, out var before)) return true;
        var hasMore = room.PlayersCount > before.Others;
        if (Clock.RealTime >= before.ForgottenAt || hasMore && Clock.RealTime >= before.SettledAt)
        {
            left.Remove(room.Name);
            return true;
        }
        // The list no longer counts the player, or others have left, too: from now on, one more is a newcomer.
        if (!hasMore) left[room.Name] = (room.PlayersCount, 0, before.ForgottenAt);
        return false;
    }
}
