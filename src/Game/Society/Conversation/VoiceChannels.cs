using Orvo.Contract.Hub;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Voice;

namespace Orvo.Game.Society.Conversation;

/// <summary>The voices of rooms. How loud they are, and whether this player speaks himself, holds for all his channels.</summary>
public sealed class VoiceChannels(ChannelLine line) : ChannelService(line, ChatCapability.AudioOnly), IVoiceChat
{
    /// <summary>Up to this volume voices are off, and the player is not heard either.</summary>
    private const float Off = 0.1f;

    private bool areOthersMuffled;

    public bool IsInitialized => ConnectedChannels.Count > 0 && Client.IsLoggedIn;

    private static float Volume => Store.Main.GetFloat(SettingKeys.VoiceVolume, 1);

    public ChatParticipant? Find(string channel, string playerId)
    {
        foreach (var one in ParticipantsOf(channel))
            if (one.PlayerId == playerId) return one;
        return null;
    }

    public bool IsAnySpeaking(string channel)
    {
        foreach (var one in ParticipantsOf(channel))
            if (one is { IsLocal: false, SpeechDetected: true, IsMuted: false }) return true;
        return false;
    }

    /// <summary>Makes the other voices quieter while the player speaks.</summary>
    public void MuffleOtherPlayers(bool state)
    {
        if (areOthersMuffled == state) return;
        areOthersMuffled = state;
        ApplyVolume();
    }

    /// <summary>Mutes the player's microphone, or lets him speak unless voices are off.</summary>
    public void MuteInputDevice(bool value)
    {
        value |= Volume <= Off;
        Client.IsInputMuted = value;
        // The microphone opens with the first word and not before: the system shows everybody that it listens, and some headphones then sound like a telephone.
        if (!value) Client.ActiveInput = ChatClient.DefaultDevice;
    }

    /// <summary>Makes the others as loud as the player has set, and quieter while he speaks. If voices are off, his microphone closes, too.</summary>
    public void ApplyVolume()
    {
        if (ConnectedChannels.Count == 0) return;
        var isOff = Volume <= Off;
        Client.OutputVolume = LoudnessOf(areOthersMuffled ? Math.Min(Volume, OrvoSettings.Instance.muffleVoiceVolume) : Volume);
        Client.IsOutputMuted = isOff;
        if (!isOff) return;
        Client.IsInputMuted = true;
        Client.ActiveInput = ChatClient.NoDevice;
    }

    /// <summary>The voice line's own measure of a volume.</summary>
    /// <param name="share">From 0, silence, to 1, as loud as the others speak.</param>
    public static int LoudnessOf(float share) => (int)MathF.Round(Maths.Lerp(VoiceVolume.Silent, VoiceVolume.Full, share));

    internal override void OnJoined(string channel)
    {
        base.OnJoined(channel);
        ApplyVolume();
    }
}
