namespace Orvo.Game.Match.Cars;

/// <summary>Where a car was in the last seconds, as its own player told it, and how far it has driven: by this others are judged who claim to have met it.</summary>
public sealed class CarTrail
{
    private const int Kept = 32;
    /// <summary>Metres a second that no car drives: the rest of such a way was a leap.</summary>
    private const float Fastest = 110;
    /// <summary>Seconds for which a car that is not heard of may have gone on.</summary>
    private const float Unheard = 0.6f;

    private readonly Step[] steps = new Step[Kept];
    private int count;

    private readonly record struct Step(double At, Vector3 Place, Vector3 Speed);

    /// <summary>Metres.</summary>
    public float Driven { get; private set; }

    /// <param name="at">Room time.</param>
    public void Add(double at, Vector3 place, Vector3 speed)
    {
        if (count > 0 && steps[(count - 1) % Kept] is var last)
            Driven += Math.Min(Vector3.Distance(last.Place, place), Fastest * (float)Math.Max(at - last.At, 0));
        steps[count++ % Kept] = new Step(at, place, speed);
    }

    /// <summary>Metres between the car and a place at a moment; endless for a car of which nothing was ever told.</summary>
    public float DistanceTo(Vector3 place, double at)
    {
        if (count == 0) return float.PositiveInfinity;
        var (told, ahead) = Find(at);
        return Math.Min(Vector3.Distance(told, place), Vector3.Distance(ahead, place));
    }

    public float DistanceTo(CarTrail other, double at)
    {
        if (other.count == 0) return float.PositiveInfinity;
        var (told, ahead) = other.Find(at);
        return Math.Min(DistanceTo(told, at), DistanceTo(ahead, at));
    }

    /// <summary>What was told last before a moment, and where that way led until then.</summary>
    private (Vector3 Told, Vector3 Ahead) Find(double at)
    {
        var step = steps[(count - 1) % Kept];
        for (var i = count - 2; step.At > at && i >= 0 && i > count - 1 - Kept; i--) step = steps[i % Kept];
        return (step.Place, step.Place + step.Speed * (float)Math.Clamp(at - step.At, 0, Unheard));
    }
}
