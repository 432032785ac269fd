using Orvo.Engine.Graphics;

namespace Orvo.Game.Match.Cars;

// How visible the car is.
public sealed partial class LerpCar
{
    private Fading? fading;

    /// <summary>At 0 the car, the people in it and the panels over it are invisible, and only its shadow is left.</summary>
    public float Presence
    {
        get => fading?.Presence ?? 1;
        set
        {
            if (value >= 1 && Presence >= 1) return;
            (fading ??= new Fading(Object)).Presence = value;
            panels.Alive()?.IsSeen = value > 0.5f;
        }
    }

    /// <summary>The box that the car takes up, in its own coordinates.</summary>
    /// <param name="around">Metres more on each side.</param>
    internal Bounds Room(float around)
    {
        var (middle, half) = ((Vector3)Skin.CarConfig.triggerTRS.position, TriggerSize / 2 + new Vector3(around));
        return new Bounds(middle - half, middle + half);
    }
}
