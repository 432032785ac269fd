using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Clans;

/// <summary>What a player has brought his clan by playing.</summary>
/// <param name="Today">All that he has brought since midnight, UTC.</param>
/// <param name="Since">When the present span of some minutes began. In each of them only a limited amount counts.</param>
/// <param name="Recent">What he has brought in that span.</param>
internal sealed record Farming(int Today, DateTime Since, int Recent)
{
    public static async Task<Farming> Of(Connection connection, string season, string player, DateTime now, ClanSeasonConfig limits)
    {
        var lines = await connection.All("SELECT day, today, since, recent FROM season_lines WHERE season = $1 AND id = $2",
            row => (Day: row.GetString(0), Farming: new Farming(row.GetInt32(1), IsoDate.Read(row.GetString(2))!.Value, row.GetInt32(3))), season, player);
        if (lines is not [var (day, known)]) return new(0, now, 0);
        if (day != IsoDate.Write(now)[..10]) known = known with { Today = 0 };
        return now >= known.Since.AddMinutes(limits.FarmPointsCooldown) ? known with { Since = now, Recent = 0 } : known;
    }

    /// <summary>How many of these points are within the limits; 0 or less when nothing is left.</summary>
    public int Allow(int points, ClanSeasonConfig limits) => Math.Min(points, Math.Min(limits.MaxFarmPointsPerDay - Today, limits.MaxFarmPointsPerTime - Recent));
}
