using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;

namespace Orvo.Contract;

/// <summary>
/// Long texts on their way between client and server: the length of the UTF-8 text (4 bytes, little-endian), its gzip stream, all of it in Base64.
/// </summary>
public static class Compressor
{
    /// <summary>No record comes near this size: a text that claims to be longer was not sent by an honest game.</summary>
    public const int LongestText = 16 * 1024 * 1024;

    public static string Compress(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        using var packed = new MemoryStream();
        Span<byte> length = stackalloc byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(length, bytes.Length);
        packed.Write(length);
        using (var gzip = new GZipStream(packed, CompressionLevel.Optimal, leaveOpen: true)) gzip.Write(bytes);
        return Convert.ToBase64String(packed.GetBuffer(), 0, (int)packed.Length);
    }

    /// <summary>Throws <see cref="InvalidDataException"/> or <see cref="FormatException"/> when the text was not made by <see cref="Compress"/>.</summary>
    public static string Decompress(string compressed)
    {
        var packed = Convert.FromBase64String(compressed);
        if (packed.Length < 4) throw new InvalidDataException("A compressed text begins with its length.");
        var length = BinaryPrimitives.ReadInt32LittleEndian(packed);
        if (length is < 0 or > LongestText) throw new InvalidDataException($"A compressed text cannot hold {length} bytes.");

        // The stated length is only a claim: the buffer grows with what is really there.
        using var text = new MemoryStream();
        using var gzip = new GZipStream(new MemoryStream(packed, 4, packed.Length - 4), CompressionMode.Decompress);
        var part = new byte[16 * 1024];
        while (gzip.Read(part) is var read and > 0)
        {
            if (text.Length + read > length) throw new InvalidDataException("A compressed text is longer than it says.");
            text.Write(part, 0, read);
        }
        if (text.Length != length) throw new InvalidDataException("A compressed text is shorter than it says.");
        return Encoding.UTF8.GetString(text.GetBuffer(), 0, length);
    }
}
