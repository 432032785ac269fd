/*
 * Turns samples into power per frequency step with a fast Fourier transform, and answers questions
 * about bands of it. The constructor does all the heavy work once: it windows the samples,
 * transforms them in place and keeps the lower half as power. Between, Centre and Thirds only read
 * that array, and find their place in it through the width of a step in hertz.
 */
using Orvo.Engine.Audio;

namespace Orvo.Tests.Benchmarks;

/// <summary>What a piece of sound consists of: the power at each pitch.</summary>
internal sealed class Spectrum
{
    private readonly double[] power;
    private readonly double hertzAStep;

    public Spectrum(ReadOnlySpan<float> samples)
    {
        // Transform needs a power of two: 1000 samples get 1024 places, and the last 24 stay zero.
        var size = (int)BitOperations.RoundUpToPowerOf2((uint)samples.Length);
        var values = new Complex[size];
        // A Hann window fades both ends to zero, so that the cut edges don't smear power over
        // other pitches.
        for (var i = 0; i < samples.Length; i++)
            values[i] = samples[i] * (0.5 - 0.5 * Math.Cos(2 * Math.PI * i / samples.Length));
        Transform(values);
        // For real samples the upper half only mirrors the lower one.
        power = [.. values.Take(size / 2).Select(value => value.Real * value.Real + value.Imaginary * value.Imaginary)];
        hertzAStep = (double)SoundClip.Rate / size;
    }

    public double Between(double low, double high)
    {
        // Starts just above zero, so that Decibels of an empty band gives -180 and not minus
        // infinity.
        var sum = 1e-18;
        for (var i = (int)Math.Ceiling(low / hertzAStep); i < Math.Min(high / hertzAStep, power.Length); i++) sum += power[i];
        return sum;
    }

    /// <summary>The middle of its weight: how bright it sounds.</summary>
    public double Centre(double low, double high)
    {
        double sum = 0, weighed = 0;
        for (var i = (int)Math.Ceiling(low / hertzAStep); i < Math.Min(high / hertzAStep, power.Length); i++)
        {
            sum += power[i];
            weighed += power[i] * i * hertzAStep;
        }
        return weighed / sum;
    }

    /// <summary>Decibels in each third of an octave from 100 Hz to 5 kHz, around their own average.</summary>
    public double[] Thirds()
    {
        // 0.891 and 1.122 lead half a third of an octave down and up.
        var thirds = Enumerable.Range(0, 18).Select(i => 100 * Math.Pow(2, i / 3.0)).Select(hertz => Decibels(Between(hertz * 0.891, hertz * 1.122))).ToArray();
        // Taking off the average removes loudness: twice the amplitude adds 6 dB to each third and
        // so changes nothing here.
        var average = thirds.Average();
        return [.. thirds.Select(third => third - average)];
    }

    public static double Decibels(double power) => 10 * Math.Log10(power);

    private static void Transform(Complex[] values)
    {
        var bits = BitOperations.Log2((uint)values.Length);
        for (uint i = 0, other = 0; i < values.Length; i++)
        {
            // Swaps only when the partner lies ahead, or each pair would be swapped back.
            if (other > i) (values[i], values[other]) = (values[other], values[i]);
            // Counts on with the bits in reverse order.
            var bit = (uint)values.Length >> 1;
            // Carries from the highest bit downwards: for 8 values, other runs 0, 4, 2, 6, 1, 5,
            // 3, 7.
            while ((other & bit) != 0)
            {
                other ^= bit;
                bit >>= 1;
            }
            other |= bit;
        }
        // Each level joins neighbouring blocks of half values into blocks twice as long, which
        // works only on the bit-reversed order made above.
        for (var level = 1; level <= bits; level++)
        {
            var half = 1 << (level - 1);
            var turn = Complex.FromPolarCoordinates(1, -Math.PI / half);
            var place = Complex.One;
            for (var i = 0; i < half; i++, place *= turn)
                for (var j = i; j < values.Length; j += half * 2)
                {
                    var second = values[j + half] * place;
                    (values[j], values[j + half]) = (values[j] + second, values[j] - second);
                }
        }
    }
}
