/*
 * Turns moments into culture-independent text and back, keeping milliseconds and dropping anything
 * finer.
 */
using System.Globalization;

namespace Orvo.Contract;

/// <summary>Moments as text, always universal time.</summary>
public static class IsoDate
{
    /// <summary>
    /// A moment of unspecified kind is taken as local time and shifted.
    /// </summary>
    public static string Write(DateTime moment) => moment.ToUniversalTime().ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture);

    /// <summary>
    /// Text without an offset counts as universal time; null or unreadable text gives null.
    /// </summary>
    public static DateTime? Read(string? text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out var moment)
            ? moment
            : null;
}
