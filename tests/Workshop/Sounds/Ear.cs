using Orvo.Engine.Audio;

namespace Orvo.Tests.Workshop.Sounds;

/// <summary>Listens to the game's sounds and measures them.</summary>
internal static class Ear
{
    public const int Rate = SoundClip.Rate;
    private const int Piece = 256;

    public static SoundClip Clip(string name) => Assets.Load<SoundClip>("Sounds/" + name) ?? throw new ArgumentException($"There is no sound \"{name}\".");

    /// <summary>Reads the next seconds of a sound, and returns its left side. As in the game, it is steered sixty times a second.</summary>
    /// <param name="steer">Steers the sound; told how many seconds have been read.</param>
    public static float[] Listen(SoundReader reader, float seconds, bool stereo = false, Action<float>? steer = null)
    {
        var pieces = (int)(seconds * Rate / Piece);
        var heard = new float[pieces * Piece];
        var other = new float[Piece];
        var next = 0f;
        for (var i = 0; i < pieces; i++)
        {
            var time = (float)i * Piece / Rate;
            if (time >= next)
            {
                steer?.Invoke(time);
                next += 1 / 60f;
            }
            reader.Read(heard.AsSpan(i * Piece, Piece), stereo ? other : default, 1, 1);
        }
        return heard;
    }

    /// <summary>How much of one pitch there is.</summary>
    public static double Strength(ReadOnlySpan<float> samples, double hertz)
    {
        var (turn, place) = (Complex.FromPolarCoordinates(1, 2 * Math.PI * hertz / Rate), Complex.One);
        var (windowTurn, windowPlace) = (Complex.FromPolarCoordinates(1, 2 * Math.PI / samples.Length), Complex.One);
        var sum = Complex.Zero;
        foreach (var sample in samples)
        {
            sum += place * (sample * (0.5 - 0.5 * windowPlace.Real));
            place *= turn;
            windowPlace *= windowTurn;
        }
        return sum.Magnitude * 4 / samples.Length;
    }

    /// <summary>How loud a sound is, in decibels.</summary>
    public static double Level(ReadOnlySpan<float> samples)
    {
        var sum = 0.0;
        foreach (var sample in samples) sum += sample * sample;
        return 10 * Math.Log10(sum / samples.Length + 1e-12);
    }

    /// <summary>What is left of a sound without its notes below this pitch.</summary>
    public static float[] Above(float[] samples, float hertz)
    {
        var filtered = samples.ToArray();
        new Filter().High(filtered, hertz, hertz);
        return filtered;
    }
}
