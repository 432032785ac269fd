using System.Buffers.Binary;

namespace Orvo.Engine.Audio;

/// <summary>Keeps the game's sound in memory, frame by frame in step with the game's clock.</summary>
public sealed class SoundRecording : SoundOutput
{
    private readonly List<float> samples = [];
    private double owed;

    /// <summary>Left and right in turn.</summary>
    public IReadOnlyList<float> Samples => samples;

    public float[] Left => Side(0);
    public float[] Right => Side(1);

    public override void Frame(Mixer mixer, float seconds)
    {
        owed += (double)seconds * SoundClip.Rate;
        var frames = (int)owed;
        owed -= frames;
        Add(mixer, frames);
    }

    public void Add(Mixer mixer, int frames)
    {
        var start = samples.Count;
        System.Runtime.InteropServices.CollectionsMarshal.SetCount(samples, start + frames * 2);
        mixer.Render(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(samples)[start..]);
    }

    /// <summary>Writes a WAV file of 16 bits a sample.</summary>
    public void Save(string path) => Save(path, Left, Right);

    public static void Save(string path, ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        const int Header = 44;
        var bytes = new byte[Header + left.Length * 4];
        "RIFF"u8.CopyTo(bytes);
        Write(4, bytes.Length - 8);
        "WAVEfmt "u8.CopyTo(bytes.AsSpan(8));
        Write(16, 16);
        Write(20, 1 | 2 << 16);
        Write(24, SoundClip.Rate);
        Write(28, SoundClip.Rate * 4);
        Write(32, 4 | 16 << 16);
        "data"u8.CopyTo(bytes.AsSpan(36));
        Write(40, left.Length * 4);
        for (var i = 0; i < left.Length; i++)
        {
            BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(Header + i * 4), Round(left[i]));
            BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(Header + i * 4 + 2), Round(right[i]));
        }
        File.WriteAllBytes(path, bytes);

        void Write(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(at), value);
        static short Round(float sample) => (short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue);
    }

    private float[] Side(int side)
    {
        var values = new float[samples.Count / 2];
        for (var i = 0; i < values.Length; i++) values[i] = samples[i * 2 + side];
        return values;
    }
}
