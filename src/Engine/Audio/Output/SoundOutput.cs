namespace Orvo.Engine.Audio;

/// <summary>Where the mixed sound goes.</summary>
public abstract class SoundOutput : IDisposable
{
    /// <summary>Called once a frame with the real time that it stands for.</summary>
    public abstract void Frame(Mixer mixer, float seconds);

    /// <summary>Seconds of sound that are made ahead in addition to the usual, for a moment in which the whole program stands still.</summary>
    public float Ahead { get; set; }

    /// <summary>Whether as much sound as <see cref="Ahead"/> asks for is made.</summary>
    public virtual bool IsAhead => true;

    public virtual void Dispose() { }
}

/// <summary>Nobody listens: sounds take their time and end, but are never made.</summary>
internal sealed class Silence : SoundOutput
{
    public override void Frame(Mixer mixer, float seconds) => mixer.Skip((int)(seconds * SoundClip.Rate));
}
