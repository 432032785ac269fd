namespace Orvo.Game.Match.Routes;

/// <summary>A way over a map, as wide as drivers may stray from it.</summary>
public class CurvePath
{
    /// <summary>The places that a designer chose, in driving order.</summary>
    public List<Vector3> anchorPoints = [];

    /// <summary>The line through them, its points a few metres apart.</summary>
    public List<Vector3> curvePoints = [];

    /// <summary>Metres to each side.</summary>
    public float pathWidth = 5;

    /// <summary>In whole metres.</summary>
    public int length;

    /// <summary>The first of the nearest points of the line.</summary>
    public Vector3 FindClosestPoint(Vector3 worldPoint)
    {
        var (best, nearest) = (float.MaxValue, 0);
        for (var i = 0; i < curvePoints.Count; i++)
            if (Vector3.DistanceSquared(curvePoints[i], worldPoint) is var away && away < best) (best, nearest) = (away, i);
        return curvePoints[nearest];
    }

    public float CalculateDistanceSqrToCurve(Vector3 worldPoint) => Vector3.DistanceSquared(FindClosestPoint(worldPoint), worldPoint);

    public bool IsInCurveRadius(Vector3 worldPoint) => CalculateDistanceSqrToCurve(worldPoint) < pathWidth * pathWidth;
}
