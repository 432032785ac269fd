/*
 * Maps sound names to functions that build the clip only when called. Bells and Sleigh return raw
 * waves, which the entries mix and then finish with a peak, a closing fade and ToClip; Thud and
 * Crash return finished clips. Add changes the wave it is called on, so the loops can ignore its
 * result.
 */
using Orvo.Engine.Audio;
using static Orvo.Workshop.Sounds.Recipes.Scale;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of winter: bells for the Christmas trees that players collect, and snowmen that land or break.</summary>
internal static class SeasonSounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Season/TreePickUp"] = static () => Bells(1.1f, (0, 5), (0.05f, 8)).Peak(-8).Close(0.1f).ToClip(),
        ["Season/TreesUp"] = static () => Sleigh(1.5f, 7).Add(Bells(1.5f, (0, 0), (0.08f, 3), (0.16f, 5), (0.24f, 8), (0.34f, 10)), 0, 0.8f).Peak(-7).Close(0.15f).ToClip(),
        ["Season/TreesEnd"] = static () => Sleigh(1.2f, 5).Add(Bells(1.4f, (0, 8), (0.16f, 5), (0.32f, 3)), 0, 0.7f).Peak(-10).Close(0.15f).ToClip(),
        ["Season/Land1"] = static () => Thud(1),
        ["Season/Land2"] = static () => Thud(2),
        ["Season/Crash"] = Crash,
    };

    private static Wave Bells(float seconds, params ReadOnlySpan<(float At, int Step)> notes)
    {
        var wave = Wave.Silence(seconds);
        // Each bell gets only the time left after its start, so it must start before the wave
        // ends: at 0.34 of 1.5 seconds it lasts 1.16.
        foreach (var (at, step) in notes)
            wave.Add(Wave.Struck(seconds - at, Step(step), (1, 1, 0.3f), (2.76f, 0.35f, 0.12f), (5.4f, 0.16f, 0.06f)), at);
        return wave;
    }

    // Many small bells on a harness, shaken in time.
    private static Wave Sleigh(float seconds, int shakes)
    {
        var wave = Wave.Silence(seconds);
        // Every other shake is weaker, and each has its own seed. Seven shakes start by 0.78
        // seconds and end by 0.94.
        for (var i = 0; i < shakes; i++)
            wave.Add(Wave.Grains(0.16f, 500, 60 + i).Band(6200, 5).Decay(0.05f, 0.004f), i * 0.13f, i % 2 == 0 ? 2.4f : 1.5f);
        return wave;
    }

    /// <summary>
    /// The seed changes only the noise and the grains; the falling tone is the same in both
    /// landings.
    /// </summary>
    private static SampledClip Thud(int seed) =>
        Wave.Tone(0.4f, static time => 74 - 60 * time).Decay(0.07f, 0.004f)
            .Add(Wave.Noise(0.4f, 70 + seed).LowPass(700).Decay(0.06f, 0.008f), gain: 0.8f)
            .Add(Wave.Grains(0.4f, 1900, 80 + seed).Band(1250, 1.6f).Follow((0, 0), (0.03f, 0.8f), (0.3f, 0)), gain: 2.4f).Peak(-8).Close(0.03f).ToClip();

    // The blow, then falling snow.
    private static SampledClip Crash()
    {
        // Min stops the fall of the pitch at 54 hertz after 0.6 seconds; unchecked, it would reach
        // 12 by the end.
        var wave = Wave.Tone(1.3f, static time => 90 - 60 * Math.Min(time, 0.6f)).Decay(0.11f, 0.002f)
            .Add(Wave.Noise(1.3f, 91).LowPass(static time => 3400 - 2200 * Math.Min(time, 1)).Decay(0.16f, 0.003f), gain: 1.2f)
            .Add(Wave.Grains(1.3f, 1500, 92).Band(1400, 1.4f).Follow((0, 0), (0.05f, 1), (0.5f, 0.4f), (1.25f, 0)), gain: 3);
        // Three lumps land at 0.45, 0.62 and 0.79 seconds, with gains of 0.7, 0.55 and 0.4.
        for (var i = 0; i < 3; i++) wave.Add(Wave.Noise(0.2f, 93 + i).LowPass(600).Decay(0.04f, 0.006f), 0.45f + i * 0.17f, 0.7f - 0.15f * i);
        return wave.Peak(-5).Close(0.08f).ToClip();
    }
}
