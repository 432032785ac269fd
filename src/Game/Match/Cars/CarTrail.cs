namespace Orvo.Game.Match.Cars;

/// <summary>Where a car was in the last seconds, as its own player told it, and how far it has driven: by this others are judged who claim to have met it.</summary>
public sealed class CarTrail
{
    // More than a game can hang, for it hears then of all that was meanwhile.
    private const int Kept = 128;
    /// <summary>Metres a second that no car drives: the rest of such a way was a leap.</summary>
    public const float Fastest = 110;
    /// <summary>Seconds in which something is heard of every car, also over a poor line, and those after which the room misses its player.</summary>
    public const double Pause = 1, UntilMissed = 8;
    /// <summary>Seconds for which a car that is not heard of may have gone on: a game that falls behind says in one moment what it did in all of them.</summary>
    private const float Unheard = 2;
    private const int Looks = 8;

    private readonly Step[] steps = new Step[Kept];
    private int count;

    private readonly record struct Step(double At, Vector3 Place, Vector3 Speed);

    /// <summary>Metres.</summary>
    public float Driven { get; private set; }

    /// <summary>Metres between places from one to the next of which it cannot have driven.</summary>
    public float Leapt { get; private set; }

    /// <param name="at">Room time.</param>
    public void Add(double at, Vector3 place, Vector3 speed)
    {
        if (count > 0 && steps[(count - 1) % Kept] is var last)
        {
            var way = Vector3.Distance(last.Place, place);
            var driven = Math.Min(way, Fastest * (float)Math.Max(at - last.At, 0));
            (Driven, Leapt) = (Driven + driven, Leapt + way - driven);
        }
        steps[count++ % Kept] = new Step(at, place, speed);
    }

    /// <summary>Metres between the car and a place at a moment; endless for a car of which nothing was ever told.</summary>
    public float DistanceTo(Vector3 place, double at)
    {
        if (count == 0) return float.PositiveInfinity;
        var (told, way) = Find(at);
        var length = way.LengthSquared();
        return Vector3.Distance(place, told + way * (length > 0 ? Math.Clamp(Vector3.Dot(place - told, way) / length, 0, 1) : 0)) - Hidden(at);
    }

    public float DistanceTo(CarTrail other, double at)
    {
        if (other.count == 0) return float.PositiveInfinity;
        var (told, way) = other.Find(at);
        var nearest = float.PositiveInfinity;
        for (var i = 0; i <= Looks; i++) nearest = Math.Min(nearest, DistanceTo(told + way * ((float)i / Looks), at));
        return nearest - other.Hidden(at);
    }

    /// <summary>When the car was last heard of up to a moment. Much earlier means that its game, its line or this game hung then.</summary>
    public double HeardBefore(double at) => count == 0 ? at : Math.Min(LastBefore(at).At, at);

    /// <summary>Metres that it can have gone elsewhere while its line, its game or this one hung.</summary>
    private float Hidden(double at) => Fastest * (float)Math.Clamp(at - LastBefore(at).At - Pause, 0, UntilMissed);

    /// <summary>What was told last before a moment, and the way that the car may have gone on until then.</summary>
    private (Vector3 Told, Vector3 Way) Find(double at)
    {
        var step = LastBefore(at);
        var speed = step.Speed.Length() > Fastest ? Vector3.Normalize(step.Speed) * Fastest : step.Speed;
        return (step.Place, speed * (float)Math.Clamp(at - step.At, 0, Unheard));
    }

    private Step LastBefore(double at)
    {
        var step = steps[(count - 1) % Kept];
        for (var i = count - 2; step.At > at && i >= 0 && i > count - 1 - Kept; i--) step = steps[i % Kept];
        return step;
    }
}
