namespace Orvo.Engine.Graphics;

/// <summary>How much of the sky behind them the painted clouds hide. Follows Shaders/Sky.glsl step by step.</summary>
internal static class CloudCover
{
    /// <param name="way">The direction in which one looks.</param>
    /// <param name="clouds">How cloudy the whole sky is, 0 to 1.</param>
    /// <returns>0 for clear sky, 1 where nothing is seen through.</returns>
    public static float At(Vector3 way, float clouds)
    {
        if (clouds <= 0 || way.Y <= 0.02f) return 0;
        var p = new Vector2(way.X, way.Z) / (way.Y + 0.12f) * 1.1f;
        var (thick, part) = (0f, 0.5f);
        for (var i = 0; i < 6; i++)
        {
            thick += part * Noise(p);
            p = new Vector2(1.6f * p.X - 1.2f * p.Y, 1.2f * p.X + 1.6f * p.Y) + new Vector2(3.1f);
            part *= 0.5f;
        }
        return Maths.Smooth(Math.Clamp((thick - (0.72f - clouds * 0.42f)) / (0.23f + clouds * 0.12f), 0, 1));
    }

    private static float Noise(Vector2 p)
    {
        var i = new Vector2(MathF.Floor(p.X), MathF.Floor(p.Y));
        var f = p - i;
        f = f * f * f * (f * (f * 6 - new Vector2(15)) + new Vector2(10));
        return float.Lerp(float.Lerp(Hash(i), Hash(i + Vector2.UnitX), f.X), float.Lerp(Hash(i + Vector2.UnitY), Hash(i + Vector2.One), f.X), f.Y);
    }

    private static float Hash(Vector2 p)
    {
        p = new Vector2(Part(p.X * 123.34f), Part(p.Y * 456.21f));
        p += new Vector2(Vector2.Dot(p, p + new Vector2(45.32f)));
        return Part(p.X * p.Y);
    }

    private static float Part(float x) => x - MathF.Floor(x);
}
