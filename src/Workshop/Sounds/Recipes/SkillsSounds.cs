using Orvo.Engine.Audio;
using static Orvo.Workshop.Sounds.Recipes.Scale;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of the skills test, like those of a toy: a music box, and a funny whistle for players who fall.</summary>
internal static class SkillsSounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["SkillsTest/Zone"] = () => MusicBox(0.9f, (0, 10), (0.07f, 12), (0.14f, 15)).Peak(-7).Close(0.1f).ToClip(),
        ["SkillsTest/Finish"] = () =>
            MusicBox(2.2f, (0, 10), (0.09f, 12), (0.18f, 15), (0.3f, 12), (0.39f, 15), (0.5f, 17), (0.5f, 20)).Room(0.8f, 0.16f).Peak(-5).Close(0.3f).ToClip(),
        ["SkillsTest/NewCar"] = () =>
            Whoosh(0.5f, 700, 3600).Add(MusicBox(1.2f, (0, 5), (0.06f, 8), (0.12f, 10), (0.18f, 13)), 0.2f).Peak(-6).Close(0.1f).ToClip(),
        ["SkillsTest/Teleport"] = Teleport,
        ["SkillsTest/Boost"] = () => Whoosh(0.7f, 320, 2600).Add(Wave.Tone(0.5f, static time => 130 + 420 * time).Decay(0.16f, 0.02f), 0, 0.4f).Peak(-7)
            .Close(0.05f).ToClip(),
        ["SkillsTest/Fail"] = Fail,
    };

    /// <summary>A music box: thin steel tongues over a small wooden case.</summary>
    private static Wave MusicBox(float seconds, params ReadOnlySpan<(float At, int Step)> notes)
    {
        var wave = Wave.Silence(seconds);
        foreach (var (at, step) in notes)
            wave.Add(Wave.Struck(seconds, Step(step), (1, 1, 0.26f), (2, 0.12f, 0.12f), (3.01f, 0.16f, 0.1f), (6.27f, 0.12f, 0.04f)), at, 0.6f)
                .Add(Bar(step - 5, 0.05f), at, 0.3f);
        return wave;
    }

    private static Wave Whoosh(float seconds, float from, float to) =>
        Wave.Noise(seconds, 12).Band(time => from + (to - from) * time / seconds, 1.3f).Follow((0, 0), (seconds * 0.55f, 1), (seconds, 0));

    /// <summary>Quick notes that run upwards and end in a rush of air.</summary>
    private static SampledClip Teleport()
    {
        var wave = Wave.Silence(1.4f).Add(Whoosh(0.8f, 400, 5200), 0, 0.8f);
        for (var i = 0; i < 14; i++) wave.Add(MusicBox(0.5f, (0, 3 + i)), 0.04f * i, 0.2f + 0.03f * i);
        return wave.Room(0.9f, 0.2f).Peak(-7).Close(0.2f).ToClip();
    }

    /// <summary>A whistle that slides down, and a soft landing.</summary>
    private static SampledClip Fail() => Wave.Silence(1.1f)
        .Add(Wave.Tone(0.7f, static time => 1250 - 1250 * time + 14 * MathF.Sin(time * 46)).Follow((0, 0), (0.04f, 1), (0.55f, 0.8f), (0.7f, 0)), 0, 0.5f)
        .Add(Wave.Struck(0.3f, 92, (1, 1, 0.07f), (1.6f, 0.5f, 0.05f)), 0.7f).Add(Wave.Noise(0.16f, 5).LowPass(900).Decay(0.04f), 0.7f, 0.7f)
        .Peak(-7).Close(0.05f).ToClip();
}
