using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Modes;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Challenges;
using Orvo.Game.Tasks.Deliveries;
using Orvo.Game.Tasks.Parties;
using Orvo.Game.World.Activities;

namespace Orvo.Tests.Benchmarks.Economy;

/// <summary>How well somebody drives.</summary>
/// <param name="Medal">What he usually earns.</param>
/// <param name="Place">Where he usually comes in among four, from 0.</param>
/// <param name="Tasks">Tasks of the day that he does.</param>
internal sealed record Driver(string Name, Medal Medal, int Place, int Tasks)
{
    public static readonly Driver Beginner = new("beginner", Medal: Medal.Bronze, Place: 3, Tasks: 1);
    public static readonly Driver Casual = new("casual", Medal: Medal.Silver, Place: 1, Tasks: 2);
    public static readonly Driver Keen = new("keen", Medal: Medal.Gold, Place: 0, Tasks: 3);
    public static readonly Driver[] All = [Beginner, Casual, Keen];
}

/// <summary>Something that the game pays for, and what it brings one driver by the real tables and rules.</summary>
/// <param name="People">How many play it; 1 for a player on his own.</param>
/// <param name="Level">The career level that opens it.</param>
/// <param name="Minutes">All in all, with loading, waiting and results.</param>
internal sealed record Earning(string Name, int People, int Level, float Minutes, int Silver, int CasePoints, int PassPoints, int Experience)
{
    /// <summary>Players in a usual room.</summary>
    private const int Party = 4;

    // Seconds in which nobody drives. Around a match the room fills, the map loads and the results are read; a run alone waits for no other players;
    // street tasks begin and end on the spot.
    private const float AroundMatch = 60, AroundRun = 25, AroundTask = 12, AroundPartyTask = 25;

    /// <summary>Seconds from one thing on the map to the next.</summary>
    private const float OnTheWay = 25;

    private static OrvoSettings Settings => OrvoSettings.Instance;

    /// <summary>All that is offered, alone and with others.</summary>
    public static Earning[] AllFor(Driver driver) => [.. Matches(driver), .. Street(driver), .. Map(driver)];

    private static IEnumerable<Earning> Matches(Driver driver)
    {
        foreach (var (map, routes) in Settings.mapsSettingsForRaceAndDrift.Select(static entry => (entry.map, entry.pathConfigDatas)))
            foreach (var (route, config) in routes.Index())
                foreach (var mode in config.availableModes)
                    yield return Match(driver, mode, map, route, mode == GameType.TrainingRace ? 1 : Party,
                        mode == GameType.Drift ? config.endTimerValue : Best(driver, config.bronzeMedalTime, config.silverMedalTime, config.goldMedalTime));
        foreach (var (map, courses) in Settings.mapsSettingsForSkillsTest.Select(static entry => (entry.map, entry.pathConfigDatas)))
            foreach (var (course, config) in courses.Index())
                foreach (var people in (int[])[1, Party])
                    yield return Match(driver, GameType.SkillsTest, map, course, people, Best(driver, config.bronzeMedalTime, config.silverMedalTime, config.goldMedalTime));
        foreach (var mode in (GameType[])[GameType.Crown, GameType.Bomb, GameType.Hunt])
            yield return Match(driver, mode, Maps.ArenaStadium, 0, Party, new GameModeData().endTimerValue);
        foreach (var seconds in SecondsOfMiniGames()) yield return Match(driver, GameType.Event, Maps.Stadium, 0, Party, seconds);
    }

    private static Earning Match(Driver driver, GameType type, Maps map, int route, int people, float seconds)
    {
        var (mode, place) = (GameManager.Modes[type], people == 1 ? 0 : driver.Place);
        var (worth, minutes) = (mode.WorthOf(map, route, Settings), (seconds + (people == 1 ? AroundRun : AroundMatch)) / 60);
        var forPlace = MatchAward.For(mode, place, people, worth, vip: 1, Settings);
        // The training race pays silver, and nothing else.
        if (type == GameType.TrainingRace) return new(type.ToString(), people, 1, minutes, forPlace.Silver, 0, 0, 0);
        var forMedal = MatchAward.ForMedal(mode, driver.Medal, worth, vip: 1, Settings);
        var experience = MatchExperience.Of(place, driver.Medal, seconds, MatchAward.Share(people, Settings), worth, factor: 1, Settings);
        return new(type.ToString(), people, Settings.gameTypeUnlockLevels[(int)type], minutes, forPlace.Silver, forPlace.CasePoints + forMedal.CasePoints,
            forPlace.PassPoints + forMedal.PassPoints, experience.Sum(static bonus => bonus.Experience));
    }

    private static float[] SecondsOfMiniGames()
    {
        var games = EventActivitiesConfig.Instance;
        return
        [
            games.brownBallMiniGameConfig.PlayTime, games.assembleHotDogMiniGameConfig.PlayTime, games.sandyCastleMiniGameConfig.PlayTime,
            games.assembleCocktailMiniGameConfig.PlayTimeInSeconds, games.assembleCocktail2Config.PlayTime, games.beachFootballConfig.PlayTime,
            games.ghostHuntersConfig.PlayTime, games.zombieModeConfig.HideTime + games.zombieModeConfig.PlayTime,
        ];
    }

    private static IEnumerable<Earning> Street(Driver driver)
    {
        foreach (var task in StreetTasks.Instance.All)
        {
            // In a race against the clock, medals are given for the seconds left.
            var isRun = task is ChallengeTaskConfig { challengeType: ChallengeType.Race };
            var seconds = isRun ? task.maxTaskTime - Best(driver, task.medals) : task.maxTaskTime;
            var (people, row) = task switch
            {
                ChallengeTaskConfig => (1, Best(driver, 0, 1, 2)),
                DeliveryTaskConfig => (1, 0),
                RaceTaskConfig { isCompetitive: true } => (Party, driver.Place),
                ChaseTaskConfig => (Party, driver.Place < 2 ? 0 : 1),
                _ => (Party, Best(driver, 0, 1, 2)),
            };
            yield return Task(people == 1 ? "StreetTask" : "StreetParty", people, seconds + (people == 1 ? AroundTask : AroundPartyTask), task.rewardTable[row]);
        }
    }

    private static IEnumerable<Earning> Map(Driver driver)
    {
        foreach (var activity in ActivitySettings.Instance.All)
            yield return Task(activity is ChaseConfig or CollectObjectConfig ? "MapHunt" : "MapActivity", 1,
                OnTheWay + (activity is ChaseConfig or CollectObjectConfig ? Best(driver, activity.medals) : 0), activity.RewardTable[Best(driver, 0, 1, 2)]);
        // Drifting while roaming, a minute at a time, with the points that earn the driver his medal on that route.
        foreach (var route in Settings.mapsSettingsForRaceAndDrift.SelectMany(static map => map.pathConfigDatas).Where(static route => route.availableModes.Contains(GameType.Drift)))
            yield return new("FreeDrift", 1, 1, 1,
                FreeRoam.SilverFor(Best(driver, route.bronzeMedalPoints, route.silverMedalPoints, route.goldMedalPoints) * 60 / route.endTimerValue, vip: 1), 0, 0, 0);
    }

    private static Earning Task(string name, int people, float seconds, RewardTableElement reward)
    {
        return new(name, people, Settings.gameTypeUnlockLevels[(int)GameType.FreeRoam], seconds / 60, Of(Currency.SL), Of(Currency.CP), Of(Currency.EP), Of(null));

        // A reward without a currency is experience.
        int Of(Currency? currency) => reward.rewards.Where(part => part.currency == currency).Sum(static part => part.rewardAmount);
    }

    /// <summary>Of three values, that of the medal which the driver usually earns.</summary>
    /// <param name="byMedal">Bronze first.</param>
    private static int Best(Driver driver, params ReadOnlySpan<int> byMedal) => byMedal[driver.Medal.FromBronze];
}
