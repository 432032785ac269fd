namespace Orvo.Engine.Graphics;

public sealed partial class Mesh
{
    /// <summary>Triangles in a patch: few enough to follow the edge of the view closely, and enough for the card to work on them in one go.</summary>
    private const int PatchTriangles = 96;

    /// <summary>The most indices of a list that is always drawn as a whole: those of two patches.</summary>
    private const int LongestWhole = 2 * PatchTriangles * 3;

    /// <summary>
    /// When triangles are sorted into patches, this many metres between two of them count as much as a difference of 1 between their normals.
    /// </summary>
    private const float WideAsTurned = 16;

    /// <summary>
    /// Triangles in a patch of a mesh that cameras follow, such as a car's. They are sorted by the <see cref="FollowedSides"/> from which they are seen,
    /// so smaller patches leave out more.
    /// </summary>
    private const int FollowedTriangles = 24;

    /// <summary>By list of triangles.</summary>
    private Patch[][] patches = [];
    /// <summary>The <see cref="FollowedSides"/> of each triangle, if this is a mesh that cameras follow.</summary>
    private uint[]? sides;
    /// <summary>The version that the patches were measured in; in any other they no longer fit.</summary>
    private int patched = -1;

    /// <summary>The patches of a list of triangles in their order; none when the list is drawn as a whole.</summary>
    internal Patch[] PatchesOf(int part)
    {
        if (patched != Version) return [];
        // The whole mesh has patches only when it is a single list.
        if (part < 0) return patches.Length == 1 ? patches[0] : [];
        return part < patches.Length ? patches[part] : [];
    }

    /// <summary>Puts triangles that lie together and look the same way next to each other, so that patches of them can be left out where nobody sees them.</summary>
    private void SortIntoPatches()
    {
        foreach (var list in Triangles)
            if (list.Length > LongestWhole)
                SortIntoPatches(list);
    }

    private void SortIntoPatches(int[] list)
    {
        var count = list.Length / 3;
        var traits = new float[6][];
        for (var i = 0; i < traits.Length; i++) traits[i] = new float[count];
        for (var i = 0; i < count; i++)
        {
            var (a, b, c) = (Positions[list[i * 3]], Positions[list[i * 3 + 1]], Positions[list[i * 3 + 2]]);
            var (middle, normal) = ((a + b + c) / (3 * WideAsTurned), Patch.Normal(a, b, c));
            for (var axis = 0; axis < 3; axis++) (traits[axis][i], traits[axis + 3][i]) = (middle[axis], normal[axis]);
        }
        var order = new int[count];
        for (var i = 0; i < count; i++) order[i] = i;
        var keys = new float[count];
        Split(0, count);
        var sorted = new int[list.Length];
        for (var i = 0; i < count; i++) Array.Copy(list, order[i] * 3, sorted, i * 3, 3);
        sorted.CopyTo(list, 0);

        // Halves the triangles across whatever they differ most in, until each part is one patch.
        void Split(int start, int end)
        {
            if (end - start <= PatchTriangles)
            {
                Array.Sort(order, start, end - start);
                return;
            }
            var widest = traits.MaxBy(trait =>
            {
                var (sum, squares) = (0f, 0f);
                for (var i = start; i < end; i++) (sum, squares) = (sum + trait[order[i]], squares + trait[order[i]] * trait[order[i]]);
                return squares - sum * sum / (end - start);
            })!;
            for (var i = start; i < end; i++) keys[i] = widest[order[i]];
            Array.Sort(keys, order, start, end - start);
            var half = start + (end - start + PatchTriangles) / PatchTriangles / 2 * PatchTriangles;
            Split(start, half);
            Split(half, end);
        }
    }

    /// <summary>
    /// Cuts all large lists into patches, which can then be left out of a picture one by one. Triangles that follow each other in a list should already
    /// lie together.
    /// </summary>
    public void MeasurePatches()
    {
        patches = [.. Triangles.Select(list => list.Length <= LongestWhole ? [] : Measure(list))];
        patched = Version;

        Patch[] Measure(int[] list) => [.. list.Chunk(PatchSize * 3).Select((triangles, i) => new Patch(Positions, triangles, SidesOf(i)))];
    }

    /// <summary>Measures again the patches that have any of these corners.</summary>
    private void MeasurePatches(int first, int count)
    {
        for (var list = 0; list < patches.Length; list++)
            for (var i = 0; i < patches[list].Length; i++)
            {
                ref var patch = ref patches[list][i];
                if (patch.First < first + count && patch.Last >= first)
                    patch = new Patch(Positions, Triangles[list].AsSpan(i * PatchSize * 3, patch.Length), patch.Sides);
            }
        patched = Version;
    }

    private int PatchSize => sides is null ? PatchTriangles : FollowedTriangles;

    /// <summary>
    /// Sorts the triangles of a thing that cameras follow by the sides from which they are seen, so that such a camera can leave out what it cannot see.
    /// Only for a mesh with one list of triangles, after <see cref="Order"/>.
    /// </summary>
    /// <param name="seen">The <see cref="FollowedSides"/> of each triangle.</param>
    internal void Follow(uint[] seen)
    {
        var list = Triangles[0];
        var order = Enumerable.Range(0, seen.Length).OrderByDescending(triangle => FollowedSides.Weigh(seen[triangle])).ToArray();
        Triangles = [[.. order.SelectMany(triangle => list.AsSpan(triangle * 3, 3).ToArray())]];
        sides = [.. order.Select(triangle => seen[triangle])];
        OrderCorners();
    }

    private uint SidesOf(int patch)
    {
        if (sides is null) return uint.MaxValue;
        var all = 0u;
        foreach (var some in sides.AsSpan()[(patch * PatchSize)..Math.Min((patch + 1) * PatchSize, sides.Length)]) all |= some;
        return all;
    }
}

/// <summary>Some triangles that lie together, with what tells whether any of them can be seen.</summary>
internal readonly struct Patch
{
    /// <summary>When a triangle faces further away from the middle direction than this (a cosine), the patch always shows some front.</summary>
    private const float MostSpread = 0.1f;

    private readonly Bounds box;

    /// <summary>The tip of a cone. From anywhere inside the cone all triangles show their backs.</summary>
    private readonly Vector3 tip;
    /// <summary>The way that the triangles face.</summary>
    private readonly Vector3 facing;
    /// <summary>How far single triangles face away from that direction (a sine); float.MaxValue where some front always shows.</summary>
    private readonly float spread;

    public Patch(Vector3[] corners, ReadOnlySpan<int> triangles, uint sides)
    {
        (Length, Sides) = (triangles.Length, sides);
        (First, Last) = (int.MaxValue, 0);
        foreach (var corner in triangles) (First, Last) = (Math.Min(First, corner), Math.Max(Last, corner));
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        Span<Vector3> normals = stackalloc Vector3[triangles.Length / 3];
        var sum = Vector3.Zero;
        for (var i = 0; i < normals.Length; i++)
        {
            var (a, b, c) = (corners[triangles[i * 3]], corners[triangles[i * 3 + 1]], corners[triangles[i * 3 + 2]]);
            normals[i] = Normal(a, b, c);
            if (normals[i] == Vector3.Zero) continue;
            sum += normals[i];
            (low, high) = (Vector3.Min(low, Vector3.Min(a, Vector3.Min(b, c))), Vector3.Max(high, Vector3.Max(a, Vector3.Max(b, c))));
        }
        box = new Bounds(low, high);
        facing = sum == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(sum);
        var least = 1f;
        foreach (var normal in normals)
            if (normal != Vector3.Zero) least = MathF.Min(least, Vector3.Dot(normal, facing));
        spread = float.MaxValue;
        if (least <= MostSpread) return;
        spread = MathF.Sqrt(1 - least * least);
        var distance = float.MinValue;
        for (var i = 0; i < normals.Length; i++)
            if (normals[i] != Vector3.Zero)
                distance = MathF.Max(distance, Vector3.Dot(box.Center - corners[triangles[i * 3]], normals[i]) / Vector3.Dot(facing, normals[i]));
        tip = box.Center - facing * distance;
    }

    /// <summary>How many indices it has.</summary>
    public int Length { get; }

    /// <summary>The <see cref="FollowedSides"/> from which any of it can be seen.</summary>
    public uint Sides { get; }

    /// <summary>The lowest and the highest number among its corners.</summary>
    public int First { get; }
    public int Last { get; }

    /// <param name="leeway">How far its corners may stray.</param>
    public bool IsIn(in Frustum frustum, float leeway) => frustum.Sees(new Bounds(box.Min - new Vector3(leeway), box.Max + new Vector3(leeway)));

    public bool ShowsFront(Vector3 eye)
    {
        var way = tip - eye;
        return Vector3.Dot(way, facing) <= spread * way.Length();
    }

    /// <summary>The way that a triangle faces; zero when it is too narrow to be seen.</summary>
    public static Vector3 Normal(Vector3 a, Vector3 b, Vector3 c)
    {
        var across = Vector3.Cross(b - a, c - a);
        return across.LengthSquared() > 1e-12f ? Vector3.Normalize(across) : Vector3.Zero;
    }
}
