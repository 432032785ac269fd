using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>Rooms in which the player has waited in vain. His search passes them by until somebody else has come there.</summary>
internal sealed class VainRooms : PlayerState<VainRooms>
{
    /// <summary>By then the list does not count the player there any more.</summary>
    private const double SecondsToSettle = 10;

    private readonly Dictionary<string, (int Others, double SettledAt)> left = new(StringComparer.Ordinal);

    public void Leave(Room room) => left[room.Name] = (room.PlayerCount - 1, Clock.RealTime + SecondsToSettle);

    public bool HasHope(RoomModel room)
    {
        if (!left.TryGetValue(room.Name, out var before)) return true;
        if (room.PlayersCount <= before.Others) left[room.Name] = (room.PlayersCount, 0);
        else if (Clock.RealTime >= before.SettledAt) return left.Remove(room.Name);
        return false;
    }
}
