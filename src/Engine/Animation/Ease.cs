namespace Orvo.Engine.Animation;

/// <summary>Ways to get from 0 to 1.</summary>
public static class Ease
{
    private const float Overshoot = 1.70158f;

    public static float Linear(float t) => t;

    public static float InOutSine(float t) => (1 - MathF.Cos(t * MathF.PI)) / 2;

    public static float InQuad(float t) => t * t;
    public static float OutQuad(float t) => 1 - InQuad(1 - t);

    public static float InCubic(float t) => t * t * t;
    public static float OutCubic(float t) => 1 - InCubic(1 - t);
    public static float InOutCubic(float t) => Both(InCubic, t);

    public static float InQuart(float t) => t * t * t * t;
    public static float OutQuart(float t) => 1 - InQuart(1 - t);

    /// <summary>Draws back before it sets out. <see cref="OutBack"/> passes the goal and returns, <see cref="InOutBack"/> does both.</summary>
    public static float InBack(float t) => t * t * ((Overshoot + 1) * t - Overshoot);
    public static float OutBack(float t) => 1 - InBack(1 - t);
    public static float InOutBack(float t) => Both(InBack, t);

    public static float OutBounce(float t)
    {
        const float Strength = 7.5625f;
        const float Width = 2.75f;
        if (t < 1 / Width) return Strength * t * t;
        if (t < 2 / Width) return Strength * (t -= 1.5f / Width) * t + 0.75f;
        if (t < 2.5f / Width) return Strength * (t -= 2.25f / Width) * t + 0.9375f;
        return Strength * (t -= 2.625f / Width) * t + 0.984375f;
    }

    /// <summary>Follows a curve: 0 stands for its time 0, and 1 for the time of its last key.</summary>
    public static Func<float, float> Along(Curve curve) => t => curve.Evaluate(t * curve.Length);

    private static float Both(Func<float, float> half, float t) => t < 0.5f ? half(t * 2) / 2 : 1 - half((1 - t) * 2) / 2;
}
