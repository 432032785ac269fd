using Orvo.Engine.Graphics;

namespace Orvo.Engine.Physics;

/// <summary>
/// Where one can go in a scene: a grid measured once from its colliders. Paths keep away from edges and cut corners where
/// nothing is in the way.
/// </summary>
public sealed partial class NavSurface
{
    private const float Diagonal = 1.41421356f;
    // What a cell beside an edge costs in addition, counted in cells.
    private const float EdgeCost = 2;
    // What stands between two cells parts them if it is higher than a kerb, in metres, and its normal points up by less than a slope's.
    private const float Kerb = 0.25f, Slope = 0.6f;

    // Each direction is followed by the opposite one.
    private static readonly (int X, int Z)[] Around = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (-1, -1), (1, -1), (-1, 1)];

    private readonly Vector3 corner;
    private readonly float cell;
    private readonly int columns;
    private readonly int rows;
    // All arrays below have one entry for each cell, row by row.
    private readonly float[] heights;
    /// <summary>How far each cell is from the nearest edge, 1 for one at an edge; 0 where nobody can stand.</summary>
    private readonly byte[] room;
    /// <summary>One bit for each direction in <see cref="Around"/> that a wall closes.</summary>
    private readonly byte[] walls;
    private readonly float step;
    private readonly float[] costs;
    private readonly int[] cameFrom;
    /// <summary>The last <see cref="search"/> that has reached each cell: so none has to clear what the one before left.</summary>
    private readonly int[] visited;
    private readonly PriorityQueue<int, float> open = new();
    private readonly List<int> cells = [];
    private int search;

    /// <summary>What lies this much higher or lower is another level.</summary>
    private float Clearance => step * 2 + 1;

    private NavSurface(Bounds area, float cell, float step)
    {
        (corner, this.cell, this.step) = (area.Min, cell, step);
        columns = Math.Max(1, (int)MathF.Ceiling(area.Size.X / cell));
        rows = Math.Max(1, (int)MathF.Ceiling(area.Size.Z / cell));
        var count = columns * rows;
        (heights, room, walls) = (new float[count], new byte[count], new byte[count]);
        (costs, cameFrom, visited) = (new float[count], new int[count], new int[count]);
    }

    /// <summary>Measures an area from above. What may be walked or driven on is chosen by layer and, if wanted, by what lies there.</summary>
    /// <param name="step">The greatest difference in height from one cell to the next.</param>
    public static NavSurface Measure(Bounds area, float cell = 2, float step = 0.8f, int layers = Layers.All, Func<Collider, bool>? allows = null)
    {
        var surface = new NavSurface(area, cell, step);
        var found = new List<Collider>();
        // Once all colliders have their places, rays only read the world, and all cores can ask at once.
        PhysicsWorld.Settle();
        Parallel.For(0, surface.heights.Length, i =>
        {
            surface.heights[i] = float.NaN;
            // A roof may hide the ground from above, as in a tunnel.
            var from = surface.Middle(i) with { Y = area.Max.Y };
            for (var roofs = 0; roofs < 3 && PhysicsWorld.Ray(from, -Vector3.UnitY, from.Y - area.Min.Y, out var hit, layers); roofs++)
            {
                if (hit.Normal.Y > 0.7f && hit.Body is null && allows?.Invoke(hit.Collider) != false && (roofs == 0 || HasRoom(hit.Point)))
                {
                    surface.heights[i] = hit.Point.Y;
                    break;
                }
                from = hit.Point - Vector3.UnitY * 0.05f;
            }
        });
        Parallel.For(0, surface.heights.Length, i =>
        {
            for (var direction = 0; direction < Around.Length; direction += 2)
                if (surface.Beside(i, direction, out var next) && HasWall(surface.Middle(i), surface.Middle(next))) surface.walls[i] |= (byte)(1 << direction);
        });
        surface.CloseWaysBack();
        surface.MeasureRoom();
        return surface;

        // Looks for a wall between two cells. Their heights do not show it: a fence is thin, and the side of a ramp is low near its foot.
        bool HasWall(Vector3 here, Vector3 there)
        {
            var (low, high) = here.Y < there.Y ? (here, there) : (there, here);
            return IsWallBetween(low, high, layers) || IsWallBetween(high, low, layers)
                || high.Y - low.Y > Kerb / 2 && IsWallBetween(low, high with { Y = low.Y }, layers);
        }

        bool HasRoom(Vector3 ground)
        {
            const float Size = 0.9f;
            lock (found)
            {
                PhysicsWorld.InSphere(ground + Vector3.UnitY * (Size + 0.4f), Size, found, layers);
                return found.Count == 0;
            }
        }
    }

    /// <summary>Whether one can stand here.</summary>
    public bool IsOn(Vector3 point) => CellAt(point) is var at and >= 0 && room[at] > 0 && MathF.Abs(heights[at] - point.Y) < Clearance;

    /// <summary>The nearest place to stand on, within some distance.</summary>
    public bool Nearest(Vector3 point, float within, out Vector3 found) => Nearest(point, within, inSight: false, out found);

    /// <param name="inSight">Only ground as high as the point, with no wall between.</param>
    private bool Nearest(Vector3 point, float within, bool inSight, out Vector3 found)
    {
        found = point;
        var reach = (int)MathF.Ceiling(within / cell);
        var (column, row) = ((int)((point.X - corner.X) / cell), (int)((point.Z - corner.Z) / cell));
        var best = float.MaxValue;
        for (var z = Math.Max(0, row - reach); z <= Math.Min(rows - 1, row + reach); z++)
            for (var x = Math.Max(0, column - reach); x <= Math.Min(columns - 1, column + reach); x++)
            {
                var at = z * columns + x;
                if (room[at] == 0) continue;
                var place = Middle(at);
                var distance = Vector3.DistanceSquared(place, point);
                if (distance >= best || distance > (within + cell) * (within + cell)) continue;
                // The ray starts at the place that was found: from the other end it would first hit the thing that looks for its way.
                if (inSight && (MathF.Abs(place.Y - point.Y) > step || IsWallBetween(place, point))) continue;
                (best, found) = (distance, place);
            }
        return best < float.MaxValue;
    }

    /// <summary>
    /// Finds the way to a place, or to the nearest ground if nobody can stand there. The list is cleared first and gets the corners of the way, its end
    /// included. False when there is no way.
    /// </summary>
    public bool FindPath(Vector3 start, Vector3 end, List<Vector3> path)
    {
        path.Clear();
        var (comesFromBelow, endsBelow) = (IsBelow(start), IsBelow(end));
        if (comesFromBelow && endsBelow && !IsWallBetween(end, start))
        {
            path.Add(end);
            return true;
        }
        if (!Entrance(start, comesFromBelow, out var first) || !Entrance(end, endsBelow, out var last)) return false;
        var (from, goal) = (CellAt(first), CellAt(last));
        if (!Search(from, goal)) return false;

        if (comesFromBelow) path.Add(first);
        cells.Clear();
        for (var at = goal; at != from; at = cameFrom[at]) cells.Add(at);
        cells.Add(from);
        cells.Reverse();
        // As far as one can see along the ground, the cells between do not matter.
        var reached = 0;
        while (reached < cells.Count - 1)
        {
            var next = reached + 1;
            while (next + 1 < cells.Count && IsClear(cells[reached], cells[next + 1])) next++;
            reached = next;
            path.Add(Middle(cells[reached]));
        }
        if (path.Count == 0) path.Add(last);
        if (endsBelow) path.Add(end);
        else if (IsOn(end)) path[^1] = end;
        return true;
    }

    /// <summary>Whether a bridge hides this place from above; the cell knows only the bridge.</summary>
    private bool IsBelow(Vector3 point) => CellAt(point) is var at and >= 0 && room[at] > 0 && heights[at] - point.Y >= Clearance;

    /// <summary>Where a way begins or ends: below a bridge that is the open ground beside it.</summary>
    private bool Entrance(Vector3 point, bool isBelow, out Vector3 found) =>
        isBelow && Nearest(point, cell * 8, inSight: true, out found) || Nearest(point, cell * 4, out found);

    /// <summary>Whether something fixed and steep stands between two places on the ground.</summary>
    private static bool IsWallBetween(Vector3 from, Vector3 to, int layers = Layers.All) =>
        PhysicsWorld.Ray(from + Vector3.UnitY * Kerb, to - from, Vector3.Distance(from, to) + Kerb, out var hit, layers)
        && hit.Body is null && MathF.Abs(hit.Normal.Y) < Slope;

    private bool Search(int start, int goal)
    {
        search++;
        open.Clear();
        costs[start] = 0;
        visited[start] = search;
        open.Enqueue(start, 0);
        while (open.TryDequeue(out var at, out var guess))
        {
            if (at == goal) return true;
            if (guess > costs[at] + Distance(at, goal) + 0.01f) continue;
            for (var direction = 0; direction < Around.Length; direction++)
            {
                if (!Neighbour(at, direction, out var next)) continue;
                var cost = costs[at] + (IsDiagonal(direction) ? Diagonal : 1) * (1 + EdgeCost / room[next] - EdgeCost / byte.MaxValue);
                if (visited[next] == search && costs[next] <= cost) continue;
                (visited[next], costs[next], cameFrom[next]) = (search, cost, at);
                open.Enqueue(next, cost + Distance(next, goal));
            }
        }
        return false;
    }

    private bool Neighbour(int at, int direction, out int next) => Beside(at, direction, out next) && (walls[at] & 1 << direction) == 0
        // No squeezing through between two corners.
        && (!IsDiagonal(direction) || (room[at + Around[direction].X] > 0 && room[at + Around[direction].Z * columns] > 0));

    private static bool IsDiagonal(int direction) => Around[direction] is not ((0, _) or (_, 0));

    /// <summary>The next cell, if there is ground about as high as here.</summary>
    private bool Beside(int at, int direction, out int next)
    {
        var (column, row) = (at % columns + Around[direction].X, at / columns + Around[direction].Z);
        next = row * columns + column;
        return column >= 0 && row >= 0 && column < columns && row < rows && MathF.Abs(heights[next] - heights[at]) <= step;
    }

    /// <summary>Walls were looked for in one of two opposite directions: each also closes the way back from the next cell.</summary>
    private void CloseWaysBack()
    {
        for (var i = 0; i < walls.Length; i++)
            for (var direction = 0; direction < Around.Length; direction += 2)
                if ((walls[i] & 1 << direction) != 0 && Beside(i, direction, out var next)) walls[next] |= (byte)(2 << direction);
    }

    /// <summary>Whether the straight way from one cell to another stays on the ground and away from edges.</summary>
    private bool IsClear(int a, int b)
    {
        var (x, z) = (a % columns, a / columns);
        var (toX, toZ) = (b % columns, b / columns);
        var pieces = Math.Max(Math.Abs(toX - x), Math.Abs(toZ - z)) * 2;
        var height = heights[a];
        for (var i = 1; i <= pieces; i++)
        {
            var t = i / (float)pieces;
            var at = (int)MathF.Round(z + (toZ - z) * t) * columns + (int)MathF.Round(x + (toX - x) * t);
            if (room[at] < 2 && at != b || room[at] == 0 || MathF.Abs(heights[at] - height) > step) return false;
            height = heights[at];
        }
        return true;
    }

    /// <summary>Fills <see cref="room"/>: spreads from the edges inwards, cell by cell.</summary>
    private void MeasureRoom()
    {
        var edge = new Queue<int>();
        for (var i = 0; i < heights.Length; i++)
        {
            room[i] = float.IsNaN(heights[i]) ? (byte)0 : byte.MaxValue;
            if (room[i] == 0) continue;
            var inside = walls[i] == 0;
            for (var direction = 0; direction < Around.Length; direction++) inside &= Beside(i, direction, out _);
            if (inside) continue;
            room[i] = 1;
            edge.Enqueue(i);
        }
        while (edge.TryDequeue(out var at))
            foreach (var (x, z) in Around)
            {
                var (column, row) = (at % columns + x, at / columns + z);
                var next = row * columns + column;
                if (column < 0 || row < 0 || column >= columns || row >= rows || room[next] <= room[at] + 1) continue;
                room[next] = (byte)(room[at] + 1);
                edge.Enqueue(next);
            }
    }

    private int CellAt(Vector3 point)
    {
        var (column, row) = ((int)MathF.Floor((point.X - corner.X) / cell), (int)MathF.Floor((point.Z - corner.Z) / cell));
        return column < 0 || row < 0 || column >= columns || row >= rows ? -1 : row * columns + column;
    }

    private Vector3 Middle(int at) =>
        new(corner.X + (at % columns + 0.5f) * cell, float.IsNaN(heights[at]) ? corner.Y : heights[at], corner.Z + (at / columns + 0.5f) * cell);

    private float Distance(int a, int b)
    {
        var (x, z) = (Math.Abs(a % columns - b % columns), Math.Abs(a / columns - b / columns));
        return Math.Max(x, z) + (Diagonal - 1) * Math.Min(x, z);
    }
}
