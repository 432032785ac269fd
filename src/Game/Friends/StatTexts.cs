using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Friends;

/// <summary>A player's statistics as one reads them.</summary>
internal static class StatTexts
{
    /// <summary>The server counts in hundreds of metres.</summary>
    private const int PerKilometre = 10;

    public static string Of(StatKey key, int value) => key switch
    {
        StatKey.TotalTime or StatKey.TotalTimeInBomb or StatKey.TotalTimeInCrown => TimeSpan.FromSeconds(value).ToTimerText(useOnlyHour: false),
        StatKey.TotalDistance => DistanceOf(value, GameRun.ImperialUnits),
        StatKey.PercentWins => $"{value}%",
        _ => NumberFormatter.NiceNumber(value),
    };

    internal static string DistanceOf(int value, bool inMiles) =>
        $"{NumberFormatter.NiceNumber((long)(value / PerKilometre * (inMiles ? OrvoSettings.Instance.milesRatio : 1)))} {Say(inMiles ? "miles" : "km")}";

    public static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
