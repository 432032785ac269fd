using Orvo.Engine.Physics;

namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Searches a whole map for holes in the ground and for places from which no car gets back to a road.</summary>
public static class GroundSurvey
{
    private const float Cell = 4;

    /// <summary>How high a car climbs from one cell to the next.</summary>
    private const float Climb = 2.1f;
    /// <summary>How far it may fall.</summary>
    private const float Fall = 12;

    /// <summary>How many cells a hollow has at least for a whole car to fall into it.</summary>
    private const int SmallestTrap = 12;

    private static readonly (int X, int Z)[] Around = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    /// <summary>Places from which the game rescues a car, such as water, are no traps.</summary>
    public static IEnumerable<string> Survey(Bounds area, Func<Vector3, bool>? isRescued = null)
    {
        var (columns, rows) = ((int)(area.Size.X / Cell), (int)(area.Size.Z / Cell));
        var heights = new float[columns * rows];
        var isRoad = new bool[columns * rows];
        var holes = new List<Vector3>();
        for (var i = 0; i < heights.Length; i++)
        {
            // Looks down beside the middle of the cell: the ray must not hit a seam between two triangles.
            var above = new Vector3(area.Min.X + (i % columns + 0.537f) * Cell, area.Max.Y, area.Min.Z + (i / columns + 0.463f) * Cell);
            if (!PhysicsWorld.Ray(above, -Vector3.UnitY, area.Size.Y + 20, out var hit))
            {
                holes.Add(above with { Y = 0 });
                heights[i] = float.NaN;
                continue;
            }
            heights[i] = hit.Point.Y;
            // Where the game rescues a car, it is put back onto a road.
            isRoad[i] = hit.Collider.Surface?.Name == "Asphalt" || isRescued?.Invoke(hit.Point) == true;
        }
        if (holes.Count > 0) yield return $"the ground has {holes.Count} holes, one at {holes[0]}";

        var reached = Spread(fromRoads: true);
        var returns = Spread(fromRoads: false);
        var trapped = Enumerable.Range(0, heights.Length).Where(i => reached[i] && !returns[i]).ToHashSet();
        while (trapped.Count > 0)
        {
            var group = new List<int> { trapped.First() };
            trapped.Remove(group[0]);
            for (var i = 0; i < group.Count; i++)
                foreach (var next in Next(group[i]))
                    if (trapped.Remove(next)) group.Add(next);
            if (group.Count >= SmallestTrap) yield return $"no car gets out of the hollow at {At(group[group.Count / 2])}, {group.Count * Cell * Cell:0} m2";
        }

        // Finds all cells that a car can reach from the roads, or else all cells from which it can reach a road.
        bool[] Spread(bool fromRoads)
        {
            var found = (bool[])isRoad.Clone();
            var open = new Queue<int>(Enumerable.Range(0, heights.Length).Where(i => isRoad[i]));
            while (open.TryDequeue(out var at))
                foreach (var next in Next(at))
                {
                    var rise = fromRoads ? heights[next] - heights[at] : heights[at] - heights[next];
                    if (found[next] || !(rise < Climb && rise > -Fall)) continue;
                    found[next] = true;
                    open.Enqueue(next);
                }
            return found;
        }

        IEnumerable<int> Next(int at)
        {
            foreach (var (x, z) in Around)
                if (at % columns + x is var column && at / columns + z is var row && column >= 0 && row >= 0 && column < columns && row < rows)
                    yield return row * columns + column;
        }

        Vector3 At(int i) => new(area.Min.X + (i % columns + 0.5f) * Cell, heights[i], area.Min.Z + (i / columns + 0.5f) * Cell);
    }
}
