using System.Globalization;
using Orvo.Game.Base;

namespace Orvo.Game.Games.Toolbox;

/// <summary>A moment of the room's clock, as the tables of rooms and players hold it: the milliseconds since 1970 in digits.</summary>
internal static class RoomMoment
{
    /// <summary>Stands for a moment that was taken back.</summary>
    public static readonly string None = Text(DateTime.MinValue);

    /// <param name="seconds">Seconds of the room's clock.</param>
    public static string At(double seconds) => Text(DateTimeExtensions.PhotonTimeToDateTime(seconds));

    /// <summary>Seconds of the room's clock; null where there is no such moment.</summary>
    public static double? Read(string? text) =>
        text != None && long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var moment) ? moment / 1000.0 : null;

    private static string Text(DateTime date) => date.ToUnixTimestamp().ToString(CultureInfo.InvariantCulture);
}
