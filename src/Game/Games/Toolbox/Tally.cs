using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>What each player was seen to earn. Everybody counts his own points, and the others believe no more of them than this.</summary>
public sealed class Tally(Judges judges)
{
    private readonly Dictionary<RoomPlayer, int> seen = [];

    public int this[RoomPlayer player] => seen.GetValueOrDefault(player);

    public void Add(RoomPlayer player, int points) => seen[player] = this[player] + points;

    /// <param name="more">What he may have beside that.</param>
    public int Believe(RoomPlayer player, int told, int more = 0)
    {
        if (player.IsLocal) return told;
        // Whoever was away has missed what they did meanwhile, and the half of what they do next.
        if (judges.IsBlind) seen[player] = Math.Max(this[player], told + 1);
        return Math.Min(told, this[player] + more);
    }
}
