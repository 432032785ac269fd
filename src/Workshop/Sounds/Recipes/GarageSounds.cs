using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of arriving in the garage and leaving it: a light switch, fluorescent tubes that start, and the roller door.</summary>
internal static class GarageSounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Garage/Lights"] = Lights,
        ["Garage/Door"] = Door,
    };

    private static SampledClip Lights()
    {
        var wave = Wave.Silence(1.9f);
        foreach (var at in (ReadOnlySpan<float>)[0, 0.042f])
            wave.Add(Wave.Struck(0.08f, 1250, (1, 0.8f, 0.006f), (2.6f, 0.6f, 0.004f), (5.3f, 0.4f, 0.003f)), at, 0.8f);
        // Each tube pings as its gas lights, then hums with the mains.
        foreach (var (at, hertz) in (ReadOnlySpan<(float, float)>)[(0.06f, 2350), (0.33f, 2480), (0.46f, 2210), (0.53f, 2600)])
            wave.Add(Wave.Struck(0.4f, hertz, (1, 0.3f, 0.05f), (1.52f, 0.2f, 0.035f), (2.41f, 0.12f, 0.02f)), at, 0.5f);
        var hum = Wave.Tone(1.5f, 100).Add(Wave.Tone(1.5f, 200), gain: 0.6f).Add(Wave.Tone(1.5f, 400), gain: 0.25f)
            .Follow((0, 0), (0.05f, 1), (0.3f, 0.5f), (1.45f, 0));
        return wave.Add(hum, 0.3f, 0.12f).Room(1.2f, 0.25f).Peak(-13).Close(0.2f).ToClip();
    }

    private static SampledClip Door()
    {
        const float Seconds = 1.5f;
        var wave = Wave.Noise(Seconds, 61).Band(420, 0.8f).Follow((0, 0), (0.1f, 0.5f), (1.1f, 0.7f), (1.4f, 0)).Gain(0.25f);
        // The slats of the door run over the roller, faster and faster.
        var pace = 0.11f;
        for (var time = 0.05f; time < Seconds - 0.25f; time += pace, pace = MathF.Max(0.05f, pace * 0.94f))
            wave.Add(Wave.Struck(0.16f, 310 + time * 40, (1, 0.7f, 0.02f), (2.37f, 0.5f, 0.016f), (4.9f, 0.35f, 0.01f), (8.3f, 0.2f, 0.006f)), time, 0.5f);
        return wave.Add(Wave.Struck(0.4f, 92, (1, 1, 0.06f), (2.7f, 0.4f, 0.04f)), Seconds - 0.28f, 0.8f).Room(1.4f, 0.3f).Peak(-12).Close(0.1f).ToClip();
    }
}
