namespace Orvo.Engine.Graphics;

/// <summary>The bones of a figure that wears several meshes. Their pose is worked out once a frame for all of them, and only if one is drawn.</summary>
/// <param name="root">The space of the meshes; every renderer stands there.</param>
/// <param name="bindPoses">As <see cref="Mesh.BindPoses"/>, for all bones.</param>
public sealed class Skeleton(Transform root, Transform[] bones, Matrix4x4[] bindPoses)
{
    private readonly Matrix4x4[] pose = new Matrix4x4[bones.Length];
    private long version = -1;
    private (BoneBuffer? Buffer, int Round, int Start) kept;

    /// <summary>Bones that follow others by themselves.</summary>
    public TwistBone[] Twists { get; init; } = [];

    /// <summary>Where the buffer holds the pose of this moment; puts it there if need be.</summary>
    internal int PlaceIn(BoneBuffer buffer)
    {
        var hasMoved = version != Version();
        if (hasMoved) Pose();
        if (hasMoved || kept.Buffer != buffer || kept.Round != buffer.Round) kept = (buffer, buffer.Round, buffer.Add(pose));
        return kept.Start;
    }

    private void Pose()
    {
        foreach (var twist in Twists) twist.Follow();
        version = Version();
        var toMesh = root.WorldInverse;
        for (var i = 0; i < pose.Length; i++) pose[i] = bindPoses[i] * bones[i].World * toMesh;
    }

    private long Version()
    {
        var sum = (long)root.Version;
        foreach (var bone in bones) sum += bone.Version;
        return sum;
    }
}

/// <summary>
/// A bone that takes a share of another's turn round its own length, so that a forearm turns with the hand and the wrist does not look wrung. Create it
/// while both bones are in the pose in which the figure was made.
/// </summary>
public sealed class TwistBone(Transform bone, Transform follows, Vector3 axis, float share)
{
    private readonly Quaternion rest = Quaternion.Inverse(follows.LocalRotation);

    internal void Follow()
    {
        var turn = follows.LocalRotation * rest;
        var along = Vector3.Dot(new Vector3(turn.X, turn.Y, turn.Z), axis);
        var angle = 2 * MathF.Atan2(along, turn.W);
        if (angle > MathF.PI) angle -= MathF.Tau;
        else if (angle < -MathF.PI) angle += MathF.Tau;
        bone.LocalRotation = Quaternion.CreateFromAxisAngle(axis, angle * share);
    }
}
