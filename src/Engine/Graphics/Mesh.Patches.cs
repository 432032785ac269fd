namespace Orvo.Engine.Graphics;

public sealed partial class Mesh
{
    /// <summary>Few enough to follow the edge of the view closely, and enough for the card to work on them in one go.</summary>
    private const int PatchTriangles = 128;

    /// <summary>Over so many metres a patch may spread before triangles that look the same way matter more to it than near ones.</summary>
    private const float WideAsTurned = 4;

    private Patch[][] patches = [];
    private int patched = -1;

    /// <summary>The patches of a list of triangles in their order; none when the list is drawn as a whole.</summary>
    internal Patch[] PatchesOf(int part) => patched == Version && part >= 0 && part < patches.Length ? patches[part] : [];

    /// <summary>Puts triangles that lie together and look the same way next to each other, so that patches of them can be left out where nobody sees them.</summary>
    private void SortIntoPatches()
    {
        foreach (var list in Triangles)
            if (list.Length > PatchTriangles * 6)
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

        // Halves of whole patches, across whatever the triangles differ most in.
        void Split(int start, int end)
        {
            if (end - start <= PatchTriangles)
            {
                Array.Sort(order, start, end - start);
                return;
            }
            var widest = traits.MaxBy(trait =>
            {
                var (low, high) = (float.MaxValue, float.MinValue);
                for (var i = start; i < end; i++) (low, high) = (MathF.Min(low, trait[order[i]]), MathF.Max(high, trait[order[i]]));
                return high - low;
            })!;
            for (var i = start; i < end; i++) keys[i] = widest[order[i]];
            Array.Sort(keys, order, start, end - start);
            var half = start + (end - start + PatchTriangles) / PatchTriangles / 2 * PatchTriangles;
            Split(start, half);
            Split(half, end);
        }
    }

    private void MeasurePatches()
    {
        patches = [.. Triangles.Select(list => list.Length <= PatchTriangles * 6 ? [] : Measure(list))];
        patched = Version;

        Patch[] Measure(int[] list) =>
            [.. list.Chunk(PatchTriangles * 3).Select(triangles => new Patch(Positions, triangles))];
    }
}

/// <summary>Some triangles that lie together, with what tells whether any of them can be seen.</summary>
internal readonly struct Patch
{
    /// <summary>Triangles that look more apart than this (as a cosine from the middle of their ways) always show some front.</summary>
    private const float MostSpread = 0.1f;

    private readonly Bounds box;

    /// <summary>From anywhere in a cone that begins at its tip, all triangles show their backs.</summary>
    private readonly Vector3 tip, facing;
    private readonly float spread;

    public Patch(Vector3[] corners, ReadOnlySpan<int> triangles)
    {
        Length = triangles.Length;
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        var sum = Vector3.Zero;
        foreach (var corner in triangles) (low, high) = (Vector3.Min(low, corners[corner]), Vector3.Max(high, corners[corner]));
        box = new Bounds(low, high);
        var normals = new Vector3[triangles.Length / 3];
        for (var i = 0; i < normals.Length; i++)
        {
            normals[i] = Normal(corners[triangles[i * 3]], corners[triangles[i * 3 + 1]], corners[triangles[i * 3 + 2]]);
            sum += normals[i];
        }
        facing = sum == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(sum);
        var least = 1f;
        foreach (var normal in normals)
            if (normal != Vector3.Zero) least = MathF.Min(least, Vector3.Dot(normal, facing));
        spread = float.MaxValue;
        if (least <= MostSpread) return;
        spread = MathF.Sqrt(1 - least * least);
        var back = float.MinValue;
        for (var i = 0; i < normals.Length; i++)
            if (normals[i] != Vector3.Zero)
                back = MathF.Max(back, Vector3.Dot(box.Center - corners[triangles[i * 3]], normals[i]) / Vector3.Dot(facing, normals[i]));
        tip = box.Center - facing * back;
    }

    /// <summary>How many indices it has.</summary>
    public int Length { get; }

    /// <param name="leeway">How far its corners may stray.</param>
    public bool IsIn(in Frustum frustum, float leeway) => frustum.Sees(new Bounds(box.Min - new Vector3(leeway), box.Max + new Vector3(leeway)));

    public bool ShowsFront(Vector3 eye)
    {
        var way = tip - eye;
        return Vector3.Dot(way, facing) <= spread * way.Length();
    }

    /// <summary>The way that a triangle looks; none when it is too narrow to be seen.</summary>
    public static Vector3 Normal(Vector3 a, Vector3 b, Vector3 c)
    {
        var across = Vector3.Cross(b - a, c - a);
        return across.LengthSquared() > 1e-12f ? Vector3.Normalize(across) : Vector3.Zero;
    }
}
