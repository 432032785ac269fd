/*
 * Builds the sounds of tyres that slide or roll, as loops made from filtered noise, grains or, for
 * the squeal, computed waves. Each recipe ends with Seamless, Level and ToWideClip, after all
 * random changes, so that the joined ends are not altered differently afterwards. Unsteady and the
 * squeal's notes keep state that moves on with each sample, so every wave needs a fresh function.
 */
using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of tyres, on the road and off it.</summary>
internal static class TyreSounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Tyres/Squeal"] = () => Squeal(790, 5, 0.5f),
        ["Tyres/Scrub"] = Scrub,
        ["Tyres/SlideGravel"] = () => Stones(900, 2600, 0.5f, 11),
        ["Tyres/SlideGrass"] = () => Brush(420, 2100, 12),
        ["Tyres/SlideSand"] = () => Brush(260, 3600, 13),
        ["Tyres/SlideSnow"] = () => Brush(330, 1300, 14),
        ["Tyres/RollAsphalt"] = RollAsphalt,
        ["Tyres/RollWet"] = () => Wave.Noise(4.5f, 36).HighPass(1300).LowPass(5200).Add(Wave.Grains(4.5f, 700, 37).Band(2600, 1.5f), gain: 2)
            .Change(Unsteady(38, 0.001f, 0.15f)).Seamless(0.5f).Level(-24).ToWideClip(),
        ["Tyres/RollGravel"] = RollGravel,
        ["Tyres/RollGrass"] = () => Brush(190, 900, 22),
        ["Tyres/RollSand"] = () => Brush(150, 1500, 23),
        ["Tyres/RollSnow"] = () => Stones(120, 1300, 1.2f, 24),
    };

    /// <summary>
    /// Rubber that sticks and slips hundreds of times a second: a few rough notes that wander, each with its overtones, over a hiss.
    /// </summary>
    private static SampledClip Squeal(float hertz, int seed, float roughness)
    {
        const float Seconds = 4;
        const float Blend = 0.5f;
        var wave = Wave.Silence(Seconds + Blend);
        // At 790 hertz these are about 790, 890, 665 and 1177 hertz; as the ratios are not simple,
        // the notes rub against each other.
        ReadOnlySpan<(float Multiple, float Gain)> notes = [(1, 1), (1.127f, 0.75f), (0.842f, 0.5f), (1.49f, 0.3f)];
        for (var i = 0; i < notes.Length; i++)
        {
            var (multiple, gain) = notes[i];
            // Noise and state belong to one note, so the notes drift independently.
            var noise = new Noise(seed * 10 + i);
            float phase = 0, wander = 0, flutter = 0, grip = 0;
            wave.Add(Wave.Silence(Seconds + Blend).Change((_, _) =>
            {
                // The small pull back towards zero keeps this random walk from carrying the pitch
                // away. Flutter and grip are smoothed noise, with flutter the quicker of the two.
                wander += noise.Next() * 0.0012f - wander * 0.00012f;
                flutter += (noise.Next() - flutter) * 0.01f;
                grip += (noise.Next() - grip) * 0.0009f;
                // Phase counts cycles, and a step is far below one, so a single subtraction is
                // enough to wrap it.
                phase += hertz * multiple * (1 + wander + flutter * roughness * 0.3f) / SoundClip.Rate;
                if (phase > 1) phase -= 1;
                // The rubber sticks for the larger part of each cycle and then slips.
                var slip = phase < 0.72f ? phase / 0.72f * 2 - 1 : 1 - (phase - 0.72f) / 0.28f * 2;
                // Slip runs from -1 up to 1 and back. Smoothing leaves grip tiny, hence the factor
                // 22; the clamp keeps the note from vanishing or turning over.
                return slip * Math.Clamp(0.55f + grip * 22, 0.05f, 1.2f) * (1 + flutter * 2.2f) * gain;
            }));
        }
        return wave.Band(hertz * 1.25f, 0.55f)
            .Add(Wave.Noise(Seconds + Blend, seed).Band(hertz * 2.6f, 0.8f), gain: 0.16f)
            .LowPass(5200).Seamless(Blend).Level(-19).ToWideClip();
    }

    /// <summary>
    /// Both bands waver together, because Unsteady is applied after they are mixed.
    /// </summary>
    private static SampledClip Scrub() =>
        Wave.Noise(3.5f, 17).Band(640, 1.1f)
            .Add(Wave.Noise(3.5f, 18).Band(1350, 1.4f), gain: 0.6f)
            .Change(Unsteady(19, 0.004f, 0.3f)).Seamless(0.5f).Level(-20).ToWideClip();

    /// <summary>
    /// This has the slowest and shallowest waver of the recipes here.
    /// </summary>
    private static SampledClip RollAsphalt() =>
        Wave.Noise(4.5f, 31).LowPass(240).Gain(2.2f)
            .Add(Wave.Noise(4.5f, 32).Band(820, 0.9f), gain: 0.5f)
            .LowPass(1900).Change(Unsteady(34, 0.0006f, 0.12f)).Seamless(0.5f).Level(-21).ToWideClip();

    /// <summary>Mostly the ground rumbling under the car; single stones knock on its floor.</summary>
    private static SampledClip RollGravel() =>
        Wave.Noise(5.5f, 21).LowPass(150).LowPass(300).Gain(5)
            .Add(Wave.Grains(5.5f, 210, 22).Band(800, 1.6f), gain: 12)
            .Add(Wave.Grains(5.5f, 30, 23).Band(430, 3), gain: 16)
            .Add(Wave.Noise(5.5f, 24).Band(700, 0.6f), gain: 0.25f)
            .LowPass(2600).Change(Unsteady(25, 0.002f, 0.3f)).Level(-9).Drive(1.1f).Seamless(0.5f).Level(-20).ToWideClip();

    /// <summary>
    /// A second layer has a fifth of the grains at 0.45 of the pitch, for heavier stones: 180 at
    /// 1170 hertz for sliding on gravel. The first Level gives Drive the same loudness whatever the
    /// rate; the second sets the final one.
    /// </summary>
    private static SampledClip Stones(float rate, float hertz, float resonance, int seed) =>
        Wave.Grains(4.5f, rate, seed).Band(hertz, resonance).Gain(6)
            .Add(Wave.Grains(4.5f, rate * 0.2f, seed + 50).Band(hertz * 0.45f, resonance * 1.6f), gain: 9)
            .Add(Wave.Noise(4.5f, seed + 1).Band(hertz * 0.6f, 0.5f), gain: 0.22f)
            .Change(Unsteady(seed + 2, 0.002f, 0.25f)).Level(-9).Drive(1.1f).Seamless(0.5f).Level(-20).ToWideClip();

    /// <summary>
    /// Keeps the noise between low and high, so low must be the smaller.
    /// </summary>
    private static SampledClip Brush(float low, float high, int seed) =>
        Wave.Noise(4.5f, seed).LowPass(high).HighPass(low)
            .Change(Unsteady(seed + 1, 0.003f, 0.3f)).Seamless(0.5f).Level(-21).ToWideClip();

    /// <summary>A function of the time that makes the loudness waver at random, by up to this share; a larger pace wavers faster.</summary>
    private static Func<float, float, float> Unsteady(int seed, float pace, float share)
    {
        var noise = new Noise(seed);
        float slow = 0, slower = 0;
        // Smoothing twice shrinks the noise to a spread of about the root of pace / 12, and
        // dividing by that makes share the typical deviation, not its limit. A pace of 0.003 and a
        // share of 0.3 give a depth of about 19. Pace must be above zero.
        var depth = share / MathF.Sqrt(pace / 12);
        return (sample, _) =>
        {
            slow += (noise.Next() - slow) * pace;
            slower += (slow - slower) * pace;
            // The clamp sets the hard limits, a quarter and double the loudness.
            return sample * Math.Clamp(1 + slower * depth, 0.25f, 2);
        };
    }
}
