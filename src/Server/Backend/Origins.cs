using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using Orvo.Server.Cluster;

namespace Orvo.Server.Backend;

/// <summary>From where each player plays, so that all at one address can be counted as one. Only a mark made from the address is passed on.</summary>
internal sealed class Origins
{
    private const int MostPlayers = 100_000;

    /// <summary>The address is null for a player on another server, which has told only the mark.</summary>
    private readonly ConcurrentDictionary<string, (IPAddress? Address, string Mark)> players = new(StringComparer.Ordinal);
    private readonly Secrets secrets;
    private readonly INeighbours neighbours;

    public Origins(Secrets secrets, INeighbours neighbours)
    {
        (this.secrets, this.neighbours) = (secrets, neighbours);
        neighbours.Hear<Moved>((_, news) => Keep(news.Player, null, news.Mark));
    }

    /// <summary>The mark of the address from which a player plays; null where it is not known.</summary>
    public string? Of(string player) => players.TryGetValue(player, out var known) ? known.Mark : null;

    public async ValueTask Note(string player, IPAddress address)
    {
        if (players.TryGetValue(player, out var known) && address.Equals(known.Address)) return;
        var mark = Convert.ToHexString(HMACSHA256.HashData(await secrets.LastingKey, address.GetAddressBytes()).AsSpan(0, 6));
        Keep(player, address, mark);
        if (mark != known.Mark) neighbours.Tell(new Moved(player, mark));
    }

    private void Keep(string player, IPAddress? address, string mark)
    {
        // Players who still play are noted again with their next request.
        if (players.Count >= MostPlayers) players.Clear();
        players[player] = (address, mark);
    }
}

/// <summary>Tells the other servers that a player plays from another address than before.</summary>
[GenerateSerializer, Immutable]
internal sealed record Moved([property: Id(0)] string Player, [property: Id(1)] string Mark);
