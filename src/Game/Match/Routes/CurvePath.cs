namespace Orvo.Game.Match.Routes;

/// <summary>A way over a map, as wide as drivers may stray from it.</summary>
public class CurvePath
{
    /// <summary>The places that a designer chose, in driving order. Nothing in the game reads them: the line counts.</summary>
    public List<Vector3> anchorPoints = [];

    /// <summary>The line through them, its points a few metres apart.</summary>
    public List<Vector3> curvePoints = [];

    /// <summary>Metres to each side.</summary>
    public float pathWidth = 5;

    /// <summary>In whole metres.</summary>
    public int length;

    /// <summary>How much of the way lies before a place beside it, from 0 to 1.</summary>
    public float ShareAt(Vector3 worldPoint) => (float)FindClosest(worldPoint) / curvePoints.Count;

    private int FindClosest(Vector3 worldPoint)
    {
        var (best, nearest) = (float.MaxValue, 0);
        for (var i = 0; i < curvePoints.Count; i++)
            if (Vector3.DistanceSquared(curvePoints[i], worldPoint) is var away && away < best) (best, nearest) = (away, i);
        return nearest;
    }

    /// <summary>The way as a route between the two edges of its road, shifted to the right by this many metres.</summary>
    public PathConfig ToRoute(float beside = 0)
    {
        // Metres of the width that lie beside the road.
        const float Verge = 3;
        // A way closes when its ends are fewer metres apart.
        const float Closed = 10;
        var half = pathWidth - Verge;
        return new PathConfig
        {
            leftBorderSpline = Side(beside - half),
            rightBorderSpline = Side(beside + half),
            isLooped = Vector3.Distance(curvePoints[0], curvePoints[^1]) < Closed,
        };

        BorderSpline Side(float aside) => new([.. curvePoints.Select((point, i) =>
        {
            var way = Vector3.Normalize(curvePoints[Math.Min(i + 1, curvePoints.Count - 1)] - curvePoints[Math.Max(i - 1, 0)]);
            return point + aside * Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
        })]);
    }
}
