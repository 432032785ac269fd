using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Shell.Promotion;
using Orvo.Online;

namespace Orvo.Game.Progression;

// What the event's points bring, and how to get them without driving. If the server refuses something, the player reads why.
public static partial class EventService
{
    // As many as the server allows, see its Player.EventAdvertsPerDay. The day's present counts as one of them.
    private const int AdvertsADay = 3;

    /// <summary>How many adverts were watched for points today. The first one of the day is a present.</summary>
    public static int AdsRewardCount => Own is { } own && own.PointsDate.Date == OnlineServices.Now.Date ? own.AdsRewardCount : 0;

    /// <summary>There are levels left, and points to be had for them: the day's present, or an advert to watch.</summary>
    public static bool CanWatchAds => Passes.Now.RunningEvent is { } running && CurrentPoints < running.LastLevelPoints
        && AdsRewardCount is var watched && watched < AdvertsADay && (watched == 0 || Current<IAdverts>.It is { IsRewardedLoaded: true });

    /// <summary>Levels of the running event. Those that need the pass are left out if the player has none and it is not for sale.</summary>
    public static IReadOnlyList<LevelDetail> Levels =>
        [.. (Passes.Now.RunningEvent?.LevelTable?.Levels ?? []).Where(static level => !level.Premium || HasPremium || MoneyOffers.AreShown)];

    public static IReadOnlyList<LevelDetail> UnreachedLevels => [.. Levels.Where(static level => !level.ExistPoints(CurrentPoints))];

    public static int UnclaimedRewardsCount => Levels.Count(static level => StateOf(level) == AwardState.Ready);

    public static AwardState StateOf(LevelDetail level) => Own?.ClaimedRewards.Contains(level.Level) == true ? AwardState.Taken
        : level.Premium && !HasPremium ? AwardState.NeedsPass
        : level.ExistPoints(CurrentPoints) ? AwardState.Ready
        : AwardState.Ahead;

    /// <summary>The first reward of a level for this player. What he owns already is replaced by something else.</summary>
    public static Reward RewardOf(LevelDetail level)
    {
        if (Own?.PaidRewards.TryGetValue(level.Level, out var paid) == true) return paid;
        var reward = level.Rewards[0];
        return reward.ReplaceReward is { } instead && StateOf(level) != AwardState.Taken && ((Reward)reward).IsOwned ? instead : reward;
    }

    /// <summary>What this many points cost, in gold.</summary>
    public static int CalculatePriceForPoints(int points) =>
        Passes.Now.RunningEvent is { ExchangeRate: > 0 and var rate } ? (points + rate - 1) / rate : 0;

    /// <summary>Takes the rewards of a level.</summary>
    /// <returns>What was given; null after a refusal.</returns>
    public static async Task<IReadOnlyList<ReceivedReward>?> ClaimReward(int level)
    {
        var passes = Passes.Now;
        var reply = await ServerApi.EventPass.ClaimReward(level).Told();
        if (!reply) return null;
        passes.EventPass = reply.Data.State;
        // Another player may have signed in meanwhile.
        if (passes == Passes.Now) RewardProvider.Receive(reply.Data.Rewards);
        PlayfabController.ReportAppMetricaEvent("Event", "ClaimReward", level);
        return reply.Data.Rewards;
    }

    public static Task<bool> BuyPoints(int points) => Ask("BuyEventPoints", points, () => ServerApi.EventPass.BuyPoints(points));

    /// <returns>Whether there were points: not if the advert was closed early or the server refused.</returns>
    public static async Task<bool> WatchAds()
    {
        if (AdsRewardCount > 0 && await ADS_Manager.Instance.ShowRewardedADS(AdvertPlacement.EventPoints) is null) return false;
        return await Ask("WatchEventAds", AdsRewardCount + 1, ServerApi.EventPass.WatchAdsReward);
    }

    private static async Task<bool> Ask(string report, int value, Func<Task<Reply<UserEventDetail>>> ask)
    {
        var passes = Passes.Now;
        var reply = await ask().Told();
        if (!reply) return false;
        passes.EventPass = reply.Data;
        PlayfabController.ReportAppMetricaEvent("Event", report, value);
        return true;
    }
}
