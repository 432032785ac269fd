using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Workshop.Mapmaking.Matches;

/// <summary>
/// A race's way along the roads, cut every few metres, from the start line to its end. It also holds some road before the line, for the grid, and
/// after the end, for braking.
/// </summary>
internal sealed class Course
{
    private readonly List<Spot> spots;
    /// <summary>Metres from the first spot to each.</summary>
    private readonly float[] distances;

    public Course(List<Spot> spots, bool looped, float before, float after)
    {
        this.spots = spots;
        IsLooped = looped;
        distances = new float[spots.Count];
        for (var i = 1; i < distances.Length; i++) distances[i] = distances[i - 1] + Vector3.Distance(spots[i - 1].Place, spots[i].Place);
        Before = before;
        Length = distances[^1] - before - after;
    }

    public bool IsLooped { get; }

    /// <summary>Metres of road before the start line; 0 for a loop, where the end of the lap lies there.</summary>
    public float Before { get; }
    public float Length { get; }

    /// <summary>All spots from the line to the end.</summary>
    public IEnumerable<Spot> FromLine => spots.Where((_, i) => distances[i] >= Before - 0.01f && distances[i] <= Before + Length + 0.01f);

    /// <summary>The spot that many metres after the start line; below zero before it.</summary>
    public Spot At(float distance)
    {
        distance += Before;
        if (IsLooped) distance = Maths.Repeat(distance, distances[^1]);
        var i = Array.BinarySearch(distances, Math.Clamp(distance, 0, distances[^1]));
        if (i < 0) i = ~i;
        if (i == 0) return spots[0];
        var t = Maths.Fraction(distances[i - 1], distances[i], distance);
        var (a, b) = (spots[i - 1], spots[i]);
        return new Spot(Vector3.Lerp(a.Place, b.Place, t), Vector3.Normalize(Vector3.Lerp(a.Forward, b.Forward, t)),
            Vector3.Normalize(Vector3.Lerp(a.Right, b.Right, t)),
            a.Half + (b.Half - a.Half) * t, a.Bend + (b.Bend - a.Bend) * t, distance - Before);
    }

    /// <summary>A car's place beside the middle, looking along the way.</summary>
    public Stand StandAt(float distance, float across)
    {
        var spot = At(distance);
        return new Stand(spot.At(across), MathF.Atan2(spot.Forward.X, spot.Forward.Z) * Maths.ToDegrees);
    }
}
