namespace Orvo.Content.Cars.Shaping;

/// <summary>A piece of skin, or any other surface, on its way to becoming part of a car.</summary>
public sealed class Patch
{
    public List<Vector3> Places { get; } = [];
    public List<Vector3> Normals { get; } = [];
    public List<(int A, int B, int C)> Triangles { get; } = [];

    public bool IsEmpty => Triangles.Count == 0;

    public int Add(Vector3 place, Vector3 normal)
    {
        Places.Add(place);
        Normals.Add(normal);
        return Places.Count - 1;
    }

    /// <summary>The chosen pieces of a sheet and their mirror images, joined in the middle of the car.</summary>
    public static Patch From(Sheet sheet, Func<int, bool> labels, bool left = true, bool right = true)
    {
        var patch = new Patch();
        var known = new Dictionary<(int Point, bool Mirrored), int>();
        for (var i = 0; i < sheet.Count; i++)
        {
            if (!labels(sheet.Labels[i])) continue;
            var (a, b, c) = sheet.Triangles[i];
            if (right) patch.Triangles.Add((Point(a, false), Point(b, false), Point(c, false)));
            if (left) patch.Triangles.Add((Point(a, true), Point(c, true), Point(b, true)));
        }
        patch.Triangles.RemoveAll(triangle => triangle.A == triangle.B || triangle.B == triangle.C || triangle.C == triangle.A);
        return patch;

        int Point(int point, bool mirrored)
        {
            var place = sheet.Places[point];
            if (place.X < 1e-4f) mirrored = false;
            if (known.TryGetValue((point, mirrored), out var index)) return index;
            var normal = sheet.Shell.Normal(sheet.At[point]);
            var side = mirrored ? new Vector3(-1, 1, 1) : Vector3.One;
            return known[(point, mirrored)] = patch.Add(place * side, normal * side);
        }
    }

    /// <summary>The open edges as closed chains of points, each with the surface on its right as seen from outside.</summary>
    public List<List<int>> Rims()
    {
        var next = new Dictionary<int, List<int>>();
        var edges = new HashSet<(int, int)>();
        foreach (var (a, b, c) in Triangles)
        {
            edges.Add((a, b));
            edges.Add((b, c));
            edges.Add((c, a));
        }
        foreach (var (a, b) in edges)
        {
            if (edges.Contains((b, a))) continue;
            if (!next.TryGetValue(a, out var list)) next[a] = list = [];
            list.Add(b);
        }
        var chains = new List<List<int>>();
        while (next.Count > 0)
        {
            var start = next.Keys.First();
            var chain = new List<int> { start };
            for (var at = start; next.TryGetValue(at, out var ways);)
            {
                var to = ways[^1];
                ways.RemoveAt(ways.Count - 1);
                if (ways.Count == 0) next.Remove(at);
                if (to == start) break;
                chain.Add(to);
                at = to;
            }
            if (chain.Count > 2) chains.Add(chain);
        }
        return chains;
    }

    /// <summary>Draws the open edges back by half a gap, so that a seam can be seen, and answers them.</summary>
    public List<List<int>> Shrink(float gap, Func<Vector3, bool>? where = null)
    {
        var rims = Rims();
        foreach (var rim in rims)
        {
            var inward = Inward(rim);
            for (var i = 0; i < rim.Count; i++)
                if (where?.Invoke(Places[rim[i]]) != false) Places[rim[i]] += inward[i] * gap;
        }
        return rims;
    }

    /// <summary>For each point of a rim the way into the surface, longer at sharp corners.</summary>
    public Vector3[] Inward(List<int> rim)
    {
        var ways = new Vector3[rim.Count];
        for (var i = 0; i < rim.Count; i++)
        {
            var (before, at, after) = (Places[rim[(i + rim.Count - 1) % rim.Count]], Places[rim[i]], Places[rim[(i + 1) % rim.Count]]);
            var normal = Normals[rim[i]];
            var first = Way(at - before, normal);
            var second = Way(after - at, normal);
            var sum = first + second;
            ways[i] = sum.LengthSquared() < 0.05f ? first : sum * (2 / Math.Max(sum.LengthSquared(), 0.8f));
        }
        return ways;

        static Vector3 Way(Vector3 edge, Vector3 normal)
        {
            var way = Vector3.Cross(normal, edge);
            return way.LengthSquared() < 1e-14f ? Vector3.Zero : Vector3.Normalize(way);
        }
    }

    /// <summary>Folds the edge of a sheet of metal inwards: down, then out below the neighbour so that no light comes through.</summary>
    public void Hem(List<List<int>> rims, float depth, float lip)
    {
        foreach (var rim in rims)
        {
            var inward = Inward(rim);
            var rows = new int[rim.Count, 4];
            for (var i = 0; i < rim.Count; i++)
            {
                var (place, normal) = (Places[rim[i]], Normals[rim[i]]);
                var out1 = -inward[i] / Math.Max(inward[i].Length(), 0.001f);
                rows[i, 0] = Add(place, Vector3.Normalize(normal + out1));
                rows[i, 1] = Add(place - normal * depth, out1);
                rows[i, 2] = Add(place - normal * depth, normal);
                rows[i, 3] = Add(place - normal * depth + out1 * lip, normal);
            }
            for (var i = 0; i < rim.Count; i++)
            {
                var j = (i + 1) % rim.Count;
                Quad(rows[i, 0], rows[i, 1], rows[j, 1], rows[j, 0]);
                if (lip > 0) Quad(rows[i, 2], rows[i, 3], rows[j, 3], rows[j, 2]);
            }
        }
    }

    public void Quad(int a, int b, int c, int d)
    {
        Triangles.Add((a, b, c));
        Triangles.Add((a, c, d));
    }

    /// <summary>The same surface moved along its normals.</summary>
    public Patch Moved(float out1)
    {
        var copy = new Patch();
        for (var i = 0; i < Places.Count; i++) copy.Add(Places[i] + Normals[i] * out1, Normals[i]);
        copy.Triangles.AddRange(Triangles);
        return copy;
    }
}
