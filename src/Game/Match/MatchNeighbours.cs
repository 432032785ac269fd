using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>What players say to each other during a match.</summary>
public interface IMatchChat
{
    void OnPlayerConnected(RoomPlayer player);
    void DeletePlayersChat(string userId);
    void OnHistory(string[] messages, string[] senders, string[] gifts);
    void OnLikes(string[] userIds, int[] counts);
}

/// <summary>Records that players hold on a map, kept by its room.</summary>
public interface IMatchRecords
{
    void ClearPlayer(RoomPlayer player);
}

/// <summary>Counts what the end of a match is worth for the player's career.</summary>
public interface ICareerRewards
{
    bool IsShown { get; }
    void CountRewards(IReadOnlyList<EndPlayer> places);
}

/// <summary>Contests and points of the player's clan.</summary>
public interface IClanContests
{
    void AddVersusPoints(string task, int points);

    /// <summary>Points for a place; null when there are none, an error's text when the server refuses.</summary>
    Task<int?> AddScoreByPlace(int place, IReadOnlyList<RoomPlayer> players);
}

/// <summary>One row of a match's final table.</summary>
public sealed class EndPlayer(RoomPlayer player, PropertyTable endData)
{
    public readonly RoomPlayer player = player;
    public readonly int playerID = player.Number;
    /// <summary>What his client told: time, score, whatever the mode counts.</summary>
    public readonly PropertyTable endData = endData;
    public float time;
    public byte crownLoses;
    public bool connected = true;
}
