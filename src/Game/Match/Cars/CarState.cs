using Orvo.Contract.Rooms;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Cars;

/// <summary>What a car's owner tells the others about it eight times a second, in some thirty bytes.</summary>
public struct CarState
{
    /// <summary>Pedals and gear, see <see cref="CarControls"/>.</summary>
    public short Controls;
    /// <summary>From -1, left, to 1, right.</summary>
    public float Steer;
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 Velocity;
    /// <summary>Radians a second.</summary>
    public Vector3 Spin;
    /// <summary>How far along the route, from 0 to 1 over all laps; none where no route is driven.</summary>
    public float? PathValue;

    public readonly void Write(PacketWriter packet, in WorldRanges world)
    {
        packet.Int(Controls).UInt(BitConverter.HalfToUInt16Bits((Half)Steer));
        world.Write(packet, Position);
        PackedRotation.Write(packet, Rotation);
        world.Write(packet, Velocity);
        world.Write(packet, Spin);
        if (PathValue is { } value) packet.UInt(BitConverter.HalfToUInt16Bits((Half)value));
    }

    /// <summary>Reads a whole state or none: damaged ones throw.</summary>
    public static CarState Read(ReadOnlySpan<byte> bytes, in WorldRanges world, bool withPath)
    {
        var packet = new PacketReader(bytes);
        var state = new CarState { Controls = (short)packet.Int(), Steer = ReadHalf(ref packet) };
        state.Position = world.Read(ref packet);
        state.Rotation = PackedRotation.Read(ref packet);
        state.Velocity = world.Read(ref packet);
        state.Spin = world.Read(ref packet);
        if (withPath) state.PathValue = ReadHalf(ref packet);
        return state;
    }

    private static float ReadHalf(ref PacketReader packet)
    {
        var value = (float)BitConverter.UInt16BitsToHalf((ushort)packet.UInt());
        return float.IsFinite(value) ? value : throw new BadPacketException("A car sends no number.");
    }
}

/// <summary>Pedals and gear of a car in one number.</summary>
public static class CarControls
{
    /// <summary>How far a pedal must be down to count as pressed, and the boost from which nitro burns.</summary>
    private const float Pressed = 0.25f;
    private const float Boosting = 1.5f;
    private const int GasInputMask = 1, BrakeInputMask = 2, HandbrakeInputMask = 4, BoostInputMask = 8, DirectionMask = 16;
    private const int GearBit = 5;
    private const int GearMask = 15 << GearBit;

    public static short GetCarStates(Tarvo_CarControllerV3 car)
    {
        var states = (car.currentGear + 1) << GearBit;
        if (car.gasInput > Pressed) states |= GasInputMask;
        if (car.brakeInput > Pressed) states |= BrakeInputMask;
        if (car.handbrakeInput > Pressed) states |= HandbrakeInputMask;
        if (car.boostInput > Boosting) states |= BoostInputMask;
        if (car.gearDirection >= 0) states |= DirectionMask;
        return (short)states;
    }

    public static void SetCarStates(Tarvo_CarControllerV3 car, short states)
    {
        car.gasInput = (states & GasInputMask) != 0 ? 1 : 0;
        car.brakeInput = (states & BrakeInputMask) != 0 ? 1 : 0;
        car.handbrakeInput = (states & HandbrakeInputMask) != 0 ? 1 : 0;
        car.boostInput = (states & BoostInputMask) != 0 ? 2 : 0;
        car.gearDirection = (states & DirectionMask) != 0 ? 1 : -1;
        car.currentGear = Math.Clamp(((states & GearMask) >> GearBit) - 1, 0, car.totalGears - 1);
    }
}
