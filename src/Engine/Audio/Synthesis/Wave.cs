namespace Orvo.Engine.Audio;

/// <summary>
/// A sound that is being made from tones and noise, step by step:
/// <c>Wave.Noise(0.3f).LowPass(900).Decay(0.08f)</c>. The same steps always give the same sound.
/// </summary>
public sealed class Wave
{
    private float[] samples;

    private Wave(float[] samples) => this.samples = samples;

    public ReadOnlySpan<float> Samples => samples;
    public int Count => samples.Length;

    public static Wave Silence(float seconds) => new(new float[(int)(seconds * SoundClip.Rate)]);

    public static Wave Noise(float seconds, int seed = 1)
    {
        var noise = new Noise(seed);
        return Silence(seconds).Change((_, _) => noise.Next());
    }

    /// <summary>Soft crackle: single clicks at random, so many a second.</summary>
    public static Wave Grains(float seconds, float rate, int seed = 1)
    {
        var noise = new Noise(seed);
        var chance = rate / SoundClip.Rate;
        return Silence(seconds).Change((_, _) => (noise.Next() + 1) / 2 < chance ? noise.Next() : 0);
    }

    public static Wave Tone(float seconds, float hertz) => Silence(seconds).Ring(hertz, 1, float.PositiveInfinity);

    /// <summary>A sine whose pitch moves with time.</summary>
    public static Wave Tone(float seconds, Func<float, float> hertz)
    {
        var phase = 0.0;
        return Silence(seconds).Change((_, time) =>
        {
            var sample = (float)Math.Sin(phase);
            phase += 2 * Math.PI * hertz(time) / SoundClip.Rate;
            return sample;
        });
    }

    /// <summary>Sines over one ground tone: each partial is a multiple of its pitch with a loudness and a time to fade to a third.</summary>
    public static Wave Struck(float seconds, float hertz, params ReadOnlySpan<(float Multiple, float Gain, float Fade)> partials)
    {
        var wave = Silence(seconds);
        foreach (var (multiple, gain, fade) in partials)
            if (hertz * multiple < SoundClip.Rate * 0.45f) wave.Ring(hertz * multiple, gain, fade);
        return wave;
    }

    /// <summary>Replaces each sample by what the function makes of it and its time in seconds.</summary>
    public Wave Change(Func<float, float, float> change)
    {
        for (var i = 0; i < samples.Length; i++) samples[i] = change(samples[i], (float)i / SoundClip.Rate);
        return this;
    }

    public Wave Gain(float factor) => Change((sample, _) => sample * factor);

    /// <summary>Lays another wave over this one; what reaches beyond the end is cut.</summary>
    public Wave Add(Wave other, float at = 0, float gain = 1)
    {
        var start = (int)(at * SoundClip.Rate);
        for (var i = 0; i < other.Count && start + i < samples.Length; i++)
            if (start + i >= 0) samples[start + i] += other.samples[i] * gain;
        return this;
    }

    /// <summary>Rises for a moment, then fades: after <paramref name="fade"/> seconds about a third is left, after as many again a third of that.</summary>
    public Wave Decay(float fade, float rise = 0.001f)
    {
        var rising = (int)(rise * SoundClip.Rate);
        var gain = 1.0;
        var step = Math.Exp(-1 / (fade * SoundClip.Rate));
        for (var i = 0; i < samples.Length; i++)
        {
            if (i < rising) samples[i] *= (float)i / rising;
            else samples[i] *= (float)(gain *= step);
        }
        return this;
    }

    /// <summary>Follows a line of loudness through points of time.</summary>
    public Wave Follow(params ReadOnlySpan<(float Time, float Gain)> points)
    {
        const int Piece = 64;
        var line = Curve.Through(points);
        var gain = line.Evaluate(0);
        for (var start = 0; start < samples.Length; start += Piece)
        {
            var step = (line.Evaluate((float)(start + Piece) / SoundClip.Rate) - gain) / Piece;
            for (var i = start; i < Math.Min(start + Piece, samples.Length); i++) samples[i] *= gain += step;
        }
        return this;
    }

    public Wave LowPass(float hertz) => Filtered(_ => hertz, Filter.Flat, static (ref filter, sample) => filter.Low(sample));
    public Wave HighPass(float hertz) => Filtered(_ => hertz, Filter.Flat, static (ref filter, sample) => filter.High(sample));
    public Wave Band(float hertz, float resonance = 2) => Filtered(_ => hertz, resonance, static (ref filter, sample) => filter.Band(sample));
    public Wave LowPass(Func<float, float> hertz, float resonance = Filter.Flat) =>
        Filtered(hertz, resonance, static (ref filter, sample) => filter.Low(sample));
    public Wave Band(Func<float, float> hertz, float resonance = 2) => Filtered(hertz, resonance, static (ref filter, sample) => filter.Band(sample));

    /// <summary>Pushes it into a soft ceiling, which adds warmth and then grit.</summary>
    public Wave Drive(float amount)
    {
        foreach (ref var sample in samples.AsSpan()) sample = Saturate(sample * amount);
        return this;
    }

    /// <summary>A ceiling at 1 that is reached gently.</summary>
    public static float Saturate(float sample)
    {
        sample = Math.Clamp(sample, -3, 3);
        return sample * (27 + sample * sample) / (27 + 9 * sample * sample);
    }

    /// <summary>A little room around it, which lengthens it.</summary>
    public Wave Room(float seconds, float amount)
    {
        Array.Resize(ref samples, samples.Length + (int)(seconds * SoundClip.Rate));
        var (left, right) = (new float[samples.Length], new float[samples.Length]);
        new Reverb(seconds).Add(samples, samples, left, right);
        for (var i = 0; i < samples.Length; i++) samples[i] += (left[i] + right[i]) * amount;
        return this;
    }

    /// <summary>Shortens it so that its end flows into its start.</summary>
    public Wave Seamless(float blend = 0.25f)
    {
        var length = Math.Min((int)(blend * SoundClip.Rate), samples.Length / 2);
        var looped = samples[..^length];
        for (var i = 0; i < length; i++)
        {
            // Noise adds up by its power, not by its height.
            var t = (float)i / length;
            looped[i] = samples[i] * MathF.Sqrt(t) + samples[looped.Length + i] * MathF.Sqrt(1 - t);
        }
        samples = looped;
        return this;
    }

    /// <summary>Fades the last moment, so that it ends without a click.</summary>
    public Wave Close(float seconds = 0.01f)
    {
        var length = Math.Min((int)(seconds * SoundClip.Rate), samples.Length);
        for (var i = 0; i < length; i++) samples[^(i + 1)] *= (float)i / length;
        return this;
    }

    /// <summary>Sets the loudest sample to this level.</summary>
    public Wave Peak(float decibels = -6)
    {
        var peak = 1e-9f;
        foreach (var sample in samples) peak = Math.Max(peak, MathF.Abs(sample));
        return Gain(Loudness.ToGain(decibels) / peak);
    }

    /// <summary>Sets the average loudness to this level, for sounds that last.</summary>
    public Wave Level(float decibels)
    {
        var sum = 1e-12;
        foreach (var sample in samples) sum += sample * sample;
        return Gain(Loudness.ToGain(decibels) / (float)Math.Sqrt(sum / Math.Max(1, samples.Length)));
    }

    public SampledClip ToClip() => new(samples);

    /// <summary>A loop of noise that surrounds the listener: the right ear hears it from its middle on, which sounds like a second noise.</summary>
    public SampledClip ToWideClip() => new(samples, [.. samples[(samples.Length / 2)..], .. samples[..(samples.Length / 2)]]);

    // A sine that fades: each sample follows from the two before it.
    private Wave Ring(float hertz, float gain, float fade)
    {
        var angle = 2 * Math.PI * hertz / SoundClip.Rate;
        var loss = Math.Exp(-1 / ((double)fade * SoundClip.Rate));
        var (turn, square) = (2 * Math.Cos(angle) * loss, loss * loss);
        var (now, before) = (0.0, -Math.Sin(angle) * gain / loss);
        for (var i = 0; i < samples.Length; i++)
        {
            samples[i] += (float)now;
            (now, before) = (turn * now - square * before, now);
        }
        return this;
    }

    private delegate float FilterStep(ref Filter filter, float sample);

    private Wave Filtered(Func<float, float> hertz, float resonance, FilterStep step)
    {
        const int SamplesPerTuning = 32;
        var filter = new Filter();
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % SamplesPerTuning == 0) filter.Tune(hertz((float)i / SoundClip.Rate), resonance);
            samples[i] = step(ref filter, samples[i]);
        }
        return this;
    }
}

/// <summary>White noise that repeats for the same seed, from -1 to 1.</summary>
public struct Noise(int seed)
{
    private uint state = (uint)seed * 2654435761u | 1;

    public float Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (int)state * (1f / int.MaxValue);
    }
}
