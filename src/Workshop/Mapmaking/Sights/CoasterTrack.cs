using Orvo.Game.World.Machines;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>The track of a roller coaster as points at even distances, relative to the coaster's own place.</summary>
internal static class CoasterTrack
{
    /// <summary>Metres between two points of the track.</summary>
    public const float Step = 2;

    /// <summary>Corners as [x, height, z]: up a long hill, down over the street, through a bend that leans, over two humps and home.</summary>
    private static readonly Vector3[] Corners =
    [
        new(-48, 5, -26), new(-51, 9.5f, -6), new(-51, 17, 14), new(-49, 25, 34), new(-38, 31, 47), new(-22, 31, 50), new(-6, 21, 50), new(10, 11, 50),
        new(26, 9.5f, 47), new(37, 15, 35), new(38, 18, 18), new(37, 11, 2), new(38, 9.5f, -12), new(36, 16, -27), new(26, 20, -42), new(9, 14, -51),
        new(-8, 6, -52), new(-22, 10, -52), new(-36, 6.5f, -48), new(-46, 4.5f, -39),
    ];

    public static readonly Vector3[] Points = Space();

    public static Vector3 At(float along, out Vector3 way, out Vector3 up)
    {
        var (i, count) = ((int)MathF.Floor(along / Step), Points.Length);
        var (a, b) = (Points[(i % count + count) % count], Points[((i + 1) % count + count) % count]);
        way = Vector3.Normalize(b - a);
        // The track leans into bends.
        var turn = Points[((i + 4) % count + count) % count] + Points[((i - 3) % count + count) % count] - a - b;
        up = Vector3.Normalize(Vector3.UnitY + (turn with { Y = 0 }) * 0.22f);
        return Vector3.Lerp(a, b, along / Step - i);
    }

    private static Vector3[] Space()
    {
        const int Fine = 4000;
        var (path, points) = (new SplinePath(Corners, isClosed: true), new List<Vector3>());
        var (last, walked) = (path.EvaluateByTime(0), Step);
        for (var i = 0; i < Fine; i++)
        {
            var next = path.EvaluateByTime(i / (float)Fine);
            walked += Vector3.Distance(last, next);
            last = next;
            if (walked < Step) continue;
            points.Add(next);
            walked -= Step;
        }
        return [.. points];
    }
}
