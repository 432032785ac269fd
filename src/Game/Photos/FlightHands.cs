using Orvo.Engine.Input;

namespace Orvo.Game.Photos;

/// <summary>Keys and sticks that fly the camera. One that was already held for the car counts only after it was let go.</summary>
internal sealed class FlightHands
{
    /// <summary>How far a stick may be from its middle and still count as resting.</summary>
    private const float Resting = 0.25f;

    // Keys and sticks that were let go since the last Forget, and so fly the camera.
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

    /// <summary>Keys that are held now are meant for the car.</summary>
    public void Forget()
    {
        keys.Clear();
        axes.Clear();
    }
}
