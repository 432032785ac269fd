using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend;

namespace Orvo.Server.Clans;

// What members bring their clan in a season, and what becomes of it.
internal sealed partial class Deed
{
    /// <summary>Stands in a new line, for which no day's points are counted yet.</summary>
    private const string NoDay = "";

    /// <summary>
    /// Gives points to the player's clan, and as many to its bank. Points beyond the limits are dropped; see <see cref="Farming"/>.
    /// </summary>
    public async Task AddSeasonPoints(int points)
    {
        if (points < 0) throw new Refusal(ErrorCode.INVALID_INPUT, "Only a whole positive amount can be earned.");
        var (clan, _) = await Own();
        if (points == 0) return;
        var season = rules.Data.Calendar.Find(now);
        var limits = rules.Data.SeasonConfig;
        var line = await Farming.Of(connection, season.SeasonId, player, now, limits);
        var earned = line.Allow(points, limits);
        if (earned <= 0) throw new Refusal(ErrorCode.LIMIT, "You have brought your clan all that you can for now.");

        await AddPoints(season, player, clan, earned);
        await connection.Run("UPDATE season_lines SET day = $3, today = $4, since = $5, recent = $6 WHERE season = $1 AND id = $2",
            season.SeasonId, player, CurrentDay, line.Today + earned, IsoDate.Write(line.Since), line.Recent + earned);
        await connection.Run("UPDATE clans SET balance = balance + $2 WHERE id = $1", clan, earned);
        tidings.Add(() => news.Scored(clan, player));
        await ChangePoints(season, clan, earned);
    }

    /// <summary>Marks the reward of a season as taken, and refuses if another request has taken it since it was looked up.</summary>
    public async Task Claim(string season)
    {
        if (await connection.Run("UPDATE season_results SET claimed = 1 WHERE season = $1 AND id = $2 AND claimed = 0", season, player) == 0) throw Claimed;
    }

    public static Refusal Claimed => new(ErrorCode.SEASON_REWARD_ALREADY_CLAIMED, "There is no reward to take.");

    /// <summary>Stores the places, ranks and rewards of a season that has ended; false when another server has done so.</summary>
    public async Task<bool> CloseSeason(string id)
    {
        if (await connection.Run("UPDATE seasons SET closed = 1 WHERE id = $1 AND closed = 0", id) == 0) return false;
        var season = rules.Data.Calendar.Find(id)!;
        // The clans' own rows count as claimed from the start: only members take rewards.
        await connection.Run(
            """
            INSERT INTO season_results (season, id, clan, place, points, rarity, step, claimed)
            SELECT season, id, id, rank() OVER (ORDER BY points DESC) - 1, points, 0, 0, 1 FROM season_lines WHERE season = $1 AND id = clan
            """, id);
        // From the lowest rank to the highest: each overwrites the one before. Ranks for places also need the points of the highest rank for points.
        var top = season.Ranks.Last(rank => rank.Type == RankType.Points);
        foreach (var rank in season.Ranks.Where(rank => rank.Type == RankType.Points).OrderBy(rank => rank.Target))
            await connection.Run("UPDATE season_results SET rarity = $2, step = $3 WHERE season = $1 AND points >= $4", id, (int)rank.Rarity, rank.Index, rank.Target);
        foreach (var rank in season.Ranks.Where(rank => rank.Type == RankType.Position).OrderByDescending(rank => rank.Target))
            await connection.Run("UPDATE season_results SET rarity = $2, step = $3 WHERE season = $1 AND points >= $4 AND place <= $5",
                id, (int)rank.Rarity, rank.Index, top.Target, rank.Target);

        // Clan points go to the banks, everything else waits for each member.
        foreach (var rank in season.Ranks.Where(rank => Array.Exists(rank.Rewards, reward => reward.IsClanPoints)))
            await connection.Run("UPDATE clans SET balance = balance + $4 WHERE id IN (SELECT id FROM season_results WHERE season = $1 AND rarity = $2 AND step = $3)",
                id, (int)rank.Rarity, rank.Index, rank.Rewards.Where(reward => reward.IsClanPoints).Sum(reward => reward.Amount));
        await connection.Run(
            """
            INSERT INTO season_results (season, id, clan, place, points, rarity, step, claimed)
            SELECT r.season, m.player, r.id, 0, 0, r.rarity, r.step, 0 FROM season_results r JOIN members m ON m.clan = r.id WHERE r.season = $1
            """, id);
        return true;
    }

    /// <summary>Stores a season that has begun, and when it ends; false when another server has done so.</summary>
    public async Task<bool> Open(ClanSeason season) => await connection.Run(
        "INSERT INTO seasons (id, ends, closed) VALUES ($1, $2, 0) ON CONFLICT DO NOTHING", season.SeasonId, IsoDate.Write(season.Period.EndDate)) == 1;

    /// <summary>The present date, as the tables hold it.</summary>
    private string CurrentDay => Now[..10];

    /// <summary>
    /// Gives a clan points or takes them back, and tells it of a higher rank. Points don't fall below zero; returns what was really won or lost.
    /// </summary>
    private async Task<int> ChangePoints(ClanSeason season, string clan, int gain)
    {
        var lines = await connection.All("SELECT points FROM season_lines WHERE season = $1 AND id = $2", row => row.GetInt64(0), season.SeasonId, clan);
        var points = lines is [var known] ? known : season.InitialPoints;
        gain = (int)Math.Max(gain, -points);
        if (gain == 0) return 0;
        await AddPoints(season, clan, clan, gain);
        // The highest ranks depend on places, which also change when other clans play, so they are left out here.
        var (before, rank) = (season.CalculateRank(points, int.MaxValue), season.CalculateRank(points + gain, int.MaxValue));
        if (gain > 0 && rank != before) Note(clan, SystemType.RankUp, [$"{rank.Rarity} {rank.Index + 1}"]);
        return gain;
    }

    /// <summary>
    /// Adds to the line of a member or of the clan itself. Both begin with the season's initial points. A member who has changed clans begins anew.
    /// </summary>
    private Task AddPoints(ClanSeason season, string id, string clan, int points) => connection.Run(
        """
        INSERT INTO season_lines (season, id, clan, points, day, today, since, recent) VALUES ($1, $2, $3, $4, $5, 0, $6, 0)
        ON CONFLICT (season, id) DO UPDATE SET points = CASE WHEN season_lines.clan = excluded.clan THEN season_lines.points + $7 ELSE excluded.points END, clan = excluded.clan
        """,
        season.SeasonId, id, clan, Math.Max(0, season.InitialPoints + points), NoDay, Now, (long)points);
}
