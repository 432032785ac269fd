using System.Diagnostics;
using Orvo.Engine.Audio;
using Orvo.Online.Voice;

namespace Orvo.Tests.Online.Voice;

/// <summary>
/// A microphone that hears one tone, or nothing, in real time. The tone pauses briefly every few seconds, as speech does: an unbroken one would be taken for
/// background noise after half a minute, and nobody would hear it any more.
/// </summary>
internal sealed class Tone : ISoundInput
{
    private const int Rate = 48_000;
    private const int Breath = Rate / 25;
    private const int Sentence = Rate * 5;
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private long heard;

    public float Hertz { get; set; }

    public int Read(Span<float> samples)
    {
        var count = (int)Math.Min(samples.Length, watch.Elapsed.TotalSeconds * Rate - heard);
        for (var i = 0; i < count; i++)
        {
            var place = (heard + i) % Sentence;
            samples[i] = Hertz > 0 && place >= Breath ? 0.5f * MathF.Sin((float)(place * Hertz % Rate / Rate * Math.Tau)) : 0;
        }
        heard += count;
        return count;
    }

    public void Dispose() { }
}

/// <summary>Listens to the game's sound, as fast as real time passes, and remembers the last half second.</summary>
internal sealed class Ear : SoundOutput
{
    private const int Rate = 48_000;
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private readonly float[] piece = new float[960];
    private readonly Queue<float> last = new();
    private long heard;

    public override void Frame(Mixer mixer, float seconds)
    {
        for (; heard + piece.Length / 2 < watch.Elapsed.TotalSeconds * Rate; heard += piece.Length / 2)
        {
            mixer.Render(piece);
            for (var i = 0; i < piece.Length; i += 2) last.Enqueue(piece[i]);
            while (last.Count > Rate / 2) last.Dequeue();
        }
    }

    /// <summary>
    /// How loud the sound is, and which share of it is the given tone. On a busy computer parts of a voice are missing, so silence does not count. After such
    /// a gap a tone goes on in step if it is a multiple of 100 hertz. It takes a tenth of a second of sound to recognise a tone.
    /// </summary>
    public (double Loudness, double Share) Find(double hertz)
    {
        double power = 0, real = 0, imaginary = 0;
        var (i, heard) = (0, 0);
        foreach (var sample in last)
        {
            var angle = Math.Tau * hertz * i++ / Rate;
            if (sample != 0) heard++;
            power += sample * sample;
            real += sample * Math.Cos(angle);
            imaginary += sample * Math.Sin(angle);
        }
        return power == 0 ? (0, 0) : (Math.Sqrt(power / heard), heard < Rate / 10 ? 0 : 2 * (real * real + imaginary * imaginary) / heard / power);
    }
}
