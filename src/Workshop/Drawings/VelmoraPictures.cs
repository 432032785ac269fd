/*
 * Paints a landscape from back to front on one canvas: sky, glow, sun, four ranges of hills,
 * ground, then road. Later layers cover the lower parts of earlier ones, so the order of the calls
 * matters. One number picks the colours and seeds the random shapes, so it gives the same hills
 * each time.
 */
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>Pictures for banners: an evening road, seen from the driver's seat.</summary>
internal static class VelmoraPictures
{
    /// <summary>
    /// Everything is laid out in units of 1920 by 1080 and shrunk by the canvas, here to 1280 by
    /// 720 pixels.
    /// </summary>
    private const float Scale = 2f / 3;
    private const int Width = 1920;
    private const int Height = 1080;
    private const float Horizon = 560;

    private static readonly (string High, string Low, string Sun)[] Lights =
    [
        ("#1C2B4A", "#FF9A5C", "#FFE0B0"),
        ("#23204A", "#E8607A", "#FFD0C0"),
        ("#0E1830", "#3A6FA8", "#D8ECFF"),
    ];

    /// <summary>Each number has its own hills, and one of three lights.</summary>
    public static Sprite? Make(string name) => !int.TryParse(name, out var art) ? null : Draw((int)(Width * Scale), (int)(Height * Scale), canvas =>
    {
        // The remainder picks the light: 1 and 4 share one but differ in their hills, as the whole
        // number is the seed.
        var (high, low, sun) = Lights[art % Lights.Length];
        canvas.Scale(Scale);
        Evening(canvas, Color.Hex(high), Color.Hex(low), Color.Hex(sun), new Random(art));
    });

    private static void Evening(SKCanvas canvas, Color high, Color low, Color sun, Random random)
    {
        // The sky reaches 2 units below the horizon, where the ground later covers it, so no gap
        // shows between them.
        using (var sky = Fade(new(0, 0), new(0, Horizon), high, Color.Lerp(high, low, 0.55f), low)) canvas.DrawRect(0, 0, Width, Horizon + 2, sky);
        var at = new SKPoint(1240, Horizon - 70);
        // Both ends have the sun's colour and differ only in alpha, so the glow fades out without
        // changing its hue.
        SKColor[] glows = [Paint(sun.WithAlpha(0.75f)), Paint(sun.WithAlpha(0))];
        using (var glow = new SKPaint().Use(SKShader.CreateRadialGradient(at, 620, glows, SKShaderTileMode.Clamp)))
            canvas.DrawRect(0, 0, Width, Horizon + 2, glow);
        using (var disc = Fill(Color.Lerp(sun, Color.White, 0.5f))) canvas.DrawCircle(at, 74, disc);

        for (var range = 0; range < 4; range++)
        {
            // From far to near, ranges stand lower, flatter and with narrower humps: the base goes
            // from 410 to 536, the roughness from 130 to 58.
            using var hills = Hills(random, Horizon - 150 + range * 42, 130 - range * 24, 260 - range * 40);
            using var paint = Fill(Color.Lerp(low, high * 0.55f, 0.35f + range * 0.2f));
            canvas.DrawPath(hills, paint);
        }
        using (var ground = Fade(new(0, Horizon), new(0, Height), Color.Lerp(high, low, 0.25f) * 0.5f, high * 0.3f))
            canvas.DrawRect(0, Horizon, Width, Height - Horizon, ground);
        Road(canvas, new SKPoint(1130, Horizon), low, high);
    }

    private static SKPath Hills(Random random, float height, float rough, float step)
    {
        var path = new SKPath();
        path.MoveTo(0, Height);
        path.LineTo(0, height);
        for (var x = 0f; x < Width;)
        {
            // A hump is 0.6 to 1.6 steps wide, so x always grows and the loop ends, at or beyond
            // the right edge.
            var next = x + step * (0.6f + random.NextSingle());
            var peak = height - rough * random.NextSingle();
            // Both control points lie at the peak's height, which rounds the hump; the curve
            // itself stays below them.
            path.CubicTo(x + (next - x) * 0.4f, peak, x + (next - x) * 0.6f, peak, next, height - rough * 0.3f * random.NextSingle());
            x = next;
        }
        path.LineTo(Width, Height);
        path.Close();
        return path;
    }

    private static void Road(SKCanvas canvas, SKPoint end, Color low, Color high)
    {
        using var asphalt = Fade(new(0, Horizon), new(0, Height), Color.Lerp(high, low, 0.4f) * 0.6f, Color.Hex("#12161D"));
        Draw(0, Width * 0.62f, 1, 0, asphalt);
        using var line = Fill(Color.Lerp(low, Color.White, 0.6f).WithAlpha(0.85f));
        Draw(-Width * 0.57f, Width * 0.012f, 1, 0, line);
        Draw(Width * 0.57f, Width * 0.012f, 1, 0, line);
        // All dashes have the same length on the road and are shortened by perspective.
        for (var distance = 1f; distance < 60; distance += 2) Draw(0, Width * 0.01f, 1 / distance, 1 / (distance + 0.9f), line);

        void Draw(float middle, float half, float from, float to, SKPaint paint)
        {
            using var strip = Strip(end, middle, half, from, to);
            canvas.DrawPath(strip, paint);
        }
    }

    /// <summary>A part of the ground that runs to the point where all lines meet; 1 is at the lower edge, 0 at the horizon.</summary>
    private static SKPath Strip(SKPoint end, float middle, float half, float from, float to)
    {
        var path = new SKPath();
        path.AddPoly([Point(-half, from), Point(half, from), Point(half, to), Point(-half, to)]);
        return path;

        // At 1 the strip's middle lies at 768 plus its offset, at 0 everything meets in the end
        // point. A dash at distance 2 has nearness 0.5, halfway down from the horizon, at half its
        // width.
        SKPoint Point(float side, float near) => new(end.X + (Width * 0.4f - end.X + middle + side) * near, end.Y + (Height - end.Y) * near);
    }
}
