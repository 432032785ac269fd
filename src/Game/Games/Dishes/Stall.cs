using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Dishes;

/// <summary>Lays new pickups at the points of a mini game whose pickups were taken, after a while and never under a car. Only the master uses it.</summary>
/// <param name="seconds">For how long a point stays empty.</param>
/// <param name="away">Metres within which no car may be when a pickup is laid.</param>
/// <param name="choose">Chooses what is laid at a point.</param>
internal sealed class Stall(EventBoosterSpawner spawner, float seconds, float away, Func<int, BoosterType> choose)
{
    /// <summary>Metres from a car within which no pickup is replaced: its driver would see it.</summary>
    private const float Sight = 30;

    /// <summary>For each empty point, when its time began: at first when it was seen empty, then when it was last tried in vain.</summary>
    private readonly Dictionary<int, double> emptySince = [];

    public void Refill()
    {
        foreach (var point in spawner.FreePoints.ToArray())
        {
            if (!emptySince.TryGetValue(point, out var since)) emptySince[point] = since = Clock.Time;
            if (Clock.Time - since < seconds) continue;
            emptySince[point] = Clock.Time;
            if (IsNearCar(spawner.Points[point], away)) continue;
            spawner.SpawnAtPointForAll(choose(point), point);
            emptySince.Remove(point);
        }
    }

    /// <summary>Replaces the pickups at a few points.</summary>
    public void Change(int count, Func<BoosterType, bool> mayGo)
    {
        int[] points = [.. spawner.Spawned.Keys];
        Random.Shared.Shuffle(points);
        foreach (var point in points)
        {
            if (count == 0) return;
            if (!mayGo(spawner.Spawned[point].boosterType) || IsNearCar(spawner.Points[point], Sight)) continue;
            spawner.SpawnAtPointForAll(choose(point), point);
            count--;
        }
    }

    private static bool IsNearCar(Vector3 place, float reach) =>
        GameManager.Instance!.currentGameMode.listOfCars.Exists(car => !car.IsDestroyed && Vector3.Distance(car.Position, place) <= reach);
}
