/*
 * Records a known tone through SDL's disk driver and checks its pitch and height. The test writes
 * five seconds of raw float samples, points SDL at them and reads half a second back through
 * Microphone. Dispose shuts SDL's audio down before it deletes the recording.
 */
using Orvo.Online.Voice;
using static SDL.SDL3;

namespace Orvo.Tests.Online.Voice;

public sealed class MicrophoneTests : IDisposable
{
    private readonly string recording = Path.GetTempFileName();

    public void Dispose()
    {
        SDL_QuitSubSystem(SDL.SDL_InitFlags.SDL_INIT_AUDIO);
        File.Delete(recording);
    }

    [Fact]
    public void A_microphone_is_heard_as_it_sounds()
    {
        using (var file = new BinaryWriter(File.Create(recording)))
            for (var i = 0; i < Speaker.Rate * 5; i++) file.Write(0.5f * MathF.Sin(i * 440f * MathF.Tau / Speaker.Rate));
        // On every computer, SDL can play a file as if it came from a microphone.
        SDL_SetHint("SDL_AUDIO_DRIVER"u8, "disk"u8);
        // Both hints must be set before audio starts, since SDL chooses its driver then.
        SDL_SetHint("SDL_AUDIO_DISK_INPUT_FILE"u8, recording);

        using var microphone = Microphone.Open(Assert.Single(Microphone.Names));
        Assert.NotNull(microphone);
        var heard = new float[Speaker.Rate / 2];
        for (var count = 0; count < heard.Length; Thread.Sleep(5)) count += microphone.Read(heard.AsSpan(count));

        // Half a second of 440 hertz.
        var waves = heard.Zip(heard.Skip(1)).Count(pair => pair is { First: < 0, Second: >= 0 });
        Assert.InRange(waves, 215, 225);
        Assert.InRange(heard.Max(), 0.45, 0.55);
    }
}
