namespace Orvo.Workshop.Peoplemaking;

/// <summary>What a triangle is made of, and which of its stuff's four colours it shows.</summary>
internal readonly record struct Dye(Stuff Stuff, byte Channel = 0);

/// <summary>The lists of triangles in a finished mesh, in this order.</summary>
internal enum Stuff : byte { Skin, Cloth, Clear, Hair, Eye }

/// <summary>A surface under the scissors: corners, triangles, and the dye of each triangle.</summary>
internal sealed class Sheet
{
    /// <summary>A cut that passes a corner this near, as a share of an edge, goes through the corner: no splinters.</summary>
    private const float Snap = 0.2f;

    public List<Vector3> Places { get; private set; } = [];
    public List<Vector3> Normals { get; private set; } = [];
    public List<int> Triangles { get; private set; } = [];
    public List<Dye> Dyes { get; private set; } = [];

    public int Add(Vector3 place, Vector3 normal)
    {
        Places.Add(place);
        Normals.Add(normal);
        return Places.Count - 1;
    }

    public void Add(int a, int b, int c, Dye dye)
    {
        Triangles.AddRange([a, b, c]);
        Dyes.Add(dye);
    }

    public Sheet Add(Sheet other)
    {
        var first = Places.Count;
        Places.AddRange(other.Places);
        Normals.AddRange(other.Normals);
        foreach (var corner in other.Triangles) Triangles.Add(first + corner);
        Dyes.AddRange(other.Dyes);
        return this;
    }

    public Sheet Dye(Dye dye)
    {
        Dyes = [.. Enumerable.Repeat(dye, Triangles.Count / 3)];
        return this;
    }

    /// <summary>Cuts along the line where a function is zero and throws the negative side away.</summary>
    public Sheet Cut(Func<Vector3, float> keep)
    {
        var positive = Split(keep);
        var (triangles, dyes) = (new List<int>(Triangles.Count), new List<Dye>(Dyes.Count));
        for (var i = 0; i < positive.Count; i++)
        {
            if (!positive[i]) continue;
            triangles.AddRange(Triangles.GetRange(3 * i, 3));
            dyes.Add(Dyes[i]);
        }
        (Triangles, Dyes) = (triangles, dyes);
        return Tidy();
    }

    /// <summary>Gives another dye to the positive side of a line, with a clean edge.</summary>
    public Sheet Paint(Func<Vector3, float> where, Dye dye, Stuff? only = null)
    {
        var positive = Split(where);
        for (var i = 0; i < positive.Count; i++)
            if (positive[i] && (only is null || Dyes[i].Stuff == only)) Dyes[i] = dye;
        return this;
    }

    /// <summary>Moves every corner.</summary>
    public Sheet Move(Func<Vector3, Vector3, Vector3> place)
    {
        for (var i = 0; i < Places.Count; i++) Places[i] = place(Places[i], Normals[i]);
        return this;
    }

    /// <summary>Folds open edges inwards, so that cloth has a thickness and shows no gap.</summary>
    /// <param name="stuff">Only edges of this.</param>
    public Sheet Hem(float depth, Stuff stuff = Stuff.Cloth, Func<Vector3, bool>? where = null)
    {
        var open = OpenEdges();
        var outwards = new Dictionary<int, Vector3>();
        foreach (var (from, to, triangle) in open)
        {
            var off = Vector3.Normalize(Vector3.Cross(Places[to] - Places[from], Normals[from]) + new Vector3(1e-9f));
            outwards[from] = outwards.GetValueOrDefault(from) + off;
            outwards[to] = outwards.GetValueOrDefault(to) + off;
        }
        var rims = new Dictionary<int, (int Outer, int Inner)>();
        foreach (var (from, to, triangle) in open)
        {
            if (Dyes[triangle].Stuff != stuff || where?.Invoke(Places[from]) == false) continue;
            var (a, b) = (Rim(from), Rim(to));
            Add(b.Outer, a.Outer, a.Inner, Dyes[triangle]);
            Add(b.Outer, a.Inner, b.Inner, Dyes[triangle]);
        }
        return this;

        (int Outer, int Inner) Rim(int corner)
        {
            if (rims.TryGetValue(corner, out var known)) return known;
            var (place, normal, off) = (Places[corner], Normals[corner], Vector3.Normalize(outwards[corner] + new Vector3(1e-9f)));
            return rims[corner] = (Add(place, Vector3.Normalize(off + normal * 0.3f)), Add(place - normal * depth, off));
        }
    }

    /// <summary>Edges with a triangle on one side only, in the triangle's direction.</summary>
    public List<(int From, int To, int Triangle)> OpenEdges()
    {
        var edges = new Dictionary<(int, int), int>();
        for (var i = 0; i < Triangles.Count; i++)
        {
            var (a, b) = (Triangles[i], Triangles[i % 3 == 2 ? i - 2 : i + 1]);
            if (!edges.Remove((b, a))) edges[(a, b)] = i / 3;
        }
        return [.. edges.Select(static edge => (edge.Key.Item1, edge.Key.Item2, edge.Value))];
    }

    /// <summary>Splits triangles along the zero line and tells which of them lie on its positive side.</summary>
    private List<bool> Split(Func<Vector3, float> line)
    {
        var values = new List<float>(Places.Count);
        foreach (var place in Places) values.Add(line(place));
        for (var i = 0; i < Triangles.Count; i++) Straighten(Triangles[i], Triangles[i % 3 == 2 ? i - 2 : i + 1]);

        var cuts = new Dictionary<(int, int), int>();
        var (triangles, dyes, positive) = (new List<int>(Triangles.Count), new List<Dye>(Dyes.Count), new List<bool>(Dyes.Count));
        for (var i = 0; i < Triangles.Count; i += 3)
        {
            var (a, b, c) = (Triangles[i], Triangles[i + 1], Triangles[i + 2]);
            var dye = Dyes[i / 3];
            // Turned until a is alone on its side, or lies on the line between the others.
            for (var turn = 0; turn < 3 && !IsAlone(values[a], values[b], values[c]); turn++) (a, b, c) = (b, c, a);
            var (va, vb, vc) = (values[a], values[b], values[c]);
            if (!IsAlone(va, vb, vc))
            {
                Put(a, b, c, va + vb + vc > 0);
            }
            else if (va == 0)
            {
                var cut = Between(b, c);
                Put(a, b, cut, vb > 0);
                Put(a, cut, c, vc > 0);
            }
            else
            {
                var (ab, ac) = (vb == 0 ? b : Between(a, b), vc == 0 ? c : Between(a, c));
                Put(a, ab, ac, va > 0);
                if (ab != b) Put(ab, b, c, va < 0);
                if (ac != c) Put(ab, c, ac, va < 0);
            }

            void Put(int p, int q, int r, bool side)
            {
                triangles.AddRange([p, q, r]);
                dyes.Add(dye);
                positive.Add(side);
            }
        }
        (Triangles, Dyes) = (triangles, dyes);
        return positive;

        static bool IsAlone(float a, float b, float c) =>
            a > 0 ? b <= 0 && c <= 0 && b + c < 0 : a < 0 ? b >= 0 && c >= 0 && b + c > 0 : b * c < 0;

        void Straighten(int a, int b)
        {
            if (values[a] * values[b] >= 0) return;
            var share = values[a] / (values[a] - values[b]);
            if (share < Snap) Bring(a, b, share);
            else if (share > 1 - Snap) Bring(b, a, 1 - share);
        }

        void Bring(int corner, int towards, float share)
        {
            Places[corner] = Vector3.Lerp(Places[corner], Places[towards], share);
            values[corner] = 0;
        }

        int Between(int a, int b)
        {
            var key = a < b ? (a, b) : (b, a);
            if (cuts.TryGetValue(key, out var known)) return known;
            var share = values[a] / (values[a] - values[b]);
            values.Add(0);
            return cuts[key] = Add(Vector3.Lerp(Places[a], Places[b], share), Vector3.Normalize(Vector3.Lerp(Normals[a], Normals[b], share)));
        }
    }

    private Sheet Tidy()
    {
        var kept = new Dictionary<int, int>();
        var (places, normals) = (new List<Vector3>(), new List<Vector3>());
        for (var i = 0; i < Triangles.Count; i++)
        {
            if (!kept.TryGetValue(Triangles[i], out var place))
            {
                kept[Triangles[i]] = place = places.Count;
                places.Add(Places[Triangles[i]]);
                normals.Add(Normals[Triangles[i]]);
            }
            Triangles[i] = place;
        }
        (Places, Normals) = (places, normals);
        return this;
    }
}
