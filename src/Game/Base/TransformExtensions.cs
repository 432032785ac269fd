namespace Orvo.Game.Base;

public static class TransformExtensions
{
    /// <summary>Takes a pose below its parent, with the scale.</summary>
    public static void Pose(this Transform transform, TRS pose)
    {
        transform.SetLocalPose(pose.position, pose.rotation);
        transform.LocalScale = pose.scale;
    }
}
