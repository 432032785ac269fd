using Orvo.Game.Commands;
using Orvo.Game.Match.Routes;

namespace Orvo.Places.Roads;

/// <summary>The shortest way over the slabs of the lava labyrinth, for the game's own driver.</summary>
internal static class LavaWay
{
    public static CurvePath Find()
    {
        var lava = Scenes.First<LabyrinthController>()!;
        var slabs = lava.Object.Transform.Children.Where(static thing => thing.Object.Name == "Slab").Select(static slab => slab.Position).ToList();
        // Slabs that lie no farther apart than this are neighbours.
        var apart = slabs.Skip(1).Min(slab => Vector3.Distance(slab, slabs[0])) * 1.1f;
        var (first, last) = (Under(lava.StartPlace), Under(lava.Finish.Transform));
        var onward = new Dictionary<Vector3, Vector3> { [last] = last };
        var reached = new Queue<Vector3>([last]);
        while (!onward.ContainsKey(first) && reached.TryDequeue(out var here))
            foreach (var next in slabs)
                if (Vector3.Distance(here, next) < apart && onward.TryAdd(next, here)) reached.Enqueue(next);
        List<Vector3> way = [first];
        while (way[^1] != last) way.Add(onward[way[^1]]);
        return PathLayer.OverGround(way, isLooped: false, isFlown: true);

        Vector3 Under(Transform mark) => slabs.MinBy(slab => Vector3.DistanceSquared(slab, mark.Position));
    }
}
