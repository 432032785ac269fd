namespace Orvo.Workshop.Carmaking.Shaping;

/// <summary>A closed shape in a flat drawing, as corner points in order.</summary>
public sealed class Outline(IReadOnlyList<Vector2> points)
{
    public IReadOnlyList<Vector2> Points => points;

    /// <summary>The opening over a wheel: half a circle, then straight down to below the road.</summary>
    public static Outline Arch(Vector2 hub, float radius, int sides) => new(
    [
        .. Enumerable.Range(0, sides + 1).Select(i => hub + radius * Direction(i * MathF.PI / sides)),
        new(hub.X - radius, -1),
        new(hub.X + radius, -1),
    ]);

    /// <summary>A polygon whose corners are rounded; a third number of a point is its own radius.</summary>
    public static Outline Rounded(float[][] corners, float radius, int steps = 3)
    {
        var points = new List<Vector2>();
        for (var i = 0; i < corners.Length; i++)
        {
            var (before, at, after) = (Place(corners[(i + corners.Length - 1) % corners.Length]), Place(corners[i]), Place(corners[(i + 1) % corners.Length]));
            var own = corners[i].Length > 2 ? corners[i][2] : radius;
            var reach = Math.Min(own, 0.48f * Math.Min((before - at).Length(), (after - at).Length()));
            if (reach < 0.004f)
            {
                points.Add(at);
                continue;
            }
            var (from, to) = (at + Vector2.Normalize(before - at) * reach, at + Vector2.Normalize(after - at) * reach);
            var turn = MathF.Acos(Math.Clamp(Vector2.Dot(Vector2.Normalize(at - from), Vector2.Normalize(to - at)), -1, 1));
            var pieces = Math.Max(1, (int)MathF.Ceiling(steps * turn / (MathF.PI / 2)));
            for (var k = 0; k <= pieces; k++)
            {
                var t = k / (float)pieces;
                points.Add(Vector2.Lerp(Vector2.Lerp(from, at, t), Vector2.Lerp(at, to, t), t));
            }
        }
        return new Outline(points);
    }

    /// <summary>The same shape with points at least this close, so that it follows the bends of any surface.</summary>
    public Outline Split(float length)
    {
        var all = new List<Vector2>();
        for (var i = 0; i < points.Count; i++)
        {
            var (from, to) = (points[i], points[(i + 1) % points.Count]);
            var pieces = Math.Max(1, (int)MathF.Ceiling((to - from).Length() / length));
            for (var k = 0; k < pieces; k++) all.Add(Vector2.Lerp(from, to, k / (float)pieces));
        }
        return new Outline(all);
    }

    public bool Contains(Vector2 point)
    {
        var inside = false;
        for (int i = 0, j = points.Count - 1; i < points.Count; j = i++)
        {
            var (a, b) = (points[i], points[j]);
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X) inside = !inside;
        }
        return inside;
    }

    /// <summary>How far a point lies from the edge.</summary>
    public float Distance(Vector2 point)
    {
        var nearest = float.MaxValue;
        for (int i = 0, j = points.Count - 1; i < points.Count; j = i++)
        {
            var edge = points[i] - points[j];
            var part = edge.LengthSquared() < 1e-12f ? 0 : Math.Clamp(Vector2.Dot(point - points[j], edge) / edge.LengthSquared(), 0, 1);
            nearest = Math.Min(nearest, (point - points[j] - edge * part).Length());
        }
        return nearest;
    }

    private static Vector2 Place(float[] corner) => new(corner[0], corner[1]);

    private static Vector2 Direction(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));
}
