namespace Orvo.Game.World.Ropes;

/// <summary>One of the points that make up a rope. Where it was a step ago tells how fast it is.</summary>
/// <param name="lockFactor">0 is held, 1 is free.</param>
public sealed class Point(Vector3 position, float lockFactor)
{
    public Vector3 Position = position, PreviousPosition = position;
    public float LockFactor { get; } = Math.Clamp(lockFactor, 0, 1);
}

/// <summary>
/// A cable that hangs, is dragged and lies on the ground, as a row of points that keep their distance. It unwinds as its ends move apart, and always has a
/// little slack.
/// </summary>
public sealed class Rope
{
    /// <summary>Metres a second squared.</summary>
    private const float Gravity = 9;
    /// <summary>The share of its speed that a point keeps in a step.</summary>
    private const float Damping = 0.9f;
    /// <summary>The rope's length for each metre between its ends.</summary>
    private const float Spare = 1.03f;
    private const int IterationCount = 3;

    /// <summary>The least distance between two neighbouring points, in metres.</summary>
    private readonly float shortest;

    public Rope(Vector3 start, Vector3 end, int count, float radius)
    {
        (Radius, shortest) = (radius, Vector3.Distance(start, end) / count);
        Points = [.. Enumerable.Range(0, count).Select(i => new Point(Vector3.Lerp(start, end, i / (count - 1f)), i == 0 || i == count - 1 ? 0 : 1))];
    }

    public Point[] Points { get; }
    public float Radius { get; }

    /// <summary>Whether any part of the rope still moves.</summary>
    public bool IsMoving { get; private set; } = true;

    /// <summary>From one end to the other in a straight line.</summary>
    public float CurrentLength => Vector3.Distance(Points[0].Position, Points[^1].Position);

    /// <summary>Moves the rope on by a physics step, with its ends held at two places.</summary>
    /// <param name="ground">The height on which it comes to lie.</param>
    public void Step(Vector3 start, Vector3 end, float ground, float seconds)
    {
        (Points[0].Position, Points[^1].Position) = (start, end);
        foreach (var point in Points)
        {
            var speed = (point.Position - point.PreviousPosition) * Damping;
            point.PreviousPosition = point.Position;
            point.Position += (speed - Vector3.UnitY * (Gravity * seconds * seconds)) * point.LockFactor;
        }
        var apart = Math.Max(shortest, CurrentLength * Spare / (Points.Length - 1));
        for (var pass = 0; pass < IterationCount; pass++)
            for (var i = 1; i < Points.Length; i++) Hold(Points[i - 1], Points[i], apart);
        IsMoving = false;
        foreach (var point in Points)
        {
            point.Position.Y = Math.Max(point.Position.Y, ground + Radius);
            IsMoving |= Vector3.DistanceSquared(point.Position, point.PreviousPosition) > 1e-7f;
        }
    }

    private static void Hold(Point first, Point second, float apart)
    {
        var (middle, offset) = ((first.Position + second.Position) / 2, first.Position - second.Position);
        var length = offset.Length();
        if (length < 1e-5f) return;
        offset *= apart / 2 / length;
        first.Position = Vector3.Lerp(first.Position, middle + offset, first.LockFactor);
        second.Position = Vector3.Lerp(second.Position, middle - offset, second.LockFactor);
    }
}
