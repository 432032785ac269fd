using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Orvo.Server.Rooms;

/// <summary>
/// Short-lived passes, each good for one entry. A signed-in player fetches one over the web connection,
/// so that his session never travels in an open datagram. A new pass takes the place of his last one.
/// </summary>
public sealed class Passes(TimeProvider time)
{
    private static readonly TimeSpan Lifetime = TimeSpan.FromMinutes(1);
    private readonly ConcurrentDictionary<string, (string Pass, DateTimeOffset End)> open = new(StringComparer.Ordinal);

    public string Issue(string player)
    {
        var pass = $"{player}.{Convert.ToHexString(RandomNumberGenerator.GetBytes(16))}";
        open[player] = (pass, time.GetUtcNow() + Lifetime);
        return pass;
    }

    /// <summary>The player whom the pass was given to, once; null when it is unknown or too old.</summary>
    public string? Redeem(string pass)
    {
        var player = pass[..Math.Max(0, pass.LastIndexOf('.'))];
        if (!open.TryGetValue(player, out var entry)
            || !CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(entry.Pass), Encoding.UTF8.GetBytes(pass)))
            return null;
        return open.TryRemove(KeyValuePair.Create(player, entry)) && entry.End >= time.GetUtcNow() ? player : null;
    }
}
