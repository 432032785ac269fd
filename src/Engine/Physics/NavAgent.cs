using System.Runtime.InteropServices;

namespace Orvo.Engine.Physics;

/// <summary>
/// Knows the way to a destination and says where to go next. A driver or walker follows <see cref="DesiredVelocity"/>, or lets the agent move the
/// object itself.
/// </summary>
public sealed class NavAgent : Component
{
    // When no path is left, the same goal is searched for again only from this many metres away: nearer the search would end the same way.
    private const float SamePlace = 2;

    private readonly List<Vector3> path = [];
    private Vector3? destination;
    private Vector3 searchedFrom;
    private NavSurface? surface;
    private int next;

    public NavSurface? Surface
    {
        get => surface;
        set
        {
            if (surface == value) return;
            surface = value;
            Search();
        }
    }

    /// <summary>Metres from its middle to its side: a wider thing turns earlier at corners, and may stray further before it looks for another way.</summary>
    public float Radius { get; set; } = 1;

    /// <summary>Metres a second.</summary>
    public float Speed { get; set; } = 3.5f;
    /// <summary>How much of that it gains or loses in a second.</summary>
    public float Acceleration { get; set; } = 8;

    /// <summary>Degrees per second.</summary>
    public float TurnRate { get; set; } = 120;

    /// <summary>Moves and turns the object; off, it only gives advice. The game leaves it off: all its drivers steer themselves.</summary>
    public bool MovesObject { get; set; }

    /// <summary>How near is near enough, in metres.</summary>
    public float StoppingDistance { get; set; } = 0.5f;

    /// <summary>Where it wants to go now, and how fast.</summary>
    public Vector3 DesiredVelocity { get; private set; }
    public bool HasPath => next < path.Count;
    public bool IsOnSurface => Surface?.IsOn(Transform.Position) ?? false;

    /// <summary>The corners that still lie ahead.</summary>
    public ReadOnlySpan<Vector3> Ahead => CollectionsMarshal.AsSpan(path)[Math.Min(next, path.Count)..];

    /// <summary>Where it should go. The same goal keeps its path, so it may be set in every frame.</summary>
    public Vector3? Destination
    {
        get => destination;
        set
        {
            if (destination == value && (HasPath || Vector3.Distance(Transform.Position, searchedFrom) < SamePlace)) return;
            destination = value;
            Search();
        }
    }

    /// <summary>The way that is left, along the path.</summary>
    public float RemainingDistance
    {
        get
        {
            if (!HasPath) return 0;
            var distance = Flat(path[next] - Transform.Position).Length();
            for (var i = next + 1; i < path.Count; i++) distance += Vector3.Distance(path[i - 1], path[i]);
            return distance;
        }
    }

    /// <summary>Jumps to the nearest place on the surface; false when there is none within ten metres.</summary>
    public bool Warp(Vector3 place)
    {
        if (Surface?.Nearest(place, within: 10, out var found) != true) return false;
        Transform.Position = found;
        Search();
        return true;
    }

    protected override void OnFrame()
    {
        if (HasPath && IsAstray()) Search();
        while (HasPath && Flat(path[next] - Transform.Position).Length() < (next == path.Count - 1 ? StoppingDistance : Radius + StoppingDistance)) next++;
        var wanted = Vector3.Zero;
        if (HasPath)
        {
            var way = Flat(path[next] - Transform.Position);
            // Slow enough to stop at the end.
            var speed = Math.Min(Speed, MathF.Sqrt(2 * Acceleration * Math.Max(0, RemainingDistance - StoppingDistance)) + 0.1f);
            wanted = Vector3.Normalize(way) * speed;
        }
        DesiredVelocity = Maths.MoveTowards(DesiredVelocity, wanted, Acceleration * Clock.FrameTime);
        if (MovesObject && DesiredVelocity.LengthSquared() > 1e-6f) MoveObject();
    }

    /// <summary>Whether it was pushed off its way, or swung wide of a corner: another way may be better from here.</summary>
    private bool IsAstray()
    {
        var (from, to) = (next > 0 ? path[next - 1] : searchedFrom, path[next]);
        var (leg, place) = (Flat(to - from), Flat(Transform.Position - from));
        var along = Math.Clamp(Vector3.Dot(place, leg) / Math.Max(leg.LengthSquared(), 1e-4f), 0, 1);
        return Vector3.Distance(place, leg * along) > Radius + StoppingDistance;
    }

    private void Search()
    {
        next = 0;
        path.Clear();
        if (destination is not { } goal) return;
        searchedFrom = Transform.Position;
        surface?.FindPath(searchedFrom, goal, path);
    }

    private void MoveObject()
    {
        var turn = Maths.RotateTowards(Transform.Rotation, Maths.LookRotation(DesiredVelocity), TurnRate * Clock.FrameTime);
        var place = Transform.Position + DesiredVelocity * Clock.FrameTime;
        if (Surface?.Nearest(place, within: 0, out var ground) == true) place.Y = ground.Y;
        Transform.SetPose(place, turn);
    }

    private static Vector3 Flat(Vector3 way) => way with { Y = 0 };
}
