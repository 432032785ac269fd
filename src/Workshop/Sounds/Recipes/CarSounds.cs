/*
 * Builds the sounds of a car by layering noise, tones and struck partials, once a function in the
 * Recipes table is called. Short recipes are written in the table itself, longer ones in methods.
 * Pulse is the explosion behind Start, Pop and Burst, and Metal also serves the ambience and crash
 * recipes, so a change to either is heard in several sounds. Most single sounds end with Peak and
 * Close, while loops set their loudness with Level. Waves are changed in place: many loops call
 * Add and drop its result.
 */
using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of a car besides its running engine: starting, shifting, venting, burning nitro.</summary>
internal static class CarSounds
{
    /// <summary>
    /// Several pitches and cutoffs fall in a straight line, so the length of the sound has to keep
    /// them above zero. The cutoff of Exhaust/Tail goes from 2200 to 640 hertz in its 0.6 seconds
    /// and would reach zero after about 0.85.
    /// </summary>
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Cars/Start"] = Start,
        ["Cars/Wind"] = Wind,
        ["Cars/Nitro"] = Nitro,
        ["Cars/GearWhine"] = GearWhine,
        ["Cars/AirHorn"] = AirHorn,
        ["Cars/Steam"] = () => Wave.Noise(3.4f, 55).HighPass(2100).LowPass(7000).Add(Bubbles(3.4f, 14), gain: 0.5f).Seamless(0.4f).Level(-24).ToClip(),
        ["Cars/SteamBurst"] = () =>
            Wave.Noise(1.1f, 56).Band(time => 5200 - 3000 * time, 0.7f).Decay(0.28f, 0.01f).Add(Metal(0.5f, 240, 3), gain: 0.9f).Peak(-5).Close(0.1f).ToClip(),
        ["Cars/Turbo"] = () => Wave.Noise(2.4f, 57).HighPass(7000).Gain(0.5f).Add(Wave.Tone(2.4f, time => 11000 + 60 * MathF.Sin(9 * time)), gain: 0.3f)
            .Seamless(0.4f).Level(-22).ToClip(),
        ["Cars/Flutter"] = () => BlowOff(0.5f, 31),
        ["Cars/BlowOff1"] = () => BlowOff(0.12f, 0),
        ["Cars/BlowOff2"] = () => BlowOff(0.17f, 24),
        ["Cars/Shift1"] = () => Shift(1),
        ["Cars/Shift2"] = () => Shift(2),
        ["Cars/Shift3"] = () => Shift(3),
        ["Exhaust/PopSmall1"] = () => Pop(1, 0.022f, 130),
        ["Exhaust/PopSmall2"] = () => Pop(2, 0.018f, 150),
        ["Exhaust/PopSmall3"] = () => Pop(3, 0.026f, 120),
        ["Exhaust/PopBig1"] = () => Burst(4, 3, 0.034f, 100),
        ["Exhaust/PopBig2"] = () => Burst(5, 4, 0.03f, 105),
        ["Exhaust/PopLarge1"] = () => Burst(6, 6, 0.045f, 82),
        ["Exhaust/PopLarge2"] = () => Burst(7, 7, 0.042f, 86),
        ["Exhaust/Tail"] = () => Wave.Noise(0.6f, 71).LowPass(time => 2200 - 2600 * time).Decay(0.13f, 0.02f)
            .Add(Wave.Grains(0.6f, 90, 72).Band(1700, 1).Decay(0.2f), gain: 4).Peak(-11).Close(0.1f).ToClip(),
        ["Jump/Air"] = () => Wave.Noise(4.5f, 81).Band(900, 1.4f).Add(Wave.Noise(4.5f, 82).Band(2400, 3), gain: 0.4f).Seamless(0.5f).Level(-21).ToClip(),
        ["Jump/Landing"] = () => Wave.Tone(0.5f, time => 88 - 70 * time).Decay(0.09f, 0.002f)
            .Add(Wave.Noise(0.4f, 83).LowPass(900).Decay(0.05f), gain: 0.8f).Add(Metal(0.4f, 310, 5), gain: 0.22f)
            .Add(Wave.Noise(0.25f, 84).Band(950, 3).Decay(0.06f, 0.02f), 0.05f, 0.5f).Peak(-4).Close(0.05f).ToClip(),
    };

    /// <summary>A sheet of metal that is hit.</summary>
    internal static Wave Metal(float seconds, float hertz, int seed)
    {
        var noise = new Noise(seed);
        var wave = Wave.Silence(seconds);
        for (var i = 0; i < 14; i++)
        {
            // Partials are 0.62 apart and stray by at most 0.24, so they keep their order but form
            // no harmonic row, which is what sounds like metal. Higher ones are weaker and fade
            // faster: the last lies near 9.06 times the pitch, with a loudness of 0.26 and a fade
            // of about 0.03 seconds.
            var multiple = 1 + i * 0.62f + noise.Next() * 0.24f;
            wave.Add(Wave.Struck(seconds, hertz, (multiple, 1 / (1 + i * 0.22f), (0.09f + 0.05f * noise.Next()) / MathF.Sqrt(multiple))), gain: 0.35f);
        }
        return wave;
    }

    /// <param name="rate">How many there are in a second.</param>
    private static Wave Bubbles(float seconds, int rate)
    {
        var noise = new Noise(rate);
        var wave = Wave.Silence(seconds);
        // For 3.4 seconds at a rate of 14 the limit is 47.6, so 48 bubbles are made. The cast to
        // float below matters: whole-number division would heap 14 bubbles on each full second.
        for (var i = 0; i < rate * seconds; i++)
        {
            var hertz = 330 + noise.Next() * 120;
            wave.Add(Wave.Tone(0.07f, time => hertz * (1 + 5 * time)).Decay(0.014f, 0.003f), i / (float)rate + noise.Next() * 0.03f, 0.6f);
        }
        return wave;
    }

    private static SampledClip Start()
    {
        // Length of the starter's run. The motor fades out against it and the first explosion is
        // placed by it, so both move together when it changes.
        const float Cranking = 0.62f;
        // The starter motor slows down at each compression.
        var motor = Wave.Tone(Cranking, time => 205 + 28 * MathF.Sin(2 * MathF.PI * 9.5f * time))
            .Change((sample, time) => MathF.Tanh(sample * 3) * (0.6f + 0.4f * MathF.Sin(2 * MathF.PI * 9.5f * time + 1)))
            .Add(Wave.Noise(Cranking, 41).Band(1500, 1.2f), gain: 0.5f)
            .Change((sample, time) => sample * Math.Min(1, Math.Min(time / 0.03f, (Cranking - time) / 0.04f)));
        var wave = Wave.Silence(1.5f).Add(motor, 0, 0.35f);
        // The engine catches at 0.56 seconds, while the motor still fades. The squared term
        // shortens the gaps from 0.0356 to 0.0244 seconds, so the engine seems to speed up; the
        // last explosion starts at 1.01. Beyond 45 explosions the squared term would win and the
        // times would run backwards.
        for (var i = 0; i < 16; i++)
            wave.Add(Pulse(i + 50, 0.02f, 95), Cranking - 0.06f + i * 0.036f - i * i * 0.0004f, 0.95f * MathF.Exp(-i * 0.13f));
        return wave.Add(Metal(0.1f, 900, 2), 0, 0.15f).LowPass(3800).Peak(-6).Close(0.2f).ToClip();
    }

    private static SampledClip Wind()
    {
        const float Seconds = 11;
        // A gust is louder and higher. It is made of several swells whose sum hardly ever repeats.
        return Wave.Noise(Seconds, 62).Band(time => 420 + 420 * Gust(time), 0.7f)
            .Add(Wave.Noise(Seconds, 63).LowPass(190), gain: 1.6f)
            .Change((sample, time) => sample * (0.45f + 0.9f * Gust(time)))
            .LowPass(2400).Seamless(0.8f).Level(-21).ToWideClip();

        // The three swings add up to 0.5, so the base stays between 0 and 1. A negative base would
        // give NaN with the exponent 1.5. The band thus moves between 420 and 840 hertz, and the
        // loudness between 0.45 and 1.35.
        static float Gust(float time) =>
            MathF.Pow(0.5f + 0.22f * MathF.Sin(time * 2.1f) + 0.17f * MathF.Sin(time * 3.7f + 1) + 0.11f * MathF.Sin(time * 8.3f + 2), 1.5f);
    }

    /// <summary>
    /// The three layers have seeds of their own, so their noises differ, and are driven together,
    /// so the loud low one also roughens the hiss. Level comes last because Drive and the blend
    /// change the loudness.
    /// </summary>
    private static SampledClip Nitro() =>
        Wave.Noise(3.6f, 65).Band(3300, 0.8f)
            .Add(Wave.Noise(3.6f, 66).Band(1150, 2.5f), gain: 0.7f)
            .Add(Wave.Noise(3.6f, 67).LowPass(230), gain: 2.4f)
            .LowPass(6500).Drive(1.4f).Seamless(0.5f).Level(-18).ToClip();

    // Trumpets blown by a compressor, one after the other and then all at once.
    private static SampledClip AirHorn()
    {
        ReadOnlySpan<(float At, float Length, float Hertz)> notes =
            [(0, 0.13f, 392), (0.14f, 0.13f, 523), (0.28f, 0.13f, 659), (0.42f, 0.24f, 784), (0.68f, 0.13f, 659), (0.82f, 0.75f, 784), (0.82f, 0.75f, 523),
                (0.82f, 0.75f, 392)];
        // The final chord ends at 1.57 seconds, which leaves 0.23 for the echo of the room.
        var wave = Wave.Silence(1.8f);
        foreach (var (at, length, hertz) in notes)
        {
            // Each note starts 4 percent flat and slides up within a few hundredths of a second:
            // 392 hertz begins at about 376. The overtones added next hold their pitch.
            var note = Wave.Tone(length, time => hertz * (1 - 0.04f * MathF.Exp(-time * 60)));
            for (var i = 2; i < 7; i++) note.Add(Wave.Tone(length, hertz * i), gain: 0.8f / i);
            // The fade comes after the overtones are added, so that it covers them too. It takes
            // 0.012 seconds at the start and 0.03 at the end, which prevents clicks.
            wave.Add(note.Change((sample, time) => sample * Math.Min(1, Math.Min(time / 0.012f, (length - time) / 0.03f))), at, 0.4f);
        }
        return wave.Drive(2).LowPass(4600).Room(0.25f, 0.12f).Peak(-7).Close(0.1f).ToClip();
    }

    // Straight-cut teeth of the reverse gear: a buzzing note and its overtones, looped over whole turns.
    private static SampledClip GearWhine() =>
        Wave.Tone(1, 400).Add(Wave.Tone(1, 800), gain: 0.5f).Add(Wave.Tone(1, 1200), gain: 0.3f).Add(Wave.Tone(1, 380), gain: 0.3f)
            .Add(Wave.Tone(1, 420), gain: 0.3f).Level(-27).ToClip();

    /// <summary>Air that the turbo lets go when the driver takes his foot off the gas.</summary>
    /// <param name="flutter">How many times a second the air stutters; 0 for a single hiss.</param>
    private static SampledClip BlowOff(float fade, float flutter) =>
        Wave.Noise(fade * 5, 75).Band(time => 3900 - 2300 * Math.Min(1, time / (fade * 3)), 0.8f)
            .Add(Wave.Tone(fade * 5, time => 2300 - 1500 * Math.Min(1, time / (fade * 3))), gain: 0.05f)
            .Change((sample, time) => flutter == 0 ? sample : sample * (0.25f + 0.75f * MathF.Pow(0.5f + 0.5f * MathF.Cos(2 * MathF.PI * flutter * time), 2)))
            .Decay(fade, 0.008f).Peak(-9).Close(0.05f).ToClip();

    /// <summary>
    /// Two clacks, the second 0.058, 0.064 or 0.07 seconds after the first for the seeds 1 to 3.
    /// The seed also raises the pitch, to 161, 172 and 183 hertz.
    /// </summary>
    private static SampledClip Shift(int seed) =>
        Wave.Struck(0.22f, 150 + seed * 11, (1, 1, 0.02f), (2.6f, 0.5f, 0.015f), (7.3f, 0.25f, 0.008f))
            .Add(Wave.Noise(0.05f, seed).Band(1900, 1.2f).Decay(0.006f, 0.0004f), gain: 1.6f)
            .Add(Wave.Noise(0.05f, seed + 9).Band(1300, 1.4f).Decay(0.008f, 0.0004f), 0.052f + seed * 0.006f, 1.2f)
            .Peak(-9).Close(0.03f).ToClip();

    /// <summary>A single explosion: in a cylinder, or of fuel that burns in the exhaust.</summary>
    private static Wave Pulse(int seed, float fade, float hertz) =>
        Wave.Noise(fade * 9, seed).LowPass(time => 400 + 4200 * MathF.Exp(-time / (fade * 0.6f))).Decay(fade, 0.0006f)
            .Add(Wave.Tone(fade * 9, time => hertz * (0.7f + 0.9f * MathF.Exp(-time / fade))).Decay(fade * 1.3f, 0.001f), gain: 0.8f);

    /// <summary>
    /// Drive comes before Room, so that the blast is distorted but not its echo as well.
    /// </summary>
    private static SampledClip Pop(int seed, float fade, float hertz) => Pulse(seed, fade, hertz).Drive(2.5f).Room(0.25f, 0.12f).Peak(-6).Close(0.05f).ToClip();

    private static SampledClip Burst(int seed, int count, float fade, float hertz)
    {
        // Arguments are evaluated from left to right, so each blast draws its fade, pitch, time
        // and, except for the first, its loudness. Another draw in between would change all later
        // blasts.
        var noise = new Noise(seed);
        var wave = Wave.Silence(count * 0.075f + 0.4f);
        // Ten seeds are set aside for each burst: seed 6 with 6 blasts uses 60 to 65. More than
        // ten would reach into those of the next burst. The first blast has full loudness, the
        // others 0.4 to 0.9. Starts are 0.07 seconds apart and stray by 0.015, so blasts keep
        // their order and none starts before zero.
        for (var i = 0; i < count; i++)
            wave.Add(Pulse(seed * 10 + i, fade * (1 + 0.3f * noise.Next()), hertz * (1 + 0.1f * noise.Next())), i * 0.07f + noise.Next() * 0.015f + 0.015f,
                i == 0 ? 1 : 0.65f + 0.25f * noise.Next());
        return wave.Drive(2.8f).Room(0.35f, 0.14f).Peak(-4).Close(0.08f).ToClip();
    }
}
