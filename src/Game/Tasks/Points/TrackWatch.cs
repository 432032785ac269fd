using Orvo.Game.Match.Routes;

namespace Orvo.Game.Tasks.Points;

/// <summary>Watches whether a driver keeps to the way. A short cut to a later part of the way counts as leaving it.</summary>
/// <param name="leeway">Metres beside the way that he may use all the same.</param>
public sealed class TrackWatch(CurvePath path, float leeway = 0)
{
    /// <summary>Metres of the way that a car may pass between two looks.</summary>
    private const float Leap = 30;

    // How many points of the way a car may pass between two looks.
    private readonly int window = Math.Max(2, (int)(Leap * path.curvePoints.Count / Math.Max(Leap, path.length)));
    // The farthest point to which the driver has come without leaving anything out.
    private int reached;

    /// <summary>Whether the driver has come near the end without leaving anything out.</summary>
    public bool IsAtEnd => reached >= path.curvePoints.Count - window;

    /// <summary>The part of the way that is done, 0 to 1.</summary>
    public float Share => reached / Math.Max(1f, path.curvePoints.Count - 1);

    /// <returns>Whether the driver is on the way.</returns>
    public bool Look(Vector3 place)
    {
        var (best, nearest) = ((path.pathWidth + leeway) * (path.pathWidth + leeway), -1);
        for (var i = Math.Min(reached + window, path.curvePoints.Count - 1); i >= 0; i--)
            if (Vector3.DistanceSquared(path.curvePoints[i], place) is var away && away < best) (best, nearest) = (away, i);
        reached = Math.Max(reached, nearest);
        return nearest >= 0;
    }
}
