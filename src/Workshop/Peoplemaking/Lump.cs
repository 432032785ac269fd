using System.Runtime.CompilerServices;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>A piece of a body: ovals along a line, rounded at its ends.</summary>
internal readonly struct Lump
{
    private readonly Vector3 from, way, side, fore, along;
    private readonly float perLength;
    private readonly Vector2 first, last;
    private readonly float firstCap, lastCap, square;

    /// <param name="first">The two radii of the oval at the beginning of the line; "last" has those at its end.</param>
    /// <param name="wide">The direction in which the ovals' first radius lies.</param>
    /// <param name="square">0 is round, 1 nearly a box.</param>
    /// <param name="cap">How far the rounded ends reach beyond the line; with 0, as far as the smaller radius there.</param>
    public Lump(int bone, Vector3 from, Vector3 to, Vector2 first, Vector2 last, float melt, Vector3? wide = null, float square = 0, float cap = 0,
        bool carves = false)
    {
        (Bone, Melt, Carves, this.from, this.first, this.last, this.square) = (bone, melt, carves, from, first, last, square);
        way = to - from;
        var length = way.Length();
        perLength = length > 1e-6f ? 1 / (length * length) : 0;
        along = length > 1e-6f ? way / length : Vector3.UnitY;
        var hint = wide ?? (MathF.Abs(along.X) < 0.9f ? Vector3.UnitX : Vector3.UnitZ);
        side = Vector3.Normalize(hint - along * Vector3.Dot(hint, along));
        fore = Vector3.Cross(along, side);
        (firstCap, lastCap) = cap > 0 ? (cap, cap) : (Math.Min(first.X, first.Y), Math.Min(last.X, last.Y));
        Center = (from + to) / 2;
        Reach = length / 2 + Math.Max(Math.Max(first.X, first.Y), Math.Max(Math.Max(last.X, last.Y), cap));
    }

    /// <summary>The bone that carries the piece.</summary>
    public int Bone { get; }

    /// <summary>How far the piece flows into its neighbours.</summary>
    public float Melt { get; }

    /// <summary>Whether the piece is taken away from the body instead of added.</summary>
    public bool Carves { get; }

    /// <summary>Pieces with the same number form one lock of hair, without a bulge where they meet; 0 is for single pieces.</summary>
    public int Chain { get; init; }
    public Vector3 Center { get; }

    /// <summary>How far the piece reaches from its centre.</summary>
    public float Reach { get; }

    /// <summary>About how far a point is outside; negative inside.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float Distance(Vector3 point)
    {
        var off = point - from;
        var t = Math.Clamp(Vector3.Dot(off, way) * perLength, 0, 1);
        off -= way * t;
        var (w, d, c) = (first.X + (last.X - first.X) * t, first.Y + (last.Y - first.Y) * t, firstCap + (lastCap - firstCap) * t);
        var p = new Vector3(Vector3.Dot(off, side) / w, Vector3.Dot(off, fore) / d, Vector3.Dot(off, along) / c);
        var (round, slope) = (p.Length(), new Vector3(p.X / w, p.Y / d, p.Z / c).Length());
        if (round < 1e-5f) return -Math.Min(w, Math.Min(d, c));
        var distance = round * (round - 1) / slope;
        if (square <= 0) return distance;
        var p2 = p * p;
        var boxy = MathF.Sqrt(p2.Length());
        return distance + square * (boxy - round) * round / slope;
    }

    /// <summary>The same for many points at once.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector<float> Distance(in Points points)
    {
        var (x, y, z) = (points.X - new Vector<float>(from.X), points.Y - new Vector<float>(from.Y), points.Z - new Vector<float>(from.Z));
        var t = Vector.Min(Vector.Max((x * way.X + y * way.Y + z * way.Z) * perLength, Vector<float>.Zero), Vector<float>.One);
        (x, y, z) = (x - t * way.X, y - t * way.Y, z - t * way.Z);
        var (w, d, c) = (t * (last.X - first.X) + new Vector<float>(first.X), t * (last.Y - first.Y) + new Vector<float>(first.Y),
            t * (lastCap - firstCap) + new Vector<float>(firstCap));
        var (px, py, pz) = ((x * side.X + y * side.Y + z * side.Z) / w, (x * fore.X + y * fore.Y + z * fore.Z) / d, (x * along.X + y * along.Y + z * along.Z) / c);
        var (px2, py2, pz2) = (px * px, py * py, pz * pz);
        var round = Vector.SquareRoot(px2 + py2 + pz2);
        var (sx, sy, sz) = (px / w, py / d, pz / c);
        var perSlope = round / Vector.SquareRoot(sx * sx + sy * sy + sz * sz);
        var distance = perSlope * (round - Vector<float>.One);
        if (square > 0) distance += square * (Vector.SquareRoot(Vector.SquareRoot(px2 * px2 + py2 * py2 + pz2 * pz2)) - round) * perSlope;
        return Vector.ConditionalSelect(Vector.LessThan(round, new Vector<float>(1e-5f)), -Vector.Min(w, Vector.Min(d, c)), distance);
    }
}

/// <summary>As many places as the processor works on at once.</summary>
internal readonly record struct Points(Vector<float> X, Vector<float> Y, Vector<float> Z)
{
    public static int Count => Vector<float>.Count;

    /// <summary>The places of a list from an index on; past its end the last place is repeated.</summary>
    public static Points Of(ReadOnlySpan<Vector3> places, int first)
    {
        Span<float> all = stackalloc float[3 * Count];
        for (var i = 0; i < Count; i++)
        {
            var place = places[Math.Min(first + i, places.Length - 1)];
            (all[i], all[Count + i], all[2 * Count + i]) = (place.X, place.Y, place.Z);
        }
        return new Points(new(all), new(all[Count..]), new(all[(2 * Count)..]));
    }

    public Vector3 this[int i] => new(X[i], Y[i], Z[i]);

    public Points Moved(float x, float y, float z) => new(X + new Vector<float>(x), Y + new Vector<float>(y), Z + new Vector<float>(z));
}
