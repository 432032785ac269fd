/*
 * Tests the mixer beneath the events: voices are made from clips and put straight on a bus,
 * without banks or instances. The local Play binds a voice to a bus of the current Sound.Mixer, so
 * a test that needs Plan calls Restart first and plays afterwards. Most tests then compare levels
 * before and after a change, leaving time between for it to settle. The last one drives a mixer of
 * its own with Skip and Render.
 */
using Orvo.Engine.Audio;

namespace Orvo.Tests.Engine.Audio;

public sealed class MixerTests : Studio
{
    /// <summary>
    /// Holds two separate trees, "bus:/" and "Master", so that a test can turn one and see that the
    /// other stays. A slash puts a bus below another, as "Master/Sfx" below "Master".
    /// </summary>
    private static readonly MixerPlan Plan = new()
    {
        Buses = new()
        {
            ["bus:/"] = new(),
            ["bus:/Music"] = new() { Channel = "vca:/Music" },
            ["Master"] = new() { Parameter = "masterVol" },
            ["Master/Sfx"] = new() { Parameter = "sfxVol" },
        },
        Snapshots = new() { ["Paused"] = new() { FadeIn = 0.1f, FadeOut = 0.1f, Buses = new() { ["bus:/Music"] = new() { Decibels = -20 } } } },
    };

    /// <summary>
    /// The bus has to exist in the plan, as its null is not checked here.
    /// </summary>
    private static Voice Play(SoundClip clip, string bus = "bus:/", bool loop = true)
    {
        var voice = new Voice(clip.Open(loop), clip.IsStereo, Sound.Mixer.Bus(bus)!);
        Sound.Mixer.Play(voice);
        return voice;
    }

    [Fact]
    public void Sixty_four_loud_voices_stay_below_full_scale()
    {
        // Each tone is 5% higher than the last, from 110 to about 2,380 hertz, and starts at
        // another place so that the peaks do not simply line up. Unchecked, 64 peaks of 0.9 could
        // add up to 57.6.
        for (var i = 0; i < 64; i++) Play(Tone(110 * MathF.Pow(1.05f, i), 3, 0.9f)).Position = i * 0.0313;
        var heard = Hear(2);
        Assert.InRange(heard.Max(MathF.Abs), 0.5f, 0.999f);
        Assert.True(Level(heard) > 0.15f, "It was turned down further than it needs.");
    }

    [Fact]
    public void A_single_quiet_voice_passes_unchanged()
    {
        Play(Tone(440, 1, 0.25f));
        // The root mean square of a sine is its peak divided by the root of two, here about 0.177.
        Assert.Equal(0.25f / MathF.Sqrt(2), Level(Hear(1).AsSpan(4800)), 0.002f);
    }

    public static TheoryData<string> Changes => ["stop", "volume", "pan", "pause", "jump", "filter", "too many"];

    [Theory, MemberData(nameof(Changes))]
    public void Nothing_that_happens_to_a_voice_clicks(string change)
    {
        var voice = Play(Tone(100, 1.003f));
        Hear(0.3);
        switch (change)
        {
            case "stop": voice.Stop(); break;
            case "volume": voice.Left = voice.Right = 0.05f; break;
            case "pan": (voice.Left, voice.Right) = (0.1f, 1.3f); break;
            case "pause": voice.Paused = true; break;
            // After 0.3 seconds the tone has made 30 turns, and at 0.5025 it would have made
            // 50.25: the jump lands a quarter turn off, which would be a step in the wave if it
            // were not blended.
            case "jump": voice.Position = 0.5025; break;
            case "filter": voice.LowPass = 300; break;
            // Leaves no place at all, so the voice is pushed out while it sounds.
            case "too many": Sound.Mixer.VoiceLimit = 0; break;
        }
        var heard = Hear(0.3);
        // The tone's own bend is 0.5 * (2 pi 100 / 48000)^2, about 0.0001.
        Assert.True(Corner(heard) < 0.003f, $"A corner of {Corner(heard)}.");
    }

    [Fact]
    public void Of_too_many_voices_the_important_and_the_loud_are_heard()
    {
        Sound.Mixer.VoiceLimit = 2;
        var voices = Enumerable.Range(0, 5).Select(i => Play(Tone(200 + i * 100, 1))).ToList();
        // Volumes rise from 0.1 to 0.5. Of the two places one goes to voice 0, the quietest, for
        // its priority, and the other to voice 4 as the loudest.
        for (var i = 0; i < 5; i++) voices[i].Left = voices[i].Right = 0.1f + i * 0.1f;
        voices[0].Priority = 1;
        Hear(0.2);
        Assert.Equal([true, false, false, false, true], voices.Select(voice => voice.Chosen));

        // The free place goes to voice 3, now the loudest of those without priority.
        voices[4].Stop();
        Hear(0.2);
        Assert.Equal([true, false, false, true], voices.Take(4).Select(voice => voice.Chosen));
    }

    [Fact]
    public void Sliders_parameters_and_moods_turn_their_buses_and_no_others()
    {
        Restart(Plan);
        Play(Tone(300, 1), "bus:/Music");
        var full = Level(Hear(0.5).AsSpan(4800));

        Check(() => Sound.Bus("bus:/")!.Volume = 0.5f, 0.5f);
        Check(() => Sound.Bus("bus:/")!.Volume = 1, 1);
        Check(() => Sound.Channel("vca:/Music")!.Volume = 0.25f, 0.25f);
        Check(() => Sound.Channel("vca:/Music")!.Volume = 1, 1);
        // Music does not lie below "Master", so even -80 decibels there change nothing.
        Check(() => Assert.True(Sound.Mixer.Set("masterVol", -80)), 1);
        IDisposable? mood = null;
        // -20 decibels are a factor of 10^(-20/20), or 0.1.
        Check(() => mood = Sound.Mixer.Begin("Paused"), 0.1f);
        Check(() => mood!.Dispose(), 1);
        Assert.Null(Sound.Bus("bus:/Nowhere"));
        Assert.False(Sound.Mixer.Set("unknown", 0));

        // Shares are measured against the untouched level, so each change is taken back before the
        // next one; otherwise they would multiply.
        void Check(Action change, float share)
        {
            change();
            Hear(0.4);
            Assert.Equal(share, Level(Hear(0.3)) / full, 0.01f);
        }
    }

    /// <summary>
    /// A share is 10^(decibels/20): -6.0206 gives 0.5, and -80 gives 0.0001, which counts as 0
    /// within the tolerance.
    /// </summary>
    [Theory]
    [InlineData(-80, 0)]
    [InlineData(-6.0206f, 0.5f)]
    [InlineData(0, 1)]
    public void Named_levels_are_in_decibels_and_reach_the_buses_below(float decibels, float share)
    {
        Restart(Plan);
        Play(Tone(300, 1), "Master/Sfx");
        var full = Level(Hear(0.5).AsSpan(4800));
        Sound.Mixer.Set("masterVol", decibels);
        Hear(0.3);
        Assert.Equal(share, Level(Hear(0.3)) / full, 0.01f);
        Assert.True(Sound.Mixer.TryGet("masterVol", out var read));
        Assert.Equal(decibels, read, 0.01f);
    }

    [Fact]
    public void A_sound_that_fails_ends_alone()
    {
        var torn = Play(new TornClip());
        Play(Tone(300, 1));
        // The text is part of the message that the torn reader throws. The tone beside it must go
        // on at its usual level of about 0.35.
        Expect("on purpose");
        Assert.True(Level(Hear(0.5)) > 0.3f);
        Assert.True(torn.IsOver);

        var lost = Play(Tone(500, 1));
        // Volume that is no number would spoil the whole mix if it were added; the voice is ended
        // instead and the error logged.
        lost.Left = float.NaN;
        Expect("is no number");
        Assert.True(Level(Hear(0.5)) > 0.3f);
        Assert.True(lost.IsOver);
    }

    [Fact]
    public void Sounds_run_on_even_when_nobody_listens()
    {
        // Is not tied to the game's clock, so it moves only by the frames asked for here.
        var silent = new Mixer(new MixerPlan());
        var voice = new Voice(Tone(300, 0.5f).Open(), false, silent.Bus("bus:/")!);
        silent.Play(voice);
        // 0.4 of its 0.5 seconds.
        silent.Skip(Rate * 40 / 100);
        Assert.False(voice.IsOver);

        // Somebody begins to listen.
        var heard = new float[Rate / 20 * 2];
        // The array holds 0.05 seconds for two channels. The voice has then used 0.45 of its 0.5
        // seconds, and skipping 0.1 more takes it past its end.
        silent.Render(heard);
        Assert.InRange(Level(heard), 0.2f, 0.4f);
        silent.Skip(Rate / 10);
        Assert.True(voice.IsOver);
    }

    /// <summary>
    /// Opens like any other clip and fails only when the mixer reads from it.
    /// </summary>
    private sealed class TornClip : SoundClip
    {
        public override float Length => 1;
        public override bool IsStereo => false;

        public override SoundReader Open(bool loop = false) => new Reader();

        private sealed class Reader : SoundReader
        {
            public override double Position { get; set; }

            public override int Read(Span<float> left, Span<float> right, float speed, float endSpeed) => throw new InvalidOperationException("Torn on purpose.");

            public override bool Skip(int frames, float speed) => true;
        }
    }
}
