using Orvo.Contract.Social;

namespace Orvo.Contract;

/// <summary>The rules of clans as content/economy holds them. The game gets them with the last, the present and the next season.</summary>
public sealed class ClanTable : ClanMetaData
{
    public SeasonCalendar Calendar = new();

    public ClanMetaData At(DateTime now) => new()
    {
        RoleConfig = RoleConfig,
        LevelConfig = LevelConfig,
        VersusConfig = VersusConfig,
        MechanicConfig = MechanicConfig,
        ClanConfig = ClanConfig,
        LookConfig = LookConfig,
        SeasonConfig = new()
        {
            MaxFarmPointsPerDay = SeasonConfig.MaxFarmPointsPerDay,
            MaxFarmPointsPerTime = SeasonConfig.MaxFarmPointsPerTime,
            FarmPointsCooldown = SeasonConfig.FarmPointsCooldown,
            Seasons = [Calendar.Find(now, -1), Calendar.Find(now), Calendar.Find(now, 1)],
        },
    };
}

/// <summary>Seasons of one length follow each other without a gap.</summary>
public sealed class SeasonCalendar
{
    private const string Prefix = "season_";

    public DateTime Start;
    public double Minutes;
    public long InitialPoints;
    /// <summary>From the lowest to the highest.</summary>
    public SeasonRankConfig[] Ranks = [];

    private TimeSpan Length => TimeSpan.FromMinutes(Minutes);

    /// <summary>The season that is running, or one so many seasons later; below 0 for earlier ones.</summary>
    public ClanSeason Find(DateTime now, int later = 0) => Make((int)Math.Floor((now - Start) / Length) + later);

    /// <summary>None for a text that names no season.</summary>
    public ClanSeason? Find(string id) => id.StartsWith(Prefix, StringComparison.Ordinal) && int.TryParse(id[Prefix.Length..], out var number) ? Make(number) : null;

    private ClanSeason Make(int number)
    {
        var start = Start + number * Length;
        return new()
        {
            SeasonId = $"{Prefix}{number}",
            // Both ends of a period belong to it.
            Period = new(start, start + Length - TimeSpan.FromMilliseconds(1)),
            Ranks = Ranks,
            InitialPoints = InitialPoints,
        };
    }
}
