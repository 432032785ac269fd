using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;

namespace Orvo.Game.Match;

/// <summary>What a task or an activity of the map brings for one medal.</summary>
public sealed class RewardTableElement
{
    /// <summary>The result that earns it: at least so many points, metres or km/h, or at most so many seconds.</summary>
    public int scoreAmount;

    public TaskReward[] rewards = [];

    /// <summary>The same reward, with no more points for the race pass than the pass still takes today.</summary>
    public RewardTableElement Today => new()
    {
        scoreAmount = scoreAmount,
        rewards = [.. rewards.Select(static reward => reward.currency != Currency.EP ? reward
            : reward with { rewardAmount = Math.Min(reward.rewardAmount, Current<IRacePass>.It?.PointsLeft ?? 0) })],
    };
}

/// <param name="currency">None for career experience.</param>
public sealed record TaskReward(Currency? currency, int rewardAmount)
{
    /// <summary>VIP players earn more of everything but the points of events and passes.</summary>
    /// <param name="vip">
    /// Their factor for money. Experience grows by it here, too; only that of a match has its own, <see cref="Data.Passes.ExperienceMultiplier"/>.
    /// </param>
    public int AmountFor(float vip) => currency is Currency.SP or Currency.EP ? rewardAmount : (int)MathF.Floor(vip * rewardAmount);
}
