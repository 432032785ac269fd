using System.Security.Cryptography;
using System.Text;

namespace Orvo.Contract;

/// <summary>
/// What a server keeps of the secret that opens an account. To prove that it has this hash, the server is told only the first half, and signs its own
/// certificate with the second. So no server can pass on the proof of another one.
/// </summary>
public static class SecretHash
{
    private const int Half = SHA256.HashSizeInBytes / 2;

    public static byte[] Of(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    public static byte[] FirstHalf(byte[] hash) => hash[..Half];

    /// <returns>The first and the last hash that begin with this half; none if it is no half of a hash.</returns>
    public static (byte[] First, byte[] Last)? Range(byte[]? half) =>
        half is { Length: Half } ? ([.. half, .. new byte[Half]], [.. half, .. Enumerable.Repeat(byte.MaxValue, Half)]) : null;

    /// <param name="certificate">The mark of the certificate that the server shows to the game.</param>
    public static byte[] Sign(byte[] hash, string certificate) => HMACSHA256.HashData(hash.AsSpan(Half), Encoding.ASCII.GetBytes(certificate));
}
