/*
 * Plays samples held in arrays at a gliding speed, with a cubic curve filling in the values
 * between them. Open gives each playing its own Reader, which shares the clip's arrays but keeps
 * its own place. Read makes samples while Skip only moves the place; both wrap it in a loop. Near
 * the clip's ends, At supplies the neighbours that are missing.
 */
namespace Orvo.Engine.Audio;

/// <summary>A clip whose samples lie in memory.</summary>
public sealed class SampledClip : SoundClip
{
    private readonly float[] left;
    private readonly float[]? right;

    public SampledClip(float[] left, float[]? right = null)
    {
        if (right is not null && right.Length != left.Length) throw new ArgumentException("Both sides of a clip are equally long.", nameof(right));
        this.left = left;
        this.right = right;
    }

    public int Frames => left.Length;
    public override float Length => (float)left.Length / Rate;
    public override bool IsStereo => right is not null;
    public ReadOnlySpan<float> Left => left;
    public ReadOnlySpan<float> Right => right ?? left;

    public override SoundReader Open(bool loop = false) => new Reader(this, loop);

    private sealed class Reader(SampledClip clip, bool loop) : SoundReader
    {
        /// <summary>
        /// Counted in frames, with a fraction. From 2^23 frames on, about 175 seconds, a float
        /// could hold no fraction any more.
        /// </summary>
        private double at;

        public override double Position
        {
            get => at / Rate;
            set => at = Math.Clamp(value * Rate, 0, clip.Frames);
        }

        public override int Read(Span<float> left, Span<float> right, float speed, float endSpeed)
        {
            var length = clip.Frames;
            // An empty clip ends here even as a loop, since at % 0 would be NaN.
            if (length == 0) return 0;
            var step = (double)speed;
            // From speed 1 to 2 over four frames the steps are 1, 1.25, 1.5 and 1.75; the next
            // block begins with 2.
            var change = (endSpeed - speed) / left.Length;
            for (var i = 0; i < left.Length; i++)
            {
                if (at >= length)
                {
                    if (!loop) return i;
                    // A remainder, not one subtraction, because a fast step can pass a short
                    // clip's length more than once.
                    at %= length;
                }
                var index = (int)at;
                var t = (float)(at - index);
                // Both takes four samples from index - 1 on, so all four must exist. A mono clip
                // leaves the right buffer untouched, which lets Voice pass an empty one.
                if (clip.right is not null && index >= 1 && index + 2 < length) Both(index, t, out left[i], out right[i]);
                else
                {
                    left[i] = Between(clip.left, index, t);
                    if (clip.right is not null) right[i] = Between(clip.right, index, t);
                }
                at += step;
                step += change;
            }
            return left.Length;
        }

        public override bool Skip(int frames, float speed)
        {
            at += frames * (double)speed;
            if (at < clip.Frames) return true;
            if (!loop || clip.Frames == 0) return false;
            at %= clip.Frames;
            return true;
        }

        // The same line through both sides: its weights are worked out once.
        private void Both(int index, float t, out float left, out float right)
        {
            var weights = Interpolation.Weights(t);
            left = Vector4.Dot(new Vector4(clip.left.AsSpan(index - 1, 4)), weights);
            right = Vector4.Dot(new Vector4(clip.right.AsSpan(index - 1, 4)), weights);
        }

        private float Between(float[] samples, int index, float t)
        {
            if (index < 1 || index + 2 >= samples.Length)
                return Interpolation.Cubic(At(samples, index - 1), samples[index], At(samples, index + 1), At(samples, index + 2), t);
            return Interpolation.Cubic(samples[index - 1], samples[index], samples[index + 1], samples[index + 2], t);
        }

        // Beyond its ends a loop goes on with its other end, anything else is silent.
        private float At(float[] samples, int index)
        {
            if ((uint)index < (uint)samples.Length) return samples[index];
            // In a loop of four samples, -1 becomes (-1 + 4) % 4 = 3 and 4 becomes 0.
            return loop ? samples[(index + samples.Length) % samples.Length] : 0;
        }
    }
}

/// <summary>
/// Both methods work out the same curve, so a change to one belongs in the other too. It meets b at
/// t = 0 and c at t = 1; halfway the weights are -0.0625, 0.5625, 0.5625 and -0.0625.
/// </summary>
internal static class Interpolation
{
    /// <summary>How much each of four samples weighs in the value between the middle two.</summary>
    public static Vector4 Weights(float t) =>
        ((new Vector4(-0.5f, 1.5f, -1.5f, 0.5f) * t + new Vector4(1, -2.5f, 2, -0.5f)) * t + new Vector4(-0.5f, 0, 0.5f, 0)) * t + new Vector4(0, 1, 0, 0);

    /// <summary>The value between b and c on a smooth line through four samples.</summary>
    public static float Cubic(float a, float b, float c, float d, float t)
    {
        var slope = (c - a) * 0.5f;
        var bend = a - 2.5f * b + 2 * c - 0.5f * d;
        var twist = (d - a) * 0.5f + (b - c) * 1.5f;
        return ((twist * t + bend) * t + slope) * t + b;
    }
}
