using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Progression.EventPasses;
using Orvo.Game.Progression.RacePasses;

namespace Orvo.Game.Progression;

/// <summary>What keeps the player's passes up to date in every scene, and tells which items they lock.</summary>
public static class ProgressionServices
{
    public static void Start()
    {
        // Both are made when they are first asked for.
        _ = BattlePassManager.Instance;
        _ = EventKeeper.Instance;
        Locks.Register(LockedBy.Career, CareerLock.Of);
        Locks.Register(LockedBy.RacePass, RacePassLock.Of);
        Locks.Register(LockedBy.Event, EventLock.Of);
    }
}
