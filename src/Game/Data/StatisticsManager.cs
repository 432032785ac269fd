using System.Globalization;
using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>What the player does is counted under these names.</summary>
public static class StatisticKeys
{
    public const string TOTAL_WINS = "TotalWins";
    public const string TOTAL_GOLD_MEDAL_IN_SESSION = "TotalGoldInSession";
    public const string TOTAL_MEDALS_IN_SESSION = "TotalMedalsInSession";
    public const string LEVEL_UP = "LevelUpInSession";
    public const string BUY_CAR = "BuyCarInSession";

    /// <summary>The seconds of the longest match of this kind.</summary>
    public static string GetModeTimeInSessionKey(GameType mode) => $"{mode}_TimeInSession";
}

/// <summary>
/// Counts on this computer what the player does in this run of the game, and some of it over all runs. The counts tell when he has had a good time and may be
/// asked for his opinion; for a while after he has put that off, nothing is counted.
/// </summary>
public static class StatisticsManager
{
    private const string Stored = "Statistic_", PutOffKey = "laterReview";
    private const double HoursOfRest = 0.25;

    /// <summary>The counts of this run of the game.</summary>
    private static readonly Dictionary<string, int> run = [];

    static StatisticsManager() => Loop.Restarted += run.Clear;

    public static bool CanWrite => HoursSincePutOff is not < HoursOfRest;

    /// <summary>Since the player last put off his opinion; none if he never has.</summary>
    public static double? HoursSincePutOff
    {
        get
        {
            const DateTimeStyles Utc = DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal;
            // Older versions have written the date as this computer writes dates.
            return Store.Main.GetText(PutOffKey) is var text && DateTime.TryParseExact(text, "o", CultureInfo.InvariantCulture, Utc, out var date)
                || DateTime.TryParse(text, CultureInfo.CurrentCulture, Utc, out date)
                ? (DateTime.UtcNow - date).TotalHours
                : null;
        }
    }

    public static void PutOff() => Store.Main.Set(PutOffKey, DateTime.UtcNow.ToString("o", CultureInfo.InvariantCulture));

    /// <param name="isGlobal">Over all runs, not in this one.</param>
    public static int GetStatisticValue(string key, bool isGlobal) => isGlobal ? Store.Main.GetInt(Stored + key) : run.GetValueOrDefault(key);

    /// <param name="isGlobal">Counts beyond this run too.</param>
    public static void IncreaseStatisticValue(string key, int value, bool isGlobal = false)
    {
        if (!CanWrite) return;
        run[key] = run.GetValueOrDefault(key) + value;
        if (isGlobal) Store.Main.Set(Stored + key, Store.Main.GetInt(Stored + key) + value);
    }

    /// <summary>Keeps the best value of this run.</summary>
    public static void RaiseStatisticValue(string key, int value)
    {
        if (CanWrite && value > run.GetValueOrDefault(key)) run[key] = value;
    }

    public static void ResetLocalStatistic() => run.Clear();

    public static void ResetGlobalStatistics(params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys) Store.Main.Delete(Stored + key);
    }
}
