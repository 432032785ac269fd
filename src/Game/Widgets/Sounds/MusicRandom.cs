using Orvo.Engine.Audio;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>Plays the music of the present place, again and again, through all changes of scene.</summary>
public class MusicRandom : Component
{
    public const string MUSIC_VOLUME_KEY = SettingKeys.MusicVolume;
    public const string VCA_MUSIC_PATH = "vca:/Music";

    // Seconds before the music begins, so that it doesn't hold up the first sounds of the game.
    private const float Patience = 1;

    // A driver hears his music through the noise of his engine. On the loading screen after the drive it would be too loud.
    private const float WithoutEngine = 0.4f;

    private static MusicRandom? known;

    private MusicLocation currentLocation = MusicLocation.LoadingScreen;
    private SoundInstance? _eventInstance;

    public static MusicRandom? Instance => known.Alive();

    private static SoundChannel? Channel => Sound.Channel(VCA_MUSIC_PATH);

    public void PlayMusic()
    {
        if (_eventInstance is null) UpdateMusic();
        else if (!_eventInstance.IsPlaying) _eventInstance.Start();
    }

    public void StopMusic(bool fade = false)
    {
        _eventInstance?.Stop(fade);
        _eventInstance?.Release();
        _eventInstance = null;
    }

    /// <summary>Changes to the music of the present place, unless that plays already. At volume 0 the music stops instead.</summary>
    public void UpdateMusic()
    {
        var location = GetLocation();
        if (location == currentLocation && _eventInstance is not null) return;
        if (Channel is { Volume: 0 })
        {
            StopMusic();
            return;
        }
        currentLocation = location;
        StopMusic(fade: true);
        if (!Find(location, out var music)) return;
        _eventInstance = Sound.Create(music);
        _eventInstance.Start();
    }

    /// <summary>The place by the present scene. On the way from one to the next it is still the old one.</summary>
    public MusicLocation GetLocation()
    {
        var settings = OrvoSettings.Instance;
        var scene = Scenes.Active.Name;
        if (scene == settings.loadingSceneName) return currentLocation;
        if (scene == settings.startMenuSceneName) return MusicLocation.LoadingScreen;
        return scene == settings.GarageSceneName ? MusicLocation.Garage : MusicLocation.Game;
    }

    protected override void OnWake()
    {
        if (Instance is not null)
        {
            Object.Destroy();
            return;
        }
        known = this;
        Object.Survive();
    }

    protected override void OnStart()
    {
        Scenes.Loaded += SceneLoaded;
        StartRoutine(Begin());
    }

    protected override void OnFrame()
    {
        if (_eventInstance is null) return;
        if (_eventInstance.State == PlaybackState.Stopped) _eventInstance.Start();
        _eventInstance.Volume = currentLocation == MusicLocation.Game && Scenes.Active.Name == OrvoSettings.Instance.loadingSceneName ? WithoutEngine : 1;
    }

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= SceneLoaded;
        StopMusic();
    }

    private void SceneLoaded(Scene scene) => UpdateMusic();

    private IEnumerator Begin()
    {
        var settings = OrvoSettings.Instance;
        BankLoader.LoadBanks(settings.masterBankKey);
        foreach (var key in settings.musicBankKey) BankLoader.LoadBanks(key);
        yield return Wait.RealSeconds(Patience);

        var volume = Store.Main.GetFloat(MUSIC_VOLUME_KEY, 1);
        if (Channel is { } channel) channel.Volume = volume;
        if (volume != 0) UpdateMusic();
        else StopMusic();
    }

    private static bool Find(MusicLocation location, out string music) => location == MusicLocation.Game && Current<IMatch>.It is { } match
        ? OrvoSettings.Instance.TryGetMusicByGameType(match.GameType, out music)
        : OrvoSettings.Instance.TryGetMusicByLocation(location, out music);
}
