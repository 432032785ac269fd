namespace Orvo.Engine.Audio;

/// <summary>Keeps the sum below full scale by turning it down just before it gets too loud.</summary>
internal sealed class Limiter
{
    /// <summary>The sound is held back by this many frames, so that the gain can fall in time.</summary>
    public const int Delay = 128;
    private const float Ceiling = 0.97f;
    /// <summary>How much the gain may rise again from one piece of sound to the next.</summary>
    private const float Recovery = 1.01f;

    private readonly float[] left = new float[Delay];
    private readonly float[] right = new float[Delay];
    private float heldNeed = 1;
    private float gain = 1;

    public void Apply(Span<float> left, Span<float> right)
    {
        for (var start = 0; start < left.Length; start += Delay) Turn(left.Slice(start, Delay), right.Slice(start, Delay));
    }

    // Plays the held piece while looking at the next. The gain at their border suits both, so a straight line between borders never exceeds either.
    private void Turn(Span<float> nextLeft, Span<float> nextRight)
    {
        var peak = 0f;
        for (var i = 0; i < Delay; i++) peak = Math.Max(peak, Math.Max(MathF.Abs(nextLeft[i]), MathF.Abs(nextRight[i])));
        var need = peak > Ceiling ? Ceiling / peak : 1;
        var target = Math.Min(Math.Min(need, heldNeed), gain * Recovery);
        var step = (target - gain) / Delay;
        for (var i = 0; i < Delay; i++)
        {
            (left[i], nextLeft[i]) = (nextLeft[i], left[i] * gain);
            (right[i], nextRight[i]) = (nextRight[i], right[i] * gain);
            gain += step;
        }
        gain = target;
        heldNeed = need;
    }
}
