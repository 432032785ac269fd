namespace Orvo.Engine.Graphics;

/// <summary>
/// Draws a mesh whose corners hang on bones. While bones of its own all rest where they were bound, it costs no more than a plain mesh.
/// </summary>
public sealed class SkinnedRenderer : MeshRenderer
{
    private Matrix4x4[] pose = [];

    /// <summary>The i-th bone moves the corners that name i.</summary>
    public SceneObject[] Bones { get; set; } = [];

    /// <summary>The skeleton that it shares with others, in place of bones of its own.</summary>
    public Skeleton? Skeleton { get; set; }

    /// <summary>From this distance on a <see cref="DistantFigure"/> draws it together with the figure's other parts.</summary>
    internal float Until { get; set; } = float.MaxValue;

    internal override bool Rests => false;

    // The shadow of a moving figure is drawn anew in each frame, so its mesh must be simpler still.
    private protected override Mesh? SimpleMesh => Levels[Quality.DetailDistance < 1 ? Levels.Length - 1 : Math.Min(1, Levels.Length - 1)].Mesh;

    internal override Mesh? MeshAt(float distance) => distance < Until ? SimplerAt(distance) : null;

    /// <summary>The mesh for a distance, also where a <see cref="DistantFigure"/> draws it.</summary>
    internal Mesh? SimplerAt(float distance) => base.MeshAt(distance);

    /// <summary>Puts the pose into the buffer and answers where it starts; -1 when bones of its own all rest.</summary>
    internal int PlaceIn(BoneBuffer buffer) => Skeleton?.PlaceIn(buffer) ?? (Pose(out var moved) ? buffer.Add(moved) : -1);

    /// <summary>Computes where the bones have moved the corners; false when they rest.</summary>
    private bool Pose(out ReadOnlySpan<Matrix4x4> moved)
    {
        moved = default;
        if (Mesh is not { Bones.Length: > 0 } mesh || Bones.Length == 0) return false;
        var count = Math.Min(Bones.Length, mesh.BindPoses.Length);
        if (pose.Length < count) pose = new Matrix4x4[count];
        var toMesh = Transform.WorldInverse;
        var rests = true;
        for (var i = 0; i < count; i++)
        {
            pose[i] = mesh.BindPoses[i] * Bones[i].Transform.World * toMesh;
            rests = rests && IsNearIdentity(pose[i]);
        }
        moved = pose.AsSpan(0, count);
        return !rests;
    }

    private static bool IsNearIdentity(in Matrix4x4 m)
    {
        const float Turn = 1e-4f, Way = 5e-4f;
        return MathF.Abs(m.M11 - 1) < Turn && MathF.Abs(m.M22 - 1) < Turn && MathF.Abs(m.M33 - 1) < Turn
            && MathF.Abs(m.M12) < Turn && MathF.Abs(m.M13) < Turn && MathF.Abs(m.M21) < Turn
            && MathF.Abs(m.M23) < Turn && MathF.Abs(m.M31) < Turn && MathF.Abs(m.M32) < Turn
            && MathF.Abs(m.M41) < Way && MathF.Abs(m.M42) < Way && MathF.Abs(m.M43) < Way;
    }
}
