using System.Security.Cryptography;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Cluster;

/// <summary>What the servers of one database know and nobody else does. The first one makes it.</summary>
internal sealed class Secrets(IDatabase database)
{
    private const string Read = "SELECT value FROM secrets WHERE name = $1";

    /// <summary>Signs the passes into rooms and voice channels.</summary>
    public Task<byte[]> PassKey => field ??= Get("passes", () => RandomNumberGenerator.GetBytes(32));

    /// <summary>Opens the lines between servers.</summary>
    public Task<byte[]> Certificate => field ??= Get("certificate", HomeCertificate.Make);

    private async Task<byte[]> Get(string name, Func<byte[]> make) =>
        await database.Read(connection => connection.One<byte[]>(Read, name)) ?? await database.Write(async connection =>
        {
            await connection.Run("INSERT INTO secrets (name, value) VALUES ($1, $2) ON CONFLICT DO NOTHING", name, make());
            return (await connection.One<byte[]>(Read, name))!;
        });
}
