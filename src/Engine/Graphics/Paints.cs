using SkiaSharp;

namespace Orvo.Engine.Graphics;

/// <summary>
/// Gives paints their shaders and filters. After a plain assignment nothing refers to a shader once the drawing library has its address: garbage
/// collection on another thread could free it before the paint takes hold of it. What is given here is disposed of: only the paint has it from then on.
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
