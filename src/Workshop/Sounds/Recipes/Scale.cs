using Orvo.Engine.Audio;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>The notes of D major. The sounds of the interface and the music keep to them, so that they never clash.</summary>
internal static class Scale
{
    /// <summary>The note D in the middle of the piano.</summary>
    public const int D4 = 62;

    private static readonly int[] FiveNotes = [0, 2, 4, 7, 9];

    /// <summary>The pitch of a MIDI note number.</summary>
    public static float Hertz(float note) => 440 * MathF.Pow(2, (note - 69) / 12);

    /// <summary>A step of the five notes D, E, F sharp, A and B, counted from D4; these always agree with each other.</summary>
    public static float Step(int step) => Hertz(D4 + 12 * (int)MathF.Floor(step / 5f) + FiveNotes[(step % 5 + 5) % 5]);

    /// <summary>The sound of a short wooden bar that is struck, typical of the interface.</summary>
    /// <param name="step">Its note, as in <see cref="Step"/>.</param>
    public static Wave Bar(int step, float fade = 0.06f, float seconds = 0.25f)
    {
        var hertz = Step(step);
        return Wave.Struck(seconds, hertz, (1, 1, fade), (2, 0.18f, fade * 0.6f), (3.93f, 0.22f, fade * 0.3f), (9.2f, 0.06f, fade * 0.12f))
            .Add(Wave.Noise(0.012f, step + 40).HighPass(2500).Decay(0.0015f, 0.0002f), gain: 0.25f);
    }
}
