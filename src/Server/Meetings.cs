using Microsoft.AspNetCore.SignalR;
using Orvo.Contract.Hub;

namespace Orvo.Server;

/// <summary>Who was with whom lately. Every room has a voice channel of its own, so the channels know.</summary>
public sealed class Meetings(TimeProvider clock)
{
    private const int MostVisits = 50;
    private static readonly TimeSpan memory = TimeSpan.FromDays(1);

    private readonly Lock gate = new();
    private readonly Dictionary<string, List<Visit>> visits = [];

    public void Enter(string channel, string player)
    {
        lock (gate)
        {
            if (!visits.TryGetValue(player, out var own)) visits[player] = own = [];
            if (own.Exists(visit => visit.Channel == channel && visit.IsThere)) return;
            if (own.Count == MostVisits) own.RemoveAt(0);
            own.Add(new Visit(channel, clock.GetUtcNow()));
        }
    }

    /// <param name="channel">The one that he leaves; null for all.</param>
    public void Leave(string? channel, string player)
    {
        lock (gate)
            foreach (var visit in visits.GetValueOrDefault(player) ?? [])
                if (visit.IsThere && (channel == null || visit.Channel == channel)) visit.Left = clock.GetUtcNow();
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

    private sealed record Visit(string Channel, DateTimeOffset Came)
    {
        public DateTimeOffset Left { get; set; } = DateTimeOffset.MaxValue;

        public bool IsThere => Left == DateTimeOffset.MaxValue;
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
