using Orvo.Engine.Audio;

namespace Orvo.Online.Voice;

/// <summary>All voices of the joined channels, as one sound without an end for the game's mixer.</summary>
internal sealed class VoiceClip(VoiceLine line) : SoundClip
{
    public override float Length => float.PositiveInfinity;
    public override bool IsStereo => false;

    public override SoundReader Open(bool loop = false) => new Reader(line);

    private sealed class Reader(VoiceLine line) : SoundReader
    {
        public override double Position { get; set; }

        // The speed is ignored: voices always play as they were spoken.
        public override int Read(Span<float> left, Span<float> right, float speed, float endSpeed)
        {
            line.Mix(left);
            return left.Length;
        }

        public override bool Skip(int frames, float speed) => true;
    }
}
