namespace Orvo.Contract;

public class ChestTable
{
    /// <summary>By <see cref="ChestRarity"/>.</summary>
    public ChestOffer[] Chests = [];
    /// <summary>By card rarity: [least, most], the same for all of a card's stats.</summary>
    public int[][] Stats = [];
    /// <summary>By card rarity: the share of cards with a perk.</summary>
    public float[] PerkChance = [];
    /// <summary>By card rarity: the perks that such a card can have.</summary>
    public DetailPerk[][] Perks = [];
    /// <summary>How many sets "collections" in OrvoSettings/cars.json has. A card carries the number of its set, from 0.</summary>
    public int Collections;
}

public class ChestOffer
{
    public Dictionary<Currency, int> Prices = [];
    public int Cards;
    /// <summary>By card rarity: the weight in the draw.</summary>
    public int[] Weights = [];
    /// <summary>How many of the cards are at least of the promised rarity; 0 for no promise.</summary>
    public int Promised;
    public Rarity PromisedRarity;
}

public class VipTable
{
    public List<VIPLevel> Levels = [];
    public CurrencyAmount Price = new();
    public int Days;
    /// <summary>Experience that each purchase brings.</summary>
    public int Experience;
}

/// <summary>Race-pass seasons follow one another without a gap; each takes the next reward table.</summary>
public class RacePassTable
{
    public DateTime FirstStart;
    public int Days;
    public int DailyPoints;
    public BattlePassSeason[] Seasons = [];
    public PassTask[] Tasks = [];

    /// <summary>The last season, the present and the next one.</summary>
    public IEnumerable<BattlePassSeason> Around(DateTime now)
    {
        var number = (int)Math.Floor((now - FirstStart).TotalDays / Days);
        for (var i = Math.Max(0, number - 1); i <= number + 1; i++) yield return Season(i);
    }

    public BattlePassSeason? Current(DateTime now) => now < FirstStart ? null : Season((int)((now - FirstStart).TotalDays / Days));

    private BattlePassSeason Season(int number)
    {
        var table = Seasons[number % Seasons.Length];
        return new BattlePassSeason
        {
            id = $"season_{number + 1}",
            number = number + 1,
            epLimit = DailyPoints,
            freeAwards = table.freeAwards,
            premiumAwards = table.premiumAwards,
            targetEP = table.targetEP,
            startDate = IsoDate.Write(FirstStart.AddDays(number * Days)),
            endDate = IsoDate.Write(FirstStart.AddDays((number + 1) * Days)),
        };
    }
}

public class PassTask
{
    public int Id;
    public float Goal;
    public int Points;
}

/// <summary>A special event that comes back each year, with its pass.</summary>
public class EventSeason
{
    public int Month;
    public int Day;
    public int Days;
    public EventDetail Pass = new();

    /// <summary>The pass with the dates of the event that is running, or else of the next one.</summary>
    public EventDetail At(DateTime now)
    {
        // An event that began last year may run into this one.
        var start = new DateTime(now.Year - 1, Month, Day, 0, 0, 0, DateTimeKind.Utc);
        while (start.AddDays(Days) <= now) start = start.AddYears(1);
        return new EventDetail
        {
            ExchangeRate = Pass.ExchangeRate,
            DailyPointsLimit = Pass.DailyPointsLimit,
            AdsPoints = Pass.AdsPoints,
            PlacePointsFactors = Pass.PlacePointsFactors,
            PointsPerMedal = Pass.PointsPerMedal,
            LimitPointsPerGame = Pass.LimitPointsPerGame,
            Event = Pass.Event,
            StartDate = start,
            EndDate = start.AddDays(Days),
            LevelTable = Pass.LevelTable,
        };
    }
}

public class TaskTable
{
    /// <summary>The collection of gears: a player who has completed it gets no more tasks to find one.</summary>
    public const string Gears = "Gears";

    /// <summary>Given once, in this order, before the draw begins. They can't be replaced.</summary>
    public Tasks.Task[] Learning = [];
    /// <summary>By difficulty: the tasks that are drawn from.</summary>
    public Tasks.Task[][] Pool = [];
    /// <summary>The ids of the tasks in the draw that nobody can do alone.</summary>
    public string[] InCompany = [];
    /// <summary>What each task counts, by its id.</summary>
    public Dictionary<string, Feat> Feats = [];
}

/// <summary>What play earns, and how much of it the server believes.</summary>
public class MatchTable
{
    // What a match pays, by the player's place: the winner's comes first.
    public int[] Silver = [];
    public int[] CasePoints = [];
    public int[] Experience = [];
    public int[] SpecialPoints = [];
    public int[] PassPoints = [];
    // What a medal pays: [gold, silver, bronze].
    public int[] MedalCasePoints = [];
    public int[] MedalExperience = [];
    public int[] MedalSpecialPoints = [];
    public int[] MedalPassPoints = [];
    /// <summary>
    /// The share of a place's rewards that a player gets when he plays alone. Also how much of the time in which he drove alone counts when the server judges
    /// the points that he reports for his clan's contest.
    /// </summary>
    public float Alone = 1;
    /// <summary>The server believes at most this many hours a day of driving outside any room.</summary>
    public float HoursAlone = 24;
    /// <summary>Silver for a video after a match.</summary>
    public int Video;
    /// <summary>By what is earned: currencies, "experience", and statistics.</summary>
    public Dictionary<string, EarningLimit> Limits = [];
}

/// <summary>How much a player can earn at once after a rest, and how much of that allowance each hour restores.</summary>
public class EarningLimit
{
    public int AtOnce;
    public int PerHour;
    /// <summary>
    /// What an hour outside any room restores: what the best driver earns alone, or 0 for what needs other players. <see cref="PerHour"/> then counts
    /// only in rooms. None for what is not earned by driving: that comes back wherever the player is.
    /// </summary>
    public int? Alone;
}
