using SkiaSharp;

namespace Orvo.Engine.Graphics;

/// <summary>
/// Shaders and filters for paints. One that is only assigned is known to nobody once the drawing library has its address: garbage collection on another
/// thread can free it before the paint takes hold of it.
/// </summary>
public static class Paints
{
    public static SKPaint Use(this SKPaint paint, SKShader shader)
    {
        using (shader) paint.Shader = shader;
        return paint;
    }

    public static SKPaint Use(this SKPaint paint, SKMaskFilter filter)
    {
        using (filter) paint.MaskFilter = filter;
        return paint;
    }

    public static SKPaint Use(this SKPaint paint, SKImageFilter filter)
    {
        using (filter) paint.ImageFilter = filter;
        return paint;
    }

    public static SKPaint Use(this SKPaint paint, SKColorFilter filter)
    {
        using (filter) paint.ColorFilter = filter;
        return paint;
    }
}
