using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Clans;

/// <summary>What the rest of the game asks of the clans in every scene.</summary>
public static class ClanServices
{
    public static void Start() => Locks.Register(LockedBy.Clan, static car => ClanCarLock.Of(CarPark.Now.Cars.GetValueOrDefault(car)?.pack));
}
