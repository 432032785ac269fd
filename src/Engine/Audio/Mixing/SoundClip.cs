namespace Orvo.Engine.Audio;

/// <summary>Anything that can be heard: recorded samples, or sound that is made while it plays.</summary>
public abstract class SoundClip
{
    /// <summary>Frames a second, everywhere in the sound engine.</summary>
    public const int Rate = 48000;

    public string Name { get; set; } = "";

    /// <summary>Seconds; infinite for a sound without an end.</summary>
    public abstract float Length { get; }
    public abstract bool IsStereo { get; }

    /// <summary>Begins to read the clip. Each reader stands for one playing of it.</summary>
    public abstract SoundReader Open(bool loop = false);

    public override string ToString() => Name;
}

/// <summary>One playing of a clip: hands out its samples piece by piece.</summary>
public abstract class SoundReader
{
    /// <summary>Seconds from the clip's start.</summary>
    public abstract double Position { get; set; }

    /// <summary>The values that steer the sound while it plays; they follow the parameters of the same names.</summary>
    public virtual ReadOnlySpan<SoundParameter> Inputs => default;

    /// <summary>
    /// Fills the buffers, the right one only for stereo clips, at a speed that glides from one value to another.
    /// Answers the frames made; fewer than asked means that the sound is over.
    /// </summary>
    public abstract int Read(Span<float> left, Span<float> right, float speed, float endSpeed);

    /// <summary>Lets time pass without making samples. Answers false once the sound is over.</summary>
    public abstract bool Skip(int frames, float speed);

    public virtual void Steer(int input, float value) { }
}
