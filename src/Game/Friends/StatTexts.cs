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

    internal static string DistanceOf(int value, bool inMiles)
    {
        var distance = (long)(value / PerKilometre * (inMiles ? OrvoSettings.Instance.milesRatio : 1));
        return $"{NumberFormatter.NiceNumber(distance)} {Say(inMiles ? MilesFor(distance) : "km")}";
    }

    /// <summary>The key of the word for "miles" after a number.</summary>
    private static string MilesFor(long number)
    {
        if (LocalizationService.Instance.Localization != "Russian") return number == 1 ? "mileOne" : "miles";
        // In Russian the last digit decides: 21 миля, 22 мили, 25 миль, but 11 миль.
        return (number % 10, number / 10 % 10) switch
        {
            (_, 1) => "miles",
            (1, _) => "mileOne",
            ( >= 2 and <= 4, _) => "mileFew",
            _ => "miles",
        };
    }

    public static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
