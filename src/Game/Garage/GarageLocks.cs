/*
 * Registers a roulette lock for items that an enabled roulette keeps or offers through a skin part
 * slot; null means this rule sets no lock.
 */
using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Garage;

/// <summary>What the running roulettes give is not sold.</summary>
internal static class GarageLocks
{
    public static void Register(IMortal garage) => Locks.Register(LockedBy.Roulette, static item => IsPrize(item) ? new ItemLock(LockedBy.Roulette) : null, garage);

    /// <summary>
    /// Without roulettes the comparison with true fails, so nothing counts as a prize.
    /// </summary>
    private static bool IsPrize(string item) => Bonuses.Now.Roulettes?.GetEnabled().Any(roulette => roulette.Keeps(item)
        || roulette.slots.Exists(slot => slot.reward.Type == RewardType.SkinPart && OrvoSettings.Economy.GarmentsOf(slot.reward.Value).Contains(item))) == true;
}
