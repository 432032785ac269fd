using System.Buffers.Binary;
using System.Text;

namespace Orvo.Contract.Rooms;

/// <summary>A message that does not hold what its kind promises. Its sender is broken or hostile.</summary>
public sealed class BadPacketException(string message) : Exception(message);

/// <summary>Reads a message. Every read is checked against the bytes that are left.</summary>
public ref struct PacketReader(ReadOnlySpan<byte> message)
{
    private ReadOnlySpan<byte> rest = message;

    public readonly int Left => rest.Length;

    /// <summary>What has not been read yet.</summary>
    public readonly ReadOnlySpan<byte> Rest => rest;

    public byte Byte() => Raw(1)[0];

    public bool Bool() => Byte() != 0;

    public uint UInt()
    {
        uint value = 0;
        for (var shift = 0; shift < 35; shift += 7)
        {
            var group = Byte();
            value |= (uint)(group & 0x7F) << shift;
            if (group < 0x80) return value;
        }
        throw new BadPacketException("A number has too many bytes.");
    }

    public int Int()
    {
        var value = UInt();
        return (int)(value >> 1) ^ -(int)(value & 1);
    }

    public long Long() => BinaryPrimitives.ReadInt64LittleEndian(Raw(8));

    public float Float() => BinaryPrimitives.ReadSingleLittleEndian(Raw(4));

    public double Double() => BinaryPrimitives.ReadDoubleLittleEndian(Raw(8));

    public string Text() => Encoding.UTF8.GetString(Blob());

    public ReadOnlySpan<byte> Blob() => Raw(Count(1));

    /// <summary>A count of things that take at least so many bytes each, so that no message can ask for more room than it fills.</summary>
    public int Count(int bytesEach)
    {
        var count = UInt();
        return count * (long)bytesEach <= rest.Length ? (int)count : throw new BadPacketException($"{count} things do not fit in {rest.Length} bytes.");
    }

    public ReadOnlySpan<byte> Raw(int bytes)
    {
        if (bytes > rest.Length) throw new BadPacketException($"{bytes} bytes wanted, {rest.Length} left.");
        var taken = rest[..bytes];
        rest = rest[bytes..];
        return taken;
    }
}
