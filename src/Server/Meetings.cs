using Orvo.Server.Cluster;

namespace Orvo.Server;

/// <summary>
/// Who was in a room within the last day, with whom, and how long he drove there, as the room services of all servers report it. Entries are
/// dropped by age alone, so that no crowd can push out what is known of others.
/// </summary>
public sealed class Meetings
{
    /// <summary>How often all players who sit in rooms are noted.</summary>
    public static readonly TimeSpan Step = TimeSpan.FromSeconds(15);

    private static readonly TimeSpan memory = TimeSpan.FromDays(1);

    private readonly Lock gate = new();
    /// <summary>When two players were last in one room.</summary>
    private readonly Dictionary<(string, string), DateTimeOffset> met = [];
    /// <summary>When a player was last in any room.</summary>
    private readonly Dictionary<string, DateTimeOffset> seen = new(StringComparer.Ordinal);
    /// <summary>From when to when a player drove with others.</summary>
    private readonly Dictionary<string, List<Stay>> stays = new(StringComparer.Ordinal);
    private readonly TimeProvider clock;
    private readonly INeighbours? neighbours;

    /// <param name="neighbours">The other servers: meetings in their rooms count as well.</param>
    public Meetings(TimeProvider clock, INeighbours? neighbours = null)
    {
        (this.clock, this.neighbours) = (clock, neighbours);
        if (neighbours is null) return;
        neighbours.Hear<Met>((_, news) => Note(news));
        neighbours.Hear<Present>((_, news) => Note(news));
        neighbours.Hear<Known>((_, news) => Note(news));
        neighbours.Came += server =>
        {
            lock (gate)
            {
                foreach (var one in met.Keys.GroupBy(static pair => pair.Item1, static pair => pair.Item2))
                    neighbours.Tell(new Met(one.Key, [.. one]), server);
                foreach (var (player, at) in seen) neighbours.Tell(new Known(player, at, [.. stays.GetValueOrDefault(player) ?? []]), server);
            }
        };
    }

    /// <summary>Notes that a player has entered or left a room, and whom he met there.</summary>
    public void Meet(string player, string[] others)
    {
        if (others.Length == 0) return;
        var news = new Met(player, others);
        Note(news);
        neighbours?.Tell(news);
    }

    /// <summary>Notes everybody who sits in a room of this server now.</summary>
    /// <param name="driving">Those of them who have moved lately and are not alone in their room.</param>
    public void Attend(string[] players, string[] driving)
    {
        if (players.Length == 0) return;
        var news = new Present(players, driving);
        Note(news);
        neighbours?.Tell(news);
    }

    /// <summary>Whether two players were in one room within the last day.</summary>
    public bool HaveMet(string one, string other)
    {
        lock (gate) return met.TryGetValue(Pair(one, other), out var at) && clock.GetUtcNow() - at < memory;
    }

    /// <summary>How long a player has driven with others since then, within the last day.</summary>
    public TimeSpan DrivenWithOthers(string player, DateTimeOffset since)
    {
        lock (gate)
        {
            var sum = TimeSpan.Zero;
            foreach (var stay in stays.GetValueOrDefault(player) ?? [])
                if (stay.To > since) sum += stay.To - (stay.From > since ? stay.From : since);
            return sum;
        }
    }

    /// <summary>Whether nobody else was in a room within the last day.</summary>
    public bool IsAlone(string player)
    {
        var since = clock.GetUtcNow() - memory;
        lock (gate) return !seen.Any(other => other.Key != player && other.Value > since);
    }

    public void Tidy()
    {
        var since = clock.GetUtcNow() - memory;
        lock (gate)
        {
            foreach (var (pair, at) in met)
                if (at < since) met.Remove(pair);
            foreach (var (player, at) in seen)
                if (at < since) seen.Remove(player);
            foreach (var (player, own) in stays)
                if (own.RemoveAll(stay => stay.To < since) > 0 && own.Count == 0) stays.Remove(player);
        }
    }

    private void Note(Met news)
    {
        var now = clock.GetUtcNow();
        lock (gate)
            foreach (var other in news.Others) met[Pair(news.Player, other)] = now;
    }

    private void Note(Present news)
    {
        var now = clock.GetUtcNow();
        lock (gate)
        {
            foreach (var player in news.Players) seen[player] = now;
            foreach (var player in news.Driving)
            {
                if (!stays.TryGetValue(player, out var own)) stays[player] = own = [];
                if (own.Count > 0 && now - own[^1].To < 2 * Step) own[^1] = own[^1] with { To = now };
                else own.Add(new Stay(now - Step, now));
            }
        }
    }

    // A server that has just joined is told the same by each of the others, and may have seen the player itself since.
    private void Note(Known news)
    {
        lock (gate)
        {
            if (news.Seen > seen.GetValueOrDefault(news.Player)) seen[news.Player] = news.Seen;
            if (news.Stays.Length == 0) return;
            var all = new List<Stay>();
            foreach (var stay in (stays.GetValueOrDefault(news.Player) ?? []).Concat(news.Stays).OrderBy(static stay => stay.From))
            {
                if (all.Count == 0 || stay.From - all[^1].To >= Step) all.Add(stay);
                else if (stay.To > all[^1].To) all[^1] = all[^1] with { To = stay.To };
            }
            stays[news.Player] = all;
        }
    }

    private static (string, string) Pair(string one, string other) => string.CompareOrdinal(one, other) < 0 ? (one, other) : (other, one);
}

[GenerateSerializer, Immutable]
internal sealed record Met([property: Id(0)] string Player, [property: Id(1)] string[] Others);

[GenerateSerializer, Immutable]
internal sealed record Present([property: Id(0)] string[] Players, [property: Id(1)] string[] Driving);

/// <summary>What was noted of a player before the server came that is told of it.</summary>
[GenerateSerializer, Immutable]
internal sealed record Known([property: Id(0)] string Player, [property: Id(1)] DateTimeOffset Seen, [property: Id(2)] Stay[] Stays);

/// <summary>From when to when somebody drove with others.</summary>
[GenerateSerializer, Immutable]
internal readonly record struct Stay([property: Id(0)] DateTimeOffset From, [property: Id(1)] DateTimeOffset To);
