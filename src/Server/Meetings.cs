using System.Collections.Concurrent;

namespace Orvo.Server;

/// <summary>Who was in a room or channel with whom lately. The services that bring players together tell it.</summary>
public sealed class Meetings(TimeProvider clock)
{
    private static readonly TimeSpan memory = TimeSpan.FromHours(24);

    private readonly ConcurrentDictionary<(string, string), DateTimeOffset> met = [];

    /// <summary>A player has come to these others.</summary>
    public void Add(string player, IEnumerable<string> others)
    {
        var now = clock.GetUtcNow();
        foreach (var other in others) met[Pair(player, other)] = now;
    }

    public bool Lately(string one, string other) => met.TryGetValue(Pair(one, other), out var last) && clock.GetUtcNow() - last < memory;

    public void Tidy()
    {
        var now = clock.GetUtcNow();
        foreach (var entry in met)
            if (now - entry.Value >= memory) met.TryRemove(entry);
    }

    private static (string, string) Pair(string one, string other) => string.CompareOrdinal(one, other) < 0 ? (one, other) : (other, one);
}
