using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Carmaking;

/// <summary>The pictures on tyres and rims, as one looks at a wheel from the side.</summary>
internal static class WheelPictures
{
    private const int Size = 512;

    // What stands on the nine side walls that can be bought.
    private static readonly (string Text, string Color)[] Labels =
    [
        ("ORVO  SPORT", "#F2F3F4"), ("GRIPHAWK  RS", "#F2F3F4"), ("TARMACA", "#F3C623"), ("NORDVIK  ICE", "#7CC8F0"), ("DRIFTLORD", "#E5352B"),
        ("KERBSIDE  CLASSIC", "#EFE6D2"), ("VELO  CORSA", "#35C989"), ("STRADA  NOVE", "#FF7A1A"), ("MIDNIGHT  CLUB", "#9B6BFF"),
    ];

    /// <summary>"Label_03_AT" is a tyre's picture with the third label, "Label_03_N" the relief that belongs to it, which is flat.</summary>
    public static Texture? Label(string name)
    {
        var words = name.Split('_');
        if (words is not ["Label", var number, var kind] || !int.TryParse(number, out var index) || index < 1 || index > Labels.Length) return null;
        return kind switch { "AT" => Tyre(Labels[index - 1].Text, Labels[index - 1].Color), "N" => Flat(), _ => null };
    }

    /// <summary>The picture on a rim that has one of its own and so cannot be painted.</summary>
    public static Texture? Rim(string name) => name == "Moon" ? Draw(name, Moon) : null;

    /// <param name="text">What stands on the side wall; null for a plain tyre.</param>
    public static Texture Tyre(string? text, string color = "#2C2C2F") => Draw(text ?? "Tyre", canvas => Tyre(canvas, text, color));

    private static void Moon(SKCanvas canvas)
    {
        const float middle = Size / 2f;
        canvas.Clear(SKColor.Parse("#C9CDD2"));
        using var paint = new SKPaint { IsAntialias = true };
        foreach (var (radius, color) in new[] { (0.86f, "#8E1F2B"), (0.8f, "#EFE6D2"), (0.46f, "#8E1F2B"), (0.42f, "#EFE6D2"), (0.3f, "#C9CDD2") })
        {
            paint.Color = SKColor.Parse(color);
            canvas.DrawCircle(middle, middle, middle * radius, paint);
        }
        // Pin stripes between the rings, each a narrow oval.
        paint.Color = SKColor.Parse("#8E1F2B");
        for (var i = 0; i < 12; i++)
        {
            canvas.Save();
            canvas.RotateDegrees(i * 30, middle, middle);
            canvas.DrawOval(middle, middle * 0.38f, middle * 0.03f, middle * 0.13f, paint);
            canvas.Restore();
        }
    }

    private static void Tyre(SKCanvas canvas, string? text, string color)
    {
        // The tread, which runs over stones and dust, is paler than the wall. It lies at the picture's edge and beyond.
        canvas.Clear(SKColor.Parse("#4A4A4D"));
        var middle = Size / 2f;
        using (var wall = new SKPaint { IsAntialias = true, Color = SKColor.Parse("#18181A") }) canvas.DrawCircle(middle, middle, middle * 0.965f, wall);
        using var line = new SKPaint { Style = SKPaintStyle.Stroke, IsAntialias = true, Color = SKColor.Parse("#242427") };
        foreach (var (radius, width) in new[] { (0.955f, 14f), (0.9f, 3f), (0.8f, 2f) })
        {
            line.StrokeWidth = width;
            canvas.DrawCircle(middle, middle, middle * radius, line);
        }
        if (text is not null)
        {
            using var font = new SKFont(Lettering.Upright, 38);
            using var ink = new SKPaint { IsAntialias = true, Color = SKColor.Parse(color) };
            using var circle = new SKPath();
            var radius = middle * 0.825f;
            circle.AddCircle(middle, middle, radius);
            // Once above and once below the hub.
            var length = font.MeasureText(text);
            var around = radius * MathF.Tau;
            foreach (var at in new[] { 0.25f, 0.75f })
                canvas.DrawTextOnPath(text, circle, new SKPoint(at * around - length / 2, 0), SKTextAlign.Left, font, ink);
        }
    }

    private static Texture Draw(string name, Action<SKCanvas> draw) => Drawing.Texture(Size, Size, draw, repeats: false, name);

    private static Texture Flat() => new(1, 1, [128, 128, 255, 255]) { Name = "Flat", IsColor = false };
}
