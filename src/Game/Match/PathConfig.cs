namespace Orvo.Game.Match;

/// <summary>A route between two lines along the road's edges.</summary>
public sealed class PathConfig
{
    public bool isLooped;
    public int lapCount = 1;
    /// <summary>Both have equally many points, side by side.</summary>
    public BorderSpline leftBorderSpline = new([]);
    public BorderSpline rightBorderSpline = new([]);
    /// <summary>A line drawn on the road for the player, if any.</summary>
    public BorderSpline? waypointSpline;
    /// <summary>The lines are followed from their last points to their first. No route of the game has this set.</summary>
    public bool reverse;
    public Transform spawnPointsParent = null!;
    /// <summary>The line across the road at which every lap ends; after the last one it is the finish.</summary>
    public Transform finishPoint = null!;
    /// <summary>What counts as a wrong way here: leaving the road, cutting it short, driving backwards. On all routes of the game it is all three.</summary>
    public bool checkCarOnPath = true;
    public bool checkTryingToCut = true;
    public bool checkWrongDirection = true;
    /// <summary>After this route another one is driven, the one with the number <see cref="nextPathIndex"/>.</summary>
    public bool hasNextPath;
    public int nextPathIndex;

    /// <summary>Metres of road from the start to the end of the last lap.</summary>
    public float Length => (leftBorderSpline.Length + rightBorderSpline.Length) / 2 * (isLooped ? lapCount : 1);
}

/// <summary>A line through the world as its points.</summary>
public sealed class BorderSpline(Vector3[] points)
{
    public int Count => points.Length;
    public Vector3 this[int index] => points[index];
    public float Length => points.Zip(points.Skip(1), Vector3.Distance).Sum();
}
