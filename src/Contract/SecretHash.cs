using System.Security.Cryptography;
using System.Text;

namespace Orvo.Contract;

/// <summary>
/// What a server keeps of the secret that opens an account. It can prove to a game that it has it, and is told no more than the first half: with the other one
/// it signs the certificate that it shows, so that nobody can pass on what another server has said.
/// </summary>
public static class SecretHash
{
    private const int Half = SHA256.HashSizeInBytes / 2;

    public static byte[] Of(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    public static byte[] FirstHalf(byte[] hash) => hash[..Half];

    /// <returns>The first and the last hash that begin so; none if it is no half of one.</returns>
    public static (byte[] First, byte[] Last)? Range(byte[]? half) =>
        half is { Length: Half } ? ([.. half, .. new byte[Half]], [.. half, .. Enumerable.Repeat(byte.MaxValue, Half)]) : null;

    /// <param name="certificate">The mark of the one that the server shows to the game.</param>
    public static byte[] Sign(byte[] hash, string certificate) => HMACSHA256.HashData(hash.AsSpan(Half), Encoding.ASCII.GetBytes(certificate));
}
