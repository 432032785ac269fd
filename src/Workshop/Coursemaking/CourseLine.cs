namespace Orvo.Workshop.Coursemaking;

/// <summary>Writes down how a good driver takes a course: along its middle, as fast as bends, crests and jumps allow.</summary>
internal sealed class CourseLine(List<LinePoint> points)
{
    /// <summary>Metres a second at most.</summary>
    private const float Fastest = 32;
    /// <summary>What the tyres hold in a bend, in metres a second squared.</summary>
    private const float SideGrip = 8;
    private const float Gravity = 9.81f;
    /// <summary>The share of gravity that a crest may take from the tyres.</summary>
    private const float CrestShare = 0.75f;

    /// <summary>How many metres beyond the far edge a jump should land.</summary>
    private const float Landing = 4.5f;
    /// <summary>How many metres before the jump the speed must be right.</summary>
    private const float RunUp = 9;

    /// <summary>Metres before a moving danger at which a driver can still wait for it to pass.</summary>
    private const float WaitingDistance = 13;

    /// <param name="speed">Kilometres an hour; 0 for as fast as the way allows.</param>
    public void Follow(IReadOnlyList<Rib> ribs, float speed)
    {
        for (var i = 1; i < ribs.Count; i++) points.Add(new LinePoint(ribs[i].Place, speed > 0 ? Math.Min(speed / 3.6f, Fastest) : Fastest));
    }

    /// <summary>Sets and returns the speed that carries a car over a gap.</summary>
    public float Leap(Rib from, Rib to, float length, float rise)
    {
        var (slope, distance) = (MathF.Asin(from.Forward.Y), length + Landing);
        var above = distance * MathF.Tan(slope) - rise;
        if (above <= 0.05f) throw new InvalidDataException($"Nobody gets over the gap of {length} m at {from.Place:0}.");
        var speed = MathF.Sqrt(Gravity * distance * distance / (2 * above)) / MathF.Cos(slope);
        for (var i = points.Count - 1; i >= 0 && Vector3.Distance(points[i].Place, from.Place) < RunUp; i--)
            points[i] = points[i] with { Speed = speed, Exact = true };
        points.Add(new LinePoint(to.Place, Fastest));
        return speed;
    }

    /// <summary>The driver waits for a ferry, stops on it, and drives off slowly at its other end.</summary>
    /// <param name="ride">The ferry's number in <see cref="CourseModel.Rides"/>.</param>
    public void Ride(Vector3 first, Vector3 last, int ride)
    {
        points.Add(new LinePoint(first, Speed: 0, ride));
        points.Add(new LinePoint(last, Speed: 4));
    }

    /// <summary>The driver waits in front of a moving danger until it has passed.</summary>
    /// <param name="ride">The danger's number in <see cref="CourseModel.Rides"/>.</param>
    public void Wait(Vector3 danger, int ride)
    {
        var at = points.FindLastIndex(point => Vector3.Distance(point.Place, danger) > WaitingDistance);
        if (at >= 0) points[at] = points[at] with { Ride = ride };
    }

    /// <summary>Ends the line at the entrance of a teleport, beyond which nobody drives.</summary>
    public void Break() => points.Add(points[^1] with { Speed = Fastest });

    /// <summary>Goes on at the exit of a teleport.</summary>
    public void Restart(Rib place) => points.Add(new LinePoint(place.Place, Fastest));

    /// <summary>Lowers the speeds in bends and on crests. The driver himself finds out from where on to brake for them.</summary>
    public void Finish()
    {
        for (var i = 2; i + 2 < points.Count; i++)
        {
            var (into, from) = (points[i].Place - points[i - 2].Place, points[i + 2].Place - points[i].Place);
            var length = (into.Length() + from.Length()) / 2;
            // Points that are far apart lie on both sides of a gap or a teleport: there is no bend to measure.
            if (points[i].Exact || length is < 0.5f or > 9) continue;
            var (flatInto, flatFrom) = (new Vector2(into.X, into.Z), new Vector2(from.X, from.Z));
            var turn = MathF.Abs(MathF.Atan2(flatInto.X * flatFrom.Y - flatInto.Y * flatFrom.X, Vector2.Dot(flatInto, flatFrom))) / length;
            var crest = (MathF.Atan2(into.Y, flatInto.Length()) - MathF.Atan2(from.Y, flatFrom.Length())) / length;
            var most = Math.Min(MathF.Sqrt(SideGrip / Math.Max(turn, 1e-4f)), crest > 0.002f ? MathF.Sqrt(Gravity * CrestShare / crest) : Fastest);
            if (most < points[i].Speed) points[i] = points[i] with { Speed = most };
        }
    }
}
