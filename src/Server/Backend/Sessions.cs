using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Orvo.Contract;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Backend;

/// <summary>
/// Each player has one session: a new sign-in ends the last one. They survive a restart of the server, so that a request cut off by it
/// can simply be sent again. The tokens are kept as hashes.
/// </summary>
internal sealed class Sessions(IDatabase database, TimeProvider clock) : ISessions
{
    private static readonly TimeSpan life = TimeSpan.FromHours(24);

    private readonly ConcurrentDictionary<string, Session> known = [];
    /// <summary>By player, the token that ended his others. What was read before that may still be known.</summary>
    private readonly ConcurrentDictionary<string, string?> latest = [];

    private DateTime Now => clock.GetUtcNow().UtcDateTime;

    public string? PlayerOf(string? token)
    {
        if (token is not { Length: 64 }) return null;
        if (!known.TryGetValue(token, out var session))
        {
            if (Find(token).GetAwaiter().GetResult() is not { } stored) return null;
            known[token] = session = stored;
        }
        if (session.Ends > Now && (!latest.TryGetValue(session.Player, out var valid) || valid == token)) return session.Player;
        known.TryRemove(token, out _);
        return null;
    }

    public async Task<string> Begin(string player)
    {
        var token = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        await database.Write(async connection =>
        {
            await End(connection, player, token);
            return await connection.Run("INSERT INTO sessions (hash, player, ends) VALUES ($1, $2, $3)", Hash(token), player, IsoDate.Write(Now + life));
        });
        return token;
    }

    public event Action<string>? SignedOut;

    /// <summary>Signs a player out everywhere, or everywhere else.</summary>
    public async Task EndAll(string player, string? except = null)
    {
        await database.Write(connection => End(connection, player, except));
        if (except == null) SignedOut?.Invoke(player);
    }

    /// <summary>Forgets the sessions that have ended.</summary>
    public Task Tidy()
    {
        foreach (var (token, session) in known)
            if (session.Ends <= Now) known.TryRemove(token, out _);
        return database.Write(connection => connection.Run("DELETE FROM sessions WHERE ends < $1", IsoDate.Write(Now)));
    }

    /// <summary>All changes of the database come one after another, so that the last one decides here too.</summary>
    private Task<int> End(Connection connection, string player, string? except)
    {
        latest[player] = except;
        return connection.Run("DELETE FROM sessions WHERE player = $1 AND hash <> $2", player, Hash(except ?? ""));
    }

    private async Task<Session?> Find(string token) => (await database.Read(connection => connection.All(
        "SELECT player, ends FROM sessions WHERE hash = $1",
        row => (Session?)new Session(row.GetString(0), IsoDate.Read(row.GetString(1))!.Value), Hash(token)))).FirstOrDefault();

    private static byte[] Hash(string token) => SHA256.HashData(Encoding.ASCII.GetBytes(token));

    private readonly record struct Session(string Player, DateTime Ends);
}
