namespace Orvo.Game.Base;

/// <summary>Small helpers for types of the engine and its packages.</summary>
public static partial class Extensions
{
    /// <summary>Follows a rotation like a damped spring.</summary>
    public static Quaternion SmoothDampQuaternion(Quaternion current, Quaternion target, ref float angularVelocity, float smoothTime)
    {
        const float AsGoodAsThere = 0.999999f;
        if (MathF.Abs(Quaternion.Dot(current, target)) > AsGoodAsThere) return current;
        var angle = Maths.Angle(current, target);
        if (angle <= 0) return current;
        var left = Maths.SmoothDamp(angle, 0, ref angularVelocity, smoothTime);
        return Quaternion.Slerp(current, target, Math.Clamp(1 - left / angle, 0, 1));
    }
}
