/*
 * Builds the doll's sounds from struck partials, tones and noise, once a function in the Recipes
 * table is called. Song walks through Melody beat by beat, takes pitches from the scale's Step and
 * doubles each note with Voice. Turn, Scan and Laser stand alone. All four add the room before
 * they set the peak, so the echo counts towards the final loudness.
 */
using Orvo.Engine.Audio;
using static Orvo.Workshop.Sounds.Recipes.Scale;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of the airfield's doll: an out-of-tune music box, creaking wood, ticking clockwork, and her rays.</summary>
internal static class DollSounds
{
    /// <summary>
    /// Seconds for each entry of Melody. With 20 entries the song lasts 5.4 seconds, plus one in
    /// which the last note rings out.
    /// </summary>
    private const float Beat = 0.27f;

    /// <summary>The melody in steps of the five-note scale, a beat each; null is a rest.</summary>
    private static readonly int?[] Melody = [5, 7, 8, 10, null, 8, 7, 8, 5, null, 3, 5, 7, 5, 3, 2, null, 0, 2, 0];

    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Doll/Song"] = Song,
        ["Doll/Turn"] = Turn,
        ["Doll/Scan"] = Scan,
        ["Doll/Laser"] = Laser,
    };

    private static SampledClip Song()
    {
        var wave = Wave.Silence(Melody.Length * Beat + 1);
        var crank = Wave.Noise(0.02f, 9).Band(2600, 4).Decay(0.004f);
        for (var i = 0; i < Melody.Length; i++)
        {
            // The crank clicks twice a beat and comes before the check for a rest, so the
            // clockwork goes on while the melody pauses.
            wave.Add(crank, i * Beat, 0.25f).Add(crank, (i + 0.5f) * Beat, 0.16f);
            if (Melody[i] is not { } step) continue;
            // One tooth of the music box's comb is bent, so its note is too low.
            var hertz = Step(step + 5) * (step == 3 ? 0.965f : 1);
            wave.Add(Wave.Struck(1.1f, hertz, (1, 1, 0.3f), (2.01f, 0.25f, 0.16f), (5.4f, 0.22f, 0.05f), (8.9f, 0.08f, 0.02f)), i * Beat, 0.7f)
                .Add(Voice(hertz / 2, Beat * 1.15f), i * Beat, 0.5f);
        }
        return wave.Room(1.6f, 0.25f).Peak(-6).Close(0.3f).ToClip();
    }

    /// <summary>A thin voice that wavers.</summary>
    private static Wave Voice(float hertz, float seconds)
    {
        var voice = Wave.Silence(seconds);
        for (var part = 1; part <= 7; part++)
        {
            // A for loop has one variable for all its rounds, so the function would share it with
            // the other parts. The copy ties each function to its own overtone, whenever it is
            // called.
            var number = part;
            voice.Add(Wave.Tone(seconds, time => hertz * number * (1 + 0.012f * MathF.Sin(time * 37))), gain: 0.6f / part);
        }
        // The curve's times rise only if seconds is above about 0.072, as 0.7 of it must come
        // after 0.05. Song passes 0.31.
        return voice.Add(Wave.Noise(seconds, 5).Gain(0.05f)).Band(850, 1.1f).Follow((0, 0), (0.05f, 1), (seconds * 0.7f, 0.8f), (seconds, 0));
    }

    private static SampledClip Turn()
    {
        const float Seconds = 2.1f;
        // Dry wood that creaks slower and slower.
        var wave = Wave.Silence(Seconds);
        var pace = 0.018f;
        // Each gap is 1.6 percent longer than the last, so it doubles after about 44 creaks. The
        // loop ends early enough for the last creak of 0.06 seconds to fit.
        for (var time = 0.05f; time < Seconds - 0.15f; time += pace, pace *= 1.016f)
            wave.Add(Wave.Struck(0.06f, 310 + 160 * MathF.Sin(time * 3), (1, 1, 0.012f), (2.4f, 0.6f, 0.009f), (4.2f, 0.35f, 0.006f)), time, 0.35f);
        return wave.Add(Wave.Struck(0.5f, 74, (1, 1, 0.1f), (2.7f, 0.5f, 0.05f)), Seconds - 0.2f, 0.9f).Room(1.2f, 0.2f).Peak(-7).Close(0.1f).ToClip();
    }

    private static SampledClip Scan()
    {
        const float Seconds = 7;
        var wave = Wave.Tone(Seconds, time => 73 + MathF.Sin(time * 5)).Add(Wave.Tone(Seconds, 110.3f), gain: 0.5f)
            .Add(Wave.Tone(Seconds, time => 1480 + 60 * MathF.Sin(time * 11)), gain: 0.05f)
            .Follow((0, 0), (0.3f, 1), (Seconds - 0.5f, 1), (Seconds, 0)).Gain(0.35f);
        // 28 ticks, alternating between two pitches. They are added after the hum was faded and
        // turned down, so neither affects them.
        for (var i = 0; i < Seconds / 0.25f; i++)
            wave.Add(Wave.Struck(0.08f, i % 2 == 0 ? 1900 : 1420, (1, 1, 0.008f), (2.6f, 0.5f, 0.005f)), i * 0.25f, 0.5f);
        return wave.Room(1, 0.15f).Peak(-9).Close(0.2f).ToClip();
    }

    /// <summary>
    /// The tones dive from 2260 to about 294 hertz and from 3423 to about 360. The noise joins
    /// after Drive and stays undistorted, but the final curve shapes it too.
    /// </summary>
    private static SampledClip Laser() =>
        Wave.Tone(0.55f, time => 2100 * MathF.Exp(-time * 5) + 160).Add(Wave.Tone(0.55f, time => 3180 * MathF.Exp(-time * 6) + 243), gain: 0.6f).Drive(3)
            .Add(Wave.Noise(0.55f, 3).HighPass(3000).Decay(0.12f), gain: 0.4f).Follow((0, 0), (0.01f, 1), (0.4f, 0.8f), (0.55f, 0)).Room(0.8f, 0.2f)
            .Peak(-5).Close(0.05f).ToClip();
}
