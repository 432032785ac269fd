using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Settings;

public abstract partial class SettingsScreen
{
    // Sound events follow these channels, and so do the plain clips of cars. Those of effects and interface follow parameters of the mixer, which are set, too.
    private const string EngineChannel = "vca:/Car_Sound";
    private const string EffectsChannel = "vca:/Ambient_Sound";
    private const string InterfaceChannel = "vca:/UI_Sound";

    private Slider engineS = null!, musicS = null!, sfxS = null!, interfaceS = null!;
    private SoundInstance? example;

    protected Slider voiceS { get; private set; } = null!;

    public void SetEngineVolume(float value)
    {
        SetChannel(EngineChannel, value);
        Store.Main.Set(SettingKeys.EngineVolume, value);
    }

    /// <param name="uiCallback">The player changed it, so music that was off begins at once.</param>
    public void SetMusicVolume(float value, bool uiCallback = false)
    {
        SetChannel(MusicRandom.VCA_MUSIC_PATH, value);
        if (value == 0) MusicRandom.Instance?.StopMusic();
        else if (uiCallback) MusicRandom.Instance?.PlayMusic();
        Store.Main.Set(SettingKeys.MusicVolume, value);
    }

    public void SetSfxVolume(float value)
    {
        SetChannel(EffectsChannel, value);
        Sound.Mixer.Set(SettingKeys.EffectsVolume, Loudness.ToDecibels(value));
        Store.Main.Set(SettingKeys.EffectsVolume, value);
    }

    public void SetInterfaceVolume(float value)
    {
        SetChannel(InterfaceChannel, value);
        Sound.Mixer.Set(SettingKeys.InterfaceVolume, Loudness.ToDecibels(value));
        Store.Main.Set(SettingKeys.InterfaceVolume, value);
    }

    /// <summary>How loud other players are heard.</summary>
    public virtual void SetVoiceVolume(float value) => Store.Main.Set(SettingKeys.VoiceVolume, value);

    protected void LoadVolumes()
    {
        Load(engineS, SettingKeys.EngineVolume, SetEngineVolume);
        Load(musicS, SettingKeys.MusicVolume, value => SetMusicVolume(value));
        Load(sfxS, SettingKeys.EffectsVolume, SetSfxVolume);
        Load(voiceS, SettingKeys.VoiceVolume, SetVoiceVolume);
        Load(interfaceS, SettingKeys.InterfaceVolume, SetInterfaceVolume);
    }

    /// <summary>Puts a stored share into effect, all of it unless the player wanted less, and shows it.</summary>
    protected static void Load(Slider slider, string key, Action<float> set)
    {
        var value = Math.Clamp(Store.Main.GetFloat(key, 1), 0, 1);
        set(value);
        slider.SetSilently(value);
    }

    private static void SetChannel(string path, float value)
    {
        if (Sound.Channel(path) is { } channel) channel.Volume = value;
    }

    /// <summary>Lets the player hear what he sets. An example that still plays is enough.</summary>
    private void Demonstrate(string sound)
    {
        if (example is { IsPlaying: true } && example.Name == sound) return;
        example?.Stop();
        example = Sound.Play(sound);
    }

    protected Component SoundPage() => Page(
        Item("engineVolume", engineS = ShareSlider(value => Hear(SetEngineVolume, value, "event:/Cars/Start"))),
        Item("musicVolume", musicS = ShareSlider(value => SetMusicVolume(value, uiCallback: true))),
        Item("effectsVolume", sfxS = ShareSlider(value => Hear(SetSfxVolume, value, "event:/World/BreakPlastic"))),
        Item("interfaceVolume", interfaceS = ShareSlider(value => Hear(SetInterfaceVolume, value, "event:/Interface/Notification"))),
        Hint("volumeHint"),
        Item("voiceVolume", voiceS = ShareSlider(SetVoiceVolume)),
        Column(10, name: "Voices").And<Flow, LiveAudioSetup>());

    private void Hear(Action<float> set, float value, string sound)
    {
        set(value);
        Demonstrate(sound);
    }
}
