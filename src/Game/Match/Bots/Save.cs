using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Orvo.Contract.Rooms;

namespace Orvo.Game.Match.Bots;

/// <summary>
/// A recorded drive, one entry a physics step: what the driver did, how the car moved, and what became of his avatar. A file of it holds nothing but
/// numbers of known kinds and counts, each checked while it is read.
/// </summary>
public sealed class Save
{
    /// <summary>The number with which each file begins.</summary>
    private const uint Mark = 0x5652_524F;
    private const byte Version = 1;

    public List<PlayerInput> Inputs { get; private init; } = [];
    public List<PlayerTransform> Transforms { get; private init; } = [];
    public List<PlayerRigidBody> RigidBodies { get; private init; } = [];

    /// <summary>Both are empty where only the car was recorded.</summary>
    public List<CharacterInput> CharacterInputs { get; private init; } = [];
    public List<PlayerTransform> CharacterTransforms { get; private init; } = [];

    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    public readonly record struct PlayerInput(float gasInput, float brakeInput, float steerInput, float handbrakeInput, float boostInput, sbyte direction,
        byte currentGear, byte changingGear, byte lowBeamHeadLightsOn);

    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    public readonly record struct PlayerTransform(Vector3 Position, Quaternion Rotation);

    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    public readonly record struct PlayerRigidBody(Vector3 velocity, Vector3 angularVelocity);

    /// <param name="state">Driving, walking or riding along: 1 to 3.</param>
    /// <param name="carViewId">The car in which he rides along, and <paramref name="placeId"/> his seat there.</param>
    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    public readonly record struct CharacterInput(byte state, int carViewId, sbyte placeId, float animY, float animX, float animMagnitude, float animSpeed,
        byte sprint, byte jump, byte playAnimation, byte animationGroup, ushort animationId);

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
            if (reader.Left > 0)
            {
                save.CharacterInputs.AddRange(Entries<CharacterInput>(ref reader));
                save.CharacterTransforms.AddRange(Entries<PlayerTransform>(ref reader));
                if (save.CharacterInputs.Count == 0 || reader.Left > 0) throw new InvalidDataException("The recorded drive is damaged.");
            }
            if (!save.IsSound) throw new InvalidDataException("The recorded drive is damaged.");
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
        if (CharacterInputs.Count > 0)
        {
            Add(CharacterInputs);
            Add(CharacterTransforms);
        }
        return writer.Written.ToArray();

        void Add<T>(List<T> entries) where T : unmanaged =>
            writer.UInt((uint)entries.Count).Raw(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(entries)));
    }

    // All numbers must be finite: a car that is put to a place that is no number never comes back.
    private bool IsSound => Inputs.TrueForAll(static input => float.IsFinite(input.gasInput + input.brakeInput + input.steerInput + input.handbrakeInput
            + input.boostInput))
        && Transforms.Concat(CharacterTransforms).All(static pose => float.IsFinite(pose.Position.LengthSquared() + pose.Rotation.LengthSquared()))
        && CharacterInputs.Count == CharacterTransforms.Count
        && CharacterInputs.TrueForAll(static input => float.IsFinite(input.animY + input.animX + input.animMagnitude + input.animSpeed))
        && RigidBodies.TrueForAll(static body => float.IsFinite(body.velocity.LengthSquared() + body.angularVelocity.LengthSquared()));

    private static List<T> Entries<T>(ref PacketReader reader) where T : unmanaged
    {
        var size = Unsafe.SizeOf<T>();
        return [.. MemoryMarshal.Cast<byte, T>(reader.Raw(reader.Count(size) * size))];
    }
}
