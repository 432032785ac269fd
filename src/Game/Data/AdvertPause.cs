using Orvo.Contract;
using Orvo.Online;

namespace Orvo.Game.Data;

/// <summary>
/// What an advert pays for, as far as it has to pause afterwards. AdvertPlacement names all that adverts pay for; the server knows only those names.
/// </summary>
public enum AdsReward
{
    Nothing,
    Chest,
    ChangeOil,
    ChangeTires,
}

/// <summary>An advert pays for the same thing again only after a while.</summary>
public static class AdvertPause
{
    private static readonly TimeSpan ForChest = TimeSpan.FromHours(4), ForService = TimeSpan.FromDays(1);

    /// <summary>When an advert for this pays again; a date long past if it does so already.</summary>
    public static DateTime EndFor(AdsReward reward)
    {
        var watched = Bonuses.Now.VideoCars;
        return reward switch
        {
            AdsReward.Chest => End(watched?.chestLastDate, ForChest),
            AdsReward.ChangeOil when Paid(0) => End(watched?.carLastDate, ForService),
            AdsReward.ChangeTires when Paid(1) => End(watched?.carLastDate, ForService),
            _ => default,
        };

        // Both services share one date, and repairedType tells which of them an advert has paid for.
        bool Paid(int service) => watched?.repairedType?.ElementAtOrDefault(service) is > 0;

        // A date that lies too far ahead comes from a clock that was wrong. The server ignores it too.
        static DateTime End(string? last, TimeSpan pause) =>
            IsoDate.Read(last) is { } date && (OnlineServices.Now - date).Duration() < pause ? date + pause : default;
    }

    public static bool IsOver(AdsReward reward) => EndFor(reward) <= OnlineServices.Now;
}
