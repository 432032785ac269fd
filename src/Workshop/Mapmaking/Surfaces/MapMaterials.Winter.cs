using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

internal static partial class MapMaterials
{
    /// <summary>
    /// Pixels of the picture across a lane and along it. The graphics card chooses a smaller size of the picture by its length on the screen: with
    /// more pixels along the road, both tracks would blur into one grey 70 m ahead of the car.
    /// </summary>
    private const int TracksWide = 512, TracksLong = 256;

    /// <summary>One lane from line to line, 16 m of it: white at its sides and in the middle, and two tracks of wet asphalt.</summary>
    private static void Tracks(SKCanvas canvas)
    {
        const int Width = 256, Length = 1024;
        canvas.Clear(SKColor.Parse("#DDE4EC"));
        canvas.Scale(TracksWide / (float)Width, TracksLong / (float)Length);
        var random = new Random(27);
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeCap = SKStrokeCap.Butt };
        // Each pass of a car is a little beside the one before.
        for (var pass = 0; pass < 15; pass++)
        {
            var (shift, phase, sway) = ((random.NextSingle() - 0.5f) * 30, random.NextSingle() * MathF.Tau, 3 + random.NextSingle() * 9);
            (paint.Color, paint.StrokeWidth) = (SKColor.Parse("#4C545F").WithAlpha((byte)random.Next(26, 56)), 12 + random.NextSingle() * 13);
            foreach (var track in (ReadOnlySpan<float>)[0.285f, 0.715f])
            {
                using var line = new SKPath();
                for (var y = -32; y <= Length + 32; y += 16)
                {
                    var x = Width * track + shift + sway * MathF.Sin(y * MathF.Tau / Length + phase) + 0.3f * sway * MathF.Sin(y * 3 * MathF.Tau / Length + phase);
                    if (y < 0) line.MoveTo(x, y);
                    else line.LineTo(x, y);
                }
                canvas.DrawPath(line, paint);
            }
        }
        Clods(canvas, random, Width, Length, 900);
    }

    /// <summary>Snow that the wind has blown into soft flat waves, each with a blue shaded side.</summary>
    private static void Drifts(SKCanvas canvas)
    {
        const int Size = 512;
        canvas.Clear(SKColor.Parse("#F1F3F6"));
        var random = new Random(29);
        using var paint = new SKPaint { IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 7) };
        for (var i = 0; i < 90; i++)
        {
            var (x, y, wide, high) = (random.Next(Size), random.Next(Size), 30 + random.Next(70), 5 + random.Next(12));
            foreach (var shift in (ReadOnlySpan<int>)[-Size, 0, Size])
                foreach (var lift in (ReadOnlySpan<int>)[-Size, 0, Size])
                {
                    if (x + shift is < -140 or > Size + 140 || y + lift is < -60 or > Size + 60) continue;
                    paint.Color = SKColor.Parse("#8FA6C4").WithAlpha(70);
                    canvas.DrawOval(x + shift, y + lift + high * 0.8f, wide, high, paint);
                    paint.Color = SKColors.White.WithAlpha(110);
                    canvas.DrawOval(x + shift, y + lift - high * 0.3f, wide, high * 0.8f, paint);
                }
        }
    }

    /// <summary>Where tracks cross: snow and wet asphalt in streaks that lead everywhere.</summary>
    private static void Slush(SKCanvas canvas)
    {
        const int Size = 512;
        canvas.Clear(SKColor.Parse("#BCC4CE"));
        var random = new Random(28);
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke };
        for (var i = 0; i < 70; i++)
        {
            var (x, y, turn) = (random.Next(Size), random.Next(Size), random.NextSingle() * MathF.Tau);
            var (right, down) = (220 * MathF.Cos(turn), 220 * MathF.Sin(turn));
            (paint.Color, paint.StrokeWidth) = (SKColor.Parse(i % 3 == 0 ? "#EEF2F7" : "#59616C").WithAlpha((byte)random.Next(18, 46)), 14 + random.Next(26));
            foreach (var shift in (ReadOnlySpan<int>)[-Size, 0, Size])
                foreach (var lift in (ReadOnlySpan<int>)[-Size, 0, Size])
                    canvas.DrawLine(x + shift, y + lift, x + shift + right, y + lift + down, paint);
        }
        Clods(canvas, random, Size, Size, 700);
    }

    /// <summary>Bits of snow and dirt that tyres have thrown about.</summary>
    private static void Clods(SKCanvas canvas, Random random, int width, int height, int count)
    {
        using var paint = new SKPaint { IsAntialias = true };
        for (var i = 0; i < count; i++)
        {
            paint.Color = SKColor.Parse(i % 4 == 0 ? "#69717C" : "#F6F9FC").WithAlpha((byte)random.Next(30, 120));
            var (x, y, size) = (random.Next(width), random.Next(height), 0.8f + random.NextSingle() * 2.4f);
            foreach (var shift in (ReadOnlySpan<int>)[0, x < 4 ? width : -width]) canvas.DrawOval(x + shift, y, size, size * 1.5f, paint);
        }
    }
}
