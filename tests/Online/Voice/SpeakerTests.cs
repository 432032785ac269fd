/*
 * Tests the way of a voice from encoder to listener: Speaker takes numbered Opus frames and mixes
 * them into a buffer, and SpeechDetector tells speech from background noise. The speaker tests run
 * in rounds, each handing over frames and then mixing one frame's length of sound. Seeds are
 * fixed, so every run meets the same losses and noise.
 */
using Orvo.Online.Voice;

namespace Orvo.Tests.Online.Voice;

public sealed class SpeakerTests
{
    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.05, 2)]
    public void A_long_speech_is_heard_whole_though_frames_come_late_or_never(double loss, int mostFramesLate)
    {
        // The frames' numbers begin again at 65,536, which a long talk reaches.
        const int First = 65_000, Frames = 1500;
        var random = new Random(1);
        var encoder = Speaker.MakeEncoder();
        var speaker = new Speaker();
        var onTheWay = new List<(int Due, ushort Number, byte[] Opus)>();
        var frame = new float[Speaker.Frame];
        var opus = new byte[600];
        var heard = new float[Speaker.Frame];
        var gaps = 0;
        for (var i = 0; i < Frames; i++)
        {
            // The remainder keeps the sine's argument small, and so exact enough for a float. The
            // wave doesn't jump where it starts over, because 440 whole waves fit into one second.
            for (var j = 0; j < frame.Length; j++) frame[j] = 0.5f * MathF.Sin((i * frame.Length + j) % Speaker.Rate * 440 * MathF.Tau / Speaker.Rate);
            var length = encoder.Encode(frame, frame.Length, opus, opus.Length);
            // The cast wraps the number: frame 535 is 65,535 and frame 536 is 0. The encoded bytes
            // are copied out, as the next round reuses the buffer.
            if (random.NextDouble() >= loss) onTheWay.Add((i + random.Next(mostFramesLate + 1), (ushort)(First + i), opus[..length]));
            // Frames due in the same round are handed over newest first, so they also come out of
            // order.
            foreach (var (_, number, data) in onTheWay.Where(one => one.Due == i).Reverse().ToList()) speaker.Take(number, data);

            Array.Clear(heard);
            speaker.Mix(heard, 1);
            var loudness = MathF.Sqrt(heard.Sum(sample => sample * sample) / heard.Length);
            // The first eleven rounds don't count, which gives the speaker time to start. The
            // tone's loudness is about 0.35, so less than 0.1 means that most of a frame is
            // missing.
            if (i > 10 && loudness < 0.1f) gaps++;
        }
        // One lost frame in ten may still be noticed, where several are missing in a row.
        Assert.InRange(gaps, 0, Frames * loss / 10);
    }

    [Fact]
    public void Frames_that_no_voice_sends_count_as_lost_and_the_next_sentence_is_heard()
    {
        const int Longest = Speaker.Frame * 3;
        var random = new Random(3);
        var encoder = Speaker.MakeEncoder();
        var speaker = new Speaker();
        var speech = Enumerable.Range(0, Longest).Select(static i => 0.5f * MathF.Sin(i * 440 * MathF.Tau / Speaker.Rate)).ToArray();
        var heard = new float[Speaker.Frame];
        var number = (ushort)0;
        foreach (var length in new[] { Longest, Speaker.Frame * 2, Speaker.Frame / 2, Speaker.Frame / 8 })
            for (var i = 0; i < 5; i++) Hear(Pack(length));
        for (var i = 0; i < 5000; i++)
        {
            // Zero to 39 bytes, so empty packets occur too.
            var noise = new byte[random.Next(40)];
            random.NextBytes(noise);
            Hear(noise);
        }
        for (var i = 0; i < 20; i++) Hear(Pack(Speaker.Frame));
        // Only the last of the twenty good frames is still in the buffer, and it must be audible
        // again.
        Assert.InRange(heard.Max(), 0.2f, 1);

        byte[] Pack(int length)
        {
            var opus = new byte[600];
            return opus[..encoder.Encode(speech.AsSpan(0, length), length, opus, opus.Length)];
        }

        void Hear(byte[] opus)
        {
            speaker.Take(number++, opus);
            Array.Clear(heard);
            speaker.Mix(heard, 1);
            // Written as a negation so that NaN fails as well: each comparison with it is false.
            Assert.DoesNotContain(heard, static sample => !(MathF.Abs(sample) <= 1));
        }
    }

    [Fact]
    public void Speech_stands_out_from_the_noise_of_the_room()
    {
        var random = new Random(2);
        var detector = new SpeechDetector();
        // The detector gets 300 frames to learn the noise. ToList makes it hear them all, since
        // Skip on the bare query could pass over frames without producing them.
        Assert.DoesNotContain(true, Enumerable.Range(0, 500).Select(_ => detector.Hear(Noise(0.01f))).ToList().Skip(300));
        Assert.True(detector.Hear(Noise(0.1f)));
        // Twenty frames after the last loud one still belong to the sentence.
        Assert.DoesNotContain(false, Enumerable.Range(0, 15).Select(_ => detector.Hear(Noise(0.01f))));
        // Fifteen quiet frames have gone by already; up to twenty more may still count as speech,
        // and after those none may.
        Assert.DoesNotContain(true, Enumerable.Range(0, 100).Select(_ => detector.Hear(Noise(0.01f))).ToList().Skip(20));

        // The microphone was switched off for a moment.
        Assert.False(Enumerable.Range(0, 30).Select(_ => detector.Hear(Noise(0))).Last());
        // Following silence, the same noise may pass for speech at first, but not after 800
        // frames.
        Assert.DoesNotContain(true, Enumerable.Range(0, 1000).Select(_ => detector.Hear(Noise(0.01f))).ToList().Skip(800));

        // Evenly spread samples are 1.7 times as high at their peak as they are loud.
        float[] Noise(float loudness) => [.. Enumerable.Range(0, Speaker.Frame).Select(_ => (random.NextSingle() * 2 - 1) * loudness * 1.7f)];
    }
}
