using System.Data.Common;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Clans;

/// <summary>
/// Reads the tables of seasons from the database. They hold lines of clans, in which id and clan are the same, and lines of their members.
/// </summary>
internal sealed class SeasonViews(IDatabase database, ClanRules rules, TimeProvider clock)
{
    private const int MostPerPage = 50;
    private static readonly TimeSpan freshness = TimeSpan.FromSeconds(3);

    private (string Season, DateTimeOffset At, Task<List<long>> Points) standings = ("", default, Task.FromResult<List<long>>([]));

    public ClanSeason Current => rules.Data.Calendar.Find(clock.GetUtcNow().UtcDateTime);

    /// <summary>
    /// The running season with the points of all clans. The points are kept for a few seconds, because reading them takes longer with every clan.
    /// </summary>
    public async Task<Standing> Now()
    {
        var (now, season, known) = (clock.GetUtcNow(), Current, standings);
        if (known.Season != season.SeasonId || now - known.At > freshness)
            standings = known = (season.SeasonId, now, database.Read(connection => connection.All(
                "SELECT points FROM season_lines WHERE season = $1 AND id = clan ORDER BY points", row => row.GetInt64(0), season.SeasonId)));
        return new(season, await known.Points);
    }

    /// <summary>The lines of a clan's members, the best first.</summary>
    public async Task<IEnumerable<SeasonParticipantDetail>> Members(SeasonParticipantDetail clan)
    {
        var members = await database.Read(connection => connection.All(
            """
            SELECT m.player, l.points FROM members m LEFT JOIN season_lines l ON l.season = $2 AND l.id = m.player AND l.clan = m.clan
            WHERE m.clan = $1 ORDER BY coalesce(l.points, 0) DESC, m.since
            """,
            row => (Id: row.GetString(0), Points: row.IsDBNull(1) ? Current.InitialPoints : row.GetInt64(1)), clan.Id, clan.SeasonId));
        return members.Select((member, place) => new SeasonParticipantDetail
        {
            Id = member.Id,
            SeasonId = clan.SeasonId,
            Points = member.Points,
            Position = place,
            Rank = clan.Rank,
            ParentId = clan.Id,
            Type = EntityType.Profile,
        });
    }

    /// <summary>How a clan stands now, with one of its members.</summary>
    public async Task<SeasonParticipantDto> Line(string clan, string member)
    {
        var standing = await Now();
        var points = await database.Read(connection => connection.All(
            "SELECT points FROM season_lines WHERE season = $1 AND id = $2", row => row.GetInt64(0), standing.Season.SeasonId, clan));
        var root = standing.Line(clan, points is [var own] ? own : null);
        return new() { RootId = clan, SeasonId = root.SeasonId, RootParticipant = root, SubParticipants = [.. (await Members(root)).Where(line => line.Id == member)] };
    }

    /// <summary>How many of these points a player may bring his clan now; 0 or less when he may bring none.</summary>
    public Task<int> Allow(string player, int points) => database.Read(async connection =>
        (await Farming.Of(connection, Current.SeasonId, player, clock.GetUtcNow().UtcDateTime, rules.Data.SeasonConfig)).Allow(points, rules.Data.SeasonConfig));

    /// <summary>A part of the running season's table. Clans with equal points share a place.</summary>
    /// <param name="from">The first place, from 0.</param>
    public async Task<SeasonLeaderboard> Page(int from, int count)
    {
        var standing = await Now();
        var season = standing.Season;
        return new()
        {
            SeasonId = season.SeasonId,
            Leaderboard = await database.Read(connection => connection.All(
                "SELECT id, points FROM season_lines WHERE season = $1 AND id = clan ORDER BY points DESC, id LIMIT $2 OFFSET $3",
                row => standing.Line(row.GetString(0), row.GetInt64(1)), season.SeasonId, Math.Clamp(count, 1, MostPerPage), Math.Max(0, from))),
        };
    }

    public Task<List<SeasonHistoryItem>> HistoryOf(string clan) => database.Read(connection => connection.All(
        "SELECT season, points, place, rarity, step FROM season_results WHERE id = $1 ORDER BY season", ReadItem, clan));

    /// <summary>How a season ended for each clan.</summary>
    public Task<List<(string Clan, SeasonHistoryItem Result)>> Results(string season) => database.Read(connection => connection.All(
        "SELECT season, points, place, rarity, step, id FROM season_results WHERE season = $1 AND id = clan", row => (row.GetString(5), ReadItem(row)), season));

    /// <summary>How a season ended for a player, if he had a clan then: the first one that still has something for him, or else the last.</summary>
    public async Task<SeasonResultDetail?> ResultOf(string player)
    {
        var results = await ResultsOf(player);
        return results.Find(result => !result.Reward.IsClaimed && Array.Exists(result.Reward.Rewards, part => !part.IsClanPoints)) ?? results.LastOrDefault();
    }

    /// <summary>How seasons ended for a player, the oldest first.</summary>
    public async Task<List<SeasonResultDetail>> ResultsOf(string player)
    {
        var results = await database.Read(connection => connection.All("SELECT season, clan, rarity, step, claimed FROM season_results WHERE id = $1",
            row => (Season: rules.Data.Calendar.Find(row.GetString(0))!, Clan: row.GetString(1), Rank: Rank(row, 2), IsClaimed: row.GetInt32(4) == 1), player));
        return [.. results.OrderBy(result => result.Season.Period.EndDate).Select(result => new SeasonResultDetail
        {
            Id = player,
            SeasonId = result.Season.SeasonId,
            ParentId = result.Clan,
            Rank = result.Rank,
            Reward = new() { IsClaimed = result.IsClaimed, Rewards = result.Season.CalculateReward(result.Rank) },
        })];
    }

    private static SeasonHistoryItem ReadItem(DbDataReader row) => new(row.GetString(0), row.GetInt64(1), row.GetInt32(2), Rank(row, 3));

    private static SeasonRank Rank(DbDataReader row, int column) => new((RankRarity)row.GetInt32(column), row.GetInt32(column + 1));
}

/// <param name="Points">The points of all clans, the lowest first.</param>
internal sealed record Standing(ClanSeason Season, List<long> Points)
{
    /// <param name="points">Null before the clan has played.</param>
    public SeasonParticipantDetail Line(string clan, long? points)
    {
        // A clan that has not played stands behind all others, as if it had less than no points.
        var firstAbove = Points.BinarySearch((points ?? -1) + 1);
        if (firstAbove < 0) firstAbove = ~firstAbove;
        // The search finds any of several clans with the same points: go back to the first.
        while (firstAbove > 0 && Points[firstAbove - 1] > (points ?? -1)) firstAbove--;
        return Line(clan, points ?? Season.InitialPoints, Points.Count - firstAbove);
    }

    public SeasonParticipantDetail Line(string clan, long points, int place) => new()
    {
        Id = clan,
        SeasonId = Season.SeasonId,
        Points = points,
        Position = place,
        Rank = Season.CalculateRank(points, place),
        Type = EntityType.Clan,
    };

    /// <summary>
    /// The range of points in which a clan has a rank of these rarities; its end is no longer part of it. Ranks that depend on places begin with the
    /// points of the highest rank that depends on points alone.
    /// </summary>
    public (long From, long To) Reaching(RangeValue<int> rarity)
    {
        var ranks = Season.Ranks.Where(rank => rank.Type == RankType.Points).ToArray();
        return (ranks.Where(rank => (int)rank.Rarity >= rarity.Min).Select(rank => (long)rank.Target).DefaultIfEmpty(ranks.Max(rank => rank.Target)).Min(),
            ranks.Where(rank => (int)rank.Rarity > rarity.Max).Select(rank => (long)rank.Target).DefaultIfEmpty(long.MaxValue).Min());
    }
}
