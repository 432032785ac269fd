namespace Orvo.Game.World.Activities;

/// <summary>Counts full circles around a place. Going back takes away what was done of a circle.</summary>
public sealed class CircleCount
{
    private float? heading;
    // Radians, negative for the other way round.
    private float swept;

    public int Circles { get; private set; }

    /// <summary>How much of the next circle is done, 0 to 1.</summary>
    public float Share => Math.Max(0, Math.Abs(swept) / MathF.Tau - Circles);

    /// <param name="place">Where the car is, seen from the middle of the circle.</param>
    public void Follow(Vector3 place)
    {
        var now = MathF.Atan2(place.X, place.Z);
        swept += MathF.IEEERemainder(now - (heading ?? now), MathF.Tau);
        heading = now;
        Circles = Math.Max(Circles, (int)(Math.Abs(swept) / MathF.Tau));
    }
}
