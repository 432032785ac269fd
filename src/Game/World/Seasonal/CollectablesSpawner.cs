namespace Orvo.Game.World.Seasonal;

/// <summary>
/// Numbered places of a map with at most one thing at each. All games of a room know the places by the same numbers, so a number is all they send.
/// </summary>
/// <param name="recipe">Builds a thing, with its <see cref="SeasonalPickup"/>.</param>
public sealed class CollectablesSpawner(SceneObject parent, IReadOnlyList<Vector3> points, Action<SceneObject> recipe)
{
    private readonly Dictionary<int, SeasonalPickup> spawned = [];

    public IReadOnlyList<Vector3> Points => points;

    /// <summary>What stands where.</summary>
    public IReadOnlyDictionary<int, SeasonalPickup> Spawned => spawned;

    public SeasonalPickup? GetAtPoint(int point) => spawned.GetValueOrDefault(point);

    public IEnumerable<int> GetPointsInRadius(Vector3 center, float radius) =>
        Enumerable.Range(0, points.Count).Where(point => Vector3.Distance(points[point], center) <= radius);

    /// <summary>As many different places as asked for, free or not; all of them if there are fewer.</summary>
    public int[] GetRandomPoints(int count)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(count, 1);
        var all = Enumerable.Range(0, points.Count).ToArray();
        Random.Shared.Shuffle(all);
        return all[..Math.Min(count, all.Length)];
    }

    /// <returns>The new thing; none where one stands already, or where there is no such place.</returns>
    public SeasonalPickup? TrySpawnAt(int point)
    {
        if (point < 0 || point >= points.Count || spawned.ContainsKey(point)) return null;
        var thing = new SceneObject($"Place {point}", parent) { Active = false };
        thing.Transform.Position = points[point];
        recipe(thing);
        thing.Active = true;
        return spawned[point] = thing.Get<SeasonalPickup>()!;
    }

    /// <summary>Frees a place, but leaves its thing standing: the caller destroys it when its last animation is over.</summary>
    public bool Release(int point) => spawned.Remove(point);

    public void DeSpawnAt(int point)
    {
        if (spawned.Remove(point, out var item)) item.Object.Destroy();
    }
}
