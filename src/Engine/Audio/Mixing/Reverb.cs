namespace Orvo.Engine.Audio;

/// <summary>The echo of a room: eight delays that feed each other.</summary>
public sealed class Reverb
{
    private const int Lines = 8;
    private static readonly int[] Lengths = [1433, 1601, 1867, 2053, 2251, 2399, 2617, 2797];

    private readonly float[][] delays = [.. Lengths.Select(length => new float[length])];
    private readonly int[] positions = new int[Lines];
    private readonly float[] damped = new float[Lines];
    private readonly float[] feedback = new float[Lines];
    private readonly float[] values = new float[Lines];
    private float damping;
    private float time;

    public Reverb(float seconds = 1.6f, float brightness = 0.6f) => Tune(seconds, brightness);

    /// <summary>Seconds until the echo has faded by 60 dB, and how much of its treble lasts, 0 to 1.</summary>
    public void Tune(float seconds, float brightness)
    {
        damping = 1 - Math.Clamp(brightness, 0.05f, 1);
        if (seconds == time) return;
        time = seconds;
        for (var i = 0; i < Lines; i++)
            feedback[i] = MathF.Pow(10, -3 * Lengths[i] / (SoundClip.Rate * Math.Max(seconds, 0.05f)));
    }

    /// <summary>Adds the echo of one stereo signal to another.</summary>
    public void Add(ReadOnlySpan<float> left, ReadOnlySpan<float> right, Span<float> toLeft, Span<float> toRight)
    {
        for (var i = 0; i < left.Length; i++)
        {
            float sum = 0;
            for (var line = 0; line < Lines; line++)
            {
                var value = delays[line][positions[line]];
                damped[line] = value + (damped[line] - value) * damping;
                values[line] = damped[line] * feedback[line];
                sum += values[line];
            }
            toLeft[i] += values[0] - values[2] + values[4] - values[6];
            toRight[i] += values[1] - values[3] + values[5] - values[7];

            // Each delay gets the others' echoes; the mix keeps their energy.
            sum *= 2f / Lines;
            for (var line = 0; line < Lines; line++)
            {
                var input = (line & 1) == 0 ? left[i] : right[i];
                // The last number keeps silence from fading into numbers so small that they are slow to calculate with.
                delays[line][positions[line]] = input * 0.35f + values[line] - sum + 1e-18f;
                if (++positions[line] == delays[line].Length) positions[line] = 0;
            }
        }
    }
}
