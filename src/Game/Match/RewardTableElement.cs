using Orvo.Contract;

namespace Orvo.Game.Match;

/// <summary>What a task or an activity of the map brings.</summary>
public sealed class RewardTableElement
{
    public TaskReward[] rewards = [];
}

/// <param name="currency">None for career experience.</param>
public sealed record TaskReward(Currency? currency, int rewardAmount)
{
    /// <summary>VIP players earn more of everything but the points of events and passes.</summary>
    public int AmountFor(float vip) => currency is Currency.SP or Currency.EP ? rewardAmount : (int)MathF.Floor(vip * rewardAmount);
}
