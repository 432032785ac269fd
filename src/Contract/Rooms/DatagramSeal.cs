using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Orvo.Contract.Rooms;

/// <summary>
/// A pass into a datagram service, which the player gets over the web connection. When he connects he shows all of it except the key at its end; with
/// that key both sides seal everything that follows.
/// </summary>
public readonly record struct KeyedPass(string Shown, byte[] Key)
{
    private const char Between = '\t';

    public static KeyedPass Read(string pass)
    {
        var end = pass.LastIndexOf(Between);
        // A text without a key is no pass: the service turns it away, so any key will do.
        return end < 0 ? new KeyedPass(pass, new byte[DatagramSeal.KeyLength]) : new KeyedPass(pass[..end], Convert.FromHexString(pass.AsSpan(end + 1)));
    }

    public string Write() => Shown + Between + Convert.ToHexString(Key);
}

/// <summary>Seals the datagrams between a client and a service, so that nobody on the way reads, changes or forges them. Each side has its own instance.</summary>
public sealed class DatagramSeal(byte[] key, bool isService) : IDisposable
{
    public const int KeyLength = 32;

    /// <summary>Bytes by which a datagram grows.</summary>
    public const int Growth = 1 + sizeof(uint) + TagLength;

    /// <summary>The first byte of a sealed datagram; no other one begins like this.</summary>
    private const byte Mark = 0xFF;
    private const int TagLength = 12, NonceLength = 12;

    private readonly AesGcm cipher = new(key, TagLength);
    private readonly byte[] nonce = new byte[NonceLength];
    private uint count;

    public static bool IsSealed(ReadOnlySpan<byte> datagram) => datagram.Length > Growth && datagram[0] == Mark;

    /// <returns>The length of what was written.</returns>
    public int Seal(ReadOnlySpan<byte> datagram, Span<byte> into)
    {
        into[0] = Mark;
        BinaryPrimitives.WriteUInt32LittleEndian(into[1..], ++count);
        cipher.Encrypt(Nonce(count, isService), datagram, into.Slice(Growth, datagram.Length), into.Slice(Growth - TagLength, TagLength));
        return datagram.Length + Growth;
    }

    /// <returns>The length of what was written; 0 when the other side has not sealed it.</returns>
    public int Open(ReadOnlySpan<byte> datagram, Span<byte> into)
    {
        if (!IsSealed(datagram)) return 0;
        try
        {
            var number = BinaryPrimitives.ReadUInt32LittleEndian(datagram[1..]);
            cipher.Decrypt(Nonce(number, !isService), datagram[Growth..], datagram.Slice(Growth - TagLength, TagLength), into[..(datagram.Length - Growth)]);
            return datagram.Length - Growth;
        }
        catch (AuthenticationTagMismatchException)
        {
            return 0;
        }
    }

    public void Dispose() => cipher.Dispose();

    // No nonce may be used twice with one key: each side counts for itself, and the last byte tells the sides apart.
    private byte[] Nonce(uint number, bool byService)
    {
        BinaryPrimitives.WriteUInt32LittleEndian(nonce, number);
        nonce[^1] = byService ? (byte)1 : (byte)0;
        return nonce;
    }
}
