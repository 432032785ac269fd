using System.Security.Cryptography;
using System.Text;
using Orvo.Contract;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Storage;
using Orvo.Server.Cluster;

namespace Orvo.Server.Backend;

/// <summary>
/// Who is who. An account opens with a secret that a device made up, or with a platform account; of both only hashes are kept.
/// The secrets are long and random, so that a plain hash is enough.
/// </summary>
internal sealed class Accounts(
    IDatabase database, Sessions sessions, Limits limits, EconomyTables tables, BackendOptions options, TimeProvider clock, IGrainFactory grains,
    IPeople people, Rooms.RoomService rooms, Secrets secrets)
{
    private const int ShortestSecret = 32;
    private const int LongestSecret = 200;
    private const int CodeLength = 32;
    private const int MostAtOnce = 100;

    /// <summary>No letters and digits that look alike: people read the code from one screen and type it at another.</summary>
    private const string CarryLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";
    private const int CarryLength = 12;
    /// <summary>Stands before these codes where all codes are kept, to tell them from those for signing in.</summary>
    private const string CarryKey = "carry/";

    private static readonly TimeSpan codeLife = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan carryLife = TimeSpan.FromMinutes(10);

    private enum Kind
    {
        Device,
        Platform,
    }

    /// <summary>Makes a code that stands for a platform account, for one sign-in or link within a minute.</summary>
    public async Task<PlatformCode> MakePlatformCode(PlatformCodeRequest request)
    {
        var code = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        await Open(code, Hash(request.Secret), codeLife);
        return new PlatformCode(code);
    }

    /// <summary>Keeps the secret of a platform account, in memory alone, for the player's other computer.</summary>
    /// <returns>The code that he types there to get the secret.</returns>
    public async Task<PlatformCode> Carry(PlatformCodeRequest request)
    {
        if (await Owner(Hash(request.Secret)) == null) throw new Refusal("There is no such account.");
        var code = RandomNumberGenerator.GetString(CarryLetters, CarryLength);
        await Open(CarryKey + code, Encoding.UTF8.GetBytes(request.Secret), carryLife);
        return new PlatformCode(code);
    }

    /// <returns>The secret that the code was made for.</returns>
    public async Task<string> TakeCarried(PlatformCode request)
    {
        var code = string.Concat((request.Code ?? "").ToUpperInvariant().Where(char.IsAsciiLetterOrDigit));
        var secret = code.Length == CarryLength ? await Use(CarryKey + code) : null;
        return Encoding.UTF8.GetString(secret ?? throw new Refusal("This code was used, has expired or never was one."));
    }

    /// <returns>One for each secret; null where it opens nothing.</returns>
    public Task<List<KnownAccount?>> Find(string[] secrets)
    {
        if (secrets.Length > MostAtOnce) throw new Refusal("These are too many secrets.", BackendErrorCode.InvalidRequest);
        byte[][] hashes = [.. secrets.Select(Hash)];
        return database.Read(async connection =>
        {
            var found = new List<KnownAccount?>();
            foreach (var hash in hashes)
                found.Add((await connection.All(
                    "SELECT c.player, n.shown, c.kind FROM credentials c LEFT JOIN names n ON n.player = c.player WHERE c.hash = $1",
                    row => new KnownAccount(row.GetString(0), row.IsDBNull(1) ? null : row.GetString(1), row.GetInt32(2) == (int)Kind.Platform), hash)).FirstOrDefault());
            return found;
        });
    }

    /// <param name="halves">The first halves of secrets' hashes.</param>
    /// <param name="certificate">The server's certificate as the game sees it; null behind a proxy that this server doesn't know.</param>
    /// <returns>
    /// For each half a proof that the whole hash is kept here, or a false one if it isn't. Only a client that knows the whole hash can tell which, so
    /// nobody else learns whether there is an account. Null without a certificate, or for what is no half of a hash.
    /// </returns>
    public async Task<List<byte[]?>> Prove(byte[]?[] halves, string? certificate)
    {
        if (halves.Length > MostAtOnce) throw new Refusal("These are too many secrets.", BackendErrorCode.InvalidRequest);
        var key = await secrets.LastingKey;
        return await database.Read(async connection =>
        {
            var proofs = new List<byte[]?>();
            foreach (var half in halves)
                proofs.Add(certificate is not null && SecretHash.Range(half) is var (first, last)
                    ? SecretHash.Sign(await connection.One<byte[]>("SELECT hash FROM credentials WHERE hash BETWEEN $1 AND $2", first, last)
                        ?? HMACSHA256.HashData(key, half!), certificate)
                    : null);
            return proofs;
        });
    }

    public async Task<SignInAnswer> SignIn(SignInRequest request, HttpContext context)
    {
        var (kind, hash) = await Identify(request);
        var player = await Owner(hash);
        var created = player == null;
        if (created)
        {
            if (!request.Create) throw new Refusal("There is no such account.");
            limits.NewAccount(context);
            player = await Create(kind, hash, request.Country);
        }
        await ThrowIfBanned(player!);
        // His older session, if that is in a room: it ends there only once the new one is used.
        var driving = rooms.HasSeat(player!) ? await sessions.MarkOf(player!) : null;
        // A player has one id: that of his entity is the same.
        return new SignInAnswer(player!, player!, await sessions.Begin(player!), created, options.TestPurchases, driving);
    }

    /// <summary>
    /// Adds a way to sign in. The player has to prove himself by one that he has, or a stolen session would open the account for good. If both are of
    /// the same kind, the new one replaces the old.
    /// </summary>
    public async Task Link(string player, LinkRequest request)
    {
        var (ownKind, own) = await Verify(player, request.Own);
        var (kind, hash) = await Identify(request.Account);
        await database.Write(async connection =>
        {
            if (await Owner(connection, hash) is { } owner)
                return owner == player ? 0 : throw new Refusal("This account belongs to another player.", BackendErrorCode.LinkedAccountAlreadyClaimed);
            if (ownKind == kind) return await connection.Run("UPDATE credentials SET hash = $1 WHERE hash = $2", hash, own);
            if (await connection.One<long>("SELECT count(*) FROM credentials WHERE player = $1 AND kind = $2", player, (int)kind) > 0)
                throw new Refusal("The player has linked another account already.", BackendErrorCode.AccountAlreadyLinked);
            return await connection.Run("INSERT INTO credentials (hash, kind, player) VALUES ($1, $2, $3)", hash, (int)kind, player);
        });
    }

    /// <summary>Removes a way to sign in, and ends all sessions of the player but the one that asks.</summary>
    public async Task Unlink(string player, SignInRequest request, string session)
    {
        var (_, hash) = await Verify(player, request);
        await database.Write(async connection =>
        {
            if (await connection.One<long>("SELECT count(*) FROM credentials WHERE player = $1 AND hash <> $2", player, hash) == 0)
                throw new Refusal("Link another way to sign in first: this is the last one.");
            return await connection.Run("DELETE FROM credentials WHERE hash = $1", hash);
        });
        await sessions.EndAll(player, except: session);
    }

    private async Task<(Kind Kind, byte[] Hash)> Verify(string player, SignInRequest own)
    {
        var (kind, hash) = await Identify(own);
        return await Owner(hash) == player ? (kind, hash) : throw new Refusal("This doesn't open your account.");
    }

    private async Task<(Kind, byte[])> Identify(SignInRequest request)
    {
        if (request.Code == null) return (Kind.Device, Hash(request.Secret));
        var account = request.Code.Length == CodeLength ? await Use(request.Code) : null;
        return (Kind.Platform, account ?? throw new Refusal("This sign-in code was used or has expired.", BackendErrorCode.NotAuthenticated));
    }

    private Task Open(string code, byte[] secret, TimeSpan life) => Moving.Insist(async () =>
    {
        await grains.GetGrain<ICodeGrain>(code).Open(secret, life);
        return code;
    });

    /// <inheritdoc cref="ICodeGrain.Use"/>
    private Task<byte[]?> Use(string code) => Moving.Insist(() => grains.GetGrain<ICodeGrain>(code).Use());

    private async Task<string> Create(Kind kind, byte[] hash, string? country)
    {
        var id = Player.NewId();
        var state = PlayerStore.Pack(Player.Beginner(clock.GetUtcNow().UtcDateTime, tables, country is { Length: 2 } ? country : null));
        return await database.Write(async connection =>
        {
            // Two devices of one platform account may arrive together.
            if (await Owner(connection, hash) is { } owner) return owner;
            await connection.Run("INSERT INTO players (id, state) VALUES ($1, $2)", id, state);
            await connection.Run("INSERT INTO credentials (hash, kind, player) VALUES ($1, $2, $3)", hash, (int)kind, id);
            await connection.Run("INSERT INTO profiles (player, experience, premium, background) VALUES ($1, 0, 0, 0)", id);
            return id;
        });
    }

    private async Task ThrowIfBanned(string player)
    {
        if (await people.BanOf(player) is not { } ban || ban.Ends <= clock.GetUtcNow().UtcDateTime) return;
        throw new Refusal("This account is banned.", BackendErrorCode.AccountBanned)
        {
            Details = new() { [ban.Reason] = [IsoDate.Write(ban.Ends)] },
        };
    }

    /// <returns>The player whose account a secret opens, if there is one.</returns>
    public Task<string?> OwnerOf(string secret) => Owner(Hash(secret));

    private Task<string?> Owner(byte[] hash) => database.Read(connection => Owner(connection, hash));

    private static Task<string?> Owner(Connection connection, byte[] hash) =>
        connection.One<string>("SELECT player FROM credentials WHERE hash = $1", hash);

    private static byte[] Hash(string? secret) => secret is { Length: >= ShortestSecret and <= LongestSecret }
        ? SecretHash.Of(secret)
        : throw new Refusal("This isn't the secret of an account.", BackendErrorCode.InvalidRequest);
}
