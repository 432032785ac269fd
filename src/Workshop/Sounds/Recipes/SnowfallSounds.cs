using Orvo.Engine.Audio;
using static Orvo.Workshop.Sounds.Recipes.Scale;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds for falling snow, which itself is silent: small bells, and what comes with the snow.</summary>
internal static class SnowfallSounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        // Counts the last seconds before the snow begins or ends.
        ["Snowfall/Tick"] = static () => Bell(10, 0.5f, 0.09f).Peak(-10).Close(0.05f).ToClip(),
        ["Snowfall/Start"] = static () => Bells(0.13f, 5, 7, 8, 10, 12, 15).Add(Jingle(1.3f, 4), 0.1f, 0.5f).Room(0.9f, 0.15f).Peak(-6).Close(0.2f).ToClip(),
        ["Snowfall/Stop"] = static () => Bells(0.17f, 15, 12, 10, 7).Room(0.9f, 0.15f).Peak(-8).Close(0.2f).ToClip(),
        ["Snowfall/Present"] = Present,
        ["Snowfall/Falls"] = Falls,
        ["Snowfall/Sleigh"] = static () => Jingle(3.2f, 9).Seamless(0.3f).Peak(-9).ToClip(),
    };

    private static Wave Bell(int step, float seconds, float fade) =>
        Wave.Struck(seconds, Step(step), (1, 1, fade), (2.01f, 0.5f, fade * 0.8f), (2.76f, 0.35f, fade * 0.6f), (5.4f, 0.25f, fade * 0.35f), (8.9f, 0.1f, fade * 0.2f));

    private static Wave Bells(float pause, params ReadOnlySpan<int> steps)
    {
        var wave = Wave.Silence(pause * steps.Length + 1.4f);
        for (var i = 0; i < steps.Length; i++) wave.Add(Bell(steps[i], 1.3f, 0.3f), i * pause, 0.7f);
        return wave;
    }

    /// <summary>A strap with many little bells that shakes with each step of a trot.</summary>
    private static Wave Jingle(float seconds, int seed)
    {
        const float Trot = 0.2f;
        var (wave, random) = (Wave.Silence(seconds + 0.3f), new Random(seed));
        for (var beat = 0; beat * Trot < seconds; beat++)
            for (var bell = 0; bell < 5; bell++)
            {
                var hertz = 3400 + 2600 * random.NextSingle();
                wave.Add(Wave.Struck(0.25f, hertz, (1, 1, 0.045f), (1.52f, 0.6f, 0.035f), (2.31f, 0.3f, 0.02f)), beat * Trot + 0.05f * random.NextSingle(), (beat % 2 == 0 ? 0.35f : 0.2f));
            }
        return wave;
    }

    // Tearing paper, then a chime.
    private static SampledClip Present() =>
        Wave.Grains(0.35f, 420, 3).Band(static time => 2200 + 5000 * time, 0.8f).Follow((0, 0), (0.02f, 1), (0.3f, 0)).Gain(2.4f)
            .Add(Bells(0.07f, 7, 10, 12, 15), 0.08f, 0.9f).Peak(-6).Close(0.1f).ToClip();

    // A parachute in the wind, then a soft thump.
    private static SampledClip Falls()
    {
        var wave = Wave.Silence(3.4f).Add(Wave.Noise(3, 21).Band(static time => 520 + 260 * MathF.Sin(time * 17), 1.1f).Follow((0, 0), (1.2f, 0.5f), (2.8f, 1), (2.95f, 0)), 0, 0.8f);
        return wave.Add(Wave.Struck(0.4f, 92, (1, 1, 0.09f), (1.9f, 0.5f, 0.05f)).Add(Wave.Noise(0.2f, 8).LowPass(900).Decay(0.05f)), 2.9f, 1.2f).Peak(-7).Close(0.1f).ToClip();
    }
}
