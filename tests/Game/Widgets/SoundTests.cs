/*
 * Checks how volume, voice chat, music, ambience and button sounds react to what happens in the
 * game. Fakes for the match and the voice chat go into the static Current slots, and the results
 * are read from the sound buses, from sound parameters or from the fakes. Buses, slots and the
 * sound book outlive a scene, so tests that replace a slot or the book put it back in a finally
 * block. Most checks need a played frame, because the components react while the game runs.
 */
using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Tests.Game.Widgets;

public sealed class SoundTests : FreshGame
{
    private sealed class Match : IMatch
    {
        public GameType GameType { get; set; }
        public string VoiceChannel => "match";
        public Transform? Player { get; set; }
        public IEnumerable<Collider?> Characters => [];
        public void PlayQueued(string clip) { }
    }

    /// <summary>
    /// State keeps the latest calls as text. Muffling starts the text anew and muting adds to it,
    /// so "muffled open" also proves that muffling came first and that the microphone was set once
    /// after it.
    /// </summary>
    private sealed class Voice : IVoiceChat
    {
        public string State = "";
        public bool OthersTalk { get; set; }
        public bool IsInitialized => true;
        public void MuffleOtherPlayers(bool state) => State = state ? "muffled" : "clear";
        public bool IsAnySpeaking(string channel) => OthersTalk;
        public void MuteInputDevice(bool value) => State += value ? " mute" : " open";
    }

    /// <summary>
    /// The value is 20 times the decimal logarithm of the volume: 0.5 gives -6.02 and 1 gives 0. By
    /// that rule 0.005 would be about -46, but a volume this low drops to -80.
    /// </summary>
    [Theory]
    [InlineData(0.005f, -80)]
    [InlineData(0.5f, -6.02f)]
    [InlineData(1, 0)]
    public void Volumes_are_told_in_decibels(float volume, float decibels) => Assert.Equal(decibels, AudioManager.ToDecibels(volume), 2);

    [Fact]
    public void The_game_makes_room_for_voices()
    {
        var (voice, match) = (new Voice(), new Match());
        (Current<IVoiceChat>.It, Current<IMatch>.It) = (voice, match);
        try
        {
            new SceneObject("audio").Add<AudioManager>();
            var manager = new SceneObject("voice").Add<VoiceManager>();
            var bus = Sound.Bus(AudioManager.MasterBus)!;
            manager.TalkInput = true;
            Play();
            // While the player talks the game is silent, the others are muffled and his microphone
            // is open.
            Assert.Equal((0, "muffled open"), (bus.Volume, voice.State));
            (manager.TalkInput, voice.OthersTalk) = (false, true);
            Play();
            // While others talk the game stays audible at a tenth of its volume.
            Assert.Equal((0.1f, "clear mute"), (bus.Volume, voice.State));
            // Voices this quiet count as switched off.
            manager.OnVoiceChanged(0.09f);
            Play();
            // The others are still talking, yet the game is back at full volume.
            Assert.Equal(1, bus.Volume);

            // The player leaves the match while he talks.
            manager.OnVoiceChanged(1);
            manager.TalkInput = true;
            Play();
            // The bus and the voice chat live on without the manager, so its end must restore the
            // volume, clear the others and close the microphone.
            manager.Object.Destroy();
            Assert.Equal((1, "clear mute"), (bus.Volume, voice.State));
        }
        finally
        {
            (Current<IVoiceChat>.It, Current<IMatch>.It) = (null, null);
        }
    }

    [Fact]
    public void Music_belongs_to_the_place_and_lasts_through_the_loading_scene()
    {
        var settings = OrvoSettings.Instance;
        // Scenes must be registered before they can be loaded by name. Empty builders are enough,
        // as just the name decides on the music here.
        foreach (var scene in new[] { settings.loadingSceneName, settings.GarageSceneNameIgnoreRoulette, settings.startMenuSceneName, "Detroit" })
            Scenes.Register(scene, () => { });
        var music = new SceneObject("music").Add<MusicRandom>();
        // The music object lasts from scene to scene, so a second one has to remove itself while
        // the first is there.
        var second = new SceneObject("second music").Add<MusicRandom>();
        Play();
        Assert.True(second.Object.IsDestroyed);
        // The order matters. The loading scene has no music place of its own and keeps the
        // previous one: Garage after the garage, Game after Detroit. Detroit is none of the scenes
        // named in the settings and therefore counts as Game.
        foreach (var (scene, place) in new[]
        {
            (settings.startMenuSceneName, MusicLocation.LoadingScreen), (settings.GarageSceneNameIgnoreRoulette, MusicLocation.Garage),
            (settings.loadingSceneName, MusicLocation.Garage), ("Detroit", MusicLocation.Game), (settings.loadingSceneName, MusicLocation.Game),
        })
        {
            Scenes.Load(scene);
            Play();
            Assert.Equal(place, music.GetLocation());
        }
    }

    [Fact]
    public void No_scene_leaves_the_next_one_silent()
    {
        var bus = Sound.Bus(AudioManager.MasterBus)!;
        // Starts from a bus that is already turned down, so that the 1 below is the work of
        // SetMasterVolume.
        bus.Volume = 0.1f;
        var audio = new SceneObject("audio").Add<AudioManager>();
        audio.SetMasterVolume(1);
        Assert.Equal(1, bus.Volume);
        audio.SetMasterVolume(0);
        // The bus is at 0 now and would stay silent in the next scene if the manager did not set
        // it back to 1 on its end.
        audio.Object.Destroy();
        Assert.Equal(1, bus.Volume);
    }

    [Fact]
    public void The_ambience_is_quieter_inside_a_zone()
    {
        var player = new SceneObject("player").Add<SphereCollider>(ball => ball.Radius = 0.5f);
        // The player is moved by setting his position, hence a kinematic body. Together with the
        // ball it is what the trigger notices.
        player.Object.Add<Body>(body => body.Kinematic = true);
        Current<IMatch>.It = new Match { Player = player.Transform };
        try
        {
            // The box is 10 wide around the origin and reaches to 5, so a player at 30 is clearly
            // outside.
            var zone = new SceneObject("zone").Add<BoxCollider>(box => (box.Size, box.IsTrigger) = (new Vector3(10), true)).Object.Add<AmbienceTrigger>();
            new SceneObject("controller").Add<AmbientController>(made => (made.Triggers, made.UseMute, made.Loudness) = ([zone], true, 0.3f));
            Sound.Set(AmbientController.AmbienceLoudness, 1);
            player.Transform.Position = new Vector3(0, 0, 30);
            Play(5);
            Assert.Equal(1, Level());
            player.Transform.Position = Vector3.Zero;
            // The level glides: it is near 0.5 after half a second and at the 0.3 of Loudness
            // after a whole one. The way back takes no more than a second either.
            PlaySeconds(0.5);
            Assert.Equal(0.5f, Level(), 0.06f);
            PlaySeconds(0.5);
            Assert.Equal(0.3f, Level(), 0.011f);
            player.Transform.Position = new Vector3(0, 0, 30);
            PlaySeconds(1);
            Assert.Equal(1, Level(), 0.011f);
        }
        finally
        {
            Current<IMatch>.It = null;
        }

        static float Level() => Sound.Get(AmbientController.AmbienceLoudness);
    }

    [Fact]
    public void Waves_come_from_the_nearest_shore_and_glide_over_to_another()
    {
        var player = new SceneObject("player").Transform;
        Current<IMatch>.It = new Match { Player = player };
        try
        {
            var waves = new SceneObject("waves") { Active = false };
            // The shore runs along x = -20 and x = 20, with z from -500 to 500.
            new SceneObject("river").Add<MoveToClosestPoint>(river =>
                (river.Moved, river.Shores) = (waves, [[new(-20, 0, -500), new(-20, 0, 500), new(20, 0, 500), new(20, 0, -500)]]));
            player.Position = new Vector3(-5, 0, 0);
            Play();
            // From x = -5 the left shore is 15 away and the right one 25. The first frame puts the
            // waves there without a glide.
            Assert.Equal(-20, waves.Transform.Position.X, 1);
            player.Position = new Vector3(5, 0, 0);
            Play();
            // Now the right shore is nearer, but after a single frame the waves must still be
            // close to the left one. Two seconds later they have arrived.
            Assert.InRange(waves.Transform.Position.X, -20, -10);
            PlaySeconds(2);
            Assert.Equal(20, waves.Transform.Position.X, 1);
            // This is 200 beyond the end of the shore, too far to hear it, so the waves are
            // switched off.
            player.Position = new Vector3(0, 0, 700);
            Play();
            Assert.False(waves.Active);
        }
        finally
        {
            Current<IMatch>.It = null;
        }
    }

    [Fact]
    public void A_button_keeps_quiet_where_its_screen_makes_a_sound()
    {
        // The book must know both events, or silence would prove nothing. The finally block puts
        // an empty book back.
        Sound.Use(static () =>
        {
            var book = new SoundBook();
            book.Add("Interface", new() { ["event:/Interface/Choose"] = new(), ["event:/Interface/Back"] = new() });
            return book;
        });
        try
        {
            var screen = new SceneObject("sounds").Add<SoundManager>();
            Play();
            // The screen's request silences the button in the same frame, even though its clip is
            // not in the book. After the next Play the button sounds again.
            screen.PlayClip("nothing");
            ControlSounds.Play(Feel.Choose);
            Assert.Equal("", Probes.Read("sound.events"));
            Play();
            ControlSounds.Play(Feel.Choose);
            // This one comes too soon after the first.
            ControlSounds.Play(Feel.Back);
            Assert.Equal("event:/Interface/Choose", Probes.Read("sound.events"));
        }
        finally
        {
            Sound.Use(static () => new SoundBook());
        }
    }
}
