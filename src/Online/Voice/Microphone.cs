using SDL;
using static SDL.SDL3;

namespace Orvo.Online.Voice;

/// <summary>
/// A microphone of this computer. The voice's own thread listens to it until the program ends, but the sound system goes with the window; so all are
/// closed when the game quits.
/// </summary>
internal sealed unsafe class Microphone : ISoundInput
{
    private static readonly Lock guard = new();
    private SDL_AudioStream* stream;

    private Microphone(SDL_AudioStream* stream)
    {
        this.stream = stream;
        App.Quitting += Dispose;
    }

    /// <summary>The microphones that are plugged in now, by name.</summary>
    public static List<string> Names => [.. Devices().Select(device => device.Name)];

    /// <summary>
    /// Opens the microphone of this name, or the system's choice if none is named or it is not plugged in. Null, with a line in the log, when there is none.
    /// </summary>
    public static Microphone? Open(string? name)
    {
        using var _ = guard.EnterScope();
        if (App.IsQuitting) return null;
        var device = SDL_AUDIO_DEVICE_DEFAULT_RECORDING;
        if (name is not null)
            foreach (var known in Devices())
                if (known.Name == name) device = known.Id;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 1, freq = Speaker.Rate };
        var stream = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) ? SDL_OpenAudioDeviceStream(device, &format, null, 0) : null;
        if (stream == null)
        {
            Log.Info("There is no microphone, so nobody will hear this player: " + SDL_GetError());
            return null;
        }
        SDL_ResumeAudioStreamDevice(stream);
        return new Microphone(stream);
    }

    public int Read(Span<float> samples)
    {
        using var _ = guard.EnterScope();
        if (stream == null) return 0;
        fixed (float* data = samples)
            return Math.Max(0, SDL_GetAudioStreamData(stream, (nint)data, samples.Length * sizeof(float))) / sizeof(float);
    }

    public void Dispose()
    {
        App.Quitting -= Dispose;
        using var _ = guard.EnterScope();
        SDL_DestroyAudioStream(stream);
        stream = null;
    }

    private static List<(SDL_AudioDeviceID Id, string Name)> Devices()
    {
        var found = new List<(SDL_AudioDeviceID, string)>();
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return found;
        using var devices = SDL_GetAudioRecordingDevices();
        if (devices is null) return found;
        for (var i = 0; i < devices.Count; i++)
            if (SDL_GetAudioDeviceName(devices[i]) is { } name) found.Add((devices[i], name));
        return found;
    }
}
