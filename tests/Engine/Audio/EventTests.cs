/*
 * Follows sound events from their definition to the recorded samples. The static constructor
 * registers tones of different pitch, Layer refers to them by name, and Use begins anew with a
 * single event called "event:/Test". A test then starts instances, lets time pass with Hear and
 * judges by pitch which clip sounds and by level how loud it is. Time moves in frames of 0.02
 * seconds, so a change is heard only after the next Hear or Play. Errors logged without being
 * announced fail a test as well.
 */
using Orvo.Engine.Audio;

namespace Orvo.Tests.Engine.Audio;

public sealed class EventTests : Studio
{
    static EventTests()
    {
        Assets.Add<SoundClip>("Sounds/Test/Low", () => Tone(200, 1));
        Assets.Add<SoundClip>("Sounds/Test/High", () => Tone(800, 1));
        Assets.Add<SoundClip>("Sounds/Test/Short", () => Tone(400, 0.2f));
        Assets.Add<SoundClip>("Sounds/Test/Slow", () =>
        {
            // Holds up whichever thread loads this clip, so that a test can look at a bank that is
            // still loading.
            MayLoad.Wait();
            return Tone(300, 1);
        });
    }

    /// <summary>
    /// Set from the start, so that loading does not hang; a test that resets it has to set it again
    /// before it waits for the clip.
    /// </summary>
    private static readonly ManualResetEventSlim MayLoad = new(true);

    /// <summary>
    /// The clip name is looked up below "Sounds/": Layer("Low") plays the asset "Sounds/Test/Low".
    /// </summary>
    private static SoundLayer Layer(string clip, bool loop = true) => new() { Sounds = ["Test/" + clip], Loop = loop };

    private void Use(SoundEvent sound, MixerPlan? plan = null) => Restart(plan ?? new MixerPlan(), ("Test", "event:/Test", sound));

    [Fact]
    public void Parameters_steer_pitch_volume_and_choice_of_layers()
    {
        // Curves are points of parameter value and factor: RPM 0 leaves the pitch alone and RPM
        // 100 doubles it. When picks the layers by Area, Low at 0 and High from 1 to 3.
        Use(new SoundEvent
        {
            Flat = true,
            Parameters = new() { ["RPM"] = 0, ["Area"] = 0 },
            Pitch = new() { ["RPM"] = [[0, 1], [100, 2]] },
            Volume = new() { ["Quiet"] = [[0, 1], [1, 0.25f]] },
            Layers =
            [
                new() { Sounds = ["Test/Low"], Loop = true, When = new() { ["Area"] = [0] } },
                new() { Sounds = ["Test/High"], Loop = true, When = new() { ["Area"] = [1, 3] } },
            ],
        });
        var instance = Sound.Create("event:/Test");
        instance.Start();
        Assert.Equal(200, Pitch(Settled()), 1f);
        instance.Set("RPM", 100);
        Assert.Equal(400, Pitch(Settled()), 1f);
        // 2.5 lies between 1 and 3, so High replaces Low, and its 800 hertz at double pitch make
        // 1600.
        instance.Set("Area", 2.5f);
        Assert.Equal(1600, Pitch(Settled()), 4f);
        // An unknown name and a value that is no number must both leave the sound as it was.
        instance.Set("Nonsense", 5);
        instance.Set("RPM", float.NaN);
        Assert.Equal(1600, Pitch(Settled()), 4f);

        // A parameter that the event does not have itself is a global one.
        var before = Level(Settled());
        Sound.Set(SoundParameter.Named("Quiet"), 1);
        Assert.Equal(0.25f, Level(Settled()) / before, 0.01f);

        // Throws away the first 0.3 seconds, in which the change is still under way, and returns
        // the next 0.3.
        float[] Settled()
        {
            Hear(0.3);
            return Hear(0.3);
        }
    }

    [Fact]
    public void A_released_one_shot_frees_itself_at_its_end()
    {
        Use(new SoundEvent { Flat = true, Layers = [Layer("Short", loop: false)] });
        var instance = Sound.Play("event:/Test");
        Hear(0.1);
        Assert.Equal(PlaybackState.Playing, instance.State);
        // 0.3 seconds have passed by now, and the clip lasts 0.2.
        Hear(0.2);
        Assert.False(instance.IsValid);
        // Starting an instance that has been freed does nothing: there is silence and no error.
        instance.Start();
        Assert.Equal(0, Level(Hear(0.1)));
    }

    [Fact]
    public void A_loop_goes_on_until_it_is_stopped_with_or_without_its_fade()
    {
        Use(new SoundEvent { Flat = true, FadeOut = 0.5f, Layers = [Layer("Low")] });
        var instance = Sound.Create("event:/Test");
        instance.Start();
        // The clip lasts one second, so only a loop still plays after 2.5.
        Hear(2.5);
        Assert.True(instance.IsPlaying);
        instance.Stop();
        Assert.Equal(PlaybackState.Stopping, instance.State);
        // 0.2 seconds into a fade of 0.5 it is still audible; 0.4 later the fade is over.
        Assert.True(Level(Hear(0.2)) > 0.1f);
        Hear(0.4);
        Assert.Equal(PlaybackState.Stopped, instance.State);
        // Unlike a sound from Sound.Play, a created instance outlives its end and can be started
        // again.
        Assert.True(instance.IsValid);

        instance.Start();
        Hear(0.3);
        instance.Stop(fade: false);
        // Two frames are enough without the fade of half a second.
        Hear(0.04);
        Assert.Equal(PlaybackState.Stopped, instance.State);
        Assert.Equal(0, Level(Hear(0.1)));
    }

    [Fact]
    public void Another_instance_can_take_over_at_the_same_place()
    {
        Use(new SoundEvent { Flat = true, Layers = [Layer("Low")] });
        var outside = Sound.Create("event:/Test");
        outside.Start();
        Hear(0.6);
        Assert.Equal(0.6, outside.Position, 0.03);
        var inside = Sound.Create("event:/Test");
        inside.Start();
        // Set after the start, so the new instance goes on from there; 0.1 seconds later both
        // should be near 0.7, to within a frame and a half.
        inside.Position = outside.Position;
        Hear(0.1);
        Assert.Equal(outside.Position, inside.Position, 0.03);
    }

    [Fact]
    public void Emitters_rest_with_their_object_and_end_with_it()
    {
        Use(new SoundEvent { Layers = [Layer("Low")] });
        var thing = new SceneObject("Fountain");
        var emitter = thing.Add<SoundEmitter>(made => made.Event = "event:/Test");
        emitter.Play();
        Assert.True(Level(Hear(0.3)) > 0.1f);

        thing.Active = false;
        Assert.False(emitter.IsPlaying);
        // Leaves the sound time to die away before silence is measured.
        Hear(0.2);
        Assert.Equal(0, Level(Hear(0.1)));
        // Nobody calls Play again: the emitter remembers that it was playing when its object was
        // switched off.
        thing.Active = true;
        Assert.True(emitter.IsPlaying);
        Assert.True(Level(Hear(0.3)) > 0.1f);

        thing.Active = false;
        // Stopping while the object is inactive cancels that memory, so activating it again stays
        // silent.
        emitter.Stop();
        thing.Active = true;
        Assert.False(emitter.IsPlaying);

        emitter.Play();
        Hear(0.1);
        thing.Destroy();
        Hear(0.2);
        Assert.Equal(0, Level(Hear(0.1)));
    }

    [Fact]
    public void Distance_and_side_are_heard()
    {
        // The car stands at 4, inside the near distance of 5, then at 30 between the two, then at
        // 51, just beyond the far one, where nothing may be heard.
        Use(new SoundEvent { Distance = [5, 50], Doppler = 0, Layers = [Layer("Low")] });
        var car = new SceneObject("Car");
        car.Transform.Position = new Vector3(4, 0, 0.1f);
        var emitter = car.Add<SoundEmitter>(made => made.Event = "event:/Test");
        emitter.Play();
        Hear(0.3);
        // The tuple is filled from left to right, so Hear has recorded before the channels are
        // cut; 4800 samples are the last 0.1 seconds. Hear returns the left channel, so near is
        // the level on the quieter side.
        var (near, left, right) = (Level(Hear(0.3)), Level(Recording.Left.AsSpan()[^4800..]), Level(Recording.Right.AsSpan()[^4800..]));
        Assert.True(right > left * 2, "A sound on the right is louder there.");
        car.Transform.Position = new Vector3(0, 0, 30);
        Hear(0.3);
        Assert.InRange(Level(Hear(0.3)), 0.02f, near);
        car.Transform.Position = new Vector3(0, 0, 51);
        Hear(0.3);
        Assert.Equal(0, Level(Hear(0.3)), 0.0005f);
        // The emitter's own limit replaces the event's 50, which makes the car at 51 audible
        // again.
        emitter.MaxDistance = 200;
        Hear(0.3);
        Assert.True(Level(Hear(0.3)) > 0.05f);
    }

    [Fact]
    public void A_car_passing_at_100_km_an_hour_drops_in_pitch()
    {
        Use(new SoundEvent { Distance = [10, 500], Layers = [Layer("Low")] });
        var car = new SceneObject("Car");
        const float Speed = 100 / 3.6f;
        // Begins two seconds ahead, about 55.6 metres away, and 2 metres to the side so that it
        // never runs through the ears.
        car.Transform.Position = new Vector3(2, 0, -Speed * 2);
        car.Add<SoundEmitter>(made => made.Event = "event:/Test").Play();
        var coming = 0f;
        for (var frame = 0; frame < 200; frame++)
        {
            car.Transform.Position += new Vector3(0, 0, Speed * Frame);
            Play();
            // In frame 100 it passes the ears.
            if (frame == 70) coming = Pitch(Recording.Left.AsSpan()[^24000..]);
        }
        // The last half second, 1.5 to 2 seconds after passing, when the car moves almost straight
        // away.
        var going = Pitch(Recording.Left.AsSpan()[^24000..]);
        // Sound travels at 343 metres a second.
        Assert.Equal(200 * 343 / (343 - Speed), coming, 1f);
        // At 27.8 metres a second the 200 hertz become about 217.6 in coming and 185.0 in going.
        Assert.Equal(200 * 343 / (343 + Speed), going, 1f);
    }

    [Fact]
    public async Task Banks_load_in_the_background()
    {
        // Must come before the clip is unloaded and asked for again, or the loader would run
        // straight through.
        MayLoad.Reset();
        Assets.Unload("Sounds/Test/Slow");
        var book = new SoundBook();
        book.Add("Late", new()
        {
            ["event:/Loop"] = new SoundEvent { Flat = true, Layers = [Layer("Slow")] },
            ["event:/Once"] = new SoundEvent { Flat = true, Layers = [Layer("Slow", loop: false)] },
        });
        // Does the work of Restart by hand, because Restart waits for all banks and would hang on
        // the blocked clip.
        Sound.Use(() => book);
        Sound.Output = new SoundRecording();
        var bank = Sound.Banks["Late"];
        // A second call during loading gets the same task and does not begin another load.
        Assert.Same(bank.Load(), bank.Load());

        var loop = Sound.Create("event:/Loop");
        loop.Start();
        var once = Sound.Play("event:/Once");
        PlaySeconds(1);
        // A loop waits for its bank; a single sound would come too late, and is dropped.
        Assert.Equal(PlaybackState.Starting, loop.State);
        Assert.False(once.IsValid);

        // Has to be set before the await, which would otherwise never end.
        MayLoad.Set();
        await bank.Load();
        Assert.True(bank.AreClipsReady);
        PlaySeconds(0.1);
        Assert.Equal(PlaybackState.Playing, loop.State);
        // Unloading takes the clips from the bank but not from the loop that already plays them.
        bank.Unload();
        Assert.False(bank.AreClipsReady);
        PlaySeconds(0.1);
        Assert.Equal(PlaybackState.Playing, loop.State);
    }

    [Fact]
    public void The_oldest_gives_way_when_an_event_plays_too_often()
    {
        Use(new SoundEvent { Flat = true, Limit = 2, Layers = [Layer("Low")] });
        var instances = Enumerable.Range(0, 3).Select(_ => Sound.Play("event:/Test")).ToList();
        Hear(0.2);
        Assert.Equal([false, true, true], instances.Select(instance => instance.IsPlaying));
    }

    [Fact]
    public void A_name_without_an_event_is_silence()
    {
        foreach (var name in new[] { null, "", "event:/Nowhere" })
        {
            // Even without an event there is an instance to call; it is not valid and ignores what
            // it is told.
            var instance = Sound.Play(name, Vector3.One);
            instance.Set("RPM", 1);
            instance.Stop();
            Assert.False(instance.IsValid);
            Assert.False(Sound.Exists(name));
        }
        Assert.Equal(0, Level(Hear(0.1)));
    }

    [Fact]
    public void Mood_events_change_the_mix_as_long_as_they_play()
    {
        var plan = new MixerPlan
        {
            Snapshots = new()
            {
                ["Deep"] = new()
                {
                    FadeIn = 0.1f,
                    FadeOut = 0.1f,
                    Buses = new() { ["bus:/"] = new() { LowPass = 100 } }
                }
            }
        };
        // "event:/Deep" has no layers: it makes no sound and only holds its snapshot while it
        // plays. The low-pass at 100 hertz then leaves less than a tenth of the 800 hertz tone.
        Restart(plan, ("Test", "event:/Test", new SoundEvent { Flat = true, Layers = [Layer("High")] }),
            ("Test", "event:/Deep", new SoundEvent { Snapshot = "Deep" }));
        Sound.Play("event:/Test");
        // Skips the first 0.1 seconds, so that the beginning of the tone does not lower the
        // average.
        var before = Level(Hear(0.5).AsSpan(4800));
        var mood = Sound.Create("event:/Deep");
        mood.Start();
        Hear(0.5);
        Assert.True(Level(Hear(0.3)) < before * 0.1f);
        mood.Stop();
        Hear(0.5);
        Assert.Equal(before, Level(Hear(0.3)), 0.01f);
    }
}
