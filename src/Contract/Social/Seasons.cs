using System.Text.Json.Serialization;

namespace Orvo.Contract.Social;

public enum RankRarity
{
    Empty,
    Bronze,
    Silver,
    Gold,
    Platinum,
    Top,
}

/// <summary>How high a clan has climbed in a season.</summary>
/// <param name="Index">The step within the rarity.</param>
public readonly record struct SeasonRank([property: JsonPropertyName("rarity")] RankRarity Rarity, [property: JsonPropertyName("index")] int Index);

public enum EntityType
{
    Profile,
    Clan,
}

/// <summary>A line of a season's table: a clan, or a member below it.</summary>
public sealed class SeasonParticipantDetail
{
    public string Id = "";
    public string SeasonId = "";
    public long Points;
    /// <summary>From 0: among the clans, or among the clan's members.</summary>
    public int Position;
    public SeasonRank Rank;
    /// <summary>A member's clan.</summary>
    public string? ParentId;
    public EntityType Type;

    public bool IsRoot() => string.IsNullOrWhiteSpace(ParentId);
}

/// <summary>A season's lines of one clan and its members.</summary>
public sealed class SeasonDto
{
    public string SeasonId = "";
    public List<SeasonParticipantDetail> Participants = [];
}

/// <summary>A clan's line in a season's table (the root), with the lines of some or all of its members.</summary>
public sealed class SeasonParticipantDto
{
    public string RootId = "";
    public string SeasonId = "";
    public SeasonParticipantDetail RootParticipant = new();
    public List<SeasonParticipantDetail> SubParticipants = [];
}

public sealed class SeasonLeaderboard
{
    public string SeasonId = "";
    public List<SeasonParticipantDetail> Leaderboard = [];
    /// <summary>The clans of these lines, if they were asked for.</summary>
    public ClanListDto? ClanList;
}

/// <summary>How a season ended for a clan or player, and what that is worth.</summary>
public sealed class SeasonResultDetail
{
    public string Id = "";
    public string SeasonId = "";
    public string? ParentId;
    public SeasonRank Rank;
    public EntityType Type;
    public RewardForSeason Reward = new();
}

public sealed class RewardForSeason
{
    [JsonPropertyName("claimed")] public bool IsClaimed;
    [JsonPropertyName("rewards")] public SeasonReward[] Rewards = [];
}

/// <param name="Value">A currency's code name or the item's id.</param>
public sealed record SeasonReward(
    [property: JsonPropertyName("value")] string Value,
    [property: JsonPropertyName("amount")] int Amount,
    [property: JsonPropertyName("type")] RewardType Type)
{
    [JsonIgnore] public bool IsClanPoints => Type == RewardType.Currency && Value == nameof(Currency.CC);
}

/// <summary>How a season ended for a clan: one line of that clan's history.</summary>
public sealed record SeasonHistoryItem(
    [property: JsonPropertyName("seasonId")] string SeasonId,
    [property: JsonPropertyName("points")] long Points,
    [property: JsonPropertyName("position")] int Position,
    [property: JsonPropertyName("rank")] SeasonRank Rank);

public sealed class SeasonHistory
{
    [JsonPropertyName("value")] public List<SeasonHistoryItem> Value = [];
}
