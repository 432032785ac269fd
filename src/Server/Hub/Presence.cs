using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Scripts;
using Orvo.Server.Cluster;

namespace Orvo.Server.Hub;

/// <summary>
/// Who has the game open now, at any server: everybody who listens for push messages there. The rooms don't know of players who drive alone.
/// </summary>
internal sealed class Presence
{
    private readonly Lock gate = new();
    private readonly HashSet<string> own = new(StringComparer.Ordinal);
    private readonly Dictionary<string, HashSet<string>> distant = new(StringComparer.Ordinal);
    private readonly INeighbours neighbours;

    public Presence(INeighbours neighbours)
    {
        this.neighbours = neighbours;
        neighbours.Hear<Presences>((server, news) =>
        {
            lock (gate)
            {
                if (!distant.TryGetValue(server, out var players)) distant[server] = players = new(StringComparer.Ordinal);
                if (news.AreHere) players.UnionWith(news.Players);
                else players.ExceptWith(news.Players);
            }
        });
        neighbours.Came += server =>
        {
            lock (gate) neighbours.Tell(new Presences([.. own], AreHere: true), server);
        };
        neighbours.Gone += server =>
        {
            lock (gate) distant.Remove(server);
        };
    }

    public void Note(string player, bool isHere)
    {
        lock (gate)
            if (isHere ? own.Add(player) : own.Remove(player)) neighbours.Tell(new Presences([player], isHere));
    }

    public HashSet<string> Others(string? player)
    {
        lock (gate) return [.. own.Concat(distant.Values.SelectMany(static players => players)).Where(other => other != player)];
    }
}

[GenerateSerializer, Immutable]
internal sealed record Presences([property: Id(0)] string[] Players, [property: Id(1)] bool AreHere);

/// <summary>Tells a player how many others play now, who they are if they are few, and which of those that he asks about are among them.</summary>
internal sealed class CompanyHandler : Handler
{
    public CompanyHandler(Presence presence) => Ask(SocialFunctions.FindCompany, async (player, wanted) =>
    {
        var others = presence.Others(player.Id);
        IEnumerable<string> few = others.Count <= Company.MostNamed ? others.Order(StringComparer.Ordinal) : [];
        var named = await Task.WhenAll(few.Select(async id => new Acquaintance(id, await player.NameOf(id))));
        return Reply.Of(new Company(others.Count, named, [.. wanted.ProfileIds.Where(others.Contains)]));
    });
}
