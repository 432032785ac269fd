using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>What a profile shows of a player's statistics.</summary>
public enum StatKey
{
    TotalTime,
    TotalDistance,
    TotalRaces,
    TotalWins,
    PercentWins,
    TotalWinsInBomb,
    TotalTimeInBomb,
    TotalWinsInCrown,
    TotalTimeInCrown,
    TotalWinsInHunter,
    TotalWinsInDrift,
    TotalWinsInRace,
    TotalWinsInSkillTests,
}

/// <summary>The statistics that the server counts for each player, by their names.</summary>
public static class StatKeyExtensions
{
    public const string Races = "totalraces";

    private static readonly Dictionary<string, StatKey> Shown = new()
    {
        ["totaltime"] = StatKey.TotalTime,
        ["totaldistance"] = StatKey.TotalDistance,
        [Races] = StatKey.TotalRaces,
        ["totalbombwins"] = StatKey.TotalWinsInBomb,
        ["totalbombtime"] = StatKey.TotalTimeInBomb,
        ["totalcrownwins"] = StatKey.TotalWinsInCrown,
        ["totalcrowntime"] = StatKey.TotalTimeInCrown,
        ["totalhuntwins"] = StatKey.TotalWinsInHunter,
        ["totaldriftwins"] = StatKey.TotalWinsInDrift,
        ["totalracewins"] = StatKey.TotalWinsInRace,
        ["totalskilltestwins"] = StatKey.TotalWinsInSkillTests,
    };

    private static readonly StatKey[] Wins =
    [
        StatKey.TotalWinsInRace, StatKey.TotalWinsInDrift, StatKey.TotalWinsInCrown, StatKey.TotalWinsInHunter, StatKey.TotalWinsInSkillTests,
        StatKey.TotalWinsInBomb,
    ];

    /// <summary>All that is asked for at the start. Two are only counted, and shown nowhere.</summary>
    public static string[] Names { get; } = [.. Shown.Keys, "totalwins", "totalx2"];

    public static bool TryConvertToStatKey(this string name, out StatKey key) => Shown.TryGetValue(name, out key);

    /// <summary>All that a profile shows. What was never counted is 0.</summary>
    public static Dictionary<StatKey, int> ForProfile(this PlayerStatistics statistics)
    {
        var shown = Enum.GetValues<StatKey>().ToDictionary(static key => key, static _ => 0);
        foreach (var statistic in statistics.Statistics)
            if (statistic.StatisticName.TryConvertToStatKey(out var key)) shown[key] = statistic.Value;
        shown[StatKey.TotalWins] = Wins.Sum(key => shown[key]);
        shown[StatKey.PercentWins] = (int)(100.0 * shown[StatKey.TotalWins] / Math.Max(1, shown[StatKey.TotalRaces]));
        return shown;
    }
}
