namespace Orvo.Workshop.Mapmaking.Props;

/// <summary>A part of a crown: where it hangs, and its half sizes.</summary>
internal readonly record struct Clump(float X, float Y, float Z, float Wide, float High)
{
    public Vector3 Center => new(X, Y, Z);
    public Vector3 Size => new(Wide, High, Wide);
}

/// <summary>
/// One closed skin of leaves around clumps that melt into each other: nothing is drawn inside it, and light flows over it
/// without edges. It is dark below and between the clumps, and bright towards the sky.
/// </summary>
internal sealed class TreeCrown(Clump[] clumps, string shade, string light)
{
    /// <summary>How sharply the clumps part: the higher, the deeper the clefts between them.</summary>
    private const float Grip = 4;

    /// <summary>Tells the leaves' shader to draw leaves all over the surface, which is a closed mass and not a single blade.</summary>
    public static readonly Vector2 Leafy = Vector2.UnitX;

    /// <summary>The same for the inside of such a mass, which lies in its own shade.</summary>
    public static readonly Vector2 Inner = -Vector2.UnitX;

    private readonly float low = clumps.Min(clump => clump.Y - clump.High), high = clumps.Max(clump => clump.Y + clump.High);
    private readonly float wide = clumps.Max(clump => new Vector2(clump.X, clump.Z).Length() + clump.Wide);
    private readonly Color dark = Color.Hex(shade), bright = Color.Hex(light);

    /// <summary>The middle of the whole crown, which is shaded like one ball around it.</summary>
    private Vector3 Middle => new(0, low + (high - low) * 0.42f, 0);

    /// <summary>Rings of corners between two poles; each ring is turned by half a side, so that no columns show.</summary>
    public Mesh Make(int sides, int rings)
    {
        var page = new MeshPage();
        var (bottom, top) = (Corner(-Vector3.UnitY), Corner(Vector3.UnitY));
        var last = Enumerable.Repeat(bottom, sides).ToArray();
        for (var ring = 0; ring < rings; ring++)
        {
            var (around, up) = MathF.SinCos(MathF.PI * (1 - (ring + 1f) / (rings + 1)));
            var next = new int[sides];
            for (var side = 0; side < sides; side++)
            {
                var (sin, cos) = MathF.SinCos((side + ring * 0.5f) * MathF.Tau / sides);
                next[side] = Corner(new Vector3(sin * around, up, cos * around));
            }
            for (var side = 0; side < sides; side++)
            {
                page.Triangle(last[(side + 1) % sides], next[side], last[side]);
                page.Triangle(last[(side + 1) % sides], next[(side + 1) % sides], next[side]);
            }
            last = next;
        }
        for (var side = 0; side < sides; side++) page.Triangle(last[(side + 1) % sides], top, last[side]);
        return page.ToMesh();

        int Corner(Vector3 way)
        {
            var place = Skin(way);
            var (outwards, strongest) = Outwards(place);
            // The crown is lit as a whole, and a little by its single clumps.
            var normal = Vector3.Normalize(outwards + 0.7f * Vector3.Normalize(place - Middle));
            var open = 0.75f * (place.Y - low) / (high - low) + 0.25f * outwards.Y + 0.5f * (strongest - 0.8f);
            return page.Corner(place, normal, Leafy, Color.Lerp(dark, bright, Maths.Smooth(open)));
        }
    }

    /// <summary>The outermost leaves in some direction from the middle.</summary>
    private Vector3 Skin(Vector3 way)
    {
        const float Step = 0.06f;
        var away = wide + high - low;
        while (away > Step && Density(Middle + way * away) < 1) away -= Step;
        var (inside, outside) = (away, away + Step);
        for (var i = 0; i < 5; i++)
        {
            var half = (inside + outside) / 2;
            (inside, outside) = Density(Middle + way * half) < 1 ? (inside, half) : (half, outside);
        }
        return Middle + way * inside;
    }

    private float Density(Vector3 place)
    {
        var sum = 0f;
        foreach (var clump in clumps) sum += Weight(clump, place);
        return sum;
    }

    private static float Weight(Clump clump, Vector3 place) => MathF.Exp(Grip * (1 - ((place - clump.Center) / clump.Size).LengthSquared()));

    /// <summary>The direction out of the leaves at a place, and the share of the strongest clump there: it is smallest in the clefts between clumps.</summary>
    private (Vector3 Way, float Strongest) Outwards(Vector3 place)
    {
        var (way, sum, most) = (Vector3.Zero, 0f, 0f);
        foreach (var clump in clumps)
        {
            var weight = Weight(clump, place);
            way += weight * (place - clump.Center) / (clump.Size * clump.Size);
            (sum, most) = (sum + weight, Math.Max(most, weight));
        }
        return (Vector3.Normalize(way), most / sum);
    }
}
