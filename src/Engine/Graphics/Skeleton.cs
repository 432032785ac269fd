namespace Orvo.Engine.Graphics;

/// <summary>The bones of a figure that wears several meshes. Their pose is worked out once a frame for all of them, and only if one is drawn.</summary>
/// <param name="root">The space of the meshes; every renderer stands there.</param>
/// <param name="bindPoses">As <see cref="Mesh.BindPoses"/>, for all bones.</param>
public sealed class Skeleton(Transform root, Transform[] bones, Matrix4x4[] bindPoses)
{
    private readonly Matrix4x4[] pose = new Matrix4x4[bones.Length];
    private long version = -1;
    private (BoneBuffer? Buffer, int Round, long Version, int Start) kept;

    public Transform Root => root;
    public IReadOnlyList<Transform> Bones => bones;

    /// <summary>Where the buffer holds the pose of this moment; puts it there if need be.</summary>
    internal int PlaceIn(BoneBuffer buffer)
    {
        var now = (long)root.Version;
        foreach (var bone in bones) now += bone.Version;
        if (kept.Buffer == buffer && kept.Round == buffer.Round && kept.Version == now) return kept.Start;
        if (version != now)
        {
            version = now;
            var toMesh = root.WorldInverse;
            for (var i = 0; i < pose.Length; i++) pose[i] = bindPoses[i] * bones[i].World * toMesh;
        }
        kept = (buffer, buffer.Round, now, buffer.Add(pose));
        return kept.Start;
    }
}
