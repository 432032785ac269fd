using Orvo.Contract;
using Orvo.Online;

namespace Orvo.Game.Data;

/// <summary>What a video pays for.</summary>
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

    /// <summary>When it pays for this next; long ago for what never waits.</summary>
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

        // Oil and tyres share a date, but each is paid once.
        bool Paid(int service) => watched?.repairedType?.ElementAtOrDefault(service) is > 0;

        // The server takes a date far ahead for that of a clock that was wrong.
        static DateTime End(string? last, TimeSpan pause) =>
            IsoDate.Read(last) is { } date && (OnlineServices.Now - date).Duration() < pause ? date + pause : default;
    }

    public static bool IsOver(AdsReward reward) => EndFor(reward) <= OnlineServices.Now;
}
