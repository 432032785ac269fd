using Orvo.Game.Data;
using Orvo.Workshop.Drawings;
using SkiaSharp;
using static Orvo.Places.Stagecraft;

namespace Orvo.Places.Halls;

/// <summary>What lies behind the prizes of a roulette: a city at night above a motorway, or a workshop after hours.</summary>
internal static class RouletteBackdrops
{
    /// <summary>The size in pixels of the picture that <see cref="Paint"/> fills.</summary>
    public const int Width = 2048, Height = 682;
    /// <summary>The picture's line at which the ground begins.</summary>
    private const int Foot = 560;

    /// <summary>Paints a backdrop in the colours of its roulette.</summary>
    public static void Paint(SKCanvas canvas, RouletteVisualConfig look)
    {
        if (look.Backdrop == RouletteBackdrop.City) City(canvas, look);
        else Workshop(canvas, look);
    }

    /// <summary>Puts what stands between the backdrop and the turning plate that carries the prizes.</summary>
    public static void Furnish(SceneObject place, RouletteVisualConfig look)
    {
        var things = new SceneObject("Things", place);
        if (look.Backdrop == RouletteBackdrop.City) Roadside(things, look);
        else TyresAndCabinets(things, look);
        StaticBatch.Merge(things, cell: 100);
    }

    private static void City(SKCanvas canvas, RouletteVisualConfig look)
    {
        using var paint = new SKPaint { IsAntialias = true };
        Shade(0, Foot, Color.Lerp(look.Deep, Color.Black, 0.45f), Color.Lerp(look.Deep, look.Main, 0.3f), Color.Lerp(look.Main, look.Second, 0.6f));
        var random = new Random(8);
        for (var i = 0; i < 170; i++) Dot(random.Next(Width), random.Next(300), 0.6f + 1.3f * random.NextSingle(), Color.White.WithAlpha(0.15f + 0.6f * random.NextSingle()));
        // A low moon lights the haze between the towers.
        paint.Use(SKShader.CreateRadialGradient(new(640, 260), 300, [Drawing.Paint(Color.White.WithAlpha(0.34f)), SKColors.Transparent], SKShaderTileMode.Clamp));
        canvas.DrawRect(0, 0, Width, Foot, paint);
        Dot(640, 260, 62, Color.Lerp(Color.White, look.Second, 0.18f));
        // Three rows of towers, the farthest first.
        for (var row = 0; row < 3; row++)
        {
            var near = row / 2f;
            var wall = Color.Lerp(Color.Lerp(look.Deep, look.Main, 0.42f), Color.Lerp(look.Deep, Color.Black, 0.55f), near);
            for (var x = -30; x < Width;)
            {
                var (width, height) = (random.Next(46, 118), random.Next(150 + (2 - row) * 60, 400 - row * 70));
                var top = Foot - height;
                Box(x, top, width, height, wall);
                if (random.Next(3) == 0) Box(x + width * 0.3f, top - 20, width * 0.4f, 20, wall);
                if (random.Next(4) == 0) Box(x + width / 2, top - 54, 2.4f, 54, wall);
                for (var y = top + 12; y < Foot - 10; y += 13)
                    for (var at = x + 8; at < x + width - 10; at += 11)
                        if (random.NextDouble() < 0.1 + 0.22 * near)
                            Box(at, y, 6, 7, Color.Lerp(random.Next(3) == 0 ? look.Second : Color.Hex("#FFD9A0"), wall, 0.55f * (1 - near) + 0.15f));
                if (row == 2 && random.Next(3) == 0) Neon(x + width * 0.2f, top + 26, width * 0.6f, random.Next(60, 130), random.Next(2) == 0 ? look.Main : look.Second);
                x += width + random.Next(0, 26);
            }
        }
        // Headlamps and tail lamps run together on the motorway.
        Box(0, Foot - 26, Width, 26, Color.Lerp(look.Deep, Color.Black, 0.7f));
        for (var i = 0; i < 90; i++)
        {
            var isRed = i % 2 == 0;
            Box(random.Next(-100, Width), Foot - (isRed ? 20 : 10) + random.Next(-2, 3), random.Next(60, 320), 2,
                (isRed ? Color.Hex("#FF4B5C") : Color.Hex("#FFF1D0")).WithAlpha(0.25f + 0.5f * random.NextSingle()));
        }
        Shade(Foot, Height, Color.Lerp(look.Deep, Color.Black, 0.6f), Color.Lerp(look.Deep, Color.Black, 0.6f));

        void Neon(float x, float y, float width, float height, Color color)
        {
            paint.Shader = null;
            (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, 5);
            paint.Color = Drawing.Paint(color.WithAlpha(0.5f));
            using (var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9))
            {
                paint.MaskFilter = blur;
                canvas.DrawRoundRect(x, y, width, height, 10, 10, paint);
                paint.MaskFilter = null;
            }
            (paint.StrokeWidth, paint.Color) = (3, Drawing.Paint(Color.Lerp(color, Color.White, 0.55f)));
            canvas.DrawRoundRect(x, y, width, height, 10, 10, paint);
            for (var line = y + 20; line < y + height - 12; line += 18) canvas.DrawLine(x + width * 0.25f, line, x + width * 0.75f, line, paint);
            paint.Style = SKPaintStyle.Fill;
        }

        void Box(float x, float y, float width, float height, Color color)
        {
            paint.Shader = null;
            paint.Color = Drawing.Paint(color);
            canvas.DrawRect(x, y, width, height, paint);
        }

        void Dot(float x, float y, float radius, Color color)
        {
            paint.Shader = null;
            paint.Color = Drawing.Paint(color);
            canvas.DrawCircle(x, y, radius, paint);
        }

        void Shade(float top, float foot, params Color[] colors)
        {
            using var fade = Drawing.Fade(new(0, top), new(0, foot), colors);
            canvas.DrawRect(0, top, Width, foot - top, fade);
        }
    }

    private static void Workshop(SKCanvas canvas, RouletteVisualConfig look)
    {
        var (wall, dark) = (Color.Lerp(look.Deep, Color.Hex("#6A4A38"), 0.55f), Color.Lerp(look.Deep, Color.Black, 0.35f));
        using (var fade = Drawing.Fade(new(0, 0), new(0, Foot), dark, wall, Color.Lerp(wall, look.Main, 0.14f))) canvas.DrawRect(0, 0, Width, Height, fade);
        using var paint = new SKPaint { IsAntialias = true };
        var random = new Random(5);
        // Bricks.
        for (var y = 0; y < Foot; y += 17)
            for (var x = y / 17 % 2 * -24; x < Width; x += 48)
                Box(x + 1.5f, y + 1.5f, 45, 14, (random.Next(2) == 0 ? Color.White : Color.Black).WithAlpha(0.02f + 0.06f * random.NextSingle()));
        // The roller door with the evening in its windows.
        Box(150, 96, 560, Foot - 96, Color.Lerp(dark, Color.Hex("#7B8794"), 0.34f));
        for (var y = 110; y < Foot; y += 28) Box(150, y, 560, 4, Color.Black.WithAlpha(0.28f));
        for (var i = 0; i < 4; i++) Box(180 + i * 130, 194, 106, 70, Color.Lerp(look.Second, Color.Hex("#FFE2B0"), 0.3f).WithAlpha(0.75f));
        // Tools on their board, each with its outline.
        Box(830, 170, 470, 250, Color.Lerp(dark, Color.Hex("#4E6A66"), 0.55f));
        for (var row = 0; row < 3; row++)
            for (var i = 0; i < 9; i++)
            {
                var (x, y, length) = (860 + i * 50, 192 + row * 78, 34 + random.Next(26));
                var steel = Color.Lerp(Color.Hex("#C9D2DC"), random.Next(3) == 0 ? look.Second : Color.White, 0.3f) * 0.8f;
                Box(x, y, 7, length, steel.WithAlpha(1));
                Dot(x + 3.5f, y, 9, steel.WithAlpha(1));
                if (i % 2 == 0) Dot(x + 3.5f, y, 4, Color.Lerp(dark, Color.Hex("#4E6A66"), 0.55f));
            }
        // Shelves of tyres.
        for (var row = 0; row < 3; row++)
        {
            var y = 168 + row * 128;
            Box(1400, y + 102, 560, 10, Color.Hex("#8F673B"));
            for (var i = 0; i < 6; i++)
            {
                Dot(1450 + i * 92, y + 58, 44, Color.Hex("#15171A"));
                Dot(1450 + i * 92, y + 58, 27, Color.Lerp(Color.Hex("#8E99A6"), look.Main, i % 3 == 0 ? 0.6f : 0.1f));
                Dot(1450 + i * 92, y + 58, 9, Color.Hex("#22262C"));
            }
        }
        // Lamps with their cones of light.
        for (var i = 0; i < 5; i++)
        {
            var x = 210 + i * 420;
            using var cone = new SKPath();
            cone.AddPoly([new(x - 26, 66), new(x + 26, 66), new(x + 300, Foot), new(x - 300, Foot)]);
            paint.Use(SKShader.CreateLinearGradient(new(0, 60), new(0, Foot), [Drawing.Paint(look.Main.WithAlpha(0.36f)), Drawing.Paint(look.Main.WithAlpha(0))], SKShaderTileMode.Clamp));
            canvas.DrawPath(cone, paint);
            Box(x - 2, 0, 4, 44, Color.Black);
            Box(x - 30, 42, 60, 22, Color.Hex("#1E2227"));
            Box(x - 24, 62, 48, 6, Color.Lerp(look.Main, Color.White, 0.7f));
        }
        Box(0, Foot - 74, Width, 74, Color.Black.WithAlpha(0.34f));
        Box(0, Foot - 78, Width, 5, look.Main.WithAlpha(0.75f));
        Box(0, Foot, Width, Height - Foot, dark);

        void Box(float x, float y, float width, float height, Color color)
        {
            paint.Shader = null;
            paint.Color = Drawing.Paint(color);
            canvas.DrawRect(x, y, width, height, paint);
        }

        void Dot(float x, float y, float radius, Color color)
        {
            paint.Shader = null;
            paint.Color = Drawing.Paint(color);
            canvas.DrawCircle(x, y, radius, paint);
        }
    }

    /// <summary>A crash barrier and posts with a strip of light.</summary>
    private static void Roadside(SceneObject things, RouletteVisualConfig look)
    {
        var steel = new Material("Lit") { Name = "Barrier" }.Set("_Color", Color.Hex("#4A5260")).Set("_Metallic", 0.6f).Set("_Smoothness", 0.5f);
        var glow = Glow(look.Second, 1.1f);
        foreach (var height in (ReadOnlySpan<float>)[0.62f, 0.86f]) Put(things, "Rail", Shapes.Box(new Vector3(30, 0.15f, 0.08f)), steel, new Vector3(3, height, 7.4f), Shadows.Off);
        for (var x = -10; x <= 16; x += 2)
        {
            Put(things, "Post", Shapes.Box(new Vector3(0.12f, 0.95f, 0.12f)), steel, new Vector3(x, 0.48f, 7.5f), Shadows.Off);
            Put(things, "Strip", Shapes.Box(new Vector3(0.9f, 0.03f, 0.03f)), glow, new Vector3(x + 1, 0.98f, 7.4f), Shadows.Off);
        }
    }

    private static void TyresAndCabinets(SceneObject things, RouletteVisualConfig look)
    {
        var rubber = new Material("Lit") { Name = "Rubber" }.Set("_Color", Color.Hex("#1B1D20")).Set("_Smoothness", 0.25f);
        foreach (var (x, z, count) in (ReadOnlySpan<(float, float, int)>)[(-5.6f, 5.2f, 4), (-4.7f, 6, 3), (5.6f, 6.4f, 4), (6.5f, 5.8f, 2)])
            for (var i = 0; i < count; i++) Put(things, "Tyre", Shapes.Cylinder(0.36f, 0.36f, 0.21f, 24), rubber, new Vector3(x + 0.03f * (i % 2), 0.11f + i * 0.23f, z), Shadows.Off);
        var paint = new Material("Lit") { Name = "Cabinet" }.Set("_Color", look.Second * 0.7f).Set("_Smoothness", 0.55f);
        var grip = new Material("Lit") { Name = "Grip" }.Set("_Color", Color.Hex("#C8D0D8")).Set("_Metallic", 0.8f).Set("_Smoothness", 0.6f);
        foreach (var x in (ReadOnlySpan<float>)[-2.6f, 2.7f])
        {
            Put(things, "Cabinet", Shapes.Box(new Vector3(1.5f, 1.05f, 0.6f)), paint, new Vector3(x, 0.62f, 7.2f), Shadows.Off);
            for (var i = 0; i < 5; i++) Put(things, "Grip", Shapes.Box(new Vector3(1.3f, 0.03f, 0.03f)), grip, new Vector3(x, 0.26f + i * 0.2f, 6.88f), Shadows.Off);
        }
    }
}
