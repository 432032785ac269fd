using System.Text.Json.Serialization;

namespace Orvo.Contract.Social;

/// <summary>A contest between two clans.</summary>
public sealed class VersusDetail
{
    public string Id = "";
    public string SeasonId = "";
    /// <summary>The two clans.</summary>
    public List<string> Participants = [];
    public Period Period;
    /// <summary>The most season points that each clan can win. If it loses the contest, it loses a part of its own amount.</summary>
    public List<VersusReward> Reward = [];
    public ClanVersusTask Task;
}

public sealed record VersusReward([property: JsonPropertyName("participantId")] string ParticipantId, [property: JsonPropertyName("amount")] int Amount);

/// <summary>The points of a clan, or of a member below it.</summary>
public sealed class VersusParticipantDetail
{
    public string Id = "";
    /// <summary>A member's clan.</summary>
    public string? ParentId;
    public string VersusId = "";
    public int Points;

    public bool IsRoot() => string.IsNullOrWhiteSpace(ParentId);
}

public sealed class VersusDto
{
    public string Id = "";
    public VersusDetail Versus = new();
    public List<VersusParticipantDetail> Participants = [];
}

/// <summary>A clan's line in a contest (the root), with the lines of some or all of its members.</summary>
public sealed class VersusParticipantDto
{
    public string VersusId = "";
    public string RootId = "";
    public VersusParticipantDetail RootParticipant = new();
    public List<VersusParticipantDetail> SubParticipants = [];
}

public enum VsResult
{
    Win,
    Lose,
    Parity,
}

/// <summary>How a contest ended for the clan that tells of it.</summary>
/// <param name="SeasonPoints">What the clan won by it in the season; below 0 what it lost.</param>
public sealed record VersusHistoryItem(
    [property: JsonPropertyName("vsId")] string VersusId,
    [property: JsonPropertyName("opponentId")] string OpponentId,
    [property: JsonPropertyName("task")] ClanVersusTask Task,
    [property: JsonPropertyName("seasonId")] string SeasonId,
    [property: JsonPropertyName("seasonPoints")] int SeasonPoints,
    [property: JsonPropertyName("myVsPoints")] long MyVsPoints,
    [property: JsonPropertyName("opponentVsPoints")] long OpponentVsPoints)
{
    public VsResult GetState() => MyVsPoints.CompareTo(OpponentVsPoints) switch
    {
        > 0 => VsResult.Win,
        < 0 => VsResult.Lose,
        _ => VsResult.Parity,
    };
}

public sealed class VersusHistory
{
    [JsonPropertyName("value")] public List<VersusHistoryItem> Value = [];
}
