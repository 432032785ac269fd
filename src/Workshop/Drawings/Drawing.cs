using SkiaSharp;

namespace Orvo.Workshop.Drawings;

/// <summary>Makes pictures out of code that draws them, and has paints and shapes for it.</summary>
internal static class Drawing
{
    /// <param name="draw">Draws into a field of this size, y down.</param>
    public static Sprite Draw(int width, int height, Action<SKCanvas> draw) => new(Texture(width, height, draw, repeats: false));

    /// <summary>A picture for the surface of something.</summary>
    /// <param name="repeats">Whether the picture is repeated where the surface goes on beyond its edge.</param>
    public static unsafe Texture Texture(int width, int height, Action<SKCanvas> draw, bool repeats = true, string name = "")
    {
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        // Draws straight into the texture's own memory: what the drawing library allocates itself is hardly ever returned to the system.
        fixed (byte* data = pixels)
        {
            using var surface = SKSurface.Create(info.WithAlphaType(SKAlphaType.Premul), (nint)data, info.RowBytes);
            draw(surface.Canvas);
            surface.ReadPixels(info, (nint)data, info.RowBytes, 0, 0);
        }
        return new Texture(width, height, pixels) { Name = name, Repeats = repeats };
    }

    /// <summary>The same colour as the drawing library takes it.</summary>
    public static SKColor Paint(Color color) => new((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255), (byte)(color.A * 255));

    /// <summary>A paint of one colour; for lines, set its style.</summary>
    public static SKPaint Fill(Color color) => new() { IsAntialias = true, Color = Paint(color) };

    /// <summary>A paint that passes through all colours, from the first at one point to the last at the other.</summary>
    public static SKPaint Fade(SKPoint from, SKPoint to, params Color[] colors) =>
        new SKPaint { IsAntialias = true }.Use(SKShader.CreateLinearGradient(from, to, [.. colors.Select(Paint)], SKShaderTileMode.Clamp));

    /// <summary>A star of five points, one of them up.</summary>
    public static SKPath Star(SKPoint middle, float outer, float inner)
    {
        var star = new SKPath();
        star.AddPoly([.. Enumerable.Range(0, 10).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 5);
            var radius = i % 2 == 0 ? outer : inner;
            return new SKPoint(middle.X + sin * radius, middle.Y - cos * radius);
        })]);
        return star;
    }
}
