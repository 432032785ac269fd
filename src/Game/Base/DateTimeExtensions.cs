using Orvo.Online;

namespace Orvo.Game.Base;

public static class DateTimeExtensions
{
    /// <summary>A span of time that began no longer ago than this counts as whole: a week that has just begun is shown as 7 days, not as 6.</summary>
    public static readonly TimeSpan JustBegun = TimeSpan.FromMinutes(1);

    /// <summary>The time left until a date of the server.</summary>
    public static string ToTimerText(this DateTime dateTime) => (dateTime - OnlineServices.Now).ToTimerText(useOnlyHour: false);

    /// <summary>Whole days, or hours and minutes, or minutes and seconds.</summary>
    /// <param name="useOnlyHour">Counts days as hours: "50 h 10 min" and not "2 d".</param>
    public static string ToTimerText(this TimeSpan timeSpan, bool useOnlyHour)
    {
        if (timeSpan.TotalDays >= 1 && !useOnlyHour) return $"{(timeSpan + JustBegun).Days} {Unit("daysShort")}";
        if (timeSpan.TotalHours < 1) return $"{timeSpan.Minutes} {Unit("minutesShort")} {timeSpan.Seconds} {Unit("secondsShort")}";
        var hours = useOnlyHour ? (long)timeSpan.TotalHours : timeSpan.Hours;
        return $"{hours} {Unit("hoursShort")} {timeSpan.Minutes} {Unit("minutesShort")}";

        static string Unit(string key) => LocalizationService.Instance.GetTextByKey(key);
    }

    /// <summary>The room service's time, in seconds since 1970.</summary>
    public static DateTime PhotonTimeToDateTime(double seconds) => DateTime.UnixEpoch.AddMilliseconds(Math.Round(seconds * 1000));

    /// <summary>Milliseconds since 1970.</summary>
    public static long ToUnixTimestamp(this DateTime date) => (date.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;
}
