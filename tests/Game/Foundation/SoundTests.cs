using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Foundation;

namespace Orvo.Tests.Game.Foundation;

public sealed class SoundTests : World
{
    private sealed class Match : IMatch
    {
        public GameType GameType { get; set; }
        public string VoiceChannel => "match";
        public Transform? Player { get; set; }
        public IEnumerable<Collider?> Characters => [];
        public IEnumerable<Collider?> Cars => [];
        public AllMapIcons? MapIcons => null;
        public Component Hud => null!;
        public void PlayQueued(string clip) { }
    }

    /// <summary>
    /// State keeps the calls as text: muffling overwrites it and the microphone appends to it. So
    /// "muffled open" also proves that muffling was called before the microphone was switched.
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
    /// Half the volume is 20 · log10(0.5) = -6.02 dB. By the same formula 0.005 would be about -46
    /// dB, but so small a volume is told as -80.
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
            // While the player talks the game is silent, the others are muffled and the microphone
            // is open.
            Assert.Equal((0, "muffled open"), (bus.Volume, voice.State));
            (manager.TalkInput, voice.OthersTalk) = (false, true);
            Play();
            // When only others talk, the game stays faintly audible at a tenth of its volume, and
            // the microphone is closed.
            Assert.Equal((0.1f, "clear mute"), (bus.Volume, voice.State));
            // The others are still talking here. It is the low voice volume alone that brings the
            // game back to full volume.
            manager.OnVoiceChanged(0.09f);
            Play();
            Assert.Equal(1, bus.Volume);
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
        foreach (var scene in new[] { settings.loadingSceneName, settings.GarageSceneNameIgnoreRoulette, settings.startMenuSceneName, "Detroit" }) Scenes.Register(scene, () => { });
        var music = new SceneObject("music").Add<MusicRandom>();
        var second = new SceneObject("second music").Add<MusicRandom>();
        Play();
        // Only one MusicRandom may live: the later one destroys itself, and the first is followed
        // through the scenes below.
        Assert.True(second.Object.IsDestroyed);
        // The order of the rows matters, as the loading scene has no place of its own: it keeps
        // Garage after the garage and Game after Detroit.
        foreach (var (scene, place) in new[]
        {
            (settings.startMenuSceneName, MusicRandom.Location.LoadingScreen), (settings.GarageSceneNameIgnoreRoulette, MusicRandom.Location.Garage),
            (settings.loadingSceneName, MusicRandom.Location.Garage), ("Detroit", MusicRandom.Location.Game), (settings.loadingSceneName, MusicRandom.Location.Game),
        })
        {
            Scenes.Load(scene);
            Play();
            Assert.Equal(place, music.GetLocation());
        }
    }

    [Fact]
    public void A_sound_stands_where_the_coast_is_nearest()
    {
        var player = new SceneObject("player").Transform;
        Current<IMatch>.It = new Match { Player = player };
        try
        {
            // The box reaches from -50 to 50 along x and from -1 to 1 along z. From (20, 0, 49)
            // its nearest point is (20, 0, 1), 48 units away, hence the x of 20 expected below.
            var coast = new SceneObject("coast").Add<BoxCollider>(box => box.Size = new Vector3(100, 2, 2));
            var moved = new SceneObject("sea").Transform;
            new SceneObject("follower").Add<MoveToClosestPoint>(made => (made.Moved, made.Colliders, made.UseBoundsTrigger) = (moved, [coast], true));
            player.Position = new Vector3(20, 0, 49);
            Play(2);
            Assert.True(moved.Object.Active);
            Assert.Equal(20, moved.Position.X, 0.5f);
            // Four units further off, 52 from the box, the player is out of reach: the object is
            // switched off and back at the origin.
            player.Position = new Vector3(20, 0, 53);
            Play();
            Assert.Equal((false, Vector3.Zero), (moved.Object.Active, moved.Position));
        }
        finally
        {
            Current<IMatch>.It = null;
        }
    }
}
