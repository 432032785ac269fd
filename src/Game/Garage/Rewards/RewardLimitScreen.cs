using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Rewards;

/// <summary>Advises a player who takes one reward of his career after another to go for a drive. <see cref="Checkout"/> counts a reward.</summary>
public static class RewardLimitScreen
{
    /// <summary>20 rewards in a minute; by the second limit, 60 in ten minutes.</summary>
    private static readonly RewardLimitConfig Usual = new(20, 60, 60, 600);
    private static RewardLimit? limit;

    static RewardLimitScreen() => Loop.Restarted += static () => limit = null;

    public static void Checkout()
    {
        limit ??= new RewardLimit(RemoteConfigProvider.GetConfig<RewardLimitConfig>() ?? Usual);
        if (!limit.Count(RoomClient.Current.ServerTime)) return;
        PlayfabController.ReportAppMetricaEvent("RewardLimitScreenOpened");
        Overlay.Open("rewardPause", 820, static close =>
            [Text().Wrapped().Says("rewardPauseText"), MainButton("", close, "toTheRoad").Says("rewardPauseGo")]);
    }
}

/// <summary>Counts rewards within a period. Two limits take turns, so that the advice does not come at regular intervals.</summary>
public sealed class RewardLimit(RewardLimitConfig config)
{
    private double? periodStart;
    private int taken;
    private bool isSecond;

    /// <returns>Whether it is time for the advice.</returns>
    public bool Count(double now)
    {
        var (most, seconds) = isSecond
            ? (config.MaxRewardsPerPeriodSecondAlert, config.PeriodSecondsSecondAlert) : (config.MaxRewardsPerPeriod, config.PeriodSeconds);
        if (now - (periodStart ??= now) > seconds) (periodStart, taken) = (now, 0);
        if (++taken < most) return false;
        (periodStart, taken, isSecond) = (now, 0, !isSecond);
        return true;
    }
}
