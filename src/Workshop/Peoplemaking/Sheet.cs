namespace Orvo.Workshop.Peoplemaking;

/// <summary>What a triangle is made of, and which of its stuff's four colours it shows.</summary>
/// <param name="Dark">How much darker, out of 100: seams, the edges of what is sewn on, lapels.</param>
internal readonly record struct Dye(Stuff Stuff, byte Channel = 0, byte Dark = 0);

/// <summary>What skin, hair and clothes are made of. A finished mesh has a list of triangles for each, in this order.</summary>
internal enum Stuff : byte { Skin, Cloth, Clear, Hair, Eye, Print, Shell, Leather, Denim, Wool, Silk, Nylon }

/// <summary>A surface that is being cut and dyed: corners, triangles, and the dye of each triangle.</summary>
internal sealed class Sheet
{
    /// <summary>A corner this near to a cut, as a share of the edge that is cut, moves onto it, which avoids splinters.</summary>
    private const float Snap = 0.2f;

    /// <summary>The same for a corner on an earlier cut, which must stay there: it moves by no more than can be seen.</summary>
    private const float SnapOfLined = 0.002f;

    /// <summary>For skirts, in place of a bone: the first for narrow ones, the second for wide ones, which move less than the legs.</summary>
    public const int Hanging = -2, Swinging = -3;

    public List<Vector3> Places { get; private set; } = [];
    public List<Vector3> Normals { get; private set; } = [];

    /// <summary>
    /// The bone that alone carries a corner. -1: the body's bones near by share it; <see cref="Hanging"/> and <see cref="Swinging"/>: both legs do.
    /// </summary>
    public List<int> Holders { get; private set; } = [];

    /// <summary>How bright a corner's colour is.</summary>
    public List<float> Shades { get; private set; } = [];

    /// <summary>
    /// Where a corner lies in the stuff's pattern, in metres. Hair: the distance across the strands. Cloth: the distance from the next hem, counted
    /// from 1, and the distance round the body from the seams at its sides.
    /// </summary>
    public List<Vector2> Grains { get; private set; } = [];

    /// <summary>Whether a corner lies on a line that was cut or painted: later cuts must not move it, or the line would fray.</summary>
    private List<bool> lined = [];
    public List<int> Triangles { get; private set; } = [];
    public List<Dye> Dyes { get; private set; } = [];

    /// <summary>How skin and lips, the first two colours, mix all four at a place: red cheeks, the shade of a beard. Only faces have this.</summary>
    public Func<Vector3, byte, Vector4>? Complexion { get; set; }

    /// <summary>Where a place lies on the picture that is printed there, from its upper left corner (0) to the lower right one (1).</summary>
    public Func<Vector3, Vector2>? Picture { get; set; }

    /// <summary>The shapes that keep light away from the surface; the bare body by default.</summary>
    public Field? Around { get; set; }

    /// <summary>Lines drawn on a face that must be seen from afar.</summary>
    public Stroke[] Strokes { get; set; } = [];

    /// <summary>The height over the ground down to which a shirt covers a skirt.</summary>
    public float? Covered { get; set; }

    /// <summary>How many triangles exist only because of seams: they don't count when the mesh is simplified by shares.</summary>
    public int Spare { get; private set; }

    /// <summary>Whether the mesh that is seen near by must keep the corner at a place; the simpler ones for afar need not.</summary>
    public Func<Vector3, bool>? IsKept { get; set; }

    public Sheet()
    {
    }

    /// <summary>A surface whose corners are carried by the body's bones near by.</summary>
    public Sheet(Vector3[] places, Vector3[] normals)
    {
        (Places, Normals) = ([.. places], [.. normals]);
        (Holders, Shades, Grains) = ([.. Enumerable.Repeat(-1, places.Length)], [.. Enumerable.Repeat(1f, places.Length)], [.. new Vector2[places.Length]]);
        lined = [.. new bool[places.Length]];
    }

    public int Add(Vector3 place, Vector3 normal, int holder = -1, float shade = 1, Vector2 grain = default)
    {
        Places.Add(place);
        Normals.Add(normal);
        Holders.Add(holder);
        Shades.Add(shade);
        Grains.Add(grain);
        lined.Add(false);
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
        Holders.AddRange(other.Holders);
        Shades.AddRange(other.Shades);
        Grains.AddRange(other.Grains);
        lined.AddRange(other.lined);
        foreach (var corner in other.Triangles) Triangles.Add(first + corner);
        Dyes.AddRange(other.Dyes);
        Spare += other.Spare;
        if (other.IsKept is { } fine) IsKept = IsKept is { } own ? at => own(at) || fine(at) : fine;
        return this;
    }

    /// <summary>Lets the mesh that is seen near by keep all corners.</summary>
    public Sheet Keep()
    {
        var places = Places.ToHashSet();
        IsKept = places.Contains;
        return this;
    }

    public Sheet Dye(Dye dye)
    {
        Dyes = [.. Enumerable.Repeat(dye, Triangles.Count / 3)];
        return this;
    }

    /// <summary>Changes cloth into another kind of cloth.</summary>
    /// <param name="but">The colour whose cloth is not changed.</param>
    public Sheet Weave(Stuff cloth, int? but = null)
    {
        for (var i = 0; i < Dyes.Count; i++)
            if (Dyes[i].Stuff == Stuff.Cloth && Dyes[i].Channel != but) Dyes[i] = Dyes[i] with { Stuff = cloth };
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

    /// <summary>Dyes one side of a line, where a function is positive, with a clean edge.</summary>
    public Sheet Paint(Func<Vector3, float> where, Dye dye, Stuff? only = null)
    {
        var positive = Split(where);
        for (var i = 0; i < positive.Count; i++)
            if (positive[i] && (only is null || Dyes[i].Stuff == only)) Dyes[i] = dye;
        return this;
    }

    /// <summary>Lays corners along a line, for shades that are finer than the mesh.</summary>
    public Sheet Crease(Func<Vector3, float> line)
    {
        Split(line);
        return this;
    }

    /// <summary>Draws a dark line, as clean as the seams of a car's body.</summary>
    /// <param name="off">The distance from the seam in metres, with opposite signs on its two sides.</param>
    /// <param name="where">Limits the seam to these places.</param>
    public Sheet Seam(Func<Vector3, float> off, float wide, byte dark, Func<Vector3, bool>? where = null)
    {
        // A seam is narrower than the triangles here, so they are cut along it.
        var before = Triangles.Count;
        Split(off);
        var within = Split(at => wide / 2 - MathF.Abs(off(at)));
        for (var i = 0; i < within.Count; i++)
            if (within[i] && where?.Invoke((Places[Triangles[3 * i]] + Places[Triangles[3 * i + 1]] + Places[Triangles[3 * i + 2]]) / 3) != false)
                Dyes[i] = Dyes[i] with { Dark = Math.Max(Dyes[i].Dark, dark) };
        Spare += (Triangles.Count - before) / 3;
        return this;
    }

    /// <summary>Lets a single bone carry the surface.</summary>
    public Sheet On(string bone)
    {
        Holders = [.. Enumerable.Repeat(BoneTree.Find(bone), Places.Count)];
        return this;
    }

    /// <summary>Lets both legs carry the surface, as it hangs between them.</summary>
    public Sheet Hang(bool isWide)
    {
        Holders = [.. Enumerable.Repeat(isWide ? Swinging : Hanging, Places.Count)];
        return this;
    }

    /// <summary>Darkens or lightens corners.</summary>
    public Sheet Shade(Func<Vector3, float> shade)
    {
        Many.For(Places.Count, i => Shades[i] *= shade(Places[i]));
        return this;
    }

    /// <summary>Lays the strands of hair: tells how far across them a place is.</summary>
    public Sheet Comb(Func<Vector3, float> across)
    {
        Many.For(Places.Count, i => Grains[i] = new Vector2(across(Places[i]), 0));
        return this;
    }

    /// <summary>
    /// Sets the threads of cloth: the functions tell how far a place is from the next hem, and how far round from the seams at the sides.
    /// </summary>
    public Sheet Thread(Func<Vector3, float> overHem, Func<Vector3, float> fromSeam)
    {
        Many.For(Places.Count, i => Grains[i] = new Vector2(1 + Math.Max(overHem(Places[i]), 0), fromSeam(Places[i])));
        return this;
    }

    /// <summary>The same surface on the other side of the body.</summary>
    public Sheet Mirrored()
    {
        var other = new Sheet();
        for (var i = 0; i < Places.Count; i++)
            other.Add(Places[i] with { X = -Places[i].X }, Normals[i] with { X = -Normals[i].X }, Holders[i] < 0 ? -1 : BoneTree.Mirror[Holders[i]], Shades[i],
                Grains[i]);
        for (var i = 0; i < Triangles.Count; i += 3) other.Add(Triangles[i], Triangles[i + 2], Triangles[i + 1], Dyes[i / 3]);
        return other;
    }

    /// <summary>Moves every corner.</summary>
    /// <param name="place">The new place, from the old one and the normal there.</param>
    public Sheet Move(Func<Vector3, Vector3, Vector3> place)
    {
        for (var i = 0; i < Places.Count; i++) Places[i] = place(Places[i], Normals[i]);
        return this;
    }

    /// <summary>Folds open edges inwards, so that cloth has a thickness and shows no gap.</summary>
    /// <param name="stuff">Only edges of this stuff.</param>
    /// <param name="inwards">Where the fold ends, instead of straight inwards by its depth; such a fold is lit like the surface.</param>
    /// <param name="dark">How much darker than the surface the fold is, in percent: it outlines cloth that lies on cloth of the same colour.</param>
    public Sheet Hem(float depth, Stuff stuff = Stuff.Cloth, Func<Vector3, bool>? where = null, Func<Vector3, Vector3>? inwards = null, byte dark = 0)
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
            var dye = Dyes[triangle] with { Dark = Math.Max(Dyes[triangle].Dark, dark) };
            Add(b.Outer, a.Outer, a.Inner, dye);
            Add(b.Outer, a.Inner, b.Inner, dye);
        }
        return this;

        (int Outer, int Inner) Rim(int corner)
        {
            if (rims.TryGetValue(corner, out var known)) return known;
            var (place, normal, off) = (Places[corner], Normals[corner], Vector3.Normalize(outwards[corner] + new Vector3(1e-9f)));
            var (holder, shade) = (Holders[corner], Shades[corner]);
            if (inwards is not null) return rims[corner] = (Add(place, normal, holder, shade), Add(inwards(place), normal, holder, shade * 0.8f));
            return rims[corner] = (Add(place, Vector3.Normalize(off + normal * 0.3f), holder, shade), Add(place - normal * depth, off, holder, shade * 0.6f));
        }
    }

    /// <summary>Computes the normals from the triangles. Where two triangles meet at more than this angle, in degrees, the edge stays hard.</summary>
    public Sheet Round(float angle)
    {
        var faces = new Vector3[Triangles.Count / 3];
        var around = Places.Select(static _ => new List<int>()).ToArray();
        for (var i = 0; i < faces.Length; i++)
        {
            var (a, b, c) = (Triangles[3 * i], Triangles[3 * i + 1], Triangles[3 * i + 2]);
            faces[i] = Vector3.Cross(Places[b] - Places[a], Places[c] - Places[a]);
            foreach (var corner in new[] { a, b, c }) around[corner].Add(i);
        }
        var first = Places.Count;
        var known = new Dictionary<(int, Vector3), int>();
        for (var i = 0; i < Triangles.Count; i++)
        {
            var (corner, own) = (Triangles[i], faces[i / 3]);
            var sum = Vector3.Zero;
            foreach (var face in around[corner])
                if (Maths.Angle(faces[face], own) < angle) sum += faces[face];
            var normal = sum.LengthSquared() > 1e-20f ? Vector3.Normalize(sum) : Vector3.UnitY;
            if (!known.TryGetValue((corner, normal), out var made)) known[(corner, normal)] = made = Add(Places[corner], normal, Holders[corner],
                Shades[corner], Grains[corner]);
            Triangles[i] = made;
        }
        return first == Places.Count ? this : Tidy();
    }

    /// <summary>Spreads the bend of a crease over several corners, so that light does not change abruptly there.</summary>
    public Sheet Soften()
    {
        for (var round = 0; round < 2; round++)
        {
            var sums = new Vector3[Places.Count];
            for (var i = 0; i < Triangles.Count; i += 3)
            {
                var (a, b, c) = (Triangles[i], Triangles[i + 1], Triangles[i + 2]);
                var sum = Normals[a] + Normals[b] + Normals[c];
                (sums[a], sums[b], sums[c]) = (sums[a] + sum, sums[b] + sum, sums[c] + sum);
            }
            for (var i = 0; i < sums.Length; i++) Normals[i] = Vector3.Normalize(sums[i] + new Vector3(1e-9f));
        }
        return this;
    }

    /// <summary>Lines the cloth: adds an inner side, darker than the outer one, and joins both along their edges.</summary>
    public Sheet Line(float depth)
    {
        var (corners, triangles) = (Places.Count, Triangles.Count);
        var edges = OpenEdges();
        for (var i = 0; i < corners; i++) Add(Places[i] - Normals[i] * depth, -Normals[i], Holders[i], Shades[i] * 0.9f, Grains[i]);
        for (var i = 0; i < triangles; i += 3) Add(corners + Triangles[i], corners + Triangles[i + 2], corners + Triangles[i + 1], Dyes[i / 3]);
        foreach (var (from, to, triangle) in edges)
        {
            Add(to, from, corners + from, Dyes[triangle]);
            Add(to, corners + from, corners + to, Dyes[triangle]);
        }
        return this;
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

    /// <summary>Splits triangles along the line where a function is zero, and tells which triangles are on its positive side.</summary>
    private List<bool> Split(Func<Vector3, float> line)
    {
        var all = new float[Places.Count];
        Many.For(all.Length, i => all[i] = line(Places[i]));
        var values = new List<float>(all);
        for (var i = 0; i < Triangles.Count; i++) Straighten(Triangles[i], Triangles[i % 3 == 2 ? i - 2 : i + 1]);

        var cuts = new Dictionary<(int, int), int>();
        var (triangles, dyes, positive) = (new List<int>(Triangles.Count), new List<Dye>(Dyes.Count), new List<bool>(Dyes.Count));
        for (var i = 0; i < Triangles.Count; i += 3)
        {
            var (a, b, c) = (Triangles[i], Triangles[i + 1], Triangles[i + 2]);
            var dye = Dyes[i / 3];
            // Turns the triangle until a is alone on its side, or lies on the line between the others.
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

        // Moves a corner onto the line where the line crosses an edge very close to it.
        void Straighten(int a, int b)
        {
            if (values[a] * values[b] >= 0) return;
            var share = values[a] / (values[a] - values[b]);
            if (share < Snap) Bring(a, b, share);
            else if (share > 1 - Snap) Bring(b, a, 1 - share);
        }

        void Bring(int corner, int towards, float share)
        {
            if (lined[corner] && share > SnapOfLined) return;
            Places[corner] = Vector3.Lerp(Places[corner], Places[towards], share);
            (values[corner], lined[corner]) = (0, true);
        }

        int Between(int a, int b)
        {
            var key = a < b ? (a, b) : (b, a);
            if (cuts.TryGetValue(key, out var known)) return known;
            var share = values[a] / (values[a] - values[b]);
            values.Add(0);
            cuts[key] = Add(Vector3.Lerp(Places[a], Places[b], share), Vector3.Normalize(Vector3.Lerp(Normals[a], Normals[b], share)), Holders[a],
                Shades[a] + (Shades[b] - Shades[a]) * share, Vector2.Lerp(Grains[a], Grains[b], share));
            lined[^1] = true;
            return cuts[key];
        }
    }

    /// <summary>Drops the corners that no triangle uses any more.</summary>
    private Sheet Tidy()
    {
        var kept = new Dictionary<int, int>();
        var (places, normals, holders) = (new List<Vector3>(), new List<Vector3>(), new List<int>());
        var (shades, grains, lines) = (new List<float>(), new List<Vector2>(), new List<bool>());
        for (var i = 0; i < Triangles.Count; i++)
        {
            if (!kept.TryGetValue(Triangles[i], out var place))
            {
                kept[Triangles[i]] = place = places.Count;
                places.Add(Places[Triangles[i]]);
                normals.Add(Normals[Triangles[i]]);
                holders.Add(Holders[Triangles[i]]);
                shades.Add(Shades[Triangles[i]]);
                grains.Add(Grains[Triangles[i]]);
                lines.Add(lined[Triangles[i]]);
            }
            Triangles[i] = place;
        }
        (Places, Normals, Holders, Shades, Grains, lined) = (places, normals, holders, shades, grains, lines);
        return this;
    }
}
