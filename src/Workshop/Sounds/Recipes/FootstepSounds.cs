/*
 * Builds a table of footstep clips, with one function for each pair of ground and step number. A
 * ground's method returns a raw wave, and the table's function sets its peak, closes its end and
 * makes the clip. The step number serves as seed and in Hard also shifts pitch and timing, which
 * is how the versions differ.
 */
using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Footsteps on each kind of ground: a heel, then the sole, in four versions, so that no two steps in a row are the same.</summary>
internal static class FootstepSounds
{
    /// <summary>
    /// In Hard the sole uses the seed step + 5, so from six steps on, a heel would share its seed
    /// with another step's sole.
    /// </summary>
    private const int Steps = 4;

    /// <summary>
    /// The dictionary runs the query once and gets 20 entries, from Footsteps/Hard1 to
    /// Footsteps/Snow4. The waves are computed only when an entry is called.
    /// </summary>
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new(
        from ground in new (string Name, Func<int, Wave> Make)[] { ("Hard", Hard), ("Gravel", Gravel), ("Grass", Grass), ("Sand", Sand), ("Snow", Snow) }
        from step in Enumerable.Range(1, Steps)
        select KeyValuePair.Create<string, Func<SoundClip>>($"Footsteps/{ground.Name}{step}", () => ground.Make(step).Peak(-10).Close(0.02f).ToClip()));

    private static Wave Hard(int step) =>
        Wave.Noise(0.22f, step).Band(1500 + step * 130, 0.9f).Decay(0.006f, 0.0005f)
            .Add(Wave.Tone(0.1f, time => 170 - 500 * time).Decay(0.014f, 0.001f), gain: 0.55f)
            .Add(Wave.Noise(0.1f, step + 5).Band(2400, 0.8f).Decay(0.018f, 0.01f), 0.055f + step * 0.004f, 0.35f);

    /// <summary>
    /// The two peaks of the curve, at 0.02 and 0.14 seconds, are the heel and the sole.
    /// </summary>
    private static Wave Gravel(int step) =>
        Wave.Grains(0.3f, 900, step).Band(2500, 0.9f).Follow((0, 0), (0.02f, 1), (0.09f, 0.5f), (0.14f, 0.8f), (0.28f, 0)).Gain(5)
            .Add(Wave.Noise(0.3f, step + 9).Band(1100, 0.7f).Decay(0.045f, 0.01f), gain: 0.5f);

    private static Wave Grass(int step) =>
        Wave.Noise(0.28f, step + 20).HighPass(900).LowPass(3600).Follow((0, 0), (0.03f, 0.8f), (0.08f, 0.4f), (0.13f, 0.6f), (0.26f, 0))
            .Add(Wave.Tone(0.1f, 95).Decay(0.02f, 0.004f), gain: 0.4f);

    private static Wave Sand(int step) =>
        Wave.Noise(0.32f, step + 30).HighPass(1400).LowPass(6500).Follow((0, 0), (0.05f, 1), (0.16f, 0.55f), (0.3f, 0));

    /// <summary>
    /// Here the second peak is the louder one, so the snow seems to give way under the sole.
    /// </summary>
    private static Wave Snow(int step) =>
        Wave.Grains(0.34f, 2200, step + 40).Band(1250, 1.8f).Follow((0, 0), (0.04f, 0.7f), (0.15f, 1), (0.32f, 0)).Gain(5)
            .Add(Wave.Noise(0.34f, step + 41).LowPass(900).Decay(0.07f, 0.03f), gain: 0.5f);
}
