using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Clans;

/// <summary>What the rest of the game asks of the clans in every scene.</summary>
public static class ClanServices
{
    public static void Start() => Locks.Register(LockedBy.Clan, static car => IsLocked(car) ? new ItemLock(LockedBy.Clan) : null);

    // By the pack that it came in: a car of the same model that the player bought himself stays his.
    private static bool IsLocked(string car) =>
        CarPark.Now.Cars.TryGetValue(car, out var owned) && owned.pack is { Length: > 0 } pack && SocialServices.Now.Clan.IsCarLockedForLocal(pack, out _);
}
