/*
 * Computes background sounds from seeded noise and tones, once a function in the Recipes table is
 * called. The beds start as waves of the length Seconds, shaped by helpers such as Air or Murmur,
 * and pass through Bed, which makes loops of them. Bird, PassingCar and Tool build short single
 * clips instead and set their loudness by the peak. Recipes share no state: each helper makes its
 * own Noise from a seed, so the order of its calls to Next shapes the sound.
 */
using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Background sounds of places: long stereo loops, and single sounds that come now and then, as content/sounds/banks tells.</summary>
internal static class AmbienceSounds
{
    /// <summary>The length of the loops before their ends are blended into their starts, and how long that blend is.</summary>
    private const float Seconds = 14;
    /// <summary>
    /// The blend uses up 2 of the 14 seconds, so a loop lasts 12. The periods of 12 and 4 seconds
    /// in Waves depend on this difference and must change with it.
    /// </summary>
    private const float Blend = 2;

    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Ambience/City"] = () => Bed(-30, Air(100, 150, 900, 0.35f).Add(Wave.Noise(Seconds, 103).Band(95, 1.5f), gain: 1.4f)),
        ["Ambience/Leaves"] = () => Bed(-31, Air(110, 700, 4200, 0.9f).HighPass(300)),
        ["Ambience/Sea"] = () => Bed(-28, Waves()),
        ["Ambience/Wind"] = () => Bed(-30, Air(160, 110, 620, 1)),
        ["Ambience/Rain"] = () => Bed(-31, Rain()),
        ["Ambience/Stands"] = () => Bed(-31, Murmur()),
        ["Ambience/Night"] = () => Bed(-33, Crickets().Add(Air(120, 180, 700, 0.4f), gain: 0.5f)),
        ["Ambience/Hall"] = () => Bed(-36, Air(130, 120, 480, 0.15f).Add(Wave.Noise(Seconds, 135).Band(233, 9), gain: 0.25f)),
        ["Ambience/Bird1"] = () => Bird(1, 3100, 4),
        ["Ambience/Bird2"] = () => Bird(2, 4300, 6),
        ["Ambience/Bird3"] = () => Bird(3, 2500, 3),
        ["Ambience/Bird4"] = () => Bird(4, 3700, 8),
        ["Ambience/PassingCar1"] = () => PassingCar(5, 4.5f),
        ["Ambience/PassingCar2"] = () => PassingCar(6, 6),
        ["Ambience/Tool1"] = () => Tool(7, 5),
        ["Ambience/Tool2"] = () => Tool(8, 8),
    };

    /// <summary>
    /// The level is set after the blend, so that it holds for the loop as it will be heard.
    /// </summary>
    private static SampledClip Bed(float level, Wave wave) => wave.Seamless(Blend).Level(level).ToWideClip();

    /// <summary>Moving air between two pitches that swells and falls.</summary>
    private static Wave Air(int seed, float low, float high, float gusts)
    {
        // The function given to Change keeps slow and gust from one sample to the next, so it
        // relies on samples coming in order. Smoothing the noise twice leaves only a slow drift.
        // As that drift is tiny, it is multiplied by 260: a gust of 0.01 with gusts at 0.35 gives
        // a factor of 1.91, and with gusts at 1 it would give 3.6, which is cut to 2.2.
        var noise = new Noise(seed);
        float slow = 0, gust = 0;
        return Wave.Noise(Seconds, seed + 1).LowPass(high).LowPass(high * 1.5f).Add(Wave.Noise(Seconds, seed + 2).LowPass(low), gain: 2)
            .Change((sample, _) =>
            {
                slow += (noise.Next() - slow) * 0.00003f;
                gust += (slow - gust) * 0.00006f;
                return sample * Math.Clamp(1 + gust * gusts * 260, 0.15f, 2.2f);
            });
    }

    private static Wave Waves()
    {
        // Swell stays between 0 and 1.15, so the cutoff moves between 500 and 3490 hertz, and
        // brightness rises together with loudness. The low rumble is added after the change in
        // loudness and therefore stays even.
        var wash = Wave.Noise(Seconds, 141).LowPass(time => 500 + 2600 * Swell(time));
        return wash.Change((sample, time) => sample * (0.22f + Swell(time))).Add(Wave.Noise(Seconds, 142).LowPass(130), gain: 0.7f);

        // A long swell and a shorter one. Both fit into the loop, and the other ear gets them half a loop later.
        static float Swell(float time) => Surge(time / 12) * 0.7f + Surge(time / 4 + 0.3f) * 0.45f;
        // The sine is first moved into 0 to 1; the cube then makes crests short and troughs long,
        // as the middle value 0.5 becomes 0.125.
        static float Surge(float turns) => MathF.Pow(0.5f + 0.5f * MathF.Sin(2 * MathF.PI * turns), 3);
    }

    /// <summary>A fine hiss, and the drops that fall near by.</summary>
    private static Wave Rain()
    {
        var noise = new Noise(170);
        var wave = Wave.Noise(Seconds, 171).HighPass(1100).LowPass(5200);
        // With Next between -1 and 1, drops are 0.02 to 0.06 seconds apart. Stopping 0.1 seconds
        // early leaves room for the last one, which lasts 0.03.
        for (var time = 0f; time < Seconds - 0.1f; time += 0.02f + 0.04f * MathF.Abs(noise.Next()))
            wave.Add(Wave.Tone(0.03f, 2300 + 900 * noise.Next()).Decay(0.004f), time, 0.25f + 0.2f * noise.Next());
        return wave;
    }

    /// <summary>Many people who talk at once, without any words that could be understood.</summary>
    private static Wave Murmur()
    {
        var crowd = Wave.Noise(Seconds, 180).LowPass(380);
        for (var group = 0; group < 9; group++)
        {
            // Each group talks at a pace of its own and pauses now and then.
            var (pace, pause, start) = (2.9f + 0.37f * group, 0.21f + 0.043f * group, group * 1.7f);
            // The squared sine peaks pace times a second, like syllables, from 2.9 for the first
            // group to 5.86 for the last. The second factor moves between 0.1 and 1, so a pause
            // never falls quite silent.
            crowd.Add(Wave.Noise(Seconds, 181 + group).Band(330 + 130 * group, 3).Change((sample, time) => sample
                * MathF.Pow(MathF.Sin(MathF.PI * pace * time + start), 2) * (0.55f + 0.45f * MathF.Sin(2 * MathF.PI * pause * time + start))), gain: 1.3f / (1 + 0.25f * group));
        }
        return crowd;
    }

    private static Wave Crickets()
    {
        var wave = Wave.Silence(Seconds);
        for (var insect = 0; insect < 5; insect++)
        {
            var noise = new Noise(150 + insect);
            var hertz = 4150 + insect * 170 + noise.Next() * 60;
            // The remainder restarts the swell each 0.025 seconds, which splits the chirp into
            // three pulses that begin and end at zero.
            var chirp = Wave.Tone(0.075f, hertz).Change((sample, time) => sample * MathF.Pow(MathF.Sin(MathF.PI * (time % 0.025f) / 0.025f), 2));
            var pause = 0.43f + insect * 0.071f;
            // The first chirp falls at random within one pause, so that the insects don't start
            // together.
            for (var time = pause * (noise.Next() + 1) / 2; time < Seconds; time += pause + noise.Next() * 0.02f)
                wave.Add(chirp, time, 0.3f / (1 + insect * 0.5f));
        }
        return wave;
    }

    private static SampledClip Bird(int seed, float hertz, int notes)
    {
        var noise = new Noise(seed);
        var wave = Wave.Silence(notes * 0.13f + 0.3f);
        for (var i = 0; i < notes; i++)
        {
            var from = hertz * (1 + 0.16f * noise.Next());
            var bend = from * 0.3f * noise.Next();
            var length = 0.07f + 0.03f * noise.Next();
            // Half a sine bends the pitch away and back, and another half fades the note in and
            // out without a click. Notes last 0.1 seconds at most but start 0.12 apart, so they
            // don't overlap.
            wave.Add(Wave.Tone(length, time => from + bend * MathF.Sin(MathF.PI * time / length))
                .Change((sample, time) => sample * MathF.Sin(MathF.PI * time / length)),
                i * 0.12f + 0.02f, 0.7f + 0.3f * noise.Next());
        }
        return wave.Room(0.9f, 0.2f).Peak(-20).Close(0.1f).ToClip();
    }

    private static SampledClip PassingCar(int seed, float seconds) =>
        Wave.Noise(seconds, seed).LowPass(time => 260 + 520 * MathF.Sin(MathF.PI * time / seconds))
            .Change((sample, time) => sample * MathF.Pow(MathF.Sin(MathF.PI * time / seconds), 2)).Peak(-18).ToClip();

    private static SampledClip Tool(int seed, int taps)
    {
        var noise = new Noise(seed);
        var wave = Wave.Silence(taps * 0.2f + 0.5f);
        // The extra 0.03 seconds keep the first start above zero when the random part is -0.02.
        // Metal gets the same seed for each tap, so the taps differ only in time and loudness.
        for (var i = 0; i < taps; i++)
            wave.Add(CarSounds.Metal(0.3f, 640 + seed * 30, seed), i * 0.19f + noise.Next() * 0.02f + 0.03f, 0.6f + 0.3f * noise.Next());
        return wave.LowPass(2600).Room(1.4f, 0.5f).Peak(-22).Close(0.2f).ToClip();
    }
}
