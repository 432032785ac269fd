/*
 * Stands in for a microphone with a WAV file, converted whole at construction; each read then
 * gives only the samples that the time since then has made due.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Orvo.Online.Voice;

/// <summary>A sound file that is spoken over and over, as fast as a microphone would hear it.</summary>
internal sealed class Recording : ISoundInput
{
    private readonly float[] sound;
    private readonly long begun = Stopwatch.GetTimestamp();
    /// <summary>
    /// Samples given so far, counted on through the repeats.
    /// </summary>
    private long told;

    /// <param name="file">A WAV file of any rate.</param>
    public Recording(string file) => sound = Load(file);

    public int Read(Span<float> samples)
    {
        var heard = (long)(Stopwatch.GetElapsedTime(begun).TotalSeconds * Speaker.Rate);
        // What doesn't fit stays due: after 100 ms, with 960 of 4,800 samples told and room for
        // 960, 2,880 remain.
        var count = (int)Math.Min(samples.Length, heard - told);
        for (var i = 0; i < count; i++) samples[i] = sound[told++ % sound.Length];
        return count;
    }

    public void Dispose() { }

    private static unsafe float[] Load(string file)
    {
        SDL_AudioSpec format;
        var wanted = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 1, freq = Speaker.Rate };
        // Null at first, so that both can be freed even if loading fails.
        byte* data = null, fitted = null;
        uint length;
        int fittedLength;
        try
        {
            // Without a single sample, the remainder in Read would divide by zero.
            if (!SDL_LoadWAV(file, &format, &data, &length) || !SDL_ConvertAudioSamples(&format, data, (int)length, &wanted, &fitted, &fittedLength)
                || fittedLength < sizeof(float))
                throw new InvalidDataException($"{file} can't be spoken: {SDL_GetError()}");
            // Copied, since the native buffer is freed below.
            return MemoryMarshal.Cast<byte, float>(new ReadOnlySpan<byte>(fitted, fittedLength)).ToArray();
        }
        finally
        {
            SDL_free(data);
            SDL_free(fitted);
        }
    }
}
