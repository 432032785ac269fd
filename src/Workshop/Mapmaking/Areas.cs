namespace Orvo.Workshop.Mapmaking;

/// <summary>Measures outlines of pieces of ground. Their corners are [x, z].</summary>
internal static class Areas
{
    /// <summary>The least and the greatest x and z of an outline.</summary>
    public static (Vector2 Low, Vector2 High) Reach(float[][] outline)
    {
        var points = outline.Select(point => new Vector2(point[0], point[1]));
        return (points.Aggregate(Vector2.Min), points.Aggregate(Vector2.Max));
    }

    /// <summary>How far a place is from an outline; below zero inside.</summary>
    public static float Distance(float[][] outline, Vector2 place)
    {
        var (nearest, inside) = (float.MaxValue, false);
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (new Vector2(outline[i][0], outline[i][1]), new Vector2(outline[(i + 1) % outline.Length][0], outline[(i + 1) % outline.Length][1]));
            var edge = b - a;
            var t = Math.Clamp(Vector2.Dot(place - a, edge) / Math.Max(1e-6f, edge.LengthSquared()), 0, 1);
            nearest = Math.Min(nearest, Vector2.Distance(place, a + edge * t));
            if (a.Y > place.Y != b.Y > place.Y && place.X < a.X + (place.Y - a.Y) / (b.Y - a.Y) * edge.X) inside = !inside;
        }
        return inside ? -nearest : nearest;
    }
}
