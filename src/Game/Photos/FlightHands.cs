using Orvo.Engine.Input;

namespace Orvo.Game.Photos;

/// <summary>Keys and sticks that fly. What was held for the car already flies nothing until it was let go.</summary>
internal sealed class FlightHands
{
    /// <summary>A stick that rests is never quite still.</summary>
    private const float Resting = 0.25f;

    private readonly HashSet<Key> keys = [];
    private readonly HashSet<PadAxis> axes = [];

    public float this[Key key]
    {
        get
        {
            if (!Devices.IsHeld(key) || Devices.WasPressed(key)) keys.Add(key);
            return Devices.IsHeld(key) && keys.Contains(key) ? 1 : 0;
        }
    }

    public float this[PadAxis axis]
    {
        get
        {
            var value = Devices.Axis(axis);
            if (MathF.Abs(value) < Resting) axes.Add(axis);
            return axes.Contains(axis) ? value : 0;
        }
    }

    /// <summary>From now on what is held is meant for the car.</summary>
    public void Forget()
    {
        keys.Clear();
        axes.Clear();
    }
}
