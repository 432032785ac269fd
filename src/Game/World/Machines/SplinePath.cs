namespace Orvo.Game.World.Machines;

/// <summary>A smooth way through points. Each stretch between two of them takes the same time, so points that lie evenly make an even ride.</summary>
public sealed class SplinePath
{
    // Every third one is a point of the way. The two between such points bend the stretch from one to the next.
    private readonly Vector3[] anchorPointsWithTangents;

    /// <param name="isClosed">The last point leads back to the first.</param>
    /// <param name="tension">How far each bend reaches towards its neighbours.</param>
    public SplinePath(IReadOnlyList<Vector3> anchorPoints, bool isClosed = false, float tension = 0.5f)
    {
        var (count, stretches) = (anchorPoints.Count, isClosed ? anchorPoints.Count : anchorPoints.Count - 1);
        anchorPointsWithTangents = new Vector3[3 * stretches + 1];
        for (var i = 0; i <= stretches; i++)
        {
            var (before, next) = isClosed ? (At(i - 1), At(i + 1)) : (anchorPoints[Math.Max(i - 1, 0)], anchorPoints[Math.Min(i + 1, count - 1)]);
            var tangent = (next - before) * (tension / 3);
            anchorPointsWithTangents[3 * i] = At(i);
            if (i > 0) anchorPointsWithTangents[3 * i - 1] = At(i) - tangent;
            if (i < stretches) anchorPointsWithTangents[3 * i + 1] = At(i) + tangent;
        }

        Vector3 At(int index) => anchorPoints[(index + count) % count];
    }

    /// <param name="time">1 is a whole lap. Times above 1 or below 0 belong to the next laps or those before.</param>
    public Vector3 EvaluateByTime(float time)
    {
        var (a, b, c, d, t) = StretchAt(time);
        var u = 1 - t;
        return u * u * u * a + 3 * u * u * t * b + 3 * u * t * t * c + t * t * t * d;
    }

    /// <summary>The direction of the way at some time. The longer this vector, the faster the ride is there.</summary>
    public Vector3 EvaluateDirectionByTime(float time)
    {
        var (a, b, c, d, t) = StretchAt(time);
        var u = 1 - t;
        return 3 * u * u * (b - a) + 6 * u * t * (c - b) + 3 * t * t * (d - c);
    }

    private (Vector3 A, Vector3 B, Vector3 C, Vector3 D, float T) StretchAt(float time)
    {
        var points = anchorPointsWithTangents;
        var along = Maths.Repeat(time, 1) * ((points.Length - 1) / 3);
        var first = Math.Min(3 * (int)along, points.Length - 4);
        return (points[first], points[first + 1], points[first + 2], points[first + 3], along - first / 3);
    }
}
