using Concentus;
using Concentus.Enums;
using Concentus.Structs;

namespace Orvo.Online.Voice;

/// <summary>
/// One voice from afar. Frames arrive unevenly, some too late or never; it holds them back a little and fills the gaps.
/// </summary>
internal sealed class Speaker : ISpeech
{
    /// <summary>Samples a second.</summary>
    public const int Rate = 48_000;
    /// <summary>Samples in a frame, which lasts 20 ms.</summary>
    public const int Frame = Rate / 50;

    /// <summary>Frames that wait before a sentence begins: 60 ms cover the jitter of a usual line.</summary>
    private const int Reserve = 3;
    /// <summary>When more frames wait than this, the oldest are skipped.</summary>
    private const int Most = 12;

    /// <summary>After so many missing frames the sentence is over.</summary>
    private const int LongestGap = 5;
    /// <summary>Milliseconds after a frame for which he counts as talking.</summary>
    private const long HeardFor = 300;
    private const int BitsPerSecond = 24_000;

    private readonly Lock guard = new();
    private readonly SortedDictionary<int, byte[]> frames = [];
    private readonly IOpusDecoder decoder = OpusCodecFactory.CreateDecoder(Rate, 1);
    private readonly float[] ready = new float[Frame];
    /// <summary>Up to here the samples in <see cref="ready"/> have been played.</summary>
    private int readyFrom = Frame;
    /// <summary>The place of the frame whose turn is next.</summary>
    private int next;
    private int missing;
    private bool playing;
    private long lastHeard = -HeardFor;

    /// <summary>Packs a voice so that a speaker can fill gaps.</summary>
    public static IOpusEncoder MakeEncoder()
    {
        var encoder = OpusCodecFactory.CreateEncoder(Rate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        encoder.Bitrate = BitsPerSecond;
        encoder.UseInbandFEC = true;
        encoder.PacketLossPercent = 10;
        return encoder;
    }

    public bool IsHeard => Environment.TickCount64 - Interlocked.Read(ref lastHeard) < HeardFor;

    /// <summary>Takes a frame as it comes in, on the links' thread. What is no frame of a voice counts as lost.</summary>
    public void Take(ushort number, ReadOnlySpan<byte> opus)
    {
        if (!IsFrame(opus)) return;
        Interlocked.Exchange(ref lastHeard, Environment.TickCount64);
        lock (guard)
        {
            // Numbers begin again at 0 after 65,535, so the one nearest to the expected frame is meant.
            var place = playing || frames.Count > 0 ? next + (short)(number - (ushort)next) : number;
            if (playing && place < next) return;
            if (!playing && (frames.Count == 0 || place < next)) next = place;
            frames[place] = opus.ToArray();
            if (frames.Count > Most) Skip();
        }
    }

    /// <summary>Adds the voice to what is there already, on the sound's thread.</summary>
    public void Mix(Span<float> samples, float gain)
    {
        lock (guard)
        {
            for (var i = 0; i < samples.Length;)
            {
                if (readyFrom == Frame && !Decode()) return;
                var count = Math.Min(Frame - readyFrom, samples.Length - i);
                for (var j = 0; j < count; j++) samples[i + j] += ready[readyFrom + j] * gain;
                readyFrom += count;
                i += count;
            }
        }
    }

    /// <summary>Makes the next frame ready to be played.</summary>
    /// <returns>False while there is nothing to play.</returns>
    private bool Decode()
    {
        if (!playing && frames.Count < Reserve) return false;
        playing = true;
        if (frames.Remove(next, out var opus)) missing = 0;
        else if (++missing > LongestGap)
        {
            playing = false;
            missing = 0;
            if (frames.Count > 0) next = frames.Keys.First();
            return false;
        }
        next++;
        // A lost frame is found again, a little duller, in the one after it; without that the decoder goes on with what it heard last.
        var isLost = opus is null && frames.TryGetValue(next, out opus);
        try
        {
            decoder.Decode(opus, ready, Frame, isLost);
        }
        catch (OpusException)
        {
            // The data is as long as a frame but can't be decoded: this moment is silent, and the next frame begins anew.
            decoder.ResetState();
            ready.AsSpan().Clear();
        }
        readyFrom = 0;
        return true;
    }

    private static bool IsFrame(ReadOnlySpan<byte> opus) => opus.Length > 0 && OpusPacketInfo.GetNumSamples(opus, Rate) == Frame;

    // The other computer's clock runs faster than this one's, or the line held everything back: catch up.
    private void Skip()
    {
        while (frames.Count > Reserve) frames.Remove(frames.Keys.First());
        next = frames.Keys.First();
    }
}
