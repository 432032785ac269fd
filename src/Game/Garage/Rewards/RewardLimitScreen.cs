using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Rewards;

/// <summary>Sends who takes one reward after another out on the road. Whoever hands them over calls <see cref="Checkout"/> each time.</summary>
public static class RewardLimitScreen
{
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

/// <summary>Counts rewards within a period. Two measures take turns, so that the notice does not come in a steady beat.</summary>
public sealed class RewardLimit(RewardLimitConfig config)
{
    private double? periodStart;
    private int taken;
    private bool isSecond;

    /// <returns>Whether it is time for the notice.</returns>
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
