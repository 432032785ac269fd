/*
 * Builds the clips of the mini games by synthesis: each entry of the table ties a clip name to a
 * function, and no sound is computed until that function is called. A recipe layers tones, noise
 * and struck notes into one Wave, then sets the level with Peak and turns the result into a clip
 * with ToClip. Add changes the wave it is called on, which is why the loops below can ignore its
 * result. Bark returns an unfinished Wave so that a recipe can place it twice, while the other
 * helpers return finished clips.
 */
using Orvo.Engine.Audio;
using static Orvo.Workshop.Sounds.Recipes.Scale;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of mini games: bursting balls, a referee's whistle, a crowd.</summary>
internal static class GameSounds
{
    /// <summary>
    /// Entries are set through the indexer, so a second entry with the same name would silently
    /// replace the first instead of throwing. Lambdas pass arguments to a shared helper or hold a
    /// whole short recipe; Victory, Clock and Pat need no arguments and are named directly.
    /// </summary>
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Games/Pop1"] = static () => Pop(1, 320),
        ["Games/Pop2"] = static () => Pop(2, 380),
        ["Games/Pop3"] = static () => Pop(3, 440),
        ["Games/Point"] = static () => Wave.Silence(0.35f).Add(Bar(8, 0.12f), 0, 0.8f).Add(Bar(12, 0.2f), 0.06f, 0.8f).Peak(-9).Close(0.05f).ToClip(),
        ["Games/Whistle"] = static () => Whistle(0.5f),
        ["Games/LongWhistle"] = static () => Whistle(0.35f, 0.35f, 1.1f),
        ["Games/Cheer"] = static () => Crowd(3.2f, fall: 0, (0, 0.1f), (0.18f, 1), (1.6f, 0.8f), (3.1f, 0)),
        ["Games/Groan"] = static () => Crowd(2, fall: 0.45f, (0, 0), (0.3f, 0.7f), (1.9f, 0)),
        ["Games/Victory"] = Victory,
        ["Games/Pour"] = static () => Wave.Noise(0.7f, 9).Band(static time => 700 + 1500 * time, 5).Follow((0, 0), (0.06f, 1), (0.55f, 0.8f), (0.7f, 0))
            .Change(static (sample, time) => sample * (0.6f + 0.4f * MathF.Sin(time * 90))).Gain(3).Add(Bar(10, 0.12f), 0.5f, 0.6f).Peak(-8).Close(0.06f).ToClip(),
        // Two glasses that touch.
        ["Games/Cheers"] = static () => Wave.Struck(1.4f, 2350, (1, 1, 0.5f), (2.4f, 0.5f, 0.3f), (4.1f, 0.25f, 0.2f)).Add(Wave.Struck(1.3f, 2790, (1, 0.9f, 0.5f), (2.4f, 0.4f, 0.3f)), 0.05f)
            .Add(Bar(8, 0.2f), 0.25f, 0.6f).Add(Bar(12, 0.3f), 0.38f, 0.6f).Peak(-8).Close(0.1f).ToClip(),
        ["Games/Sizzle"] = static () => Wave.Grains(1.5f, 900, 6).HighPass(2200).Follow((0, 0), (0.05f, 1), (1, 0.6f), (1.5f, 0)).Gain(3)
            .Add(Wave.Noise(1.5f, 7).HighPass(4000).Follow((0, 0), (0.04f, 0.7f), (1.4f, 0)), 0, 0.4f).Peak(-9).Close(0.1f).ToClip(),
        ["Games/Ghost"] = static () => Wave.Tone(1.8f, static time => 420 + 170 * MathF.Sin(time * 2.6f) + 7 * MathF.Sin(time * 36)).Follow((0, 0), (0.5f, 1), (1.75f, 0))
            .Add(Wave.Noise(1.8f, 3).Band(static time => 800 + 400 * MathF.Sin(time * 2.6f), 6).Follow((0, 0), (0.6f, 1), (1.8f, 0)), 0, 1.4f).Room(1.4f, 0.25f).Peak(-8).Close(0.15f).ToClip(),
        ["Games/Bark"] = static () => Wave.Silence(0.62f).Add(Bark(11), 0).Add(Bark(12), 0.27f, 0.9f).Peak(-6).Close(0.04f).ToClip(),
        ["Games/Clock"] = Clock,
        ["Games/Dig"] = static () => Sand(0.55f, 1500, 500),
        ["Games/Build"] = Pat,
        ["Games/Steal"] = static () => Wave.Tone(0.5f, static time => 900 - 1100 * time).Decay(0.14f, 0.004f).Add(Wave.Noise(0.4f, 8).Band(2600, 1.4f).Decay(0.08f), 0.02f, 0.7f)
            .Add(Bar(6, 0.1f), 0.16f, 0.7f).Add(Bar(3, 0.14f), 0.26f, 0.7f).Peak(-7).Close(0.06f).ToClip(),
    };

    // The bark of a large, happy dog.
    private static Wave Bark(int seed) => Wave.Tone(0.24f, static time => 190 + 260 * MathF.Sin(MathF.Min(1, time / 0.16f) * MathF.PI)).Change(static (sample, _) => MathF.Tanh(sample * 4))
        .Add(Wave.Noise(0.24f, seed).Band(1100, 1.2f), 0, 0.8f).LowPass(static time => 2600 - 6000 * time).Decay(0.07f, 0.012f);

    // A bursting balloon: its skin tears, and the air is out at once.
    private static SampledClip Pop(int seed, float hertz) =>
        Wave.Noise(0.4f, seed).LowPass(static time => 900 + 9000 * MathF.Exp(-time / 0.012f)).Decay(0.035f, 0.0005f).Gain(2)
            .Add(Wave.Tone(0.3f, time => hertz * (0.4f + MathF.Exp(-time / 0.03f))).Decay(0.05f, 0.001f), 0, 1.1f).Peak(-6).Close(0.04f).ToClip();

    /// <summary>A referee's whistle, with the flutter of the pea inside.</summary>
    /// <param name="blows">The length of each blow in seconds.</param>
    private static SampledClip Whistle(params ReadOnlySpan<float> blows)
    {
        // The first pass only adds up lengths, since the buffer must exist before anything is
        // mixed into it. Blows of 0.35, 0.35 and 1.1 s, each with a gap of 0.08 s, give 2.04 s.
        var at = 0f;
        foreach (var seconds in blows) at += seconds + 0.08f;
        // The extra half second leaves space for the echo that Room adds after the last blow.
        var whole = Wave.Silence(at + 0.5f);
        // From here on the same variable is the start of the next blow; without the reset, the
        // first one would start at the end of the buffer.
        at = 0;
        foreach (var seconds in blows)
        {
            // Both tones and the loudness swing with the same sine of time * 230, about 37 times a
            // second, so they flutter as one. The loudness moves between 0.44 and 1 and never
            // reaches silence.
            var blow = Wave.Tone(seconds, static time => 2750 + 130 * MathF.Sin(time * 230)).Add(Wave.Tone(seconds, static time => 3320 + 150 * MathF.Sin(time * 230)), 0, 0.5f)
                .Change(static (sample, time) => sample * (0.72f + 0.28f * MathF.Sin(time * 230))).Add(Wave.Noise(seconds, 5).Band(3000, 3), 0, 0.5f);
            // The points of the curve are in rising order only if a blow lasts longer than 0.07 s,
            // because the third lies 0.05 s before the end. The shortest blow in the table is 0.35
            // s.
            whole.Add(blow.Follow((0, 0), (0.02f, 1), (seconds - 0.05f, 0.9f), (seconds, 0)), at, 0.8f);
            // This step must equal the one in the first pass, or the blows no longer match the
            // length of the buffer.
            at += seconds + 0.08f;
        }
        return whole.Room(0.9f, 0.12f).Peak(-9).Close(0.1f).ToClip();
    }

    /// <summary>Thousands of voices, with a few that are nearer than the rest.</summary>
    /// <param name="fall">The share by which the voices get lower until the end, as in a groan.</param>
    private static SampledClip Crowd(float seconds, float fall, params ReadOnlySpan<(float Time, float Gain)> loudness)
    {
        // Four bands of noise make the mass of the crowd, and fourteen tones on top make the
        // nearer voices.
        var crowd = Wave.Silence(seconds);
        // Each centre frequency also serves as the seed, so the four noises differ. With a fall of
        // 0.45 the band at 520 Hz slides down to 286 Hz at the end; with a fall of 0 it stays
        // where it is.
        foreach (var (vowel, gain) in (ReadOnlySpan<(float, float)>)[(520, 1), (780, 0.9f), (1150, 0.6f), (2500, 0.25f)])
            crowd.Add(Wave.Noise(seconds, (int)vowel).Band(time => vowel * (1 - fall * time / seconds), 2.2f), 0, gain);
        for (var voice = 0; voice < 14; voice++)
        {
            // As 5 and 14 share no factor, the fourteen starts all differ: they are multiples of
            // 0.02 s from 0 to 0.26 s. Voice 1 starts at 0.1 s, voice 3 at 0.02 s.
            var (pitch, start) = (190f + 37 * (voice * 7 % 14), 0.02f * (voice * 5 % 14));
            // A voice that starts later is shorter by the same time, so all end together. Adding
            // the voice number inside the sine keeps them from wavering in step.
            crowd.Add(Wave.Tone(seconds - start, time => pitch * (1 + 0.12f * MathF.Sin(time * 3 + voice) - fall * 0.5f * time)).Drive(2).Band(900, 1), start, 0.09f);
        }
        // The loudness curve shapes the whole mix once and comes before Room, so the echo can ring
        // on after the curve has reached zero.
        return crowd.Follow(loudness).Room(1.4f, 0.2f).Peak(-6).Close(0.2f).ToClip();
    }

    // A ticking clock with a low beat, two seconds long, that loops without a seam.
    private static SampledClip Clock()
    {
        // Beats fall at 0, 0.5, 1 and 1.5 s. The longest part of a beat lasts 0.3 s, so the last
        // one is over at 1.8 s and nothing is cut where the loop starts again.
        var clock = Wave.Silence(2);
        // Even beats have the higher tick and the stronger low tone, odd beats the lower and
        // weaker ones, which gives tick and tock. An even number of beats keeps them alternating
        // across the loop.
        for (var beat = 0; beat < 4; beat++)
            clock.Add(Wave.Struck(0.12f, beat % 2 == 0 ? 2100 : 1650, (1, 1, 0.02f), (2.7f, 0.4f, 0.01f)), beat * 0.5f, 0.5f)
                .Add(Wave.Tone(0.3f, static time => 62 + 40 * MathF.Exp(-time / 0.03f)).Decay(0.08f, 0.003f), beat * 0.5f, beat % 2 == 0 ? 0.9f : 0.5f);
        return clock.Peak(-9).ToClip();
    }

    // A spade that goes into sand.
    private static SampledClip Sand(float seconds, float from, float to) =>
        Wave.Grains(seconds, 2600, 3).Band(time => Maths.Lerp(from, to, time / seconds), 0.8f).Follow((0, 0), (0.05f, 1), (seconds * 0.6f, 0.7f), (seconds, 0)).Gain(3)
            .Add(Wave.Noise(seconds, 4).Band(time => Maths.Lerp(from, to, time / seconds) * 1.6f, 1).Follow((0, 0), (0.04f, 0.7f), (seconds, 0)), 0, 0.7f).Peak(-7).Close(0.06f).ToClip();

    // Wet sand that is patted flat.
    private static SampledClip Pat()
    {
        // The pats start at 0, 0.13 and 0.26 s and the two closing notes at 0.36 and 0.46 s. A bar
        // lasts 0.25 s by default, so the last ends at 0.71 s, inside the buffer.
        var wave = Wave.Silence(0.9f);
        // The seeds 20, 21 and 22 give each pat its own noise, so the three don't sound like
        // copies.
        for (var i = 0; i < 3; i++) wave.Add(Wave.Noise(0.2f, 20 + i).LowPass(700).Decay(0.035f, 0.001f).Add(Wave.Tone(0.2f, 120).Decay(0.04f)), i * 0.13f, 1);
        return wave.Add(Bar(8, 0.15f), 0.36f, 0.6f).Add(Bar(10, 0.2f), 0.46f, 0.6f).Peak(-7).Close(0.08f).ToClip();
    }

    private static SampledClip Victory()
    {
        // The last note starts at 0.5 s and lasts 1.4 s, so it ends at 1.9 s; a later or longer
        // note needs a longer buffer.
        var wave = Wave.Silence(2);
        // Steps 3, 5, 8 and 10 are A4, D5, A5 and D6, so the melody climbs by fourths and fifths
        // and ends on the key note.
        foreach (var (at, step) in (ReadOnlySpan<(float, int)>)[(0, 3), (0.14f, 5), (0.28f, 8), (0.5f, 10)])
            wave.Add(Wave.Struck(1.4f, Step(step), (1, 1, 0.4f), (2, 0.7f, 0.3f), (3, 0.5f, 0.2f), (4, 0.3f, 0.14f)).Follow((0, 0), (0.02f, 1), (1.4f, 0.5f)), at, 0.5f);
        return wave.Room(0.8f, 0.12f).Peak(-6).Close(0.15f).ToClip();
    }
}
