using System.Runtime.InteropServices;

namespace Orvo.Engine.Audio;

/// <summary>Keeps the game's sound in memory, frame by frame in step with the game's clock, for tests to listen to.</summary>
public sealed class SoundRecording : SoundOutput
{
    /// <summary>Left and right in turn.</summary>
    private readonly List<float> samples = [];
    /// <summary>The part of a sound frame that the last frames of the game have left over.</summary>
    private double owed;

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
        CollectionsMarshal.SetCount(samples, start + frames * 2);
        mixer.Render(CollectionsMarshal.AsSpan(samples)[start..]);
    }

    private float[] Side(int side)
    {
        var values = new float[samples.Count / 2];
        for (var i = 0; i < values.Length; i++) values[i] = samples[i * 2 + side];
        return values;
    }
}
