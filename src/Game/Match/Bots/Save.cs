using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Orvo.Contract.Rooms;

namespace Orvo.Game.Match.Bots;

/// <summary>
/// A recorded drive, one entry a physics step: what the driver did, and how the car moved. A file of it holds nothing but numbers of known kinds and
/// counts, each checked while it is read.
/// </summary>
public sealed class Save
{
    private const uint Mark = 0x5652_524F;
    private const byte Version = 1;

    public List<PlayerInput> Inputs { get; private init; } = [];
    public List<PlayerTransform> Transforms { get; private init; } = [];
    public List<PlayerRigidBody> RigidBodies { get; private init; } = [];

    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    public readonly record struct PlayerInput(float gasInput, float brakeInput, float steerInput, float handbrakeInput, float boostInput, sbyte direction,
        byte currentGear, byte changingGear, byte lowBeamHeadLightsOn);

    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    public readonly record struct PlayerTransform(Vector3 Position, Quaternion Rotation);

    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    public readonly record struct PlayerRigidBody(Vector3 velocity, Vector3 angularVelocity);

    public static Save Load(string file) => Read(File.ReadAllBytes(file));

    public static Save Read(ReadOnlySpan<byte> bytes)
    {
        try
        {
            var reader = new PacketReader(bytes);
            if (reader.UInt() != Mark || reader.Byte() != Version) throw new InvalidDataException("This is no recorded drive, or one of another version.");
            var save = new Save
            {
                Inputs = Entries<PlayerInput>(ref reader),
                Transforms = Entries<PlayerTransform>(ref reader),
                RigidBodies = Entries<PlayerRigidBody>(ref reader),
            };
            if (reader.Left > 0 || !save.IsFinite) throw new InvalidDataException("The recorded drive is damaged.");
            return save;
        }
        catch (BadPacketException broken)
        {
            throw new InvalidDataException("The recorded drive is damaged.", broken);
        }
    }

    public byte[] Write()
    {
        var writer = new PacketWriter().UInt(Mark).Byte(Version);
        Add(Inputs);
        Add(Transforms);
        Add(RigidBodies);
        return writer.Written.ToArray();

        void Add<T>(List<T> entries) where T : unmanaged =>
            writer.UInt((uint)entries.Count).Raw(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(entries)));
    }

    // A car that is sent to no place at all never comes back.
    private bool IsFinite => Inputs.TrueForAll(static input => float.IsFinite(input.gasInput + input.brakeInput + input.steerInput + input.handbrakeInput
            + input.boostInput))
        && Transforms.TrueForAll(static pose => float.IsFinite(pose.Position.LengthSquared() + pose.Rotation.LengthSquared()))
        && RigidBodies.TrueForAll(static body => float.IsFinite(body.velocity.LengthSquared() + body.angularVelocity.LengthSquared()));

    private static List<T> Entries<T>(ref PacketReader reader) where T : unmanaged
    {
        var size = Unsafe.SizeOf<T>();
        return [.. MemoryMarshal.Cast<byte, T>(reader.Raw(reader.Count(size) * size))];
    }
}
