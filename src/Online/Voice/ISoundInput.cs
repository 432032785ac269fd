namespace Orvo.Online.Voice;

/// <summary>Something that is listened to: 48,000 samples a second, one channel.</summary>
public interface ISoundInput : IDisposable
{
    /// <summary>Fills in what has come since the last time, as far as it fits, and answers how much.</summary>
    int Read(Span<float> samples);
}
