/*
 * Turns drawing calls into sprites and the game's colours into SkiaSharp paints. Draw runs the
 * caller's painter on a clear bitmap and copies the pixels into a managed array, because the
 * bitmap is disposed on return.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Orvo.Content;

/// <summary>Pictures drawn by code, once, when they are first asked for.</summary>
internal static class Drawing
{
    /// <param name="draw">Draws into a field of this size, y down.</param>
    public static Sprite Draw(int width, int height, Action<SKCanvas> draw)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            draw(canvas);
        }
        var pixels = new byte[bitmap.ByteCount];
        Marshal.Copy(bitmap.GetPixels(), pixels, 0, pixels.Length);
        return new Sprite(new Texture(width, height, pixels) { Repeats = false });
    }

    /// <summary>
    /// Channels should lie between 0 and 1; the cast drops fractions, so 0.5 becomes 127.
    /// </summary>
    public static SKColor Paint(Color color) => new((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255), (byte)(color.A * 255));

    public static SKPaint Fill(Color color) => new() { IsAntialias = true, Color = Paint(color) };

    /// <summary>
    /// Colours are spread evenly between the two points, and the end colours continue beyond them.
    /// </summary>
    public static SKPaint Fade(SKPoint from, SKPoint to, params Color[] colors) =>
        new() { IsAntialias = true, Shader = SKShader.CreateLinearGradient(from, to, [.. colors.Select(Paint)], SKShaderTileMode.Clamp) };
}
