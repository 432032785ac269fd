namespace Orvo.Online.Voice;

/// <summary>Tells speech from the noise of the room, whose loudness it learns.</summary>
internal sealed class SpeechDetector
{
    /// <summary>How many times as loud as the noise speech is at least.</summary>
    private const float OverNoise = 3;
    /// <summary>The loudness below which nothing is speech.</summary>
    private const float Quietest = 0.004f;

    /// <summary>Frames of 20 ms after the last loud one that still belong to the sentence.</summary>
    private const int Pause = 20;

    private float noise = Quietest;
    /// <summary>So many more frames belong to the sentence, even if they are quiet.</summary>
    private int framesLeft;

    /// <summary>Whether this frame, the next one that was heard, belongs to speech.</summary>
    public bool Hear(ReadOnlySpan<float> frame)
    {
        var sum = 0f;
        foreach (var sample in frame) sum += sample * sample;
        var level = MathF.Sqrt(sum / frame.Length);
        // Silence is learned at once, a new noise slowly: nobody talks for ten seconds without a breath. The noise never counts as zero,
        // because many microphones deliver nothing at all at first.
        noise = Math.Max(level < noise ? level : noise * 1.002f, Quietest / OverNoise);
        if (level > Math.Max(Quietest, noise * OverNoise)) framesLeft = Pause;
        else if (framesLeft > 0) framesLeft--;
        return framesLeft > 0;
    }
}
