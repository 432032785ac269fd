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
            AdsReward.Chest => IsoDate.Read(watched?.chestLastDate) + ForChest ?? default,
            AdsReward.ChangeOil when Paid(0) => IsoDate.Read(watched?.carLastDate) + ForService ?? default,
            AdsReward.ChangeTires when Paid(1) => IsoDate.Read(watched?.carLastDate) + ForService ?? default,
            _ => default,
        };

        // Oil and tyres share a date, but each is paid once.
        bool Paid(int service) => watched?.repairedType?.ElementAtOrDefault(service) is > 0;
    }

    public static bool IsOver(AdsReward reward) => EndFor(reward) <= OnlineServices.Now;
}
