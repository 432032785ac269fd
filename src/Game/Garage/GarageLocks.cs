using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Garage;

/// <summary>What keeps cars and parts from the player while he is in the garage.</summary>
internal static class GarageLocks
{
    public static void Register(IMortal garage)
    {
        Register(LockedBy.Roulette, static item => Bonuses.Now.Roulettes?.GetEnabled().Any(roulette => roulette.Keeps(item)) == true);
        Register(LockedBy.Purchases, IsForPurchases);
        Register(LockedBy.Club, IsOfClub);

        void Register(LockedBy giver, Predicate<string> keeps) => Locks.Register(giver, item => keeps(item) ? new ItemLock(giver) : null, garage);
    }

    private static bool IsForPurchases(string item) => Bonuses.Now.PurchaseLevels.Exists(level => level.Keeps(item)
        && Bonuses.Now.PurchaseLevelsTaken?.rewards.Contains(level.id) != true);

    /// <summary>The car that members are given stays when their time is over, and waits until they come back.</summary>
    private static bool IsOfClub(string car) => Passes.Now.Membership?.status != true
        && CarPark.Now.Cars.GetValueOrDefault(car)?.pack is { } pack
        && OrvoSettings.Economy.Pack(pack)?.group == CarPackData.CarPackGroup.ClubMembership;
}
