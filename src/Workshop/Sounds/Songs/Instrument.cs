using Orvo.Engine.Audio;
using Orvo.Workshop.Sounds.Recipes;

namespace Orvo.Workshop.Sounds.Songs;

/// <summary>An instrument whose sound is made by code for a few notes; the notes between are played from these, faster or slower.</summary>
internal sealed class Instrument
{
    /// <summary>Semitones between two notes that are made.</summary>
    private const int NotesApart = 4;

    private static readonly Dictionary<string, Lazy<Instrument>> Known = new()
    {
        ["Keys"] = Sampled(45, 81, Keys, fade: 0.12f),
        ["Strings"] = Sampled(45, 81, Strings, fade: 0.9f, rise: 0.7f, loops: true),
        ["Bass"] = Sampled(26, 50, Bass, fade: 0.06f),
        ["Guitar"] = Sampled(45, 81, Guitar, fade: 0.25f),
        ["Kalimba"] = Sampled(57, 93, Kalimba, fade: 0.3f),
        ["Bell"] = Sampled(57, 93, Bell, fade: 0.6f),
        ["Pulse"] = Sampled(45, 81, Pulse, fade: 0.08f),
        ["Kick"] = Drum(Wave.Tone(0.4f, time => 47 + 62 * MathF.Exp(-time / 0.022f)).Decay(0.11f, 0.002f)),
        ["SoftKick"] = Drum(Wave.Tone(0.45f, time => 44 + 40 * MathF.Exp(-time / 0.03f)).Decay(0.12f, 0.005f).LowPass(300)),
        ["Rim"] = Drum(Wave.Struck(0.12f, 480, (1, 1, 0.012f), (1.61f, 0.8f, 0.01f), (3.2f, 0.3f, 0.006f)).LowPass(3500)),
        ["Brush"] = Drum(Wave.Noise(0.3f, 5).Band(2300, 0.6f).Decay(0.055f, 0.004f).Add(Wave.Tone(0.15f, 185).Decay(0.03f), gain: 0.35f)),
        ["Hat"] = Drum(Wave.Noise(0.12f, 6).HighPass(6500).LowPass(11000).Decay(0.018f, 0.001f)),
        ["Shaker"] = Drum(Wave.Noise(0.14f, 7).Band(5600, 0.9f).Follow((0, 0), (0.035f, 1), (0.13f, 0))),
    };

    private readonly SortedList<int, float[]> samples = [];

    /// <summary>Seconds in which a note dies away once it is no longer held, and in which it swells at first.</summary>
    public required float Fade { get; init; }
    public float Rise { get; init; }
    public bool Loops { get; init; }

    public static Instrument Named(string name) =>
        Known.TryGetValue(name, out var found) ? found.Value : throw new InvalidDataException($"There is no instrument \"{name}\".");

    /// <summary>The sample nearest to a note, and the speed at which it has the note's pitch.</summary>
    public (float[] Sample, float Speed) For(int note)
    {
        var nearest = samples.Keys[0];
        foreach (var at in samples.Keys)
            if (Math.Abs(at - note) < Math.Abs(nearest - note)) nearest = at;
        // A drum has a single sample, and sounds the same for every note.
        return (samples[nearest], Loops || samples.Count > 1 ? MathF.Pow(2, (note - nearest) / 12f) : 1);
    }

    /// <param name="from">The lowest note that is made, as a MIDI number; "to" is the highest.</param>
    private static Lazy<Instrument> Sampled(int from, int to, Func<float, Wave> make, float fade, float rise = 0, bool loops = false) => new(() =>
    {
        var instrument = new Instrument { Fade = fade, Rise = rise, Loops = loops };
        for (var note = from; note <= to; note += NotesApart)
        {
            // A looped sample ends with a copy of its first value, so that there is always a next one to interpolate with.
            var wave = make(Scale.Hertz(note));
            var sample = (loops ? wave.Level(-20) : wave.Peak(-8)).Samples;
            instrument.samples[note] = loops ? [.. sample, sample[0]] : sample.ToArray();
        }
        return instrument;
    });

    private static Lazy<Instrument> Drum(Wave hit) => new(() =>
    {
        var instrument = new Instrument { Fade = 0.3f };
        instrument.samples[0] = hit.Peak(-4).Close(0.02f).Samples.ToArray();
        return instrument;
    });

    // An electric piano: a tone whose colour is struck bright and mellows, with a small bell on top.
    private static Wave Keys(float hertz)
    {
        var step = 2 * MathF.PI * hertz;
        var length = Math.Clamp(2.6f * MathF.Sqrt(220 / hertz), 1.2f, 3.2f);
        return Wave.Silence(length).Change((_, time) =>
                MathF.Sin(step * time + (0.25f + 1.1f * MathF.Exp(-time / 0.25f)) * MathF.Sin(step * time))
                + 0.07f * MathF.Exp(-time / 0.06f) * MathF.Sin(step * 7 * time))
            .Decay(length * 0.32f, 0.003f).LowPass(3200).Close(0.1f);
    }

    // Three string players, each slightly out of tune, with muffled high notes.
    private static Wave Strings(float hertz)
    {
        var wave = Wave.Silence(5);
        ReadOnlySpan<float> players = [0.9965f, 1, 1.0041f];
        for (var i = 0; i < players.Length; i++)
        {
            var phase = i * 0.37;
            var step = (double)hertz * players[i] / SoundClip.Rate;
            wave.Add(Wave.Silence(5).Change((_, _) => (float)(phase = (phase + step) % 1) * 2 - 1));
        }
        return wave.LowPass(Math.Min(1500, hertz * 3.5f)).LowPass(2200).HighPass(hertz * 0.6f).Seamless(1);
    }

    private static Wave Bass(float hertz) =>
        Wave.Struck(2, hertz, (1, 1, 0.7f), (2, 0.35f, 0.35f), (3, 0.12f, 0.15f)).Drive(1.3f).LowPass(700).Decay(1.2f, 0.006f).Close(0.1f);

    // A plucked string: a short noise that is repeated again and again and loses its high notes.
    private static Wave Guitar(float hertz)
    {
        var period = SoundClip.Rate / hertz - 0.5f;
        var line = new float[(int)period + 1];
        var noise = new Noise((int)hertz);
        float soft = 0;
        for (var i = 0; i < line.Length; i++) line[i] = soft += (noise.Next() - soft) * 0.12f;
        var whole = (int)period;
        var rest = period - whole;
        var place = 0;
        float before = 0, held = 0;
        return Wave.Silence(2.4f).Change((_, _) =>
        {
            var now = line[place];
            var averaged = (now + before) * 0.4985f;
            before = now;
            // The delay is not a whole number of samples: this filter adds the rest.
            var allPass = (1 - rest) / (1 + rest);
            var delayed = allPass * averaged + held;
            held = averaged - allPass * delayed;
            line[place] = delayed;
            if (++place >= whole) place = 0;
            return now;
        }).HighPass(hertz * 0.5f).LowPass(Math.Clamp(hertz * 4, 900, 2600)).Decay(0.9f, 0.003f).Close(0.1f);
    }

    private static Wave Kalimba(float hertz) =>
        Wave.Struck(1.6f, hertz, (1, 1, 0.38f), (2.01f, 0.12f, 0.15f), (5.9f, 0.12f, 0.03f)).Decay(0.8f, 0.002f).Close(0.1f);

    private static Wave Bell(float hertz) =>
        Wave.Struck(3.4f, hertz, (1, 1, 0.9f), (2.0f, 0.35f, 0.5f), (3.01f, 0.18f, 0.35f), (5.04f, 0.07f, 0.2f)).Decay(1.6f, 0.012f).Close(0.2f);

    private static Wave Pulse(float hertz)
    {
        var phase = 0.0;
        var step = (double)hertz / SoundClip.Rate;
        return Wave.Silence(0.9f).Change((_, _) => (float)(phase = (phase + step) % 1) * 2 - 1)
            .LowPass(time => hertz * 1.5f + 1500 * MathF.Exp(-time / 0.09f), 0.9f).LowPass(4000).Decay(0.26f, 0.003f).Close(0.1f);
    }
}
