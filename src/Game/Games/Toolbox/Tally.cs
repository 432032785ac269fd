using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>What each player was seen to earn. Everybody counts his own points, and the others believe no more of them than this.</summary>
/// <param name="best">Points a second that nobody exceeds for long.</param>
public sealed class Tally(Judges judges, float best)
{
    /// <summary>Seconds in which somebody may earn what takes others longer.</summary>
    private const int Streak = 10;

    private readonly Dictionary<RoomPlayer, int> seen = [];

    public int this[RoomPlayer player] => seen.GetValueOrDefault(player);

    public void Add(RoomPlayer player, int points) => seen[player] = this[player] + points;

    /// <param name="more">What he may have beside that.</param>
    public int Believe(RoomPlayer player, int told, int more = 0)
    {
        if (player.IsLocal) return told;
        // Whoever was away has missed what they did meanwhile, and the half of what they do next. It is no more than the best can do.
        if (judges.IsBlind) seen[player] = Math.Max(this[player], (int)Math.Min(told + 1.0, (judges.Passed + Streak) * best));
        return Math.Min(told, this[player] + more);
    }
}
