namespace Orvo.Workshop.Peoplemaking;

/// <summary>Outlines on the map of a head: holes, and what is painted there.</summary>
internal static class Stencil
{
    /// <summary>An oval outline that begins at its lowest place.</summary>
    /// <param name="wide">Half its width, as "high" is half its height.</param>
    /// <param name="tilt">Degrees by which it is turned.</param>
    /// <param name="square">2 is an oval, more is boxy, less has pointed ends.</param>
    public static Vector2[] Oval(float x, float y, float wide, float high, float tilt = 0, float square = 2)
    {
        var outline = new Vector2[Math.Clamp((int)((wide + high) * 560), 10, 60)];
        var (slant, upright) = MathF.SinCos(tilt * Maths.ToRadians);
        for (var i = 0; i < outline.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / outline.Length - MathF.PI / 2);
            var at = new Vector2(MathF.Sign(cos) * MathF.Pow(MathF.Abs(cos), 2 / square) * wide, MathF.Sign(sin) * MathF.Pow(MathF.Abs(sin),
                2 / square) * high);
            outline[i] = new Vector2(x + at.X * upright - at.Y * slant, y + at.X * slant + at.Y * upright);
        }
        return outline;
    }

    public static Vector2[] Star(float x, float y, float radius) =>
        [.. Enumerable.Range(0, 10).Select(i => new Vector2(x, y) + (i % 2 == 0 ? 1 : 0.45f) * radius * Direction(i * MathF.Tau / 10))];

    /// <summary>The same on the other side of the face.</summary>
    public static Vector2[] Mirrored(Vector2[] outline) => [.. outline.Reverse().Select(static at => at with { X = -at.X })];

    /// <summary>How far a place is inside; negative outside.</summary>
    public static float Within(Vector2 at, Vector2[] outline)
    {
        var (nearest, inside) = (float.MaxValue, false);
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
            var way = b - a;
            var share = Math.Clamp(Vector2.Dot(at - a, way) / Math.Max(way.LengthSquared(), 1e-12f), 0, 1);
            nearest = Math.Min(nearest, Vector2.DistanceSquared(at, a + way * share));
            if (a.Y > at.Y != b.Y > at.Y && at.X < a.X + (at.Y - a.Y) / (b.Y - a.Y) * way.X) inside = !inside;
        }
        return inside ? MathF.Sqrt(nearest) : -MathF.Sqrt(nearest);
    }

    private static Vector2 Direction(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(-sin, cos);
    }
}
