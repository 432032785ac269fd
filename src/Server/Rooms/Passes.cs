using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <param name="Name">What others call him; empty where his id has to do.</param>
/// <param name="Moment">When it was given out, in ticks. Of two passes of the same player the later one counts.</param>
public readonly record struct Pass(string Player, string Name, long Moment);

/// <summary>
/// Short-lived passes, each good for one entry into one service. A signed-in player fetches one over the web connection, so that his
/// session never travels in a datagram. They are signed: whoever has the key can let players into the services of other servers. With each comes
/// the key that seals the datagrams of its connection.
/// </summary>
/// <param name="service">The one that these passes open. It alone can redeem them.</param>
public sealed class Passes(TimeProvider time, byte[] key, string service)
{
    private static readonly long lifetime = TimeSpan.FromMinutes(1).Ticks;

    private readonly HashSet<string> used = new(StringComparer.Ordinal);
    private readonly Queue<(string Pass, long Until)> usedUntil = [];
    // By player: the moment before which his passes are void.
    private readonly Dictionary<string, long> withdrawn = new(StringComparer.Ordinal);
    // The moment of the last pass; no two have the same.
    private long last;

    private long Now => time.GetUtcNow().UtcTicks;

    /// <summary>Makes a pass for a player. From any thread.</summary>
    /// <param name="elsewhere">The service of another server that it opens instead.</param>
    public string Issue(string player, string? name = null, string? elsewhere = null)
    {
        long before, moment;
        do
        {
            before = Interlocked.Read(ref last);
            moment = Math.Max(Now, before + 1);
        }
        while (Interlocked.CompareExchange(ref last, moment, before) != before);
        var text = $"{player}\t{name}\t{moment:x}";
        var shown = $"{text}\t{Sign(text, elsewhere ?? service)}";
        return new KeyedPass(shown, KeyOf(shown)).Write();
    }

    /// <summary>The key that seals the datagrams of the client that came with this pass.</summary>
    public byte[] KeyOf(string shown) => HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"seal {shown}"));

    /// <summary>Uses up a pass and tells whose it is; null when it is invalid, used or too old. Not to be called from two threads at once.</summary>
    public Pass? Redeem(string text)
    {
        var now = Now;
        while (usedUntil.TryPeek(out var oldest) && oldest.Until < now) used.Remove(usedUntil.Dequeue().Pass);
        if (text.Split('\t') is not [var player, var name, var ticks, var sign]) return null;
        var (given, right) = (Encoding.UTF8.GetBytes(sign), Encoding.UTF8.GetBytes(Sign($"{player}\t{name}\t{ticks}", service)));
        if (!CryptographicOperations.FixedTimeEquals(given, right)) return null;
        var moment = long.Parse(ticks, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        // The clocks of two servers differ a little.
        if (Math.Abs(now - moment) > lifetime || moment < withdrawn.GetValueOrDefault(player) || !used.Add(text)) return null;
        usedUntil.Enqueue((text, moment + lifetime));
        return new Pass(player, name, moment);
    }

    /// <summary>A moment after those of all passes that were given out here until now.</summary>
    public long Next => Math.Max(Now, Interlocked.Read(ref last) + 1);

    /// <summary>Makes all passes void that a player got before this moment. Only for the thread that redeems them.</summary>
    public void Withdraw(string player, long before)
    {
        var now = Now;
        foreach (var (other, moment) in withdrawn)
            if (now - moment > lifetime) withdrawn.Remove(other);
        withdrawn[player] = Math.Max(before, withdrawn.GetValueOrDefault(player));
    }

    private string Sign(string text, string service) =>
        Convert.ToHexString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"{service} {text}")).AsSpan(0, 16));
}
