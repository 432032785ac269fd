using System.Collections.Concurrent;
using System.Net;
using Concentus;
using Orvo.Contract.Hub;
using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Online.Voice;

/// <summary>
/// Carries voices: from the microphone to the other players, and from them to the mixer. Whatever fails here is only logged; the game and the text channels
/// go on.
/// </summary>
internal sealed class VoiceLine : IDisposable, ISpeech
{
    private const int RoundMs = 10;
    private const int RetryMs = 1000;

    private readonly ConcurrentDictionary<(int Channel, int Voice), (ChatParticipant Participant, Speaker Speaker)> speakers = new();
    /// <summary>The numbers of the joined voice channels; the values mean nothing.</summary>
    private readonly ConcurrentDictionary<int, byte> channels = new();
    private readonly PacketWriter packet = new();
    private readonly Func<Task<(IPEndPoint Relay, string Pass)>?> findRelay;
    private Func<ISoundInput?>? nextInput;
    private ISoundInput? input;
    private Link? link;
    private long nextTry;
    private volatile bool closing;
    private volatile bool talking;

    /// <param name="findRelay">Asks for the way to the relay, and for a pass; also after a drop. Null while there is nobody to ask.</param>
    public VoiceLine(Func<Task<(IPEndPoint Relay, string Pass)>?> findRelay)
    {
        this.findRelay = findRelay;
        new Thread(Run) { Name = "Voice", IsBackground = true }.Start();
    }

    public bool IsHeard => talking;
    public bool HasInput => input is not null;
    public volatile bool InputMuted;
    public volatile bool OutputMuted;
    public volatile int OutputVolume = VoiceVolume.Full;

    public void Enter(int channel) => channels[channel] = 0;

    public void Leave(int channel)
    {
        channels.TryRemove(channel, out _);
        foreach (var key in speakers.Keys)
            if (key.Channel == channel) speakers.TryRemove(key, out _);
    }

    public void Add(int channel, ChatParticipant participant)
    {
        if (participant.IsLocal)
        {
            participant.Speech = this;
            return;
        }
        var speaker = new Speaker();
        participant.Speech = speaker;
        speakers[(channel, participant.Voice)] = (participant, speaker);
    }

    public void Remove(int channel, ChatParticipant participant) => speakers.TryRemove((channel, participant.Voice), out _);

    /// <summary>Changes what is listened to. Opening it may take a moment, so the voice's own thread does that.</summary>
    public void Listen(Func<ISoundInput?> open) => Interlocked.Exchange(ref nextInput, open);

    /// <summary>Fills in all voices together. The sound's own thread calls it.</summary>
    public void Mix(Span<float> samples)
    {
        samples.Clear();
        var volume = OutputMuted ? 0 : VoiceVolume.Gain(OutputVolume);
        foreach (var (participant, speaker) in speakers.Values)
            speaker.Mix(samples, participant.IsMuted ? 0 : volume * VoiceVolume.Gain(participant.Volume));
    }

    public void Dispose() => closing = true;

    /// <summary>Takes what comes from the relay, on the links' thread.</summary>
    /// <returns>Always true: nobody else needs the message.</returns>
    private bool Hear(ReadOnlySpan<byte> message)
    {
        try
        {
            var reader = new PacketReader(message);
            if (speakers.TryGetValue((reader.Int(), reader.Int()), out var from))
                from.Speaker.Take((ushort)(reader.Byte() | reader.Byte() << 8), reader.Rest);
        }
        catch (BadPacketException)
        {
            // One frame less; the speaker fills the gap.
        }
        return true;
    }

    private void Run()
    {
        var talk = new Talk();
        var isRehearsed = false;
        var lastFault = "";
        while (!closing)
        {
            Thread.Sleep(RoundMs);
            try
            {
                KeepLink();
                if (!isRehearsed && !channels.IsEmpty)
                {
                    Talk.Rehearse();
                    isRehearsed = true;
                }
                if (Interlocked.Exchange(ref nextInput, null) is { } open)
                {
                    input?.Dispose();
                    input = null;
                    input = open();
                }
                if (input is null) talking = false;
                else
                    while (talk.Fill(input)) Speak(talk);
            }
            catch (Exception fault)
            {
                // A lost relay is asked for again every second, but the same fault is logged only once.
                if (fault.Message != lastFault && !closing) Log.Warn($"Nobody hears this player at the moment: {fault.Message}");
                lastFault = fault.Message;
            }
        }
        input?.Dispose();
        link?.Dispose();
    }

    private void Speak(Talk talk)
    {
        talking = talk.IsSpeech() && !InputMuted && !channels.IsEmpty;
        if (!talking) return;
        var opus = talk.Encode(out var number);
        foreach (var (channel, _) in channels)
            link?.Send(packet.Clear().Int(channel).Byte((byte)number).Byte((byte)(number >> 8)).Raw(opus).Written, reliable: false);
    }

    // Keeps the connection to the relay open as long as a voice channel is joined.
    private void KeepLink()
    {
        while (link is not null && link.Inbox.TryDequeue(out var arrival))
            if (arrival.What == Link.Happening.Closed) CloseLink();
        if (channels.IsEmpty) CloseLink();
        else if (link is null && Environment.TickCount64 >= nextTry && findRelay() is { } found)
        {
            nextTry = Environment.TickCount64 + RetryMs;
            var (relay, pass) = found.GetAwaiter().GetResult();
            var (shown, key) = KeyedPass.Read(pass);
            link = new Link(relay, new PacketWriter().Byte(RoomLimits.ProtocolVersion).Text(shown), key, Hear);
        }
    }

    private void CloseLink()
    {
        link?.Dispose();
        link = null;
    }

    /// <summary>Cuts what is heard into frames and packs them.</summary>
    private sealed class Talk
    {
        private readonly IOpusEncoder encoder = Speaker.MakeEncoder();
        private readonly SpeechDetector detector = new();
        private readonly float[] frame = new float[Speaker.Frame];
        // A little shorter than a datagram, which also tells the channel and the frame's number.
        private readonly byte[] opus = new byte[ChatLimits.VoiceFrame - 16];
        private int filled;
        private ushort nextNumber;

        /// <summary>
        /// Packs and unpacks a hum that nobody hears: the first frames take the program a fifth of a second, and the player's first word would be
        /// late.
        /// </summary>
        public static void Rehearse()
        {
            const int Frames = 5;
            const float Pitch = 150;
            var (talk, speaker) = (new Talk(), new Speaker());
            for (var i = 0; i < Frames; i++)
            {
                for (var j = 0; j < Speaker.Frame; j++) talk.frame[j] = 0.3f * MathF.Sin((i * Speaker.Frame + j) * Pitch * MathF.Tau / Speaker.Rate);
                var opus = talk.Encode(out var number);
                speaker.Take(number, opus);
            }
            speaker.Mix(new float[Speaker.Frame * Frames], 1);
        }

        /// <summary>Whether a whole frame has been heard.</summary>
        public bool Fill(ISoundInput input)
        {
            if (filled == frame.Length) filled = 0;
            filled += input.Read(frame.AsSpan(filled));
            return filled == frame.Length;
        }

        public bool IsSpeech() => detector.Hear(frame);

        public ReadOnlySpan<byte> Encode(out ushort number)
        {
            number = nextNumber++;
            return opus.AsSpan(0, encoder.Encode(frame, frame.Length, opus, opus.Length));
        }
    }
}
