using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// A transparent picture in the layout that all bodies share, drawn on in metres: along the car, nose to the right, and up or across. It has
/// a band for each side of the car and one for its upper side.
/// </summary>
internal sealed class BodyCanvas
{
    private const int Size = 1024;
    private const float Scale = Size / Shaping.Layout.Length;

    private readonly SKCanvas canvas;

    private BodyCanvas(SKCanvas canvas) => this.canvas = canvas;

    public static Texture Picture(string name, Action<BodyCanvas> draw) =>
        Drawing.Texture(Size, Size, canvas => draw(new BodyCanvas(canvas)), repeats: false, name);

    /// <summary>Draws the same on both sides of the car, so one side is mirrored. <see cref="Words"/> writes what can be read on both.</summary>
    public void Sides(Action<SKCanvas> draw)
    {
        for (var side = 0; side < 2; side++) Band(side, draw, mirrored: side == 1);
    }

    /// <summary>Draws on the upper side; the middle of the car is 0.</summary>
    public void Top(Action<SKCanvas> draw) => Band(2, draw, mirrored: false);

    /// <summary>Draws on all three bands.</summary>
    public void All(Action<SKCanvas> draw)
    {
        Sides(draw);
        Top(draw);
    }

    /// <summary>Writes on both sides of the car so that it reads from left to right on each.</summary>
    public void Words(string text, float z, float y, float height, SKColor color)
    {
        for (var side = 0; side < 2; side++)
        {
            var at = side == 0 ? z : -z;
            Band(side, canvas => Write(canvas, text, at, y, height, color), mirrored: false);
        }
    }

    /// <summary>Writes around a point.</summary>
    /// <param name="height">That of capitals.</param>
    public static void Write(SKCanvas canvas, string text, float x, float y, float height, SKColor color, bool italic = true)
    {
        // The font library fits glyphs to whole pixels, so they are drawn large and then shrunk.
        using var font = new SKFont(italic ? Lettering.Slanted : Lettering.Upright, 100);
        using var paint = new SKPaint { Color = color, IsAntialias = true };
        canvas.Save();
        canvas.Translate(x, y);
        // At this size capitals are 72 high.
        canvas.Scale(height / 72, -height / 72);
        canvas.DrawText(text, 0, 36, SKTextAlign.Center, font, paint);
        canvas.Restore();
    }

    /// <param name="band">0 and 1 for the sides, 2 for the upper side.</param>
    private void Band(int band, Action<SKCanvas> draw, bool mirrored)
    {
        canvas.Save();
        canvas.ClipRect(new SKRect(0, band * Size / 3f, Size, (band + 1) * Size / 3f));
        // Height 0 is the lower edge of a side's band; on the upper side 0 is the car's middle line, in the middle of the band.
        canvas.Translate(Size / 2f, (band < 2 ? band + 1 : 2.5f) * Size / 3f);
        canvas.Scale(mirrored ? -Scale : Scale, band < 2 ? -Scale : Scale);
        draw(canvas);
        canvas.Restore();
    }
}
