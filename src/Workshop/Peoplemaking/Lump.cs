namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// A piece of a body: ovals along a line, rounded at its ends. Half a body is described, on the side of positive x; the other mirrors it.
/// </summary>
internal readonly struct Lump
{
    private readonly Vector3 from, way, side, fore, along;
    private readonly float perLength;
    private readonly Vector2 first, last;
    private readonly float firstCap, lastCap, square;

    /// <param name="wide">The direction in which the ovals' first radius lies.</param>
    /// <param name="square">0 is round, 1 nearly a box.</param>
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

    /// <summary>The bone that carries it.</summary>
    public int Bone { get; }

    /// <summary>How far it flows into its neighbours.</summary>
    public float Melt { get; }

    /// <summary>It is taken away instead of added.</summary>
    public bool Carves { get; }
    public Vector3 Center { get; }

    /// <summary>Nothing of it is further from the centre.</summary>
    public float Reach { get; }

    /// <summary>About how far a point is outside; negative inside.</summary>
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
}
