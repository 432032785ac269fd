using System.Security.Cryptography;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Cluster;

/// <summary>Signs the passes into rooms and voice channels. All servers of one database have the same, made by the first.</summary>
internal sealed class PassKey(IDatabase database)
{
    private const string Name = "passes";
    private const string Read = "SELECT value FROM secrets WHERE name = $1";

    public Task<byte[]> Bytes => field ??= Get();

    private async Task<byte[]> Get() => await database.Read(connection => connection.One<byte[]>(Read, Name)) ?? await database.Write(async connection =>
    {
        await connection.Run("INSERT INTO secrets (name, value) VALUES ($1, $2) ON CONFLICT DO NOTHING", Name, RandomNumberGenerator.GetBytes(32));
        return (await connection.One<byte[]>(Read, Name))!;
    });
}
