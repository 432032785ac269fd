namespace Orvo.Workshop.Carmaking.Shaping;

/// <summary>A piece of skin, or any other surface, on its way to becoming part of a car.</summary>
public sealed class Patch
{
    public List<Vector3> Places { get; } = [];
    public List<Vector3> Normals { get; } = [];
    public List<(int A, int B, int C)> Triangles { get; } = [];

    /// <summary>The label of what lies beyond the open edges of a piece of skin, where something does.</summary>
    public Dictionary<(int From, int To), int> Beyond { get; } = [];

    public bool IsEmpty => Triangles.Count == 0;

    public int Add(Vector3 place, Vector3 normal)
    {
        Places.Add(place);
        Normals.Add(normal);
        return Places.Count - 1;
    }

    /// <summary>The pieces of a sheet whose labels are chosen, and their mirror images, joined in the middle of the car.</summary>
    /// <param name="left">Whether the mirror images are wanted: a sheet is the right half of a car.</param>
    /// <param name="owners">What <see cref="Sheet.Owners"/> returns; with it, the patch also knows what lies beyond its edges.</param>
    public static Patch From(Sheet sheet, Func<int, bool> isChosen, bool left = true, bool right = true, Dictionary<(int, int), int>? owners = null)
    {
        var patch = new Patch();
        var known = new Dictionary<(int Point, bool Mirrored), int>();
        for (var i = 0; i < sheet.Count; i++)
        {
            if (!isChosen(sheet.Labels[i])) continue;
            var (a, b, c) = sheet.Triangles[i];
            if (right) patch.Triangles.Add((Point(a, false), Point(b, false), Point(c, false)));
            if (left) patch.Triangles.Add((Point(a, true), Point(c, true), Point(b, true)));
            if (owners is null) continue;
            Meet(a, b);
            Meet(b, c);
            Meet(c, a);
        }
        patch.Triangles.RemoveAll(triangle => triangle.A == triangle.B || triangle.B == triangle.C || triangle.C == triangle.A);
        return patch;

        void Meet(int a, int b)
        {
            if (!owners.TryGetValue((b, a), out var other) || isChosen(other)) return;
            if (right) patch.Beyond[(Point(a, false), Point(b, false))] = other;
            if (left) patch.Beyond[(Point(b, true), Point(a, true))] = other;
        }

        int Point(int point, bool mirrored)
        {
            var place = sheet.Places[point];
            if (place.X < 1e-4f) mirrored = false;
            if (known.TryGetValue((point, mirrored), out var index)) return index;
            var normal = sheet.Normal(point);
            var side = mirrored ? new Vector3(-1, 1, 1) : Vector3.One;
            return known[(point, mirrored)] = patch.Add(place * side, normal * side);
        }
    }

    /// <summary>Turns every triangle so that its front is where its corners' normals point.</summary>
    public Patch Wound()
    {
        for (var i = 0; i < Triangles.Count; i++)
        {
            var (a, b, c) = Triangles[i];
            if (Vector3.Dot(Vector3.Cross(Places[b] - Places[a], Places[c] - Places[a]), Normals[a] + Normals[b] + Normals[c]) < 0) Triangles[i] = (a, c, b);
        }
        return this;
    }

    /// <summary>The open edges, each with its surface on the left as seen from outside.</summary>
    public List<(int From, int To)> Edges()
    {
        var edges = new HashSet<(int, int)>();
        foreach (var (a, b, c) in Triangles)
        {
            edges.Add((a, b));
            edges.Add((b, c));
            edges.Add((c, a));
        }
        return [.. edges.Where(edge => !edges.Contains((edge.Item2, edge.Item1)))];
    }

    /// <summary>For each point of these edges the direction into the surface, longer at sharp corners.</summary>
    public Dictionary<int, Vector3> Inward(IReadOnlyList<(int From, int To)> edges)
    {
        var directions = new Dictionary<int, (Vector3 Sum, int Count)>();
        foreach (var (from, to) in edges)
        {
            var direction = Inward(from, to);
            if (direction == Vector3.Zero) continue;
            foreach (var point in (ReadOnlySpan<int>)[from, to])
            {
                var known = directions.GetValueOrDefault(point);
                directions[point] = (known.Sum + direction, known.Count + 1);
            }
        }
        return directions.ToDictionary(pair => pair.Key, pair =>
        {
            var (sum, count) = pair.Value;
            return count < 2 ? sum : sum.LengthSquared() < 0.1f ? Vector3.Zero : sum * (2 / Math.Max(sum.LengthSquared(), 0.8f));
        });
    }

    /// <summary>The direction from one edge into the surface; zero where the edge has no length.</summary>
    public Vector3 Inward(int from, int to)
    {
        var direction = Vector3.Cross(Normals[from] + Normals[to], Places[to] - Places[from]);
        return direction.LengthSquared() < 1e-14f ? Vector3.Zero : Vector3.Normalize(direction);
    }

    /// <summary>Takes out triangles whose fronts look away from a direction.</summary>
    public void DropTurned(Vector3 direction) => Triangles.RemoveAll(triangle =>
        Vector3.Dot(Vector3.Cross(Places[triangle.B] - Places[triangle.A], Places[triangle.C] - Places[triangle.A]), direction) <= 0);

    public void Quad(int a, int b, int c, int d)
    {
        Triangles.Add((a, b, c));
        Triangles.Add((a, c, d));
    }

    /// <summary>The part of the surface whose triangles have their middles at wanted places.</summary>
    public Patch Where(Func<Vector3, bool> isWanted)
    {
        var chosen = Moved(0f);
        chosen.Triangles.RemoveAll(triangle => !isWanted((Places[triangle.A] + Places[triangle.B] + Places[triangle.C]) / 3));
        return chosen;
    }

    /// <summary>The part of the surface in front of a plane, cut off cleanly along it.</summary>
    /// <param name="plane">Any point of the plane.</param>
    public Patch Before(Vector3 plane, Vector3 normal)
    {
        var front = new Patch();
        var known = new Dictionary<(int, int), int>();
        var corners = new List<int>(4);
        foreach (var (a, b, c) in Triangles)
        {
            corners.Clear();
            foreach (var (from, to) in (ReadOnlySpan<(int, int)>)[(a, b), (b, c), (c, a)])
            {
                if (Off(from) >= 0) corners.Add(Between(from, from));
                if (Off(from) >= 0 != Off(to) >= 0) corners.Add(Between(Math.Min(from, to), Math.Max(from, to)));
            }
            for (var i = 2; i < corners.Count; i++) front.Triangles.Add((corners[0], corners[i - 1], corners[i]));
        }
        return front;

        float Off(int point) => Vector3.Dot(Places[point] - plane, normal);

        int Between(int from, int to)
        {
            if (known.TryGetValue((from, to), out var index)) return index;
            var share = from == to ? 0 : Off(from) / (Off(from) - Off(to));
            return known[(from, to)] = front.Add(Vector3.Lerp(Places[from], Places[to], share), Vector3.Lerp(Normals[from], Normals[to], share));
        }
    }

    /// <summary>The same surface moved along its normals.</summary>
    public Patch Moved(float distance)
    {
        var copy = new Patch();
        for (var i = 0; i < Places.Count; i++) copy.Add(Places[i] + Normals[i] * distance, Normals[i]);
        copy.Triangles.AddRange(Triangles);
        return copy;
    }

    /// <summary>The same surface moved in one direction.</summary>
    public Patch Moved(Vector3 offset)
    {
        var copy = new Patch();
        for (var i = 0; i < Places.Count; i++) copy.Add(Places[i] + offset, Normals[i]);
        copy.Triangles.AddRange(Triangles);
        return copy;
    }

    /// <summary>The same surface as seen from its other side.</summary>
    public Patch Turned()
    {
        var copy = new Patch();
        for (var i = 0; i < Places.Count; i++) copy.Add(Places[i], -Normals[i]);
        foreach (var (a, b, c) in Triangles) copy.Triangles.Add((a, c, b));
        return copy;
    }
}
