using Orvo.Game.Match.Routes;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>Sees whether a driver keeps to his way. Who cuts it short is beside it, also where the way passes by again.</summary>
internal sealed class TrackWatch(CurvePath path)
{
    /// <summary>Points of the way that may lie between two looks.</summary>
    private const int Window = 12;

    private int reached;

    /// <summary>Nothing has been left out, and the end is near.</summary>
    public bool IsAtEnd => reached >= path.curvePoints.Count - Window;

    /// <returns>Whether he is on his way.</returns>
    public bool Look(Vector3 place)
    {
        var (best, nearest) = (path.pathWidth * path.pathWidth, -1);
        for (var i = Math.Min(reached + Window, path.curvePoints.Count - 1); i >= 0; i--)
            if (Vector3.DistanceSquared(path.curvePoints[i], place) is var away && away < best) (best, nearest) = (away, i);
        reached = Math.Max(reached, nearest);
        return nearest >= 0;
    }
}
