using System.Text;
using Microsoft.AspNetCore.SignalR;
using Orvo.Contract.Hub;
using Orvo.Contract.Social;
using Orvo.Server.Backend;

namespace Orvo.Server.Hub;

/// <summary>Text and voice channels: joining, leaving and talking in writing. Voices themselves go through the <see cref="VoiceRelay"/>.</summary>
internal sealed class ChatHub(
    Channels channels, DistantChat distant, ChatArchive archive, VoiceRelay voices, RoomVoices rooms, IClanMembers clans, Limits limits, TimeProvider time) : Hub<IChatClient>, IChatHub
{
    private string Player => Context.UserIdentifier ?? throw new HubException("The session has ended.");

    public async Task Join(string channel, ChatCapability capability)
    {
        Check(channel);
        if (!Enum.IsDefined(capability)) throw new HubException("There is no such channel.");
        // Whoever opens a channel decides what it carries. Opening a clan's channel for voice alone would keep its members from writing there.
        if (await GetAllowed(channel) is not null && capability != ChatCapability.TextOnly) throw new HubException("Clans have channels for text alone.");
        if (RoomVoices.Concerns(channel))
        {
            if (capability != ChatCapability.AudioOnly) throw new HubException("Rooms have channels for voices alone.");
            if (!await rooms.Admits(Player, channel)) throw new HubException("Only players of the room are let in.");
        }
        try
        {
            await channels.Join(channel, capability, Player, Context.ConnectionId, server: null, (entry, member, others) =>
            {
                distant.TellJoined(channel, capability, member);
                return Task.WhenAll(
                    Clients.Caller.Joined(entry),
                    Clients.Clients(Connections(others)).MemberJoined(channel, new ChannelMember(member.Player, member.Voice)));
            });
        }
        catch (ArgumentException fault)
        {
            throw new HubException(fault.Message);
        }
    }

    public Task Leave(string channel)
    {
        Check(channel);
        return channels.Leave(channel, Context.ConnectionId, (member, others) => Task.WhenAll(
            Clients.Caller.Left(channel), TellOthers(channel, member, others)));
    }

    public async Task Send(string channel, string text)
    {
        Check(channel);
        if (text is null) throw new HubException("There is no message.");
        if (Encoding.UTF8.GetByteCount(text) > ChatLimits.Message) throw new HubException("The message is too long.");
        if (channels.Readers(channel, Context.ConnectionId) is not { } readers) throw new HubException("The channel is not joined.");
        var allowed = await GetAllowed(channel);
        if (allowed is not null) readers = [.. readers.Where(reader => allowed.Contains(reader.Player))];
        limits.Message(Player);
        var message = await archive.Keep(channel, Player, text, time.GetUtcNow());
        distant.TellSaid(message, allowed);
        await Clients.Clients(Connections(readers)).Said(message);
    }

    public async Task<IReadOnlyList<ChannelMessage>> History(string channel, int most, DateTimeOffset? from, DateTimeOffset? to)
    {
        Check(channel);
        if (channels.Readers(channel, Context.ConnectionId) is null) throw new HubException("The channel is not joined.");
        // Refuses a player who has left the clan and not yet its channel.
        await GetAllowed(channel);
        return await archive.Read(channel, Math.Clamp(most, 1, ChatLimits.History), from, to);
    }

    public Task<VoicePass> AskVoice() => Task.FromResult(new VoicePass(voices.Port, voices.Admit(Player)));

    public override async Task OnDisconnectedAsync(Exception? exception)
    {
        // The player himself is not told: a client that was cut off means to come back to his channels.
        foreach (var channel in channels.Of(Context.ConnectionId))
            await channels.Leave(channel, Context.ConnectionId, (member, others) => TellOthers(channel, member, others));
        await base.OnDisconnectedAsync(exception);
    }

    /// <summary>
    /// Who may talk and read in a clan's channel, this player among them; null where everybody may. Asked each time, because a player who leaves
    /// the clan may stay connected.
    /// </summary>
    private async ValueTask<IReadOnlyCollection<string>?> GetAllowed(string channel)
    {
        if (!channel.StartsWith(ClanChannel.Prefix, StringComparison.Ordinal)) return null;
        var members = await clans.Of(channel[ClanChannel.Prefix.Length..]);
        return members.Contains(Player) ? members : throw new HubException("Only members of the clan are let in.");
    }

    private Task TellOthers(string channel, Channels.Member member, Channels.Member[] others)
    {
        distant.TellLeft(channel, member);
        return Clients.Clients(Connections(others)).MemberLeft(channel, member.Player);
    }

    /// <summary>Refuses a channel's name that is missing or too long.</summary>
    private static void Check(string? channel)
    {
        if (channel is not { Length: > 0 and <= ChatLimits.ChannelName }) throw new HubException("There is no such channel.");
    }

    private static IReadOnlyList<string> Connections(Channels.Member[] members) => [.. members.Select(member => member.Connection)];
}
