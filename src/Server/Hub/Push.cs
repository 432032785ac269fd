using System.Collections.Concurrent;
using Microsoft.AspNetCore.SignalR;
using Orvo.Contract.Hub;
using Orvo.Server.Cluster;

namespace Orvo.Server.Hub;

/// <summary>
/// Tells players what has changed, wherever in the game they are. A player whose connection was cut gets what he missed, in order, if he is back
/// within a minute.
/// </summary>
public interface IPush
{
    /// <param name="name">The message's name, which the client has a handler for.</param>
    /// <param name="json">Its one argument.</param>
    Task ToPlayer(string player, string name, string json);

    /// <param name="except">A member who needs no telling, such as the one who made the change.</param>
    Task ToClan(string clan, string name, string json, string? except = null);
    Task ToAll(string name, string json);
}

internal sealed class Push : IPush
{
    private readonly Mail mail;
    private readonly IClanMembers clans;
    private readonly INeighbours neighbours;

    public Push(Mail mail, IClanMembers clans, INeighbours neighbours)
    {
        (this.mail, this.clans, this.neighbours) = (mail, clans, neighbours);
        neighbours.Hear<Letters>((_, news) => mail.Send(news.Players ?? mail.Players, news.Name, news.Json).Ignore());
    }

    public Task ToPlayer(string player, string name, string json) => Send([player], name, json);

    public async Task ToClan(string clan, string name, string json, string? except = null) =>
        await Send([.. (await clans.Of(clan)).Where(member => member != except)], name, json);

    public Task ToAll(string name, string json) => Send(null, name, json);

    /// <summary>Each server tells those players who listen there, or did so a moment ago.</summary>
    private Task Send(string[]? players, string name, string json)
    {
        neighbours.Tell(new Letters(players, name, json));
        return mail.Send(players ?? mail.Players, name, json);
    }
}

/// <param name="Players">Null for everybody.</param>
[GenerateSerializer, Immutable]
internal sealed record Letters([property: Id(0)] string[]? Players, [property: Id(1)] string Name, [property: Id(2)] string Json);

/// <summary>The messages that each player got in the last minute, and the connections on which he listens.</summary>
internal sealed class Mail(IHubContext<PushHub> hub, TimeProvider time, Presence presence)
{
    private static readonly TimeSpan Kept = TimeSpan.FromMinutes(1);
    private const int MostKept = 1000;
    private readonly ConcurrentDictionary<string, Box> boxes = new(StringComparer.Ordinal);

    private sealed record Letter(long Number, DateTimeOffset SentAt, string Name, string Json);

    /// <summary>
    /// The messages kept for one player. Their numbers begin with the time when the box was made: a client who knows an older box hears that he
    /// missed some.
    /// </summary>
    private sealed class Box(long first)
    {
        public Queue<Letter> Letters { get; } = new();
        public HashSet<string> Listeners { get; } = new(StringComparer.Ordinal);
        public long Last { get; set; } = first;
        /// <summary>How often he has stopped listening. The box is thrown away only if he does not come and go again meanwhile.</summary>
        public int Leaves { get; set; }
        public bool IsClosed { get; set; }
    }

    public IEnumerable<string> Players => boxes.Keys;

    public Task Send(IEnumerable<string> players, string name, string json)
    {
        var now = time.GetUtcNow();
        var sent = new List<Task>();
        foreach (var player in players)
        {
            if (!boxes.TryGetValue(player, out var box)) continue;
            lock (box)
            {
                var letter = new Letter(++box.Last, now, name, json);
                box.Letters.Enqueue(letter);
                while (box.Letters.Count > MostKept || now - box.Letters.Peek().SentAt > Kept) box.Letters.Dequeue();
                // Begun within the lock, so that all letters leave in their order.
                sent.AddRange(box.Listeners.Select(listener => Deliver(listener, letter)));
            }
        }
        return Task.WhenAll(sent);
    }

    /// <inheritdoc cref="IPushHub.Listen"/>
    public async Task<bool> Listen(string player, string connection, long heard)
    {
        while (true)
        {
            var box = boxes.GetOrAdd(player, _ => new Box(time.GetUtcNow().ToUnixTimeMilliseconds() * 1000));
            Task sent;
            bool isWhole;
            lock (box)
            {
                if (box.IsClosed) continue;
                // This connection listens already and has been told.
                if (!box.Listeners.Add(connection)) return true;
                presence.Note(player, isHere: true);
                var missed = box.Letters.Where(letter => heard > 0 && letter.Number > heard).ToList();
                isWhole = heard == 0 || heard <= box.Last && missed.Count == box.Last - heard;
                // Tells the client from which number to go on, also when there is no message yet.
                sent = Task.WhenAll(missed.Select(letter => Deliver(connection, letter))
                    .Prepend(Deliver(connection, new Letter(heard == 0 || !isWhole ? box.Last - missed.Count : heard, default, HubRoutes.Mark, ""))));
            }
            await sent;
            return isWhole;
        }
    }

    public void Leave(string player, string connection)
    {
        if (!boxes.TryGetValue(player, out var box)) return;
        lock (box)
        {
            box.Listeners.Remove(connection);
            if (box.Listeners.Count > 0) return;
            presence.Note(player, isHere: false);
            Forget(player, box, ++box.Leaves).Ignore();
        }
    }

    /// <summary>Deletes the messages of a player who hasn't come back within a minute.</summary>
    private async Task Forget(string player, Box box, int leave)
    {
        await Task.Delay(Kept, time);
        lock (box)
        {
            if (box.Listeners.Count > 0 || box.Leaves != leave) return;
            box.IsClosed = true;
            boxes.TryRemove(KeyValuePair.Create(player, box));
        }
    }

    private Task Deliver(string connection, Letter letter) => hub.Clients.Client(connection).SendAsync(letter.Name, letter.Json, letter.Number);
}

/// <summary>Clients only listen here.</summary>
internal sealed class PushHub(Mail mail) : Microsoft.AspNetCore.SignalR.Hub, IPushHub
{
    private string Player => Context.UserIdentifier ?? throw new HubException("The session has ended.");

    public Task<bool> Listen(long heard) => mail.Listen(Player, Context.ConnectionId, heard);

    public override Task OnDisconnectedAsync(Exception? exception)
    {
        if (Context.UserIdentifier is { } player) mail.Leave(player, Context.ConnectionId);
        return base.OnDisconnectedAsync(exception);
    }
}
