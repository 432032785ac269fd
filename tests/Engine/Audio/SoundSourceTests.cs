/*
 * Plays tones on one SoundSource and tells by their pitch which clip is heard at what time. The
 * constructor runs after that of Studio and begins anew with its own buses before it makes the
 * source, so each test has an idle source on a fresh mixer. The stretches passed to Hear are
 * chosen to fall inside one clip, with short ones between them to step over the changes.
 */
using Orvo.Engine.Audio;

namespace Orvo.Tests.Engine.Audio;

public sealed class SoundSourceTests : Studio
{
    private readonly SoundSource source;

    public SoundSourceTests()
    {
        Restart(new MixerPlan { Buses = new() { ["bus:/"] = new(), ["Master"] = new() } });
        source = new SceneObject("Sounds").Add<SoundSource>();
    }

    [Fact]
    public void Queued_clips_wait_for_what_plays()
    {
        source.Play(Tone(200, 0.3f));
        source.Enqueue(Tone(400, 0.3f));
        source.Enqueue(Tone(800, 0.3f), loop: true);
        // The tones change at 0.3 and 0.6 seconds; listened to are 0 to 0.26, 0.34 to 0.54 and
        // from 0.66 on.
        Assert.Equal(200, Pitch(Hear(0.26)), 2f);
        Hear(0.08);
        Assert.Equal(400, Pitch(Hear(0.2)), 2f);
        Hear(0.12);
        Assert.Equal(800, Pitch(Hear(2)), 2f);
        Assert.True(source.IsPlaying);
        Assert.Equal(0, source.Waiting);
    }

    [Fact]
    public void Playing_now_cuts_the_sound_but_leaves_the_queue()
    {
        source.Play(Tone(200, 5));
        source.Enqueue(Tone(800, 0.2f));
        Hear(0.1);
        // Replaces the first tone at 0.1 seconds. The queued one now waits for this clip and
        // sounds from 0.4 to 0.6.
        source.Play(Tone(400, 0.3f));
        Hear(0.04);
        Assert.Equal(400, Pitch(Hear(0.2)), 2f);
        Hear(0.1);
        Assert.Equal(800, Pitch(Hear(0.14)), 4f);
        Hear(0.2);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_hidden_source_is_silent_and_can_play_as_soon_as_it_is_shown()
    {
        source.Clip = Tone(200, 5);
        source.Loop = source.PlaysWhenShown = true;
        source.Object.Active = false;
        source.Play();
        Assert.Equal(0, Level(Hear(0.1)));
        source.Object.Active = true;
        Assert.True(Level(Hear(0.2)) > 0.1f);
    }

    [Fact]
    public void Ears_that_are_nowhere_for_a_moment_hear_again_afterwards()
    {
        var ears = new SceneObject("Ears").Add<SoundListener>();
        // Makes the place of the ears matter, without which the next steps would test nothing.
        source.Spatial = 1;
        source.Loop = true;
        source.Play(Tone(300, 1));
        Hear(0.2);
        ears.Transform.Position = new Vector3(float.NaN);
        Hear(0.02);
        ears.Transform.Position = default;
        Hear(0.2);
        var heard = Hear(0.2);
        Assert.Equal(300, Pitch(heard), 2f);
        Assert.True(Level(heard) > 0.3f);
        // Looks at the whole recording, the frame with the impossible position included.
        Assert.All(Recording.Left, sample => Assert.True(float.IsFinite(sample)));
    }

    [Fact]
    public void Filters_take_away_what_lies_beyond_them()
    {
        source.Loop = true;
        source.Play(Tone(1000, 1));
        Hear(0.2);
        var full = Level(Hear(0.2));
        // Both filters lie two octaves from the tone of 1000 hertz, this one above it and the
        // later low-pass below.
        source.HighPass = 4000;
        Hear(0.2);
        Assert.True(Level(Hear(0.2)) < full * 0.1f);
        (source.HighPass, source.LowPass) = (null, 250);
        Hear(0.2);
        Assert.True(Level(Hear(0.2)) < full * 0.1f);
    }
}
