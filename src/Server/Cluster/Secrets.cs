using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Cluster;

/// <summary>
/// Secrets that only the servers of one database know; the first server makes them. A single server makes the keys to its rooms and connections
/// anew at each start, so that they are never on a disk, where they could be read or copied.
/// </summary>
internal sealed class Secrets(IDatabase database, BackendOptions options)
{
    private const string Read = "SELECT value FROM secrets WHERE name = $1";

    private readonly Task<byte[]> own = Task.FromResult(NewKey());

    /// <summary>Signs the passes into rooms and voice channels.</summary>
    public Task<byte[]> PassKey => options.IsShared ? LastingKey : own;

    /// <summary>
    /// The key for marks that are stored, such as those of players' addresses, and for answers that must stay the same. It therefore never changes.
    /// It is stored as "passes", because it signs those, too, where several servers share it.
    /// </summary>
    public Task<byte[]> LastingKey => IsUnread(field) ? field = Get("passes", NewKey) : field;

    /// <summary>Opens the lines between servers.</summary>
    public Task<byte[]> Certificate => IsUnread(field)
        ? field = options.IsShared ? Get("certificate", HomeCertificate.Make) : Task.FromResult(HomeCertificate.Make())
        : field;

    // A read that failed, as when the database was busy or away, is repeated the next time somebody asks.
    private static bool IsUnread([NotNullWhen(false)] Task<byte[]>? read) => read is null or { IsCompleted: true, IsCompletedSuccessfully: false };

    private async Task<byte[]> Get(string name, Func<byte[]> make) =>
        await database.Read(connection => connection.One<byte[]>(Read, name)) ?? await database.Write(async connection =>
        {
            await connection.Run("INSERT INTO secrets (name, value) VALUES ($1, $2) ON CONFLICT DO NOTHING", name, make());
            return (await connection.One<byte[]>(Read, name))!;
        });

    private static byte[] NewKey() => RandomNumberGenerator.GetBytes(32);
}
