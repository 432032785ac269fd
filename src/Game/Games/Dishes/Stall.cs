using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Dishes;

/// <summary>Fills empty places again after a while, but never under a car. Only the master's does anything.</summary>
/// <param name="choose">What comes to a place.</param>
internal sealed class Stall(EventBoosterSpawner spawner, float seconds, float away, Func<int, BoosterType> choose)
{
    private readonly Dictionary<int, double> emptySince = [];

    public void Refill()
    {
        foreach (var point in spawner.FreePoints.ToArray())
        {
            if (!emptySince.TryGetValue(point, out var since)) emptySince[point] = since = Clock.Time;
            if (Clock.Time - since < seconds) continue;
            emptySince[point] = Clock.Time;
            if (IsTaken(spawner.Points[point])) continue;
            spawner.SpawnAtPointForAll(choose(point), point);
            emptySince.Remove(point);
        }
    }

    private bool IsTaken(Vector3 place) =>
        GameManager.Instance!.currentGameMode.listOfCars.Exists(car => !car.IsDestroyed && Vector3.Distance(car.Position, place) <= away);
}
