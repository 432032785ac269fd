using Orvo.Workshop.Mapmaking;

namespace Orvo.Workshop.Coursemaking;

/// <summary>A finished course: what one sees and drives on, and what the skills test needs of it.</summary>
internal sealed record CourseModel
{
    public MapModel Map { get; init; } = new();

    /// <summary>From where the whole course is seen.</summary>
    public Vector3 Eye { get; init; }
    /// <summary>Where to look from there.</summary>
    public Vector3 Target { get; init; }

    /// <summary>All cuts through the way, from the start to the finish.</summary>
    public List<Rib> Way { get; } = [];
    public List<Rib> Starts { get; } = [];
    public List<ZonePlan> Zones { get; } = [];
    public List<RidePlan> Rides { get; } = [];

    /// <summary>Pads that push a car ahead: the middle of each, its length, and the speed in metres a second.</summary>
    public List<(Rib Middle, float Length, float Speed)> Boosts { get; } = [];

    /// <summary>Walls of light blocks to drive through.</summary>
    public List<Rib> Walls { get; } = [];

    /// <summary>The speed of a good driver at each point of the course.</summary>
    public List<LinePoint> Line { get; } = [];
}

/// <summary>A checkpoint: where a car goes on from, and what it gets.</summary>
/// <param name="Turns">Whether the car is put onto the checkpoint's own place and heading.</param>
/// <param name="Teleports">Whether the car goes on at the next checkpoint at once.</param>
internal readonly record struct ZonePlan(Rib Place, bool Nitro = false, bool Turns = false, bool Teleports = false, string? Car = null);

/// <summary>A point on the way, and how fast a car may be there in metres a second.</summary>
/// <param name="Ride">The number of the ride that a driver may have to wait for here, or -1.</param>
/// <param name="Exact">Whether a jump begins here: driving slower is as bad as driving faster.</param>
internal readonly record struct LinePoint(Vector3 Place, float Speed, int Ride = -1, bool Exact = false);

internal enum RideKind
{
    /// <summary>A raft that carries cars from one end of the way to the next.</summary>
    Ferry,
    /// <summary>A block that slides across the way.</summary>
    Pusher,
    /// <summary>A beam that turns over a round floor.</summary>
    Spinner,
    /// <summary>A ball on a rope that swings across the way.</summary>
    Ball,
}

/// <summary>Something that moves by itself, the same for everybody at the same time.</summary>
/// <param name="To">The other end of a ferry's or a block's way; the others move around <paramref name="From"/>.</param>
/// <param name="Period">Seconds for a whole round.</param>
/// <param name="Phase">The share of the round that has passed at time 0.</param>
internal sealed record RidePlan(RideKind Kind, Rib From, Rib To, float Period, float Phase)
{
    /// <summary>Degrees by which a ball swings to either side.</summary>
    private const float Swing = 52;

    /// <summary>How high above the way a ball's rope is tied, and how long the rope is.</summary>
    public const float BallHook = 10.5f, BallRope = 9;

    /// <summary>For which share of each crossing a ferry stands still at either end.</summary>
    private const float Rests = 0.2f;

    /// <summary>Where the ride is at a time in seconds; for a ball, where its rope is tied and how it hangs from there.</summary>
    public (Vector3 Place, Quaternion Turn) At(double time)
    {
        var round = (float)((time / Period + Phase) % 1);
        var wave = MathF.Sin(round * MathF.Tau);
        return Kind switch
        {
            RideKind.Ferry => (Vector3.Lerp(From.Place, To.Place, Maths.Smooth((Maths.PingPong(round * 2, 1) - Rests) / (1 - Rests * 2))), From.Turn),
            RideKind.Pusher => (Vector3.Lerp(From.Place, To.Place, wave * 0.5f + 0.5f), From.Turn),
            RideKind.Spinner => (From.Place, Maths.FromAngles(0, round * 360, 0) * From.Turn),
            _ => (From.At(0, BallHook), From.Turn * Maths.FromAngles(0, 0, wave * Swing)),
        };
    }

    /// <summary>How far the edge of a block, beam or ball is from a place on the way at a time, seen from above. Not for ferries.</summary>
    public float Distance(Vector3 from, double time)
    {
        var (place, turn) = At(time);
        // The middle of the ball or the block, or the nearest point of the beam.
        var to = Kind switch
        {
            RideKind.Ball => place - Vector3.Transform(Vector3.UnitY, turn) * BallRope,
            RideKind.Spinner => place + Vector3.Transform(Vector3.UnitX, turn) * Math.Clamp(Vector3.Dot(from - place, Vector3.Transform(Vector3.UnitX, turn)),
                -CourseBuilder.SpinnerRadius, CourseBuilder.SpinnerRadius),
            _ => place,
        };
        return new Vector2(to.X - from.X, to.Z - from.Z).Length() - Kind switch { RideKind.Ball => CourseProps.BallRadius, RideKind.Spinner => 0.5f, _ => 1.5f };
    }
}
