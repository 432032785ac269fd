using System.Net;
using System.Net.Sockets;
using System.Threading.RateLimiting;
using Orvo.Contract;
using Orvo.Server.Cluster;

namespace Orvo.Server.Backend;

/// <summary>
/// How much one player may ask for, and how much all those at one address together. Nobody who plays comes near it. Each method counts what it is
/// named after, and throws a <see cref="Refusal"/> when that is too much.
/// </summary>
internal sealed class Limits : IDisposable
{
    /// <summary>A player may send the requests of so many seconds at once: the loading screen and the end of a match ask for much.</summary>
    private const int SecondsAtOnce = 10;

    /// <summary>A long text is written as several messages. All are kept for weeks, so nobody may write without end.</summary>
    private const int MessagesAtOnce = 100;

    // How many bits the IPv6 addresses have in common that belong to one network, to one home with up to 256 networks, and to one customer of a
    // provider, who can have several homes.
    private const int Network = 64;
    private const int Home = 56;
    public const int Customer = 48;

    private static readonly TimeSpan second = TimeSpan.FromSeconds(1);

    private readonly PartitionedRateLimiter<string> players;
    private readonly PartitionedRateLimiter<string> messages;
    private readonly PartitionedRateLimiter<IPAddress> requests;
    private readonly PartitionedRateLimiter<string> codes;
    private readonly PartitionedRateLimiter<IPAddress> newcomers;
    private readonly INeighbours neighbours;

    public Limits(BackendOptions options, INeighbours neighbours)
    {
        this.neighbours = neighbours;
        players = Buckets<string>(options.RequestsPerSecond * SecondsAtOnce, options.RequestsPerSecond, second);
        messages = Buckets<string>(MessagesAtOnce, refill: 12, TimeSpan.FromMinutes(1));
        requests = Buckets<IPAddress>(
            options.PlayersPerAddress * options.RequestsPerSecond, options.PlayersPerAddress * options.RequestsPerSecond / SecondsAtOnce, second);
        codes = Buckets<string>(options.PlayersPerAddress, options.PlayersPerAddress, TimeSpan.FromMinutes(1));
        newcomers = Buckets<IPAddress>(options.PlayersPerAddress, options.PlayersPerAddress, TimeSpan.FromHours(1));
        neighbours.Hear<AccountMade>((_, news) => newcomers.AttemptAcquire(IPAddress.Parse(news.Address)).Dispose());
    }

    /// <summary>A request of somebody who isn't signed in counts for his address.</summary>
    public void Request(HttpContext context) => Spend(requests, Source(context), BackendErrorCode.ClientRequestRateLimitExceeded);

    public void Request(string player) => Spend(players, player, BackendErrorCode.ClientRequestRateLimitExceeded);

    /// <summary>Counts a player's request like <see cref="Request(string)"/>, but returns false instead of throwing.</summary>
    public bool Allows(string player)
    {
        using var lease = players.AttemptAcquire(player);
        return lease.IsAcquired;
    }

    public void Message(string player) => Spend(messages, player, BackendErrorCode.RequestLimitExceeded);

    /// <summary>
    /// Counts a sign-in code, which is kept for minutes. A player with an account has an allowance of his own, so that no neighbour can use it up.
    /// </summary>
    /// <param name="player">The player whose secret was shown; null if it opens no account.</param>
    public void PlatformCode(HttpContext context, string? player) =>
        Spend(codes, player ?? Source(context, Home).ToString(), BackendErrorCode.RequestLimitExceeded);

    /// <summary>
    /// Counts a guess at a carried-over code. Guesses have an allowance of their own, so that they keep no neighbour from signing in.
    /// </summary>
    public void Guess(HttpContext context) => Spend(codes, $"guess {Source(context, Home)}", BackendErrorCode.RequestLimitExceeded);

    /// <summary>Counts a new account. The other servers count it too, so that more servers don't mean more accounts.</summary>
    public void NewAccount(HttpContext context)
    {
        var home = Source(context, Home);
        Spend(newcomers, home, BackendErrorCode.RequestLimitExceeded);
        neighbours.Tell(new AccountMade(home.ToString()));
    }

    public void Dispose()
    {
        players.Dispose();
        messages.Dispose();
        requests.Dispose();
        codes.Dispose();
        newcomers.Dispose();
    }

    private static void Spend<T>(PartitionedRateLimiter<T> limiter, T key, BackendErrorCode code)
    {
        using var lease = limiter.AttemptAcquire(key);
        if (!lease.IsAcquired) throw new Refusal("That is too much at once. Try again in a moment.", code);
    }

    /// <summary>The client's address. Of an IPv6 address only the beginning counts, for everybody has at least a whole network of them.</summary>
    /// <param name="bits">How many bits of an IPv6 address count.</param>
    public static IPAddress Source(HttpContext context, int bits = Network)
    {
        var address = context.Connection.RemoteIpAddress ?? IPAddress.None;
        if (address.IsIPv4MappedToIPv6) return address.MapToIPv4();
        return address.AddressFamily == AddressFamily.InterNetworkV6 ? new IPAddress([.. address.GetAddressBytes()[..(bits / 8)], .. new byte[(128 - bits) / 8]]) : address;
    }

    /// <param name="atOnce">How much may come at once after a rest.</param>
    /// <param name="refill">How much of that is given back in each period, spread over it.</param>
    private static PartitionedRateLimiter<T> Buckets<T>(int atOnce, int refill, TimeSpan period) where T : notnull
    {
        var pause = TimeSpan.FromSeconds(Math.Max(0.1, period.TotalSeconds / refill));
        var bucket = new TokenBucketRateLimiterOptions
        {
            TokenLimit = atOnce,
            TokensPerPeriod = Math.Max(1, (int)(refill * (pause / period))),
            ReplenishmentPeriod = pause,
        };
        return PartitionedRateLimiter.Create<T, T>(key => RateLimitPartition.GetTokenBucketLimiter(key, _ => bucket));
    }
}

/// <summary>Tells the other servers from which home somebody has made an account.</summary>
[GenerateSerializer, Immutable]
internal sealed record AccountMade([property: Id(0)] string Address);
