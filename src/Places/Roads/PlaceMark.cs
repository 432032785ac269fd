using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Places.Roads;

/// <summary>
/// A place on the way to being found: one stands there and looks somewhere, and each step goes on from the last. On a road it follows the road.
/// </summary>
/// <param name="Heading">In degrees, 0 is north.</param>
internal readonly record struct PlaceMark(Vector3 Place, float Heading)
{
    private RoadCurve? Road { get; init; }
    /// <summary>Metres from the beginning of the road.</summary>
    private float At { get; init; }

    /// <summary>1 onwards with the road, -1 against it.</summary>
    private int Way { get; init; }

    /// <summary>Metres to the right of the middle of the road.</summary>
    private float Beside { get; init; }

    /// <summary>The ground is looked for around this height; where it is not known, at the very bottom.</summary>
    public float? Height { get; init; }
    /// <summary>Metres above the ground, or above the water if the mark is afloat.</summary>
    public float Up { get; init; }
    /// <summary>The scale of what will stand there.</summary>
    public Vector3 Size { get; init; } = Vector3.One;
    /// <summary>It stands on the water, not on the ground below.</summary>
    public bool IsAfloat { get; init; }

    public static PlaceMark On(RoadCurve road, float at, int way = 1, float beside = 0)
    {
        var spot = road.At(at);
        var forward = spot.Forward * way;
        // The asphalt leans in corners; what lies beside it does not.
        var place = MathF.Abs(beside) < spot.Half ? spot.At(way * beside) : spot.Place + spot.Side * (way * beside);
        return new PlaceMark(place, MathF.Atan2(forward.X, forward.Z) * Maths.ToDegrees)
        {
            Road = road,
            At = at,
            Way = way,
            Beside = beside,
            Height = place.Y,
        };
    }

    public PlaceMark Move(float ahead, float right)
    {
        if (Road is not null) return On(Road, At + Way * ahead, Way, Beside + right) with { Up = Up, Size = Size, IsAfloat = IsAfloat };
        var (sin, cos) = MathF.SinCos(Heading * Maths.ToRadians);
        return this with { Place = Place + new Vector3(sin * ahead + cos * right, 0, cos * ahead - sin * right) };
    }

    /// <summary>Turned by 180 degrees, the mark follows the road back. Turned otherwise, it leaves the road.</summary>
    public PlaceMark Turn(float degrees)
    {
        if (Road is null || degrees % 180 != 0) return this with { Road = null, Heading = Heading + degrees };
        return degrees % 360 == 0 ? this : On(Road, At, -Way, -Beside) with { Up = Up, Size = Size, IsAfloat = IsAfloat };
    }
}
