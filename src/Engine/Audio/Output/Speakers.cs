/*
 * Plays the mixer's sound through SDL on a thread of its own. Frame starts that thread once a
 * voice exists; Play opens the device there, and Feed keeps its queue filled until Dispose sets
 * closed. The volatile fields carry news between the two threads. After a failure Frame passes
 * time through Silence instead, so that sounds still come to their end.
 */
using SDL;
using static SDL.SDL3;

namespace Orvo.Engine.Audio;

/// <summary>
/// The computer's loudspeakers. They are opened when the first sound plays; where there are none, the game goes on in silence.
/// </summary>
public sealed unsafe class Speakers : SoundOutput
{
    private const int Piece = 512;

    /// <summary>Frames made ahead. More are kept after a gap was heard.</summary>
    private const int ShortestLead = 1920;
    /// <summary>
    /// Each gap adds 512 frames to the lead, from 40 ms up to 120 ms at most, and Feed never
    /// shortens it again.
    /// </summary>
    private const int LongestLead = 5760;

    private readonly Silence silence = new();

    private Thread? thread;
    private volatile bool closed;
    private volatile bool failed;
    /// <summary>Frames that are made and not yet heard.</summary>
    private volatile int made;

    public Speakers() => Probes.Add("sound.speakers", () => failed ? "none" : thread is null ? "waiting" : "playing");

    /// <summary>
    /// Also true while no thread plays, or whoever waits for the sound would wait in vain.
    /// </summary>
    public override bool IsAhead => failed || thread is null || made >= Ahead * SoundClip.Rate;

    public override void Frame(Mixer mixer, float seconds)
    {
        if (thread is null && mixer.VoiceCount > 0)
        {
            thread = new Thread(() => Play(mixer)) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.Highest };
            // ALSA complains at length where there is no sound card; sound servers don't.
            if (OperatingSystem.IsLinux() && !HasCard()) SDL_SetHint("SDL_AUDIO_DRIVER", "pipewire,pulseaudio");
            // The thread stays set when this fails, so no later frame tries again. It is then
            // never started, and Join would throw on it without the IsAlive check in Dispose.
            failed = !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            if (!failed) thread.Start();
        }
        if (failed) silence.Frame(mixer, seconds);
    }

    public override void Dispose()
    {
        closed = true;
        if (thread is { IsAlive: true }) thread.Join();
    }

    private static bool HasCard() => Directory.Exists("/dev/snd") && Directory.EnumerateFiles("/dev/snd", "pcm*p").Any();

    private void Play(Mixer mixer)
    {
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = SoundClip.Rate };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (stream == null)
        {
            failed = true;
            return;
        }
        SDL_ResumeAudioStreamDevice(stream);
        try
        {
            Feed(stream, mixer);
        }
        catch (Exception fault)
        {
            Log.Fault(fault, "Sound");
            failed = true;
        }
        SDL_DestroyAudioStream(stream);
    }

    private void Feed(SDL_AudioStream* stream, Mixer mixer)
    {
        var lead = ShortestLead;
        var begun = false;
        var frames = new float[Piece * 2];
        while (!closed)
        {
            // SDL counts bytes, 8 to a frame: 15360 bytes are 1920 frames.
            var waiting = made = SDL_GetAudioStreamQueued(stream) / (2 * sizeof(float));
            if (waiting >= lead + (int)(Ahead * SoundClip.Rate))
            {
                Thread.Sleep(3);
                begun = true;
                continue;
            }
            // An empty queue is a gap only after it was filled once; at the start it is empty
            // anyway.
            if (waiting == 0 && begun) lead = Math.Min(lead + Piece, LongestLead);
            mixer.Render(frames);
            fixed (float* data = frames) SDL_PutAudioStreamData(stream, (nint)data, frames.Length * sizeof(float));
        }
    }
}
