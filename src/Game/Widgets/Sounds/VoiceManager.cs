using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>Makes room for voices: the game falls silent while the player talks, and steps back while others do.</summary>
public class VoiceManager : Component
{
    // Below this volume the player has switched the voices off.
    private const float Off = 0.1f;
    // The game's own loudness, as a share of the usual one.
    private const float WhileOthersTalk = 0.1f;

    private bool _isMute;

    public static VoiceManager? instance => Current<VoiceManager>.It;

    /// <summary>The player holds the talk button.</summary>
    public bool TalkInput { get; set; }

    /// <summary>The player has set how loud voices are.</summary>
    public void OnVoiceChanged(float value) => _isMute = value < Off;

    protected override void OnWake()
    {
        if (GameRun.AgainstBots) return;
        Current<VoiceManager>.It = this;
        OnVoiceChanged(Store.Main.GetFloat(SettingKeys.VoiceVolume, 1));
    }

    protected override void OnFrame()
    {
        var voice = Current<IVoiceChat>.It;
        if (_isMute || voice is not { IsInitialized: true })
        {
            AudioManager.Instance?.SetMasterVolume(1);
            voice?.MuffleOtherPlayers(false);
            return;
        }
        voice.MuffleOtherPlayers(TalkInput);
        voice.MuteInputDevice(!TalkInput);
        var othersTalk = Current<IMatch>.It is { } match && voice.IsAnySpeaking(match.VoiceChannel);
        AudioManager.Instance?.SetMasterVolume(TalkInput ? 0 : othersTalk ? WhileOthersTalk : 1);
    }

    // Nobody listens to a player who has left in the middle of a word.
    protected override void OnDisabled()
    {
        AudioManager.Instance?.SetMasterVolume(1);
        if (Current<IVoiceChat>.It is not { IsInitialized: true } voice) return;
        voice.MuffleOtherPlayers(false);
        voice.MuteInputDevice(true);
    }
}
