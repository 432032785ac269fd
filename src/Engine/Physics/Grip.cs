namespace Orvo.Engine.Physics;

/// <summary>
/// How well a tyre holds at each amount of slip: it rises to a best point and falls to what is left when it slides.
/// Values are shares of the load, times the stiffness.
/// </summary>
public readonly record struct Grip(float BestSlip, float Best, float SlideSlip, float Slide, float Stiffness = 1)
{
    /// <summary>The grip at a slip of either sign, without the sign.</summary>
    public float At(float slip)
    {
        slip = MathF.Abs(slip);
        var top = Math.Max(BestSlip, 0.01f);
        if (slip < top)
        {
            var part = slip / top;
            return Best * part * (2 - part) * Stiffness;
        }
        // A slide point that lies before the best one still takes some slip to reach.
        var end = Math.Max(SlideSlip, top * 2);
        return Maths.LerpFree(Best, Slide, Maths.Smooth((slip - top) / (end - top))) * Stiffness;
    }
}
