using Orvo.Contract.Rooms;

namespace Orvo.Game.Match.Cars;

/// <summary>Numbers between two borders, as whole steps: small ones need few bytes to travel.</summary>
public readonly struct StepRange
{
    /// <summary>The size of a step.</summary>
    public const float Precision = 0.05f;
    private readonly float min, max;
    private readonly uint mask;

    public StepRange(float min, float max)
    {
        (this.min, this.max) = (min, max);
        var steps = (uint)((max - min) / Precision + 0.5f);
        var bits = steps == 0 ? 1 : BitOperations.Log2(steps) + 1;
        mask = bits >= 32 ? uint.MaxValue : (1u << bits) - 1;
    }

    public uint Pack(float value) => (uint)((Math.Clamp(value, min, max) - min) * (1 / Precision) + 0.5f) & mask;

    public float Unpack(uint steps) => Math.Clamp(steps * Precision + min, min, max);
}

/// <summary>The box of a map, in steps of 5 cm. Speeds and spins travel by the same steps, so they must fit into the box as well.</summary>
public readonly struct WorldRanges(Bounds box)
{
    private readonly StepRange x = new(box.Min.X, box.Max.X), y = new(box.Min.Y, box.Max.Y), z = new(box.Min.Z, box.Max.Z);

    public void Write(PacketWriter packet, Vector3 value) => packet.UInt(x.Pack(value.X)).UInt(y.Pack(value.Y)).UInt(z.Pack(value.Z));

    public Vector3 Read(ref PacketReader packet)
    {
        var across = x.Unpack(packet.UInt());
        var up = y.Unpack(packet.UInt());
        return new(across, up, z.Unpack(packet.UInt()));
    }
}
