using Microsoft.AspNetCore.SignalR;
using Orvo.Contract.Hub;
using Orvo.Server.Cluster;

namespace Orvo.Server;

/// <summary>Who was with whom lately. Every room has a voice channel of its own, so the channels know.</summary>
public sealed class Meetings
{
    private const int MostVisits = 50;
    private static readonly TimeSpan memory = TimeSpan.FromDays(1);

    private readonly Lock gate = new();
    private readonly Dictionary<string, List<Visit>> visits = [];
    private readonly TimeProvider clock;
    private readonly INeighbours? neighbours;

    /// <param name="neighbours">What happens at other servers counts as well.</param>
    public Meetings(TimeProvider clock, INeighbours? neighbours = null)
    {
        (this.clock, this.neighbours) = (clock, neighbours);
        if (neighbours is null) return;
        neighbours.Hear<Visits>((_, news) =>
        {
            lock (gate)
                foreach (var visit in news.All) Note(visit);
        });
        neighbours.Came += server =>
        {
            lock (gate) neighbours.Tell(new Visits([.. visits.Values.SelectMany(own => own)]), server);
        };
        neighbours.Gone += server =>
        {
            lock (gate)
                foreach (var player in visits.Keys.ToList()) End(player, visit => visit.Server == server);
        };
    }

    public void Enter(string channel, string player)
    {
        lock (gate)
        {
            if (visits.TryGetValue(player, out var own) && own.Exists(visit => visit.Channel == channel && visit.IsThere)) return;
            Tell(new Visit(player, channel, neighbours?.Own, clock.GetUtcNow(), DateTimeOffset.MaxValue));
        }
    }

    /// <param name="channel">The one that he leaves; null for all.</param>
    public void Leave(string? channel, string player)
    {
        lock (gate)
            foreach (var visit in End(player, visit => visit.Server == neighbours?.Own && (channel == null || visit.Channel == channel))) Tell(visit);
    }

    public bool Lately(string one, string other)
    {
        var since = clock.GetUtcNow() - memory;
        lock (gate)
            return visits.TryGetValue(one, out var own) && visits.TryGetValue(other, out var others) && own.Exists(visit => others.Exists(their =>
                their.Channel == visit.Channel && visit.Came <= their.Left && their.Came <= visit.Left && visit.Left > since && their.Left > since));
    }

    public void Tidy()
    {
        var since = clock.GetUtcNow() - memory;
        lock (gate)
            foreach (var (player, own) in visits)
                if (own.RemoveAll(visit => visit.Left < since) > 0 && own.Count == 0) visits.Remove(player);
    }

    private void Tell(Visit visit)
    {
        Note(visit);
        neighbours?.Tell(new Visits([visit]));
    }

    /// <summary>Adds a visit, or how it ended.</summary>
    private void Note(Visit visit)
    {
        if (!visits.TryGetValue(visit.Player, out var own)) visits[visit.Player] = own = [];
        var known = own.FindIndex(old => old.Channel == visit.Channel && old.Came == visit.Came);
        if (known >= 0)
        {
            own[known] = visit;
            return;
        }
        if (own.Count == MostVisits) own.RemoveAt(0);
        own.Add(visit);
    }

    private List<Visit> End(string player, Predicate<Visit> which)
    {
        var now = clock.GetUtcNow();
        var ended = visits.GetValueOrDefault(player)?.FindAll(visit => visit.IsThere && which(visit)).ConvertAll(visit => visit with { Left = now }) ?? [];
        ended.ForEach(Note);
        return ended;
    }

    /// <summary>Notes who comes to the chat's channels and leaves them.</summary>
    internal sealed class Witness(Meetings meetings) : IHubFilter
    {
        public async ValueTask<object?> InvokeMethodAsync(HubInvocationContext context, Func<HubInvocationContext, ValueTask<object?>> next)
        {
            var result = await next(context);
            if (context is { Hub: IChatHub, Context.UserIdentifier: { } player, HubMethodArguments: [string channel, ..] })
            {
                if (context.HubMethodName == nameof(IChatHub.Join)) meetings.Enter(channel, player);
                else if (context.HubMethodName == nameof(IChatHub.Leave)) meetings.Leave(channel, player);
            }
            return result;
        }

        public Task OnDisconnectedAsync(HubLifetimeContext context, Exception? exception, Func<HubLifetimeContext, Exception?, Task> next)
        {
            if (context is { Hub: IChatHub, Context.UserIdentifier: { } player }) meetings.Leave(null, player);
            return next(context, exception);
        }
    }
}

/// <param name="Server">Where he was; none without others.</param>
[GenerateSerializer, Immutable]
internal sealed record Visit(
    [property: Id(0)] string Player, [property: Id(1)] string Channel, [property: Id(2)] string? Server,
    [property: Id(3)] DateTimeOffset Came, [property: Id(4)] DateTimeOffset Left)
{
    public bool IsThere => Left == DateTimeOffset.MaxValue;
}

[GenerateSerializer, Immutable]
internal sealed record Visits([property: Id(0)] Visit[] All);
