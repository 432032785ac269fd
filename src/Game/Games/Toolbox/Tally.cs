using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>The points that each player was seen to earn. Players count their own points, and others believe no more than this.</summary>
/// <param name="best">The most points a second that anybody earns for long.</param>
public sealed class Tally(Judges judges, float best)
{
    /// <summary>Seconds for which a player may earn faster than the best do for long.</summary>
    private const int Streak = 10;

    private readonly Dictionary<RoomPlayer, int> seen = [];

    public int this[RoomPlayer player] => seen.GetValueOrDefault(player);

    public void Add(RoomPlayer player, int points) => seen[player] = this[player] + points;

    /// <summary>The points that a player is believed to have.</summary>
    /// <param name="told">The points that he says he has.</param>
    /// <param name="more">Points that he may have though nobody saw him earn them.</param>
    public int Believe(RoomPlayer player, int told, int more = 0)
    {
        if (player.IsLocal) return told;
        // A client that was away has missed what the others did meanwhile. It believes them up to what the best can earn, and one point more than they
        // tell: it has missed the beginning of what earns them the next one, too.
        if (judges.IsBlind) seen[player] = Math.Max(this[player], (int)Math.Min(told + 1.0, (judges.Passed + Streak) * best));
        return Math.Min(told, this[player] + more);
    }
}
