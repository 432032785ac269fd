/*
 * Synthesizes sounds that belong to one spot on a map, such as gulls, bells, a fountain and a
 * clown's box. The table maps each name to a function that computes its clip when called. Gull,
 * CowBell and Meow turn a seed and a pitch into variants of one sound, so that repeats differ;
 * single sounds are written in the table or in Laugh. Most are mixed in one Wave and levelled
 * last.
 */
using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of single places on a map.</summary>
internal static class PlaceSounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Places/Gull1"] = static () => Gull(1, 1180, 3),
        ["Places/Gull2"] = static () => Gull(2, 1320, 5),
        ["Places/Gull3"] = static () => Gull(3, 1050, 2),
        ["Places/Horn"] = static () => Wave.Tone(3.2f, 92).Add(Wave.Tone(3.2f, 138.4f), gain: 0.7f).Add(Wave.Tone(3.2f, 184.6f), gain: 0.4f).Drive(2.4f).LowPass(900)
            .Follow((0, 0), (0.25f, 1), (2.5f, 0.9f), (3.2f, 0)).Room(2.6f, 0.4f).Peak(-10).Close(0.3f).ToClip(),
        ["Places/ChurchBell"] = static () => Wave.Struck(5, 262, (0.5f, 0.7f, 2.2f), (1, 1, 1.6f), (1.19f, 0.6f, 1.1f), (1.5f, 0.4f, 0.9f), (2, 0.7f, 0.7f), (2.67f, 0.3f, 0.4f), (4.1f, 0.2f, 0.2f))
            .Peak(-9).Close(0.4f).ToClip(),
        ["Places/CowBell1"] = static () => CowBell(1, 640),
        ["Places/CowBell2"] = static () => CowBell(2, 540),
        ["Places/Fountain"] = static () => Wave.Noise(5, 21).HighPass(500).LowPass(5200).Add(Wave.Grains(5, 700, 22).Band(1700, 3), gain: 5).Seamless(0.6f).Level(-24).ToClip(),
        // The sliding door of a club; then the spring and the laugh of the clown who jumps out of his box.
        ["Places/Slide"] = static () => Wave.Noise(0.75f, 31).Band(static time => 500 + 900 * MathF.Sin(time * 4), 2).Follow((0, 0), (0.08f, 0.7f), (0.5f, 1), (0.62f, 0.1f), (0.75f, 0))
            .Add(Wave.Struck(0.25f, 170, (1, 1, 0.05f), (2.3f, 0.5f, 0.03f)), 0.5f, 0.8f).Peak(-12).Close(0.03f).ToClip(),
        ["Places/Spring"] = static () => Wave.Tone(1.4f, static time => 190 + 90 * MathF.Exp(-time * 2.4f) * MathF.Sin(time * 62)).Drive(1.8f).Decay(0.42f, 0.004f)
            .Add(Wave.Struck(0.9f, 720, (1, 1, 0.2f), (2.7f, 0.4f, 0.1f)), 0, 0.3f).Peak(-7).Close(0.1f).ToClip(),
        ["Places/Laugh"] = Laugh,
        ["Places/Meow1"] = static () => Meow(1, 560, 0.6f),
        ["Places/Meow2"] = static () => Meow(2, 680, 0.42f),
    };

    // A gull's cries: each falls, and each is a little lower than the one before.
    private static SampledClip Gull(int seed, float hertz, int cries)
    {
        var noise = new Noise(seed);
        var wave = Wave.Silence(cries * 0.34f + 0.5f);
        for (var i = 0; i < cries; i++)
        {
            // The two random draws must keep their order, pitch before length, or every variant
            // changes. Without the random part, a gull at 1180 Hz cries at 1180, 1121 and 1062 Hz.
            var (from, length) = (hertz * (1 - 0.05f * i + 0.03f * noise.Next()), 0.26f + 0.05f * noise.Next());
            // The pitch climbs from 0.82 to 1.18 of its base within the first 38 percent of the
            // cry and is back at about 77 percent. Min then holds it there until the end.
            wave.Add(Wave.Tone(length, time => from * (0.82f + 0.36f * MathF.Sin(MathF.PI * MathF.Min(time / length * 1.3f, 1)))).Drive(2.2f)
                .Follow((0, 0), (0.04f, 1), (length * 0.7f, 0.7f), (length, 0)), i * 0.34f, 1 - 0.08f * i);
        }
        return wave.Band(1900, 0.8f).Room(1.2f, 0.25f).Peak(-15).Close(0.1f).ToClip();
    }

    private static SampledClip CowBell(int seed, float hertz)
    {
        var noise = new Noise(seed);
        var wave = Wave.Silence(2.2f);
        // Four strikes come roughly every 0.36 s; random shifts in time and loudness make them
        // uneven, like the bell of a grazing animal.
        for (var i = 0; i < 4; i++)
            wave.Add(Wave.Struck(0.8f, hertz, (1, 1, 0.16f), (1.48f, 0.8f, 0.1f), (2.9f, 0.3f, 0.05f)), 0.1f + i * 0.36f + 0.08f * noise.Next(), 0.6f + 0.3f * noise.Next());
        return wave.Room(1.4f, 0.2f).Peak(-16).Close(0.2f).ToClip();
    }

    private static SampledClip Laugh()
    {
        var wave = Wave.Silence(1.7f);
        for (var i = 0; i < 8; i++)
        {
            // Every second syllable is 60 Hz higher while the whole line sinks by 32 Hz a step:
            // 580, 488, 516, 424 and so on down to 296 Hz.
            var pitch = 520 - 32 * i + (i % 2 == 0 ? 60 : 0);
            wave.Add(Wave.Tone(0.14f, time => pitch * (1.1f - time)).Drive(3).Band(1150, 1.4f).Decay(0.07f, 0.012f), 0.17f * i, 1 - 0.05f * i);
        }
        return wave.Room(0.8f, 0.2f).Peak(-8).Close(0.08f).ToClip();
    }

    /// <summary>
    /// Pitch and mouth open and close on the same half sine: the pitch goes from 0.8 to 1.25 of its
    /// base and back, the band from 700 to 2200 Hz and back. The seed only shifts the phase of the
    /// tremble. The length must exceed 0.1 s to keep the loudness points in order.
    /// </summary>
    private static SampledClip Meow(int seed, float hertz, float seconds) =>
        Wave.Tone(seconds, time => hertz * (0.8f + 0.45f * MathF.Sin(MathF.PI * time / seconds)) + 6 * MathF.Sin(time * 40 + seed)).Drive(3.4f)
            .Band(time => 700 + 1500 * MathF.Sin(MathF.PI * time / seconds), 2.2f).Follow((0, 0), (0.06f, 0.8f), (seconds * 0.6f, 1), (seconds, 0)).Peak(-9).Close(0.05f).ToClip();
}
