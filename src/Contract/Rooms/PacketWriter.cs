using System.Buffers.Binary;
using System.Text;

namespace Orvo.Contract.Rooms;

/// <summary>Builds a message in one buffer that is used again for the next one.</summary>
public sealed class PacketWriter
{
    private byte[] buffer = new byte[256];

    public int Length { get; private set; }
    public ReadOnlySpan<byte> Written => buffer.AsSpan(0, Length);

    public PacketWriter Clear()
    {
        Length = 0;
        return this;
    }

    public PacketWriter Byte(byte value)
    {
        Claim(1)[0] = value;
        return this;
    }

    public PacketWriter Bool(bool value) => Byte(value ? (byte)1 : (byte)0);

    /// <summary>Seven bits a byte, the lowest first: small numbers take one byte.</summary>
    public PacketWriter UInt(uint value)
    {
        for (; value > 0x7F; value >>= 7) Byte((byte)(value | 0x80));
        return Byte((byte)value);
    }

    /// <summary>Small numbers of either sign take one byte.</summary>
    public PacketWriter Int(int value) => UInt((uint)((value << 1) ^ (value >> 31)));

    public PacketWriter Long(long value)
    {
        BinaryPrimitives.WriteInt64LittleEndian(Claim(8), value);
        return this;
    }

    public PacketWriter Float(float value)
    {
        BinaryPrimitives.WriteSingleLittleEndian(Claim(4), value);
        return this;
    }

    public PacketWriter Double(double value)
    {
        BinaryPrimitives.WriteDoubleLittleEndian(Claim(8), value);
        return this;
    }

    /// <summary>A text that is null arrives as an empty one.</summary>
    public PacketWriter Text(string? value)
    {
        value ??= "";
        var bytes = Encoding.UTF8.GetByteCount(value);
        UInt((uint)bytes);
        Encoding.UTF8.GetBytes(value, Claim(bytes));
        return this;
    }

    /// <summary>Bytes with their count before them.</summary>
    public PacketWriter Blob(ReadOnlySpan<byte> bytes) => UInt((uint)bytes.Length).Raw(bytes);

    public PacketWriter Raw(ReadOnlySpan<byte> bytes)
    {
        bytes.CopyTo(Claim(bytes.Length));
        return this;
    }

    public PacketWriter Value(object? value)
    {
        Values.Write(this, value);
        return this;
    }

    private Span<byte> Claim(int bytes)
    {
        if (Length + bytes > buffer.Length) Array.Resize(ref buffer, Math.Max(buffer.Length * 2, Length + bytes));
        Length += bytes;
        return buffer.AsSpan(Length - bytes, bytes);
    }
}
