using Orvo.Engine.Audio;

namespace Orvo.Tests.Engine.Audio;

/// <summary>A game whose sound is recorded in step with its clock. Its clips are plain tones, told apart by their pitch.</summary>
public abstract class Studio : FreshGame
{
    protected const int Rate = SoundClip.Rate;

    protected Studio() => Restart(new MixerPlan());

    protected SoundRecording Recording { get; private set; } = new();

    // A recording left running would grow through all later tests.
    public override void Dispose()
    {
        Sound.Output = new Silence();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Begins anew with this mixer and these events, whose clips are loaded at once.</summary>
    protected void Restart(MixerPlan plan, params (string Bank, string Event, SoundEvent Sound)[] sounds)
    {
        var book = new SoundBook { Mixer = plan };
        foreach (var bank in sounds.GroupBy(sound => sound.Bank))
            book.Add(bank.Key, bank.ToDictionary(sound => sound.Event, sound => sound.Sound));
        Sound.Use(() => book);
        foreach (var bank in Sound.Banks.Values) bank.Load().Wait();
        Sound.Output = Recording = new SoundRecording();
    }

    /// <summary>Plays on and returns what was heard in the meantime.</summary>
    protected float[] Hear(double seconds)
    {
        var before = Recording.Left.Length;
        PlaySeconds(seconds);
        return Recording.Left[before..];
    }

    protected static SampledClip Tone(float hertz, float seconds, float peak = 0.5f) =>
        Wave.Tone(seconds, hertz).Gain(peak).ToClip();

    /// <summary>The loudness as a root mean square; 0.35 for a lasting tone with peaks of 0.5.</summary>
    protected static float Level(ReadOnlySpan<float> samples)
    {
        var sum = 0.0;
        foreach (var sample in samples) sum += sample * sample;
        return (float)Math.Sqrt(sum / Math.Max(1, samples.Length));
    }

    /// <summary>The pitch of a single tone, by the time between its rises through zero.</summary>
    protected static float Pitch(ReadOnlySpan<float> samples)
    {
        double first = -1, last = -1;
        var turns = -1;
        for (var i = 1; i < samples.Length; i++)
        {
            if (samples[i - 1] >= 0 || samples[i] < 0) continue;
            last = i - samples[i] / (samples[i] - samples[i - 1]);
            if (first < 0) first = last;
            turns++;
        }
        return turns < 1 ? 0 : (float)(turns / (last - first) * Rate);
    }

    /// <summary>The sharpest corner in a line of samples; a click stands out from any low tone.</summary>
    protected static float Corner(ReadOnlySpan<float> samples)
    {
        var sharpest = 0f;
        for (var i = 2; i < samples.Length; i++)
            sharpest = Math.Max(sharpest, MathF.Abs(samples[i] - 2 * samples[i - 1] + samples[i - 2]));
        return sharpest;
    }
}
