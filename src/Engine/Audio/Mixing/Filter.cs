namespace Orvo.Engine.Audio;

/// <summary>A filter of 12 dB an octave that stays steady however fast its frequency moves.</summary>
public struct Filter
{
    /// <summary>Without resonance.</summary>
    public const float Flat = 0.7071f;

    private float first, second;
    private float damping, a1, a2, a3;

    public void Tune(float frequency, float resonance = Flat)
    {
        var g = MathF.Tan(MathF.PI * Math.Clamp(frequency, 10, SoundClip.Rate * 0.45f) / SoundClip.Rate);
        damping = 1 / Math.Max(resonance, 0.05f);
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }

    /// <summary>Only what lies below the frequency.</summary>
    public float Low(float sample)
    {
        Step(sample, out _, out var low);
        return low;
    }

    /// <summary>Only what lies above the frequency.</summary>
    public float High(float sample)
    {
        Step(sample, out var band, out var low);
        return sample - damping * band - low;
    }

    /// <summary>Begins in the middle of a sound, as if it had been at work before.</summary>
    public void StartAt(float sample) => (first, second) = (0, sample);

    /// <summary>Only what lies around the frequency, at full strength in its middle.</summary>
    public float Band(float sample)
    {
        Step(sample, out var band, out _);
        return band * damping;
    }

    /// <summary>Removes the treble from a piece of sound while the frequency glides from one value to another.</summary>
    public void Low(Span<float> samples, float from, float to, float resonance = Flat)
    {
        var filter = this;
        var length = PieceLength(samples.Length, from, to);
        for (var start = 0; start < samples.Length; start += length)
        {
            filter.Tune(from + (to - from) * (start + length) / samples.Length, resonance);
            foreach (ref var sample in samples.Slice(start, length)) sample = filter.Low(sample);
        }
        this = filter;
        Settle();
    }

    /// <summary>Removes the bass from a piece of sound while the frequency glides from one value to another.</summary>
    public void High(Span<float> samples, float from, float to, float resonance = Flat)
    {
        var filter = this;
        var length = PieceLength(samples.Length, from, to);
        for (var start = 0; start < samples.Length; start += length)
        {
            filter.Tune(from + (to - from) * (start + length) / samples.Length, resonance);
            foreach (ref var sample in samples.Slice(start, length)) sample = filter.High(sample);
        }
        this = filter;
        Settle();
    }

    /// <summary>Removes the treble for both ears at once, which is hardly slower than for one.</summary>
    public static void Low(ref Filter leftEar, ref Filter rightEar, Span<float> left, Span<float> right, float from, float to, float resonance)
    {
        var (one, other) = (leftEar, rightEar);
        var length = PieceLength(left.Length, from, to);
        for (var start = 0; start < left.Length; start += length)
        {
            one.Tune(from + (to - from) * (start + length) / left.Length, resonance);
            other.TuneLike(one);
            for (var i = start; i < start + length; i++) (left[i], right[i]) = (one.Low(left[i]), other.Low(right[i]));
        }
        (leftEar, rightEar) = (one, other);
        leftEar.Settle();
        rightEar.Settle();
    }

    /// <summary>Removes the bass for both ears at once.</summary>
    public static void High(ref Filter leftEar, ref Filter rightEar, Span<float> left, Span<float> right, float from, float to, float resonance)
    {
        var (one, other) = (leftEar, rightEar);
        var length = PieceLength(left.Length, from, to);
        for (var start = 0; start < left.Length; start += length)
        {
            one.Tune(from + (to - from) * (start + length) / left.Length, resonance);
            other.TuneLike(one);
            for (var i = start; i < start + length; i++) (left[i], right[i]) = (one.High(left[i]), other.High(right[i]));
        }
        (leftEar, rightEar) = (one, other);
        leftEar.Settle();
        rightEar.Settle();
    }

    private void TuneLike(in Filter other) => (damping, a1, a2, a3) = (other.damping, other.a1, other.a2, other.a3);

    // A frequency that moves does so in steps too small to hear.
    private static int PieceLength(int samples, float from, float to) =>
        MathF.Abs(to - from) < from * 0.004f || samples % 16 != 0 ? samples : 16;

    private void Step(float sample, out float band, out float low)
    {
        var v = sample - second;
        band = a1 * first + a2 * v;
        low = second + a2 * first + a3 * v;
        first = 2 * band - first;
        second = 2 * low - second;
    }

    // Numbers near zero are slow to calculate with.
    private void Settle()
    {
        if (MathF.Abs(first) < 1e-15f) first = 0;
        if (MathF.Abs(second) < 1e-15f) second = 0;
    }
}
