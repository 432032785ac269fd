using Orvo.Contract.Rooms;

namespace Orvo.Game.Match.Cars;

/// <summary>A rotation in at most seven bytes: the largest of its four parts follows from the other three.</summary>
public static class PackedRotation
{
    private const int Steps = 2048;

    public static void Write(PacketWriter packet, Quaternion rotation)
    {
        ReadOnlySpan<float> parts = [rotation.X, rotation.Y, rotation.Z, rotation.W];
        var largest = 0;
        for (var i = 1; i < 4; i++)
            if (MathF.Abs(parts[i]) > MathF.Abs(parts[largest])) largest = i;
        packet.Byte((byte)largest);
        // The other parts lie within 1/√2 of zero, and the reader takes the largest as positive.
        var sign = parts[largest] < 0 ? -1 : 1;
        for (var i = 0; i < 4; i++)
            if (i != largest) packet.UInt((uint)(sign * parts[i] * 1.4142133f * Steps + Steps));
    }

    /// <summary>Throws when it is no rotation.</summary>
    public static Quaternion Read(ref PacketReader packet)
    {
        var largest = packet.Byte();
        if (largest > 3) throw new BadPacketException("Something is turned in no known way.");
        Span<float> parts = stackalloc float[4];
        var rest = 1f;
        for (var i = 0; i < 4; i++)
        {
            if (i == largest) continue;
            parts[i] = ((int)packet.UInt() - Steps) * 0.7071069f / Steps;
            rest -= parts[i] * parts[i];
        }
        if (rest is not >= 0) throw new BadPacketException("Something is turned in no possible way.");
        parts[largest] = MathF.Sqrt(rest);
        return new(parts[0], parts[1], parts[2], parts[3]);
    }
}
