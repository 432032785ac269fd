namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>
/// Joins points of a plane into triangles that are as regular as possible. A line of points is kept as a line when nothing else lies within half of
/// their spacing, so the edges of roads come out as they are.
/// </summary>
internal sealed class Triangulation
{
    private readonly (double X, double Y)[] points;
    private readonly List<int> corners = [];
    // The triangle across each side; side i of a triangle leads from its corner i to the next.
    private readonly List<int> across = [];
    // Sides that may have to be turned.
    private readonly Stack<int> doubtful = new();
    // The triangle that took the last point: the search for the next one begins there.
    private int last;

    private Triangulation(IReadOnlyList<Vector2> places)
    {
        points = new (double, double)[places.Count + 3];
        var random = new Random(1);
        var reach = 1.0;
        for (var i = 0; i < places.Count; i++)
        {
            // Exact rows and columns would make triangles without area.
            points[i] = (places[i].X + (random.NextDouble() - 0.5) * 2e-3, places[i].Y + (random.NextDouble() - 0.5) * 2e-3);
            reach = Math.Max(reach, Math.Max(Math.Abs(points[i].X), Math.Abs(points[i].Y)));
        }
        (points[^3], points[^2], points[^1]) = ((-reach * 30, -reach * 30), (reach * 30, -reach * 30), (0, reach * 30));
        Add(places.Count, places.Count + 1, places.Count + 2, -1, -1, -1);
    }

    /// <summary>Three indices a triangle, counter-clockwise with y up.</summary>
    public static int[] Join(IReadOnlyList<Vector2> places)
    {
        var made = new Triangulation(places);
        // Neighbours one after the other: the next triangle is always near.
        var order = Enumerable.Range(0, places.Count).OrderBy(i =>
        {
            var (column, row) = ((int)MathF.Floor(places[i].X / 30), (int)MathF.Floor(places[i].Y / 30));
            return ((long)row << 20) + (row % 2 == 0 ? column : -column);
        });
        foreach (var point in order) made.Insert(point);
        var triangles = new List<int>(made.corners.Count);
        for (var i = 0; i < made.corners.Count; i += 3)
            if (made.corners[i] < places.Count && made.corners[i + 1] < places.Count && made.corners[i + 2] < places.Count)
                triangles.AddRange([made.corners[i], made.corners[i + 1], made.corners[i + 2]]);
        return [.. triangles];
    }

    private void Insert(int point)
    {
        var triangle = Find(point);
        var (a, b, c) = (corners[triangle * 3], corners[triangle * 3 + 1], corners[triangle * 3 + 2]);
        var (ab, bc, ca) = (across[triangle * 3], across[triangle * 3 + 1], across[triangle * 3 + 2]);
        var (second, third) = (corners.Count / 3, corners.Count / 3 + 1);
        Set(triangle, a, b, point, ab, second, third);
        Add(b, c, point, bc, third, triangle);
        Add(c, a, point, ca, triangle, second);
        ReplaceNeighbour(bc, triangle, second);
        ReplaceNeighbour(ca, triangle, third);
        doubtful.Push(triangle * 3);
        doubtful.Push(second * 3);
        doubtful.Push(third * 3);
        while (doubtful.TryPop(out var side)) Improve(side);
        last = triangle;
    }

    /// <summary>Turns the side between two triangles when the point across lies too near.</summary>
    private void Improve(int side)
    {
        var (mine, other) = (side / 3, across[side]);
        if (other < 0) return;
        var theirs = other * 3;
        while (across[theirs] != mine) theirs++;
        var (a, b, point) = (corners[side], corners[Next(side)], corners[Next(Next(side))]);
        var far = corners[Next(Next(theirs))];
        if (!InCircle(a, b, point, far)) return;
        var (mineAfter, mineBefore) = (across[Next(side)], across[Next(Next(side))]);
        var (theirAfter, theirBefore) = (across[Next(theirs)], across[Next(Next(theirs))]);
        // The two triangles were joined by the side a-b; now they are joined by the side from point to far.
        Set(mine, a, far, point, theirAfter, other, mineBefore);
        Set(other, far, b, point, theirBefore, mineAfter, mine);
        ReplaceNeighbour(theirAfter, other, mine);
        ReplaceNeighbour(mineAfter, mine, other);
        doubtful.Push(mine * 3);
        doubtful.Push(other * 3);
    }

    /// <summary>The triangle in which a point lies.</summary>
    private int Find(int point)
    {
        var triangle = last;
        for (var steps = 0; steps < corners.Count; steps++)
        {
            var moved = false;
            for (var i = 0; i < 3; i++)
            {
                var side = triangle * 3 + i;
                if (Turn(corners[side], corners[Next(side)], point) >= 0 || across[side] < 0) continue;
                triangle = across[side];
                moved = true;
                break;
            }
            if (!moved) return triangle;
        }
        return triangle;
    }

    private static int Next(int side) => side % 3 == 2 ? side - 2 : side + 1;

    /// <summary>Above zero where the way from a over b to c turns left.</summary>
    private double Turn(int a, int b, int c)
    {
        var ((ax, ay), (bx, by), (cx, cy)) = (points[a], points[b], points[c]);
        return (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
    }

    private bool InCircle(int a, int b, int c, int d)
    {
        var (x, y) = points[d];
        var (ax, ay) = (points[a].X - x, points[a].Y - y);
        var (bx, by) = (points[b].X - x, points[b].Y - y);
        var (cx, cy) = (points[c].X - x, points[c].Y - y);
        return (ax * ax + ay * ay) * (bx * cy - cx * by) - (bx * bx + by * by) * (ax * cy - cx * ay) + (cx * cx + cy * cy) * (ax * by - bx * ay) > 1e-7;
    }

    private void Add(int a, int b, int c, int ab, int bc, int ca)
    {
        corners.AddRange([a, b, c]);
        across.AddRange([ab, bc, ca]);
    }

    private void Set(int triangle, int a, int b, int c, int ab, int bc, int ca)
    {
        var at = triangle * 3;
        (corners[at], corners[at + 1], corners[at + 2]) = (a, b, c);
        (across[at], across[at + 1], across[at + 2]) = (ab, bc, ca);
    }

    private void ReplaceNeighbour(int triangle, int old, int neighbour)
    {
        if (triangle < 0) return;
        for (var side = triangle * 3; side < triangle * 3 + 3; side++)
            if (across[side] == old)
            {
                across[side] = neighbour;
                return;
            }
    }
}
