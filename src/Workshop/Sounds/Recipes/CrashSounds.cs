/*
 * Builds impact sounds by mixing struck partials, noise and grains, once a function in the Recipes
 * table is called. Collisions between cars go through Crash, which places several results of Blow
 * on one wave and scatters glass over it; Blow in turn takes its sheet metal from CarSounds. Other
 * materials are written in the table, and Splash has a method of its own. The sounds end with Peak
 * and Close.
 */
using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Things that hit each other, break or fall into water.</summary>
internal static class CrashSounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Crash/Light1"] = () => Crash(1, 0.3f, 0),
        ["Crash/Light2"] = () => Crash(2, 0.35f, 0),
        ["Crash/Light3"] = () => Crash(3, 0.28f, 0),
        ["Crash/Middle1"] = () => Crash(4, 0.65f, 0.15f),
        ["Crash/Middle2"] = () => Crash(5, 0.7f, 0.2f),
        ["Crash/Heavy1"] = () => Crash(6, 1.2f, 0.8f),
        ["Crash/Heavy2"] = () => Crash(7, 1.3f, 1),
        ["Crash/Splash"] = Splash,
        ["Crash/Wood"] = () => Wave.Struck(0.4f, 230, (1, 1, 0.03f), (1.7f, 0.7f, 0.025f), (2.9f, 0.5f, 0.02f), (4.4f, 0.3f, 0.01f))
            .Add(Wave.Grains(0.5f, 240, 9).Band(1500, 1).Decay(0.09f), gain: 5)
            .Add(Wave.Noise(0.2f, 8).LowPass(1500).Decay(0.02f)).Peak(-6).Close(0.05f).ToClip(),
        ["Crash/Plastic"] = () => Wave.Struck(0.25f, 410, (1, 1, 0.014f), (1.6f, 0.6f, 0.012f), (2.4f, 0.5f, 0.01f))
            .Add(Wave.Noise(0.2f, 10).Band(2200, 0.8f).Decay(0.018f), gain: 0.9f).Peak(-8).Close(0.03f).ToClip(),
        // A sheet or a tube rings on after the blow.
        ["Crash/Metal"] = () => Wave.Struck(0.9f, 290, (1, 1, 0.1f), (2.76f, 0.8f, 0.13f), (5.4f, 0.6f, 0.08f), (8.93f, 0.35f, 0.05f))
            .Add(Wave.Noise(0.2f, 11).Band(1700, 0.8f).Decay(0.02f), gain: 1.6f).Drive(1.4f).Peak(-6).Close(0.1f).ToClip(),
        ["Crash/Glass"] = () => Wave.Struck(0.6f, 1850, (1, 1, 0.06f), (1.71f, 0.7f, 0.07f), (2.83f, 0.5f, 0.05f))
            .Add(Wave.Noise(0.1f, 12).HighPass(2500).Decay(0.008f)).Peak(-8).Close(0.05f).ToClip(),
        ["Crash/Plant"] = () => Wave.Noise(0.5f, 13).LowPass(static time => 500 + 2600 * MathF.Exp(-time / 0.05f)).Decay(0.06f, 0.003f)
            .Add(Wave.Grains(0.5f, 160, 14).Band(900, 1).Decay(0.1f), gain: 4).Add(Wave.Tone(0.2f, static time => 120 - 200 * time).Decay(0.05f)).Peak(-6).Close(0.05f).ToClip(),
    };

    /// <summary>
    /// Several blows in a row: first the part that touches gives way, then the body is hit, then it folds. Each blow is a thud,
    /// bending sheet metal and a handful of grains; a hard hit leaves a trail of glass.
    /// </summary>
    private static SampledClip Crash(int seed, float weight, float glass)
    {
        // When the body is hit, in seconds. The later blows are placed relative to it.
        const float Main = 0.035f;
        var seconds = 0.5f + weight * 0.9f;
        var noise = new Noise(seed + 20);
        var wave = Wave.Silence(seconds).Add(Blow(seed, weight, 0.5f), 0, 0.4f).Add(Blow(seed + 1, weight, 1), Main - 0.004f);
        // A weight of 0.3 gives 2 folding blows and 1.2 gives 6. They start about 0.075 seconds
        // apart, and each has about 70 percent of the loudness of the one before.
        var blows = 1 + (int)MathF.Round(weight * 4);
        for (var i = 0; i < blows; i++)
            wave.Add(Blow(seed + 2 + i, weight, 0.7f), Main + 0.06f + (i + 0.4f * noise.Next()) * 0.075f, 0.5f * MathF.Exp(-i * 0.35f));
        // Drive has to come before the glass, or the fine shards would be distorted along with the
        // blows.
        wave.Drive(1.3f + weight * 0.5f);
        // Glass of 0.8 gives 28 shards, and 0 skips the loop.
        for (var i = 0; i < glass * 34; i++)
        {
            var hertz = 4200 + 2600 * noise.Next();
            // Squaring crowds the shards towards the start: at a weight of 1.2 a middle draw lands
            // at 0.41 seconds, although the range reaches 1.46. The last possible shard still ends
            // 0.03 seconds before the wave does.
            var at = 0.06f + MathF.Pow((noise.Next() + 1) / 2, 2) * (seconds - 0.18f);
            wave.Add(Wave.Struck(0.09f, hertz, (1, 1, 0.012f), (1.52f, 0.6f, 0.008f)), at, 0.07f * MathF.Exp(-at * 2));
        }
        return wave.Room(0.4f, 0.06f).Peak(-3).Close(0.1f).ToClip();
    }

    private static Wave Blow(int seed, float weight, float size)
    {
        // Weight makes a blow longer and deeper, and a smaller size makes it shorter and higher.
        // The product with the seed is taken before the remainder: seed 6 adds 138 % 110 = 28, so
        // a weight of 1.2 gives 256 hertz, or 512 at size 0.5. The thud's pitch falls in a
        // straight line and would reach zero at the end for weights near 2.
        var seconds = 0.22f + weight * 0.2f;
        var fade = (0.03f + weight * 0.025f) * size;
        return Wave.Noise(seconds, seed).Band(time => 260 + 900 * MathF.Exp(-time / 0.03f), 0.7f).Decay(fade, 0.002f).Gain(1.9f)
            .Add(CarSounds.Metal(seconds, (300 + seed * 23 % 110 - weight * 60) / size, seed), gain: 0.5f)
            .Add(Wave.Grains(seconds, 900, seed + 40).Band(1300, 0.9f).Decay(fade * 1.8f, 0.001f), gain: 5)
            .Add(Wave.Tone(seconds, time => 135 - 40 * weight - 90 * time).Decay(fade, 0.002f), gain: 0.45f);
    }

    /// <summary>
    /// The slap is loudest at 0.015 seconds and the droplets only at 0.2, so the spray follows the
    /// hit. Both curves reach zero before the 1.6 seconds are over.
    /// </summary>
    private static SampledClip Splash() =>
        Wave.Noise(1.6f, 91).LowPass(time => 900 + 5200 * MathF.Exp(-time / 0.22f)).HighPass(180)
            .Follow((0, 0), (0.015f, 1), (0.12f, 0.75f), (0.5f, 0.32f), (1.55f, 0))
            .Add(Wave.Grains(1.6f, 260, 92).Band(1900, 2.5f).Follow((0, 0), (0.2f, 1), (1.5f, 0)), gain: 5)
            .Add(Wave.Tone(0.3f, time => 75 + 60 * time).Decay(0.07f, 0.003f), gain: 0.8f).Peak(-4).Close(0.1f).ToClip();
}
