using System.Buffers.Binary;
using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

public enum Sharing
{
    Off,
    /// <summary>The copies jump to each new value: switches, counts.</summary>
    Stepped,
    /// <summary>The copies glide to it: speeds, directions.</summary>
    Smooth,
}

/// <summary>A number of an object that the copies follow, such as a parameter of its animation.</summary>
public sealed class SharedValue(string name, Func<float> read, Action<float> write, Sharing sharing)
{
    private float target;
    private float speed;

    public string Name => name;

    /// <summary>Counts on the owner's copy; it may change at any time.</summary>
    public Sharing Sharing { get; set; } = sharing;

    internal Half Read() => (Half)read();

    internal void Follow(float value, bool smoothly)
    {
        target = value;
        speed = smoothly ? MathF.Abs(value - read()) * RoomLimits.Ticks : 0;
        if (!smoothly) write(value);
    }

    internal void Glide(float seconds)
    {
        if (speed == 0) return;
        var value = Maths.MoveTowards(read(), target, speed * seconds);
        write(value);
        if (value == target) speed = 0;
    }
}

/// <summary>Lets the copies of an object follow some of its numbers. All copies add the same ones in the same order.</summary>
public sealed class SharedValues : NetworkComponent, IObserved
{
    private const byte Smoothly = 0x80;
    private readonly List<SharedValue> values = [];
    private byte[] state = [];

    public IReadOnlyList<SharedValue> Values => values;

    public SharedValue Add(string name, Func<float> read, Action<float> write, Sharing sharing)
    {
        if (values.Count == Smoothly) throw new InvalidOperationException("An object shares too many values.");
        var value = new SharedValue(name, read, write, sharing);
        values.Add(value);
        state = new byte[values.Count * 3];
        return value;
    }

    ReadOnlySpan<byte> IObserved.WriteState()
    {
        var length = 0;
        for (var i = 0; i < values.Count; i++)
        {
            if (values[i].Sharing == Sharing.Off) continue;
            state[length] = (byte)(i | (values[i].Sharing == Sharing.Smooth ? Smoothly : 0));
            BinaryPrimitives.WriteHalfLittleEndian(state.AsSpan(length + 1), values[i].Read());
            length += 3;
        }
        return state.AsSpan(0, length);
    }

    void IObserved.ReadState(ReadOnlySpan<byte> state, double sentAt)
    {
        for (; state.Length >= 3; state = state[3..])
        {
            var number = state[0] & ~Smoothly;
            if (number < values.Count) values[number].Follow((float)BinaryPrimitives.ReadHalfLittleEndian(state[1..]), (state[0] & Smoothly) != 0);
        }
    }

    protected override void OnFrame()
    {
        foreach (var value in values) value.Glide(Clock.FrameTime);
    }
}
