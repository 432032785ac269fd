using System.Net;
using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;
using Orvo.Contract.Hub;
using Orvo.Engine.Audio;
using Orvo.Online.Rooms;

namespace Orvo.Online.Voice;

/// <summary>
/// Text and voice channels, joined by name. Notices come on the main loop. Whatever is asked of the server and fails
/// throws; a lost connection comes back by itself, and with it the channels.
/// </summary>
public sealed class ChatClient : IAsyncDisposable
{
    /// <summary>Stands in for a microphone in play scripts, where nobody speaks.</summary>
    public static readonly Option<string?> Speech =
        new("microphone", "FILE", null, "speak this recording (WAV) into the voice chat instead of what a microphone hears", Option.FileAt);

    /// <summary>The input that follows the system's choice.</summary>
    public const string DefaultDevice = "Default System Device";

    /// <summary>The input that hears nothing.</summary>
    public const string NoDevice = "No Device";

    /// <summary>High enough that voices are never left out when there are too many sounds.</summary>
    private const int Priority = 1000;

    /// <summary>The voices have a bus of their own, which stays as loud as it is while the game's other sounds make room for them.</summary>
    private const string Bus = "Voices";

    private readonly Dictionary<string, Channel> channels = new(StringComparer.Ordinal);
    // What others see of the channels above: the very same lists of participants.
    private readonly Dictionary<string, IReadOnlyList<ChatParticipant>> active = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Taste> tastes = new(StringComparer.Ordinal);
    private readonly VoiceLine voice;
    private readonly Func<string?, ISoundInput?> openInput;
    private HubConnection? hub;
    private ServerAddress? server;
    private Func<string?>? session;
    private bool closed;
    private string activeInput = DefaultDevice;
    /// <summary>An input was asked for. Whether there is one, <see cref="HasInput"/> tells.</summary>
    private bool listening;
    private volatile bool returning;
    private SceneObject? loudspeaker;

    private sealed record Channel(int Number, ChatCapability Capability, List<ChatParticipant> Participants);

    /// <param name="openInput">Opens the input of a name, null for the system's choice; by default a microphone, or the recording that the command line names.</param>
    public ChatClient(Func<string?, ISoundInput?>? openInput = null)
    {
        this.openInput = openInput ?? (Speech.Value is { } file ? _ => new Recording(file) : Microphone.Open);
        voice = new VoiceLine(() => IsLoggedIn ? FindRelay() : null);
        App.Quitting += HangUp;
    }

    public event Action<string>? ChannelJoined;
    public event Action<string>? ChannelLeft;
    public event Action<ChatParticipant>? ParticipantAdded;
    public event Action<ChatParticipant>? ParticipantRemoved;
    public event Action<ChannelMessage>? MessageReceived;

    /// <summary>A lost connection is back, and its channels are joined again: something may have been said meanwhile.</summary>
    public event Action? Returned;

    public string PlayerId { get; private set; } = "";

    /// <summary>Connected, and after a drop in all channels again.</summary>
    public bool IsLoggedIn => hub?.State == HubConnectionState.Connected && !returning && !closed;

    /// <summary>The joined channels with everybody in them, this player too.</summary>
    public IReadOnlyDictionary<string, IReadOnlyList<ChatParticipant>> ActiveChannels => active;

    /// <summary>Which input is listened to. It is open only while a voice channel is joined.</summary>
    public string ActiveInput
    {
        get => activeInput;
        set
        {
            if (activeInput == value) return;
            activeInput = value;
            Listen(anew: true);
        }
    }

    /// <summary>Whether a microphone is open to speak into. None is while no voice channel is joined.</summary>
    public bool HasInput => voice.HasInput;

    public bool IsInputMuted
    {
        get => voice.InputMuted;
        set
        {
            if (voice.InputMuted == value) return;
            voice.InputMuted = value;
            // A microphone that was missing may be plugged in by now.
            if (!value && listening && !HasInput) Listen(anew: true);
        }
    }

    public bool IsOutputMuted { get => voice.OutputMuted; set => voice.OutputMuted = value; }

    /// <summary>How loud the others are together, from -50 to 0.</summary>
    public int OutputVolume { get => voice.OutputVolume; set => voice.OutputVolume = Math.Clamp(value, VoiceVolume.Silent, VoiceVolume.Full); }

    /// <param name="session">The player's session at the time of asking.</param>
    public Task LogIn(ServerAddress server, string playerId, Func<string?> session)
    {
        (this.server, this.session, PlayerId) = (server, session, playerId);
        return Connect();
    }

    public Task Join(string channel, ChatCapability capability) => Hub.InvokeAsync(nameof(IChatHub.Join), channel, capability);

    /// <summary>
    /// Leaves a channel. Without a connection this player has left it already, and does not join it again when the connection is back.
    /// </summary>
    public async Task Leave(string channel)
    {
        try
        {
            if (IsLoggedIn)
            {
                await Hub.InvokeAsync(nameof(IChatHub.Leave), channel);
                return;
            }
        }
        catch (Exception fault) when (fault is not HubException)
        {
            // The connection broke before the server answered: this player has left, too.
        }
        Left(channel);
    }

    public Task Send(string channel, string text) => Hub.InvokeAsync(nameof(IChatHub.Send), channel, text);

    /// <summary>The last messages of a span of time, the oldest of them first.</summary>
    public Task<IReadOnlyList<ChannelMessage>> GetHistory(string channel, int most, DateTimeOffset? from = null, DateTimeOffset? to = null) =>
        Hub.InvokeAsync<IReadOnlyList<ChannelMessage>>(nameof(IChatHub.History), channel, most, from, to);

    public async ValueTask DisposeAsync()
    {
        App.Quitting -= HangUp;
        closed = true;
        loudspeaker?.Destroy();
        voice.Dispose();
        if (hub is not null) await hub.DisposeAsync();
    }

    private HubConnection Hub => hub ?? throw new InvalidOperationException("Log in first.");

    private void HangUp() => DisposeAsync().AsTask().ByItself("The end of the chat");

    private void Joined(ChannelEntry entry)
    {
        // After a drop the channel is joined again; players who are still in it are no newcomers.
        var isNew = !channels.Remove(entry.Channel, out var old);
        if (old is not null) voice.Leave(old.Number);
        var channel = new Channel(entry.Number, entry.Capability, []);
        channels[entry.Channel] = channel;
        active[entry.Channel] = channel.Participants;
        if (entry.Capability != ChatCapability.TextOnly)
        {
            voice.Enter(entry.Number);
            Listen();
            PlayVoices();
        }
        if (isNew) ChannelJoined?.Invoke(entry.Channel);
        foreach (var member in entry.Members)
            Add(entry.Channel, channel, member, isNew: old?.Participants.Exists(known => known.PlayerId == member.Player) != true);
        foreach (var known in old?.Participants ?? [])
            if (!channel.Participants.Exists(participant => participant.PlayerId == known.PlayerId)) ParticipantRemoved?.Invoke(known);
    }

    private void Left(string name)
    {
        if (!channels.Remove(name, out var channel)) return;
        active.Remove(name);
        voice.Leave(channel.Number);
        Listen();
        if (!HasVoiceChannel) loudspeaker?.Destroy();
        ChannelLeft?.Invoke(name);
    }

    private void MemberJoined(string name, ChannelMember member)
    {
        if (!channels.TryGetValue(name, out var channel)) return;
        // Somebody who is there already connected again before his old connection ended.
        var known = channel.Participants.Find(participant => participant.PlayerId == member.Player);
        if (known is not null)
        {
            channel.Participants.Remove(known);
            voice.Remove(channel.Number, known);
        }
        Add(name, channel, member, isNew: known is null);
    }

    private void MemberLeft(string name, string player)
    {
        if (!channels.TryGetValue(name, out var channel) || channel.Participants.Find(known => known.PlayerId == player) is not { } participant) return;
        channel.Participants.Remove(participant);
        voice.Remove(channel.Number, participant);
        ParticipantRemoved?.Invoke(participant);
    }

    private void Add(string name, Channel channel, ChannelMember member, bool isNew)
    {
        if (!tastes.TryGetValue(member.Player, out var taste)) tastes[member.Player] = taste = new Taste();
        var participant = new ChatParticipant(name, member, member.Player == PlayerId, taste);
        channel.Participants.Add(participant);
        if (channel.Capability != ChatCapability.TextOnly) voice.Add(channel.Number, participant);
        if (isNew) ParticipantAdded?.Invoke(participant);
    }

    private void Listen(bool anew = false)
    {
        var wanted = activeInput != NoDevice && HasVoiceChannel;
        if (wanted == listening && !anew) return;
        listening = wanted;
        var name = activeInput == DefaultDevice ? null : activeInput;
        voice.Listen(() => wanted ? openInput(name) : null);
    }

    private void PlayVoices()
    {
        if (loudspeaker.Alive() is not null) return;
        loudspeaker = new SceneObject("Voices of other players");
        loudspeaker.Survive();
        var source = loudspeaker.Add<SoundSource>(static source => (source.Priority, source.Group) = (Priority, Bus));
        source.Play(new VoiceClip(voice) { Name = "Voices" });
    }

    private bool HasVoiceChannel => channels.Values.Any(channel => channel.Capability != ChatCapability.TextOnly);

    private async Task<(IPEndPoint, string)> FindRelay()
    {
        var pass = await Hub.InvokeAsync<VoicePass>(nameof(IChatHub.AskVoice)).ConfigureAwait(false);
        return (await Link.Find((await server!.Get().ConfigureAwait(false)).Host, pass.Port).ConfigureAwait(false), pass.Pass);
    }

    private async Task Connect()
    {
        var address = await server!.Get();
        var hub = new HubConnectionBuilder()
            .WithUrl(new Uri(address, HubRoutes.Chat), options =>
            {
                ServerTrust.Apply(options);
                options.AccessTokenProvider = () => Task.FromResult(session!());
            })
            .WithServerTimeout(HubRoutes.Pulse * 3)
            .Build();
        hub.Closed += _ => Return(hub);
        hub.On<ChannelEntry>(nameof(IChatClient.Joined), entry => Hear(() => Joined(entry)));
        hub.On<string>(nameof(IChatClient.Left), name => Hear(() => Left(name)));
        hub.On<string, ChannelMember>(nameof(IChatClient.MemberJoined), (name, member) => Hear(() => MemberJoined(name, member)));
        hub.On<string, string>(nameof(IChatClient.MemberLeft), (name, player) => Hear(() => MemberLeft(name, player)));
        hub.On<ChannelMessage>(nameof(IChatClient.Said), message => Hear(() => MessageReceived?.Invoke(message)));
        try
        {
            await hub.StartAsync();
        }
        catch
        {
            server.Miss(address);
            await hub.DisposeAsync();
            throw;
        }
        this.hub = hub;
        if (closed) await hub.DisposeAsync();

        // Late messages of a lost connection are dropped: the new one may have joined the channels again by then.
        void Hear(Action take) => Loop.Post(() =>
        {
            if (this.hub == hub) take();
        });
    }

    /// <summary>Tries to connect again as long as the game runs, also at other servers if there are some.</summary>
    private async Task Return(HubConnection lost)
    {
        returning = true;
        await lost.DisposeAsync();
        for (var tries = 0; !closed; tries++)
        {
            // The first round through all servers has no pauses. With each further one they grow by two seconds.
            await Task.Delay(TimeSpan.FromSeconds(Math.Min(30, tries / server!.Count * 2)));
            try
            {
                await Connect();
                Loop.Post(() => JoinAgain().ByItself());
                return;
            }
            catch (Exception fault)
            {
                Log.Info($"The chat can't be reached: {fault.Message}");
            }
        }
    }

    private async Task JoinAgain()
    {
        var connection = Hub;
        foreach (var (name, channel) in channels.ToList())
        {
            try
            {
                await Join(name, channel.Capability);
            }
            catch (Exception) when (connection.State != HubConnectionState.Connected)
            {
                // Cut off once more: the next return joins them.
                return;
            }
            catch (Exception fault)
            {
                Log.Warn($"The channel {name} is lost: {fault.Message}");
                Loop.Post(() => Left(name));
            }
        }
        returning = false;
        Returned?.Invoke();
    }
}
