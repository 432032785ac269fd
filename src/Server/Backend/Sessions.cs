using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Orvo.Contract;
using Orvo.Server.Backend.Storage;
using Orvo.Server.Cluster;

namespace Orvo.Server.Backend;

/// <summary>
/// Each player has one session; a new one replaces it when it is first used. A sign-in alone ends nothing: the game may have given up waiting for
/// it and sent another, and the two may arrive in either order. Sessions survive a restart of the server, so that a request cut off by it can
/// simply be sent again, there or to another server. The tokens are kept as hashes.
/// </summary>
internal sealed class Sessions : ISessions
{
    /// <summary>How many sessions of one player are kept: the newest, ended or not. Ordinary play stays far below.</summary>
    private const int KeptOfPlayer = 1000;

    private static readonly TimeSpan life = TimeSpan.FromHours(24);

    /// <summary>
    /// How long ended sessions are remembered: a game left open on a sleeping computer still learns that its player has gone on elsewhere.
    /// </summary>
    private static readonly TimeSpan memory = TimeSpan.FromDays(40);

    private readonly IDatabase database;
    private readonly TimeProvider clock;
    private readonly INeighbours? neighbours;

    /// <summary>Sessions by token, as they were read.</summary>
    private readonly ConcurrentDictionary<string, Session> known = new(StringComparer.Ordinal);
    /// <summary>The known token of each player.</summary>
    private readonly ConcurrentDictionary<string, string> tokens = new(StringComparer.Ordinal);

    /// <summary>
    /// The first uses that are being stored, by token. A game sends several requests at once, and all of them wait for the same change.
    /// </summary>
    private readonly ConcurrentDictionary<string, Lazy<Task>> firstUses = new(StringComparer.Ordinal);

    private readonly Lock gate = new();
    /// <summary>How many times sessions have ended.</summary>
    private long endings;
    /// <summary>
    /// For each group of players what <see cref="endings"/> was after the last ending there. If that is more than before a session was read, the session
    /// may have ended meanwhile.
    /// </summary>
    private readonly long[] lastEndings = new long[4096];

    public Sessions(IDatabase database, TimeProvider clock, INeighbours? neighbours = null)
    {
        (this.database, this.clock, this.neighbours) = (database, clock, neighbours);
        if (neighbours is null) return;
        neighbours.Hear<SessionEnded>((_, news) => Forget(news.Player, news.IsSignedOut));
        // A server that has just joined or died may have ended sessions without telling this one.
        neighbours.Came += _ => ForgetAll();
        neighbours.Gone += _ => ForgetAll();
    }

    public event Action<string>? Ended;
    public event Action<string>? SignedOut;

    /// <summary>
    /// Stored by number, in the column "used". Queries rely on the order: up to <see cref="Used"/> a session goes on, after it the session has ended.
    /// </summary>
    private enum Stage
    {
        New,
        Used,
        /// <summary>The player has gone on with a newer session.</summary>
        Replaced,
        SignedOut,
    }

    /// <summary>Deletes all sessions but the replaced ones, whose games still have to learn that their player has gone on elsewhere.</summary>
    public static string DeleteAllButReplaced => $"DELETE FROM sessions WHERE used <> {(int)Stage.Replaced}";

    private DateTime Now => clock.GetUtcNow().UtcDateTime;

    public ValueTask<string?> PlayerOf(string? token)
    {
        if (token is not { Length: 64 }) return default;
        return known.TryGetValue(token, out var session) && session.Ends > Now ? new(session.Player) : new(Find(token));
    }

    public async Task<SessionEnd> EndOf(string? token) => await Read(token ?? "") switch
    {
        null => SessionEnd.Unknown,
        { Stage: Stage.Replaced } => SessionEnd.Replaced,
        _ => SessionEnd.RanOut,
    };

    public async Task<string> Begin(string player)
    {
        var token = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        var hash = Hash(token);
        await database.Write(connection => connection.Run(
            $"INSERT INTO sessions (hash, player, ends, used) VALUES ($1, $2, $3, {(int)Stage.New})", hash, player, IsoDate.Write(Now + life)));
        // When the newest of those sessions ends that are too many.
        var surplusEnds = await database.Read(connection => connection.One<string>(
            $"SELECT ends FROM sessions WHERE player = $1 ORDER BY ends DESC LIMIT 1 OFFSET {KeptOfPlayer}", player));
        if (surplusEnds != null)
            await database.Write(connection => connection.Run("DELETE FROM sessions WHERE player = $1 AND ends <= $2 AND hash <> $3", player, surplusEnds, hash));
        return token;
    }

    /// <summary>The hash of the session that a player has now, as text.</summary>
    public async Task<string?> MarkOf(string player) => await database.Read(connection => connection.One<byte[]>(
        $"SELECT hash FROM sessions WHERE player = $1 AND used = {(int)Stage.Used}", player)) is { } hash ? Convert.ToHexString(hash) : null;

    /// <param name="except">The token of a session that goes on.</param>
    public async Task EndAll(string player, string? except = null)
    {
        await database.Write(connection => End(connection, player, except));
        Tell(player, isSignedOut: except == null);
    }

    /// <summary>Forgets the sessions that ended long ago.</summary>
    public Task Tidy()
    {
        foreach (var (token, session) in known)
            if (session.Ends <= Now) known.TryRemove(token, out _);
        foreach (var (player, token) in tokens)
            if (!known.ContainsKey(token)) tokens.TryRemove(KeyValuePair.Create(player, token));
        return database.Write(connection => connection.Run("DELETE FROM sessions WHERE ends < $1", IsoDate.Write(Now - memory)));
    }

    /// <summary>Ends sessions as a part of a larger change; <see cref="EndAll"/> has to follow.</summary>
    public static Task<int> End(Connection connection, string player, string? except = null) =>
        End(connection, player, Hash(except ?? ""), Stage.SignedOut);

    private static Task<int> End(Connection connection, string player, byte[] except, Stage how) => connection.Run(
        $"UPDATE sessions SET used = $1 WHERE player = $2 AND hash <> $3 AND used <= {(int)Stage.Used}", (int)how, player, except);

    private void Tell(string player, bool isSignedOut)
    {
        Forget(player, isSignedOut);
        neighbours?.Tell(new SessionEnded(player, isSignedOut));
    }

    /// <summary>Reads the player's session anew at his next request, and has connections closed.</summary>
    private void Forget(string player, bool isSignedOut)
    {
        lock (gate) lastEndings[GroupOf(player)] = ++endings;
        if (tokens.TryRemove(player, out var token)) known.TryRemove(token, out _);
        Ended?.Invoke(player);
        if (isSignedOut) SignedOut?.Invoke(player);
    }

    private void ForgetAll()
    {
        lock (gate) Array.Fill(lastEndings, ++endings);
        known.Clear();
        tokens.Clear();
    }

    /// <summary>Stores the first use of a session, which ends the player's other sessions.</summary>
    private async Task Use(string player, string token)
    {
        try
        {
            var hash = Hash(token);
            var isFirst = await database.Write(async connection =>
            {
                // Another session may have ended it since it was read.
                if (await connection.Run($"UPDATE sessions SET used = {(int)Stage.Used} WHERE hash = $1 AND player = $2 AND used = {(int)Stage.New}", hash, player) == 0) return false;
                await End(connection, player, except: hash, Stage.Replaced);
                return true;
            });
            if (isFirst) Tell(player, isSignedOut: false);
        }
        finally
        {
            firstUses.TryRemove(token, out _);
        }
    }

    /// <summary>Reads the player of a session that goes on from the database, and remembers him.</summary>
    private async Task<string?> Find(string token)
    {
        while (true)
        {
            var before = Interlocked.Read(ref endings);
            if (await Read(token) is not { Stage: Stage.New or Stage.Used } found || found.Ends <= Now) return null;
            if (found.Stage == Stage.New)
            {
                await firstUses.GetOrAdd(token, _ => new(() => Use(found.Player, token))).Value;
                continue;
            }
            lock (gate)
            {
                if (lastEndings[GroupOf(found.Player)] > before) continue;
                if (tokens.TryGetValue(found.Player, out var old) && old != token) known.TryRemove(old, out _);
                tokens[found.Player] = token;
                known[token] = found;
                return found.Player;
            }
        }
    }

    private async Task<Session?> Read(string token) => (await database.Read(connection => connection.All(
        "SELECT player, ends, used FROM sessions WHERE hash = $1",
        row => (Session?)new Session(row.GetString(0), IsoDate.Read(row.GetString(1))!.Value, (Stage)row.GetInt32(2)), Hash(token)))).FirstOrDefault();

    private int GroupOf(string player) => (player.GetHashCode(StringComparison.Ordinal) & int.MaxValue) % lastEndings.Length;

    private static byte[] Hash(string token) => SHA256.HashData(Encoding.ASCII.GetBytes(token));

    private readonly record struct Session(string Player, DateTime Ends, Stage Stage);
}

/// <summary>Tells the other servers that sessions of a player have ended.</summary>
/// <param name="IsSignedOut">Whether the player was signed out everywhere; otherwise one of his sessions goes on.</param>
[GenerateSerializer, Immutable]
internal sealed record SessionEnded([property: Id(0)] string Player, [property: Id(1)] bool IsSignedOut);
