using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>One row of a match's final table.</summary>
/// <param name="endData">What the player's client has sent: time, score, whatever the mode counts.</param>
public sealed class EndPlayer(RoomPlayer player, PropertyTable endData)
{
    public readonly RoomPlayer player = player;
    public readonly PropertyTable endData = endData;

    /// <summary>The shortest time first, players without a time last. With equal times the player who entered the room first wins.</summary>
    public static int Fastest(EndPlayer a, EndPlayer b) => (a.Time, a.player.Number).CompareTo((b.Time, b.player.Number));

    private float Time => endData.Get("time", float.MaxValue);
}
