using System.Runtime.CompilerServices;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Pieces that flow into one smooth body. Its surface is where the distance is zero.</summary>
/// <param name="other">Another body that it meets in a narrow fillet, as a jaw meets the neck, in place of flowing into it.</param>
internal sealed class Field(IReadOnlyList<Lump> lumps, Field? other = null)
{
    /// <summary>How wide the fillet is.</summary>
    private const float Fillet = 0.014f;

    /// <summary>Metres over which a bone's influence fades beyond its own pieces.</summary>
    private const float Pull = 0.017f;

    /// <summary>How far apart the direction of the surface is measured.</summary>
    private const float Step = 0.0012f;

    private readonly Lump[] lumps = [.. lumps];
    private readonly Field? other = other;

    public IReadOnlyList<Lump> Lumps => lumps;

    /// <summary>
    /// The width, in metres, over which the two mirrored halves round into each other. With 0, pieces beside the middle leave an edge there.
    /// </summary>
    public float Seam { get; init; }

    /// <summary>
    /// Whether the pieces describe both halves, as for hair with a parting. Otherwise they describe the half with positive x, and the other mirrors it.
    /// </summary>
    public bool IsWhole { get; init; }

    /// <summary>The same body with only the pieces that matter near a place.</summary>
    public Field Near(Vector3 center, float radius)
    {
        // Where something is carved out, the hollow is filled by pieces further away than the nearest one, so those count, too.
        var (least, half) = (Math.Max(Distance(center), 0), center with { X = Fold(center.X) });
        var found = new List<Lump>();
        foreach (var lump in lumps)
        {
            var distance = lump.Distance(half);
            // The radii are generous because near x = 0 pieces of the mirrored half count as well.
            if (lump.Carves ? distance < radius * 1.6f + lump.Melt + 0.01f : distance < least + radius * 3 + lump.Melt + 0.01f) found.Add(lump);
        }
        return new Field(found, other?.Near(center, radius)) { Seam = Seam, IsWhole = IsWhole };
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Distance(Vector3 point)
    {
        var beside = other?.Distance(point);
        point.X = Fold(point.X);
        // The pieces of a chain count as one piece, which is as near as the nearest of them. It melts into the others when the next chain begins.
        var (distance, chain, number, melt) = (1f, 1f, 0, 0f);
        foreach (ref readonly var lump in lumps.AsSpan())
        {
            var next = lump.Distance(point);
            if (lump.Chain != number) (distance, chain, number) = (number > 0 ? Melted(distance, chain, melt) : distance, 1, lump.Chain);
            if (number > 0) (chain, melt) = (Math.Min(chain, next), lump.Melt);
            else distance = lump.Carves ? -Melted(-distance, next, lump.Melt) : Melted(distance, next, lump.Melt);
        }
        if (number > 0) distance = Melted(distance, chain, melt);
        return beside is { } neighbour ? Melted(distance, neighbour, Fillet) : distance;
    }

    /// <summary>The same for many points at once.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector<float> Distance(Points points)
    {
        var beside = other?.Distance(points);
        if (!IsWhole)
            points = points with { X = Seam > 0 ? Vector.SquareRoot(points.X * points.X + new Vector<float>(Seam * Seam)) : Vector.Abs(points.X) };
        var (distance, chain, number, melt) = (Vector<float>.One, Vector<float>.One, 0, 0f);
        foreach (ref readonly var lump in lumps.AsSpan())
        {
            var next = lump.Distance(points);
            if (lump.Chain != number) (distance, chain, number) = (number > 0 ? Melted(distance, chain, melt) : distance, Vector<float>.One, lump.Chain);
            if (number > 0) (chain, melt) = (Vector.Min(chain, next), lump.Melt);
            else distance = lump.Carves ? -Melted(-distance, next, lump.Melt) : Melted(distance, next, lump.Melt);
        }
        if (number > 0) distance = Melted(distance, chain, melt);
        return beside is { } neighbour ? Melted(distance, neighbour, Fillet) : distance;
    }

    /// <summary>The direction out of the body.</summary>
    public Vector3 Normal(Vector3 at)
    {
        var (a, b, c, d) = (new Vector3(1, -1, -1), new Vector3(-1, -1, 1), new Vector3(-1, 1, -1), new Vector3(1, 1, 1));
        var sum = a * Distance(at + a * Step) + b * Distance(at + b * Step) + c * Distance(at + c * Step) + d * Distance(at + d * Step);
        return sum.LengthSquared() > 1e-16f ? Vector3.Normalize(sum) : Vector3.UnitY;
    }

    /// <summary>The same for many points at once.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Points Normal(in Points at)
    {
        var (a, b) = (Distance(at.Moved(Step, -Step, -Step)), Distance(at.Moved(-Step, -Step, Step)));
        var (c, d) = (Distance(at.Moved(-Step, Step, -Step)), Distance(at.Moved(Step, Step, Step)));
        var (x, y, z) = (a - b - c + d, c + d - a - b, b + d - a - c);
        var length = Vector.SquareRoot(x * x + y * y + z * z);
        var isFlat = Vector.LessThan(length, new Vector<float>(1e-8f));
        return new Points(Vector.ConditionalSelect(isFlat, Vector<float>.Zero, x / length), Vector.ConditionalSelect(isFlat, Vector<float>.One, y / length),
            Vector.ConditionalSelect(isFlat, Vector<float>.Zero, z / length));
    }

    /// <summary>The bones that carry a point of the surface, by how near their pieces are.</summary>
    /// <param name="mirror">For each bone the one on the other side, which carries the mirrored half; bones in the middle have their own.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Weigh(Vector3 point, Span<float> weights, int[] mirror)
    {
        weights.Clear();
        var least = float.MaxValue;
        var mirrored = point with { X = -point.X };
        foreach (ref readonly var lump in lumps.AsSpan())
            if (!lump.Carves) least = Math.Min(least, Math.Min(lump.Distance(point), lump.Distance(mirrored)));
        foreach (ref readonly var lump in lumps.AsSpan())
        {
            if (lump.Carves) continue;
            Put(weights, lump.Bone, lump.Distance(point));
            if (mirror[lump.Bone] != lump.Bone) Put(weights, mirror[lump.Bone], lump.Distance(mirrored));
        }

        void Put(Span<float> into, int bone, float distance) => into[bone] = Math.Max(into[bone], MathF.Exp((least - distance) / Pull));
    }

    // Mirrors a place onto the half that is described.
    private float Fold(float x) => IsWhole ? x : Seam > 0 ? MathF.Sqrt(x * x + Seam * Seam) : MathF.Abs(x);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float Melted(float a, float b, float melt)
    {
        if (melt <= 0) return Math.Min(a, b);
        var near = Math.Max(melt - MathF.Abs(a - b), 0) / melt;
        return Math.Min(a, b) - near * near * melt / 4;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector<float> Melted(Vector<float> a, Vector<float> b, float melt)
    {
        var least = Vector.Min(a, b);
        if (melt <= 0) return least;
        var near = Vector.Max(new Vector<float>(melt) - Vector.Abs(a - b), Vector<float>.Zero) / melt;
        return least - near * near * (melt / 4);
    }
}
