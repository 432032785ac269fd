using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Orvo.Server.Rooms;

/// <summary>
/// Short-lived passes, each good for one entry. A signed-in player fetches one over the web connection,
/// so that his session never travels in an open datagram.
/// </summary>
public sealed class Passes(TimeProvider time)
{
    private static readonly TimeSpan Lifetime = TimeSpan.FromMinutes(1);
    private readonly ConcurrentDictionary<string, (string Player, DateTimeOffset End)> open = new();

    public string Issue(string player)
    {
        var now = time.GetUtcNow();
        foreach (var (old, entry) in open)
            if (entry.End < now) open.TryRemove(old, out _);
        var pass = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        open[pass] = (player, now + Lifetime);
        return pass;
    }

    /// <summary>The player whom the pass was given to, once; null when it is unknown or too old.</summary>
    public string? Redeem(string pass) =>
        open.TryRemove(pass, out var entry) && entry.End >= time.GetUtcNow() ? entry.Player : null;
}
