namespace Orvo.Engine.Graphics;

/// <summary>Rides along a smooth track through points, such as a camera car beside the road.</summary>
public sealed class TrackCamera : VirtualCamera
{
    private Vector3[] points = [];
    /// <summary>Metres from the first point to the end of each of the short parts into which the track is divided.</summary>
    private float[] distances = [];

    /// <summary>The points of the track in the world.</summary>
    public IReadOnlyList<Vector3> Track
    {
        get => points;
        set
        {
            points = [.. value];
            distances = new float[Math.Max(0, (points.Length - 1) * Parts + 1)];
            for (var i = 1; i < distances.Length; i++)
                distances[i] = distances[i - 1] + Vector3.Distance(Between((i - 1f) / Parts), Between((float)i / Parts));
        }
    }

    /// <summary>Pieces between two points of the track, whose lengths are measured.</summary>
    private const int Parts = 12;

    /// <summary>Metres along the track.</summary>
    public float Position { get; set; }

    /// <summary>Metres a second that it moves by itself.</summary>
    public float Speed { get; set; }

    /// <summary>Keeps abreast of what it follows, whatever its speed. No camera of the game does so.</summary>
    public bool StaysNearTarget { get; set; }

    public float Length => distances.Length > 0 ? distances[^1] : 0;

    /// <summary>The place so many metres along the track.</summary>
    public Vector3 At(float distance)
    {
        if (points.Length < 2) return points.Length == 1 ? points[0] : Transform.Position;
        var i = Array.BinarySearch(distances, Math.Clamp(distance, 0, Length));
        if (i < 0) i = ~i;
        if (i == 0) return points[0];
        var share = Maths.Fraction(distances[i - 1], distances[i], distance);
        return Between((i - 1 + share) / Parts);
    }

    protected override Vector3? Stand()
    {
        if (points.Length == 0) return null;
        if (StaysNearTarget && Follow?.Object.Alive() is not null) Position = Nearest(Follow.Position);
        else Position = Math.Clamp(Position + Speed * Clock.FrameTime, 0, Length);
        return At(Position);
    }

    /// <summary>How many metres along the track it comes nearest to the target.</summary>
    private float Nearest(Vector3 target)
    {
        var (best, found) = (float.MaxValue, 0);
        for (var i = 0; i < distances.Length; i++)
        {
            var far = Vector3.DistanceSquared(Between((float)i / Parts), target);
            if (far < best) (best, found) = (far, i);
        }
        return distances[found];
    }

    /// <summary>A curve through all points; whole numbers are the points themselves.</summary>
    private Vector3 Between(float at)
    {
        var i = Math.Clamp((int)at, 0, points.Length - 2);
        var t = at - i;
        var (a, b, c, d) = (points[Math.Max(0, i - 1)], points[i], points[i + 1], points[Math.Min(points.Length - 1, i + 2)]);
        // Slopes that heed how far the points lie apart: no loops where a short stretch meets a long one.
        var length = Vector3.Distance(b, c);
        var start = (c - a) * (length / Math.Max(1e-5f, length + Vector3.Distance(a, b)));
        var end = (d - b) * (length / Math.Max(1e-5f, length + Vector3.Distance(c, d)));
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * b + (t3 - 2 * t2 + t) * start + (3 * t2 - 2 * t3) * c + (t3 - t2) * end;
    }
}
