using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Serialization;

namespace Orvo.Contract.Social;

/// <summary>The seasons around now, and how many points a player can bring his clan.</summary>
public sealed class ClanSeasonConfig
{
    [JsonPropertyName("farmPointsLimitDaily")] public int MaxFarmPointsPerDay;
    [JsonPropertyName("farmPointsLimit")] public int MaxFarmPointsPerTime;
    /// <summary>Minutes after which a player can bring as many points again.</summary>
    [JsonPropertyName("farmCooldown")] public int FarmPointsCooldown;
    [JsonPropertyName("seasons")] public ClanSeason[] Seasons = [];

    public bool TryGetSeason(string? seasonId, [NotNullWhen(true)] out ClanSeason? season) =>
        (season = Array.Find(Seasons, known => known.SeasonId == seasonId)) is not null;

    public ClanSeason? GetCurrentSeason(DateTime utcNow) => Array.Find(Seasons, season => season.IsActive(utcNow));

    public bool TryGetNextSeason(DateTime utcNow, [NotNullWhen(true)] out ClanSeason? season) =>
        (season = Array.Find(Seasons, known => known.Period.After(utcNow))) is not null;

    public bool TryGetPrevSeason(DateTime utcNow, [NotNullWhen(true)] out ClanSeason? season) =>
        (season = Array.FindLast(Seasons, known => known.Period.EndDate <= utcNow)) is not null;
}

public sealed class ClanSeason
{
    /// <summary>Only for <see cref="GetInitialRank"/>. In the season's table a clan that has not played yet stands behind all others.</summary>
    public const int INITIAL_POSITION = 100;

    [JsonPropertyName("seasonId")] public string SeasonId = "";
    [JsonPropertyName("period")] public Period Period;
    /// <summary>From the lowest to the highest.</summary>
    [JsonPropertyName("ranks")] public SeasonRankConfig[] Ranks = [];
    [JsonPropertyName("initialPoints")] public long InitialPoints;

    public bool IsActive(DateTime moment) => Period.In(moment);

    /// <summary>Nothing in the game asks for it.</summary>
    public SeasonRank GetInitialRank() => CalculateRank(InitialPoints, INITIAL_POSITION);

    /// <summary>Points decide the lower ranks. Above those the clan's position in the table decides.</summary>
    /// <param name="position">From 0.</param>
    public SeasonRank CalculateRank(long points, int position)
    {
        var top = Ranks.Last(rank => rank.Type == RankType.Points);
        var reached = points < top.Target
            ? Ranks.Where(rank => rank.Type == RankType.Points && rank.Target <= points).MaxBy(rank => rank.Target) ?? Ranks[0]
            : Ranks.Where(rank => rank.Type == RankType.Position && rank.Target >= position).MinBy(rank => rank.Target) ?? top;
        return reached.ConvertToRank();
    }

    public SeasonReward[] CalculateReward(SeasonRank rank) => Array.Find(Ranks, config => config.ConvertToRank() == rank)?.Rewards ?? [];

    public bool HasClanPointsReward(SeasonRank rank) => Array.Exists(CalculateReward(rank), reward => reward.IsClanPoints);
}

public enum RankType
{
    Points,
    Position,
}

public sealed class SeasonRankConfig
{
    [JsonPropertyName("rarity")] public RankRarity Rarity;
    [JsonPropertyName("index")] public int Index;
    /// <summary>The points that it takes, or the last place that is good enough, from 0.</summary>
    [JsonPropertyName("target")] public int Target;
    [JsonPropertyName("rewards")] public SeasonReward[] Rewards = [];
    [JsonPropertyName("type")] public RankType Type;

    public SeasonRank ConvertToRank() => new(Rarity, Index);
}
