using Orvo.Contract.Social;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>The contest that the player's clan is in, if any. What is told about other tasks than the contest's is dropped.</summary>
public interface IMatchVersus
{
    void AddPoints(ClanVersusTask task, int points);

    /// <summary>What has to be reached for a point, where the task sets a mark.</summary>
    int? TargetOf(ClanVersusTask task);

    /// <summary>The player's own points, while the contest is about this task.</summary>
    int? PointsIn(ClanVersusTask task);

    /// <summary>The player leaves the match: what he has brought his clan goes out.</summary>
    void OnEndGame();
}

/// <summary>Gifts that other players hand over during a match.</summary>
public interface IMatchGifts
{
    void OnEndGame();
}
