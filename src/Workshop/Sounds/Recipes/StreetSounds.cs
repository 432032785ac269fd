using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of things beside the roads: rockets, soft heaps, a plug that is pulled out.</summary>
internal static class StreetSounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        // The clack of the plug, then the sound of a machine that winds down.
        ["Street/Unplug"] = static () => Wave.Silence(0.9f)
            .Add(Wave.Struck(0.2f, 520, (1, 1, 0.012f), (2.3f, 0.6f, 0.01f)).Add(Wave.Noise(0.05f, 3).Band(2600, 1).Decay(0.01f)))
            .Add(Wave.Tone(0.75f, static time => 560 * MathF.Exp(-time * 2.6f)).Drive(1.6f).Follow((0, 0), (0.02f, 0.7f), (0.7f, 0)), 0.08f, 0.6f).Peak(-8).Close(0.05f).ToClip(),
        ["Street/RocketRises"] = static () => Wave.Noise(1.5f, 31).Band(static time => 900 + 1500 * time, 2.4f).Follow((0, 0), (0.03f, 1), (0.5f, 0.5f), (1.45f, 0))
            .Add(Wave.Tone(1.4f, static time => 900 + 1050 * time + 30 * MathF.Sin(time * 60)).Follow((0, 0), (0.1f, 0.3f), (1.35f, 0)), 0, 0.35f).Peak(-10).Close(0.05f).ToClip(),
        // The bang of a rocket, then its crackling stars.
        ["Street/RocketBursts"] = static () => Wave.Noise(0.9f, 32).LowPass(static time => 300 + 3800 * MathF.Exp(-time / 0.04f)).Decay(0.16f, 0.002f)
            .Add(Wave.Tone(0.5f, static time => 82 - 50 * time).Decay(0.12f, 0.002f), 0, 1.2f)
            .Add(Wave.Grains(1.8f, 110, 33).HighPass(2400).Follow((0, 0), (0.3f, 1), (1.75f, 0)), 0.25f, 1.4f).Room(1.6f, 0.25f).Peak(-4).Close(0.2f).ToClip(),
        ["Street/SoftHeap"] = static () => Wave.Noise(0.8f, 34).LowPass(static time => 350 + 1700 * MathF.Exp(-time / 0.12f)).Follow((0, 0), (0.03f, 1), (0.2f, 0.5f), (0.75f, 0))
            .Add(Wave.Tone(0.2f, static time => 95 - 160 * time).Decay(0.05f), 0, 0.7f).Peak(-7).Close(0.05f).ToClip(),
        // Sand that hisses round and round in a whirlwind.
        ["Street/Whirlwind"] = static () => Wave.Noise(6.5f, 37).Band(static time => 420 + 170 * MathF.Sin(time * 5.8f) + 60 * MathF.Sin(time * 2.1f), 1.5f)
            .Add(Wave.Noise(6.5f, 38).LowPass(140), gain: 1.2f).Add(Wave.Noise(6.5f, 39).HighPass(3400), gain: 0.12f).Seamless(0.5f).Level(-20).ToClip(),
        // A car that hits a wall of light.
        ["Street/Barrier"] = static () => Wave.Struck(0.9f, 330, (1, 1, 0.16f), (1.5f, 0.7f, 0.14f), (2.01f, 0.5f, 0.1f), (3.4f, 0.3f, 0.06f))
            .Add(Wave.Noise(0.5f, 36).Band(static time => 3600 - 4200 * time, 3).Decay(0.1f), 0, 0.5f).Room(0.6f, 0.15f).Peak(-9).Close(0.1f).ToClip(),
        ["Street/JumpPad"] = static () => Wave.Noise(1.1f, 35).Band(static time => 500 + 2600 * MathF.Min(time * 2.4f, 1), 1.6f).Follow((0, 0), (0.06f, 1), (0.4f, 0.7f), (1.05f, 0))
            .Add(Wave.Tone(0.7f, static time => 130 + 420 * time).Drive(1.8f).Follow((0, 0), (0.03f, 0.6f), (0.65f, 0)), 0, 0.5f).Peak(-6).Close(0.05f).ToClip(),
    };
}
