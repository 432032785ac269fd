using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// What players have done in all, and what others think of them.
public partial class PlayfabController
{
    private const string WatchedVideosKey = "WatchedVideoData";
    /// <summary>When a player has driven so many races, his log of events notes it. That log never leaves his computer.</summary>
    private static readonly int[] ReportedRaceCounts = [10, 20, 50, 100];

    public async Task GetPlayerStatistics() => Social.Now.Statistics = await Backend.GetStatistics(StatKeyExtensions.Names);

    public static bool TryGetStatistic(string name, out int value)
    {
        var known = playerStatisticsResult?.Statistics.Find(statistic => statistic.StatisticName == name);
        value = known?.Value ?? 0;
        return known is not null;
    }

    /// <summary>0 for what was never counted, and while no statistics are loaded.</summary>
    public static int GetPlayerStatisticsByKey(string name) => TryGetStatistic(name, out var value) ? value : 0;

    /// <summary>Adds to a statistic at the server, and then to the one known here. Nothing counts while the player races against the game's own drivers.</summary>
    public static void UpdatePlayerStatistics(string name, int value)
    {
        if (GameRun.AgainstBots) return;
        // This computer counts wins, too: by them it chooses when to ask for the player's opinion.
        if (name == "totalwins") StatisticsManager.IncreaseStatisticValue(StatisticKeys.TOTAL_WINS, value, isGlobal: true);
        var counted = Count(name, value);
        (instance?.Finish(counted) ?? counted).ByItself();
    }

    /// <summary>Another player's statistics as a profile shows them; null when they can't be read.</summary>
    public async Task<Dictionary<StatKey, int>?> FriendPlayerStatistics(string playerId)
    {
        var (success, _, statistics) = await ServerApi.User.GetUserStats(playerId);
        return success ? statistics.ForProfile() : null;
    }

    /// <summary>The players who lead in a statistic; null when they can't be read.</summary>
    public async Task<List<LeaderboardEntry>?> GetLeaderboard(string leaderboardId, int resultsCount)
    {
        List<LeaderboardEntry>? best = null;
        await Try(async () => best = await Backend.GetLeaderboard(leaderboardId, resultsCount));
        return best;
    }

    /// <summary>The player's level of popularity, and the next one while there is one.</summary>
    public async Task GetPopularityLevelStart()
    {
        var social = Social.Now;
        social.Popularity = [.. (await ServerApi.Popularity.GetPopularityLevel().Needed()).Where(static level => level is not null)];
    }

    /// <summary>Gives another player likes from the day's bank.</summary>
    /// <param name="request">Id of these likes. Sent again with the same id, they count once.</param>
    /// <returns>Whether the server has decided on them. If not, they may be given again.</returns>
    public async Task<bool> AddUserPopularity(string playerId, int value, string request)
    {
        var answer = await ServerApi.Popularity.AddUserPopularity(playerId, value, request);
        if (answer) Journal.Count(Feat.Like, value);
        else Log.Warn($"No likes were given: {answer.Message}");
        return answer.Success || answer.Declined;
    }

    /// <summary>The player has watched one more video for a reward.</summary>
    public static void UpdateWatchedVideoData()
    {
        var data = GetWatchedVideoData();
        (data.date, data.watchedVideoCount) = (DateTime.UtcNow, data.watchedVideoCount + 1);
        Store.Main.Set(WatchedVideosKey, data);
    }

    /// <summary>The videos of this day; days change for all players at once.</summary>
    public static WatchedVideoData GetWatchedVideoData() =>
        Store.Main.Get<WatchedVideoData>(WatchedVideosKey) is { } data && data.date.Date == DateTime.UtcNow.Date ? data : new WatchedVideoData();

    private static async Task Count(string name, int value)
    {
        var social = Social.Now;
        var (success, reason, counted) = await ServerApi.User.UpdateStats(name, value);
        if (!success) Log.Warn($"{name} was not counted: {reason}");
        else if (counted > 0 && social.Statistics is { Statistics: var known }) Add(known, name, counted);
    }

    private static void Add(List<StatisticValue> known, string name, int value)
    {
        var index = known.FindIndex(statistic => statistic.StatisticName == name);
        var total = value + (index < 0 ? 0 : known[index].Value);
        if (index < 0) known.Add(new StatisticValue(name, total));
        else known[index] = known[index] with { Value = total };
        if (name == StatKeyExtensions.Races && ReportedRaceCounts.Contains(total)) ReportAppMetricaEvent("Funnel", "TotalRaces", total);
    }
}
