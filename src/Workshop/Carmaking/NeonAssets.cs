using Orvo.Game.Car.Looks;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Carmaking;

/// <summary>What cars throw onto the ground: their shade, and the glow of neon tubes.</summary>
internal static class NeonAssets
{
    private const int Width = 128, Height = 256;

    public static void Register()
    {
        Assets.Add("Neon/shadowTexture", static () => Drawing.Texture(Width, Height, Shadow, repeats: false));
        Assets.Add("Neon/neonTexture", static () => Drawing.Texture(Width, Height, Glow, repeats: false));
        Assets.Add("Neon/NeonGradient", static () => Drawing.Texture(Height, 4, Colours));
    }

    // Darkest where tyres touch the ground, softer under the floor.
    private static void Shadow(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Transparent);
        using var soft = new SKPaint { Color = SKColors.White.WithAlpha(235), IsAntialias = true }.Use(SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9));
        canvas.DrawRoundRect(22, 26, 84, 204, 14, 14, soft);
        using var hard = new SKPaint { Color = SKColors.White, IsAntialias = true }.Use(SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 3));
        foreach (var y in (ReadOnlySpan<float>)[-1, 1])
            foreach (var x in (ReadOnlySpan<float>)[-1, 1])
                canvas.DrawRoundRect(64 + x * 64 * CarShade.WheelsAcross - 9, 128 + y * 128 * CarShade.WheelsAlong - 12, 18, 24, 4, 4, hard);
    }

    // Brightest below the sills, where the tubes are.
    private static void Glow(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Transparent);
        foreach (var (inset, soft, strength) in new[] { (34, 22, 150), (30, 9, 210) })
        {
            using var tube = new SKPaint
            {
                Color = SKColors.White.WithAlpha((byte)strength),
                IsAntialias = true,
                Style = SKPaintStyle.Stroke,
                StrokeWidth = 14,
            }.Use(SKMaskFilter.CreateBlur(SKBlurStyle.Normal, soft));
            canvas.DrawRoundRect(inset, inset + 6, Width - 2 * inset, Height - 2 * inset - 12, 16, 16, tube);
        }
        // On a dark road even a faint rest at the picture's border would show as a line.
        using var border = new SKPaint { BlendMode = SKBlendMode.DstOut, IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 18 }
            .Use(SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 5));
        canvas.DrawRect(0, 0, Width, Height, border);
    }

    // All colours in turn, back to the first: neon of the second kind runs through them.
    private static void Colours(SKCanvas canvas)
    {
        SKColor[] wheel = [.. Enumerable.Range(0, 7).Select(static step => SKColor.FromHsv(step * 60 % 360, 85, 100))];
        using var paint = new SKPaint().Use(SKShader.CreateLinearGradient(default, new SKPoint(Height, 0), wheel, SKShaderTileMode.Clamp));
        canvas.DrawPaint(paint);
    }
}
