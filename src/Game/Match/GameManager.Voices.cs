using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Society.Conversation;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Rooms;
using Orvo.Online.Voice;

namespace Orvo.Game.Match;

// Everybody in the room hears the others, and speaks while he holds the button.
public sealed partial class GameManager
{
    private VoiceManager? speaker;

    /// <summary>The voice channel of this match; empty where there is none.</summary>
    public string VoiceChanelName { get; private set; } = "";

    private static VoiceChannels Voices => ChannelLine.Now.Voice;

    /// <summary>The talk button or its key is held, and neither a question nor the settings are open.</summary>
    private bool IsTalking => (UIObject.instance is { IsTalkHeld: true } || InputManager.Game.Actions.Talk.IsHeld)
        && Voices.IsInitialized && ConfirmationController.instance is not { Running: true } && SettingsManagerGame.Instance is not { IsOpen: true };

    /// <summary>A player's place in the voice channel; null when he isn't in it.</summary>
    public ChatParticipant? VoiceOf(RoomPlayer player) => Voices.Find(VoiceChanelName, player.UserId);

    private void JoinVoices()
    {
        if (Client.Offline || Identity.Now.Id is null || Client.Room?.Properties.Get(RoomPropsKey.VOICE_KEY, "") is not { Length: > 0 } channel) return;
        VoiceChanelName = channel;
        Current<IVoiceChat>.It = Voices;
        speaker = Object.Add<VoiceManager>();
        Voices.Joined.Add(this, OfferTalk);
        Voices.Left.Add(this, OfferTalk);
        Probes.Add("voices", () => string.Join(' ', Client.Room?.Players.Where(IsHeard).Select(static player => player.Number) ?? []));
        Voices.Join(channel).ByItself("The voices of the room");
    }

    // Asked here and not in the car, so that players who walk, ride along, take pictures or have finished can talk, too.
    protected override void OnFrame() => speaker?.TalkInput = IsTalking;

    /// <summary>The voice chat may have reconnected before the player had his seat in the room again, and was refused then.</summary>
    private void ReturnToVoices()
    {
        if (VoiceChanelName.Length > 0 && !Voices.HasConnection(VoiceChanelName)) Voices.Join(VoiceChanelName).ByItself("The voices of the room");
    }

    private void LeaveVoices()
    {
        if (VoiceChanelName.Length > 0) Voices.Leave(VoiceChanelName).ByItself("Leaving the voices of the room");
    }

    private bool IsHeard(RoomPlayer player) => !player.IsLocal && VoiceOf(player) is { SpeechDetected: true };

    private void OfferTalk() => UIObject.instance?.OfferTalk(Voices.HasConnection(VoiceChanelName));
}
