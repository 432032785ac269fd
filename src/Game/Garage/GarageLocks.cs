using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Garage;

/// <summary>What keeps cars and parts from the player while he is in the garage.</summary>
internal static class GarageLocks
{
    public static void Register(IMortal garage)
    {
        Locks.Register(LockedBy.RacePass, RacePassLock.Of, garage);
        Locks.Register(LockedBy.Event, EventLock.Of, garage);
        Register(LockedBy.Roulette, static item => Bonuses.Now.Roulettes?.GetEnabled().Any(roulette => roulette.Keeps(item)
            || roulette.slots.Exists(slot => slot.reward.Type == RewardType.SkinPart && OrvoSettings.Economy.GarmentsOf(slot.reward.Value).Contains(item))) == true);

        void Register(LockedBy giver, Predicate<string> keeps) => Locks.Register(giver, item => keeps(item) ? new ItemLock(giver) : null, garage);
    }
}
