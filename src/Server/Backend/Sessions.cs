using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Orvo.Server.Backend;

/// <summary>Sessions live in memory only: after a restart the game signs in again by itself.</summary>
internal sealed class Sessions(TimeProvider clock) : ISessions
{
    private static readonly TimeSpan life = TimeSpan.FromHours(24);

    private readonly ConcurrentDictionary<string, Session> sessions = [];
    private long nextSweep;

    public string? PlayerOf(string? token) =>
        token != null && sessions.TryGetValue(token, out var session) && session.Ends > clock.GetUtcNow() ? session.Player : null;

    public string Begin(string playerId)
    {
        Sweep();
        var token = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        sessions[token] = new Session(playerId, clock.GetUtcNow() + life);
        return token;
    }

    public void EndAll(string playerId)
    {
        foreach (var (token, session) in sessions)
            if (session.Player == playerId) sessions.TryRemove(token, out _);
    }

    private void Sweep()
    {
        var now = clock.GetUtcNow();
        var due = Interlocked.Read(ref nextSweep);
        if (now.UtcTicks < due || Interlocked.CompareExchange(ref nextSweep, now.AddMinutes(10).UtcTicks, due) != due) return;
        foreach (var (token, session) in sessions)
            if (session.Ends <= now) sessions.TryRemove(token, out _);
    }

    private readonly record struct Session(string Player, DateTimeOffset Ends);
}
