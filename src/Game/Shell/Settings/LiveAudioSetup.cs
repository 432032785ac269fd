using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Society.Conversation;
using Orvo.Online.Rooms;
using Orvo.Online.Voice;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Settings;

/// <summary>How loud the player hears each of the others in his match.</summary>
internal sealed class LiveAudioSetup : Component
{
    protected override void OnWake()
    {
        ChannelLine.Now.Voice.ParticipantAdded.RefreshWhileShown(this, UpdateListPlayers);
        ChannelLine.Now.Voice.ParticipantRemoved.RefreshWhileShown(this, UpdateListPlayers);
    }

    private void UpdateListPlayers()
    {
        Object.DestroyChildren();
        if (Current<IMatch>.It is not { } match) return;
        foreach (var voice in ChannelLine.Now.Voice.ParticipantsOf(match.VoiceChannel))
        {
            if (voice.IsLocal || RoomClient.Current.Room?.Find(voice.PlayerId) is not { } player) continue;
            // Players choose their names, so tags in them are shown as plain letters.
            this.Holds(SettingsScreen.Item(player.Name, Text(player.Name).With(static label => label.Plain = true),
                Slider(0, 1, Maths.Fraction(VoiceVolume.Silent, VoiceVolume.Full, voice.Volume), value => voice.Volume = VoiceChannels.LoudnessOf(value))));
        }
    }
}
