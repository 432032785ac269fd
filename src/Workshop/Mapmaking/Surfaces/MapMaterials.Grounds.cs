using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

internal static partial class MapMaterials
{
    /// <summary>Broken stone in tar, with hair cracks: fine enough to be seen from a standing car, and so even that nobody notices how it repeats.</summary>
    private static void Asphalt(SKCanvas canvas)
    {
        const int Size = 512;
        Speckle(canvas, "#EFEFEF", 60000, 34, 2);
        var random = new Random(19);
        using var paint = new SKPaint { IsAntialias = true };
        for (var i = 0; i < 2600; i++)
        {
            paint.Color = (i % 3 == 0 ? SKColors.Black : SKColors.White).WithAlpha((byte)random.Next(20, 62));
            canvas.DrawCircle(random.Next(Size), random.Next(Size), 0.7f + 0.7f * random.NextSingle(), paint);
        }
        paint.StrokeWidth = 0.9f;
        for (var i = 0; i < 9; i++)
        {
            paint.Color = SKColors.Black.WithAlpha((byte)random.Next(30, 60));
            var (x, y, turn) = ((float)random.Next(Size), (float)random.Next(Size), random.NextSingle() * MathF.Tau);
            for (var bend = random.Next(6, 18); bend > 0; bend--)
            {
                turn += (random.NextSingle() - 0.5f) * 1.3f;
                var (right, down) = (7 * MathF.Cos(turn), 7 * MathF.Sin(turn));
                // Lines that leave the picture on one side go on at the opposite side, so that the picture repeats without a seam.
                foreach (var shift in (ReadOnlySpan<int>)[-Size, 0, Size])
                    foreach (var lift in (ReadOnlySpan<int>)[-Size, 0, Size]) canvas.DrawLine(x + shift, y + lift, x + shift + right, y + lift + down, paint);
                (x, y) = (x + right, y + down);
            }
        }
    }

    /// <summary>Slabs of concrete as long as a car, with tar between them; in a picture of 9 m.</summary>
    private static void Apron(SKCanvas canvas)
    {
        const int Slab = 256;
        Speckle(canvas, "#EDEDED", 14000, 26, 3);
        var random = new Random(31);
        using var paint = new SKPaint { IsAntialias = true };
        for (var i = 0; i < 4; i++)
        {
            var place = SKRect.Create(i % 2 * Slab, i / 2 * Slab, Slab, Slab);
            paint.Color = (i is 0 or 3 ? SKColors.Black : SKColors.White).WithAlpha(16);
            canvas.DrawRect(place, paint);
            // Oil and rubber.
            for (var spot = 0; spot < 5; spot++)
            {
                paint.Color = SKColors.Black.WithAlpha((byte)random.Next(6, 20));
                var (x, y) = (place.Left + 40 + random.Next(Slab - 80), place.Top + 40 + random.Next(Slab - 80));
                canvas.DrawOval(x, y, 8 + random.Next(28), 6 + random.Next(20), paint);
            }
        }
        paint.Color = SKColors.Black.WithAlpha(105);
        for (var i = 0; i < 2; i++)
        {
            canvas.DrawRect(i * Slab, 0, 4, Slab * 2, paint);
            canvas.DrawRect(0, i * Slab, Slab * 2, 4, paint);
        }
    }

    /// <summary>Steel plates with bolts in their corners and a tread that grips; in a picture of 4.5 m.</summary>
    private static void Plates(SKCanvas canvas)
    {
        const int Plate = 256, Tread = 32;
        Speckle(canvas, "#E8E8E8", 6000, 16, 4);
        using var paint = new SKPaint { IsAntialias = true, StrokeWidth = 5, StrokeCap = SKStrokeCap.Round };
        for (var y = 0; y < Plate * 2 / Tread; y++)
            for (var x = 0; x < Plate * 2 / Tread; x++)
            {
                var (left, top, lean) = (x * Tread + Tread / 2, y * Tread + Tread / 2, (x + y) % 2 == 0 ? 7 : -7);
                paint.Color = SKColors.Black.WithAlpha(26);
                canvas.DrawLine(left - 7, top - lean + 2, left + 7, top + lean + 2, paint);
                paint.Color = SKColors.White.WithAlpha(90);
                canvas.DrawLine(left - 7, top - lean, left + 7, top + lean, paint);
            }
        for (var i = 0; i < 4; i++)
        {
            var (left, top) = (i % 2 * Plate, i / 2 * Plate);
            paint.Color = (i is 0 or 3 ? SKColors.Black : SKColors.White).WithAlpha(22);
            canvas.DrawRect(left, top, Plate, Plate, paint);
            paint.Color = SKColors.Black.WithAlpha(130);
            canvas.DrawRect(left, top, Plate, 4, paint);
            canvas.DrawRect(left, top, 4, Plate, paint);
            foreach (var x in new[] { 18, Plate - 14 })
                foreach (var y in new[] { 18, Plate - 14 }) canvas.DrawCircle(left + x, top + y, 5, paint);
        }
    }
}
