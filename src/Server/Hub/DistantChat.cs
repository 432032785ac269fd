using Microsoft.AspNetCore.SignalR;
using Orvo.Contract.Hub;
using Orvo.Server.Cluster;

namespace Orvo.Server.Hub;

/// <summary>Lets players who are connected to different servers sit in the same channels.</summary>
internal sealed class DistantChat
{
    private readonly Channels channels;
    private readonly IHubContext<ChatHub, IChatClient> hub;
    private readonly INeighbours neighbours;

    public DistantChat(Channels channels, IHubContext<ChatHub, IChatClient> hub, INeighbours neighbours)
    {
        (this.channels, this.hub, this.neighbours) = (channels, hub, neighbours);
        neighbours.Hear<Seated>(Seat);
        neighbours.Hear<Unseated>((_, news) => Unseat(news.Channel, news.Connection));
        neighbours.Hear<Written>((_, news) => Say(news));
        neighbours.Came += server => channels.Each((channel, capability, member) =>
        {
            if (member.Server is null) neighbours.Tell(new Seated(channel, capability, member.Player, member.Connection), server);
        });
        neighbours.Gone += Lose;
    }

    public void TellJoined(string channel, ChatCapability capability, Channels.Member member) =>
        neighbours.Tell(new Seated(channel, capability, member.Player, member.Connection));

    public void TellLeft(string channel, Channels.Member member) => neighbours.Tell(new Unseated(channel, member.Connection));

    /// <param name="readers">Who may read it, where not everybody in the channel may.</param>
    public void TellSaid(ChannelMessage message, IEnumerable<string>? readers) =>
        neighbours.Tell(new Written(message.Id, message.Channel, message.Sender, message.Text, message.SentAt, readers?.ToArray()));

    /// <summary>Shows a message of the server's own in a channel, to players at all servers.</summary>
    /// <param name="readers">Who may read it, where not everybody in the channel may.</param>
    public void Announce(ChannelMessage message, IEnumerable<string>? readers)
    {
        TellSaid(message, readers);
        Say(new(message.Id, message.Channel, message.Sender, message.Text, message.SentAt, readers?.ToArray()));
    }

    /// <summary>Ends a player's stay in a channel, wherever he is connected.</summary>
    public void SendAway(string player, string channel)
    {
        if (Array.Find(channels.In(channel), member => member.Player == player) is not { } seat) return;
        TellLeft(channel, seat);
        Unseat(channel, seat.Connection);
    }

    private void Seat(string server, Seated news)
    {
        try
        {
            channels.Join(news.Channel, news.Capability, news.Player, news.Connection, server, (_, member, others) =>
                Listeners(others).MemberJoined(news.Channel, new ChannelMember(member.Player, member.Voice))).Ignore();
        }
        catch (ArgumentException)
        {
            // Two servers opened the channel at the same moment for different uses, such as text and voice: their players stay apart.
        }
    }

    private void Unseat(string channel, string connection) =>
        channels.Leave(channel, connection, (member, others) => Task.WhenAll(
            Listeners([member]).Left(channel), Listeners(others).MemberLeft(channel, member.Player))).Ignore();

    private void Say(Written news)
    {
        var readers = channels.In(news.Channel);
        if (news.Readers is { } allowed) readers = Array.FindAll(readers, reader => allowed.Contains(reader.Player));
        Listeners(readers).Said(new ChannelMessage(news.Id, news.Channel, news.Sender, news.Text, news.SentAt)).Ignore();
    }

    private void Lose(string server)
    {
        var seats = new List<(string Channel, string Connection)>();
        channels.Each((channel, _, member) =>
        {
            if (member.Server == server) seats.Add((channel, member.Connection));
        });
        foreach (var (channel, connection) in seats) Unseat(channel, connection);
    }

    // Connections of other servers are unknown here and left out.
    private IChatClient Listeners(Channels.Member[] members) => hub.Clients.Clients([.. members.Select(member => member.Connection)]);

    [GenerateSerializer, Immutable]
    internal sealed record Seated(
        [property: Id(0)] string Channel, [property: Id(1)] ChatCapability Capability, [property: Id(2)] string Player, [property: Id(3)] string Connection);

    [GenerateSerializer, Immutable]
    internal sealed record Unseated([property: Id(0)] string Channel, [property: Id(1)] string Connection);

    [GenerateSerializer, Immutable]
    internal sealed record Written(
        [property: Id(0)] string Id, [property: Id(1)] string Channel, [property: Id(2)] string Sender, [property: Id(3)] string Text,
        [property: Id(4)] DateTimeOffset SentAt, [property: Id(5)] string[]? Readers);
}
