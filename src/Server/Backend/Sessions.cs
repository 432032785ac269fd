using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Orvo.Contract;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Backend;

/// <summary>
/// Sessions survive a restart of the server, so that a request cut off by it can simply be sent again. The tokens are kept as hashes.
/// </summary>
internal sealed class Sessions(Database database, TimeProvider clock) : ISessions
{
    private static readonly TimeSpan life = TimeSpan.FromHours(24);

    private readonly ConcurrentDictionary<string, Session> known = [];

    private DateTime Now => clock.GetUtcNow().UtcDateTime;

    public string? PlayerOf(string? token)
    {
        if (token is not { Length: 64 }) return null;
        if (!known.TryGetValue(token, out var session))
        {
            if (Find(token) is not { } stored) return null;
            known[token] = session = stored;
        }
        if (session.Ends > Now) return session.Player;
        known.TryRemove(token, out _);
        return null;
    }

    public async Task<string> Begin(string player)
    {
        var token = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        var session = new Session(player, Now + life);
        await database.Write(connection =>
        {
            connection.Run("DELETE FROM sessions WHERE player = $1 AND ends < $2", player, IsoDate.Write(Now));
            return connection.Run("INSERT INTO sessions (hash, player, ends) VALUES ($1, $2, $3)", Hash(token), player, IsoDate.Write(session.Ends));
        });
        known[token] = session;
        return token;
    }

    /// <summary>Signs a player out everywhere.</summary>
    public async Task EndAll(string player)
    {
        await database.Write(connection => connection.Run("DELETE FROM sessions WHERE player = $1", player));
        foreach (var (token, session) in known)
            if (session.Player == player) known.TryRemove(token, out _);
    }

    /// <summary>Forgets the sessions that have ended.</summary>
    public Task Tidy()
    {
        foreach (var (token, session) in known)
            if (session.Ends <= Now) known.TryRemove(token, out _);
        return database.Write(connection => connection.Run("DELETE FROM sessions WHERE ends < $1", IsoDate.Write(Now)));
    }

    private Session? Find(string token) => database.Read(connection => connection.All(
        "SELECT player, ends FROM sessions WHERE hash = $1",
        row => (Session?)new Session(row.GetString(0), IsoDate.Read(row.GetString(1))!.Value), Hash(token))).FirstOrDefault();

    private static byte[] Hash(string token) => SHA256.HashData(Encoding.ASCII.GetBytes(token));

    private readonly record struct Session(string Player, DateTime Ends);
}
