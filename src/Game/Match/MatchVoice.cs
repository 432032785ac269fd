/*
 * Connects the voice chat client to the match. OnWake publishes the component under three
 * interfaces and subscribes to the client and the talk button. Join logs in and enters a channel,
 * and the client's events then set Channel through ShowChannel. Without a channel there are no
 * participants and the talk button does nothing. Volumes come in as shares from 0 to 1, which
 * LoudnessOf turns into the client's scale.
 */
using Orvo.Contract.Hub;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online;
using Orvo.Online.Rooms;
using Orvo.Online.Voice;

namespace Orvo.Game.Match;

/// <summary>
/// The voices of a match: everybody in its room hears the others, and speaks while he holds the button. Nobody's microphone opens before that.
/// </summary>
public sealed class MatchVoice : Component, IVoiceChat, IMatchVoices, IVoiceVolume
{
    /// <summary>
    /// Starts without a device, so no microphone is used until MuteInputDevice(false) picks the
    /// default one.
    /// </summary>
    private readonly ChatClient chat = new() { ActiveInput = ChatClient.NoDevice };
    private VoiceManager manager = null!;

    /// <summary>The channel's name, while the player is in it.</summary>
    public string? Channel { get; private set; }

    public bool IsInitialized => Channel is not null && chat.IsLoggedIn;

    /// <summary>
    /// A participant whose id matches no player in the room drops out, as does the local player.
    /// The volume is turned back into a share, the reverse of LoudnessOf.
    /// </summary>
    public IEnumerable<(string Id, string Name, float Volume)> Others =>
        from one in Participants
        let player = RoomClient.Current.Room?.Players.FirstOrDefault(player => player.UserId == one.PlayerId)
        where player is { IsLocal: false }
        select (one.PlayerId, player.Name, Maths.Fraction(VoiceVolume.Silent, VoiceVolume.Full, one.Volume));

    private IReadOnlyList<ChatParticipant> Participants => Channel is null ? [] : chat.ActiveChannels.GetValueOrDefault(Channel) ?? [];

    public async Task Join(string channel)
    {
        try
        {
            await chat.LogIn(OnlineServices.Address, Identity.Now.Id!, static () => OnlineServices.Backend.Session);
            // The login may outlast the match, and a component destroyed meanwhile must not enter
            // a channel with a client that OnDestroyed is disposing of.
            if (!IsDestroyed) await chat.Join(channel, ChatCapability.AudioOnly);
        }
        catch (Exception fault)
        {
            // The failure stops here, so whoever awaits Join gets no exception and the match goes
            // on without voices.
            Log.Info($"Nobody is heard in this match: {fault.Message}");
        }
    }

    public bool TryGet(RoomPlayer player, out bool isSpeaking, out bool isMuted)
    {
        foreach (var one in Participants)
        {
            if (one.PlayerId != player.UserId) continue;
            (isSpeaking, isMuted) = (one.SpeechDetected, one.IsMuted);
            return true;
        }
        (isSpeaking, isMuted) = (false, false);
        return false;
    }

    public bool IsAnySpeaking(string channel)
    {
        foreach (var one in Participants)
            if (one is { IsLocal: false, SpeechDetected: true }) return true;
        return false;
    }

    public void MuffleOtherPlayers(bool state) => chat.IsOutputMuted = state;

    public void MuteInputDevice(bool value)
    {
        // The device is chosen before the mute is lifted. Muting again leaves it selected and only
        // silences the input.
        if (!value) chat.ActiveInput = ChatClient.DefaultDevice;
        chat.IsInputMuted = value;
    }

    public void SetVoiceVolume(string channel, float volume) => chat.OutputVolume = LoudnessOf(volume);

    public void SetPlayerVolume(string id, float volume)
    {
        foreach (var one in Participants)
            if (one.PlayerId == id) one.Volume = LoudnessOf(volume);
    }

    protected override void OnWake()
    {
        (Current<IVoiceChat>.It, Current<IMatchVoices>.It, Current<IVoiceVolume>.It) = (this, this, this);
        manager = Object.Add<VoiceManager>();
        SetVoiceVolume("", Store.Main.GetFloat(SettingKeys.VoiceVolume, 1));
        chat.ChannelJoined += name => ShowChannel(name);
        chat.ChannelLeft += _ => ShowChannel(null);
        Tarvo_MobileButtons.Talking += Talk;
        Probes.Add("voices", () => string.Join(' ', RoomClient.Current.Room?.Players.Where(IsHeard).Select(static player => player.Number) ?? []));
    }

    protected override void OnDestroyed()
    {
        Tarvo_MobileButtons.Talking -= Talk;
        chat.DisposeAsync().AsTask().ByItself();
    }

    private static int LoudnessOf(float share) => (int)MathF.Round(Maths.Lerp(VoiceVolume.Silent, VoiceVolume.Full, share));

    private bool IsHeard(RoomPlayer player) => !player.IsLocal && TryGet(player, out var isSpeaking, out _) && isSpeaking;

    /// <summary>
    /// A press before the channel is joined passes false, and joining alone does not start the
    /// talking. A release passes false either way.
    /// </summary>
    private void Talk(bool isSpeaking) => manager.TalkInput = isSpeaking && IsInitialized;

    private void ShowChannel(string? name)
    {
        // Set before the hud is looked for, so the channel is known even without a hud; only the
        // button is left out then.
        Channel = name;
        if (UIObject.instance is not { } hud) return;
        hud.talk.Object.Active = name is not null;
        Tarvo_MobileButtons.Instance?.talkButton = hud.talk.Object.Get<Tarvo_UIController>();
    }
}
