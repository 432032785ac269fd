using Orvo.Contract.Rooms;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match;

/// <summary>Where a body is and how it moves.</summary>
/// <param name="Spin">Radians a second around the world's axes.</param>
public readonly record struct BodyMotion(Vector3 Position, Quaternion Rotation, Vector3 Velocity, Vector3 Spin)
{
    /// <summary>The turn from one attitude to another, as a vector along its axis that is as long as its angle in radians.</summary>
    public static Vector3 Turn(Quaternion from, Quaternion to)
    {
        var turn = to * Quaternion.Inverse(from);
        if (turn.W < 0) turn = -turn;
        var axis = new Vector3(turn.X, turn.Y, turn.Z);
        var sine = axis.Length();
        return sine < 1e-6f ? Vector3.Zero : axis * (2 * MathF.Atan2(sine, turn.W) / sine);
    }

    /// <summary>The attitude after such a turn.</summary>
    public static Quaternion Turned(Quaternion from, Vector3 turn) =>
        turn.Length() is var angle and > 1e-6f ? Quaternion.Normalize(Quaternion.CreateFromAxisAngle(turn / angle, angle) * from) : from;

    public void Write(PacketWriter packet, in WorldRanges world)
    {
        world.Write(packet, Position);
        PackedRotation.Write(packet, Rotation);
        world.Write(packet, Velocity);
        world.Write(packet, Spin);
    }

    /// <summary>Throws when the message is damaged.</summary>
    public static BodyMotion Read(ref PacketReader packet, in WorldRanges world)
    {
        var position = world.Read(ref packet);
        var rotation = PackedRotation.Read(ref packet);
        var velocity = world.Read(ref packet);
        return new(position, rotation, velocity, world.Read(ref packet));
    }
}
