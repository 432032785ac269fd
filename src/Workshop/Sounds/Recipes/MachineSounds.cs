/*
 * Synthesizes the running sounds of machines and the two checkpoint signals, each from a function
 * that the table holds and a caller runs. Chime finishes its notes with an echo, while Motor,
 * Train and Scan go from Peak straight to ToClip.
 */
using Orvo.Engine.Audio;
using static Orvo.Workshop.Sounds.Recipes.Scale;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of the machines on the maps, and the signals of checkpoints.</summary>
internal static class MachineSounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Machines/Motor"] = Motor,
        ["Machines/Train"] = Train,
        ["Machines/Scan"] = Scan,
        ["Machines/Passed"] = static () => Chime(0.9f, (0, 5), (0.1f, 10), (0.2f, 12)),
        ["Machines/Refused"] = static () => Chime(0.9f, (0, 3), (0.2f, -2), (0.21f, -3)),
    };

    private static SampledClip Chime(float seconds, params ReadOnlySpan<(float At, int Step)> notes)
    {
        var wave = Wave.Silence(seconds);
        // A note lasts only until the buffer ends, so its start must lie before the total length.
        foreach (var (at, step) in notes) wave.Add(Wave.Struck(seconds - at, Step(step), (1, 1, 0.16f), (2, 0.35f, 0.08f), (3, 0.12f, 0.05f)), at, 0.6f);
        return wave.Room(0.7f, 0.15f).Peak(-8).Close(0.1f).ToClip();
    }

    /// <summary>Made of whole periods, so that it loops without a seam.</summary>
    private static SampledClip Motor() => Wave.Tone(2, 62).Add(Wave.Tone(2, 124), gain: 0.6f).Add(Wave.Tone(2, 310.5f), gain: 0.12f).Add(Wave.Tone(2, 93), gain: 0.3f)
        .Peak(-14).ToClip();

    /// <summary>A train's wheels over two joints of the rails, again and again.</summary>
    private static SampledClip Train()
    {
        const float Beat = 0.95f;
        var wave = Wave.Noise(4 * Beat, 23).LowPass(260).Gain(0.7f);
        // Four beats make 3.8 s. The last strike starts at 3.09 s and ends at 3.39 s, so none
        // crosses the end.
        for (var i = 0; i < 4; i++)
            foreach (var (at, strength) in (ReadOnlySpan<(float, float)>)[(0.08f, 1), (0.24f, 0.8f)])
                wave.Add(Wave.Struck(0.3f, 118, (1, 1, 0.05f), (2.7f, 0.5f, 0.03f), (5.9f, 0.3f, 0.015f)), i * Beat + at, strength * 0.6f);
        return wave.Peak(-8).ToClip();
    }

    private static SampledClip Scan()
    {
        const float Seconds = 1.2f;
        // The pitch swings through exactly one period in 1.2 s and ends at 320 Hz, where it began.
        var wave = Wave.Tone(Seconds, time => 320 + 130 * MathF.Sin(time * MathF.Tau / Seconds)).Add(Wave.Tone(Seconds, 110), gain: 0.5f).Gain(0.3f);
        // Blips at 0, 0.3, 0.6 and 0.9 s alternate between two high steps.
        for (var i = 0; i < 4; i++) wave.Add(Wave.Struck(0.08f, Step(i % 2 == 0 ? 17 : 15), (1, 1, 0.01f), (2.5f, 0.4f, 0.006f)), i * Seconds / 4, 0.4f);
        return wave.Peak(-12).ToClip();
    }
}
