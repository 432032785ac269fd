using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

/// <summary>
/// Boards of light that run around a stadium: below, along the wall, the names of sponsors; above, arrows in the colour of the mesh's corners.
/// </summary>
internal static class Ribbons
{
    /// <summary>How many metres the picture covers.</summary>
    public const float Width = 60;

    private const int Pixels = 4096, RowPixels = 120, Height = 256;

    private static readonly (string Text, string Ink, string Ground)[] Sponsors =
    [
        ("ORVO", "#FF7A1A", "#0B0E14"), ("PIKKO COLA", "#FFFFFF", "#C8143E"), ("HURTA GRIP", "#0B0E14", "#35B4FF"), ("DRIVE IT HOME", "#FFC98A", "#0B0E14"),
        ("OLSK BRAKES", "#FFFFFF", "#1C2A44"), ("VANTRO OIL", "#FFE08A", "#14573A"), ("ORVO", "#0B0E14", "#FF7A1A"), ("MESA FM 98", "#FF9A4A", "#241238"),
    ];

    private static readonly Lazy<Texture> Picture = new(() => Drawing.Texture(Pixels, Height, Paint));

    public static Lazy<Material> Material { get; } = new(() => new Material("Scenery") { Name = "Ribbon" }.Set("_MainTex", Picture.Value)
        .Set("_EmissionMap", Picture.Value).Set("_EmissionColor", Color.White * 1.5f));

    /// <summary>The reflection of the boards in a wet floor.</summary>
    public static Lazy<Material> Below { get; } = new(() => MapMaterials.Below("Ribbon below", Picture.Value, 2.2f).Set("_Street", MapMaterials.HallWidth));

    /// <summary>A bright spot of the picture, for lights without a shape of their own.</summary>
    public static Vector2 Brightest { get; } = new(0.5f, 1 - 4f / Height);

    /// <summary>The lower and the upper edge of a board in the picture: 0 for sponsors, 1 for arrows.</summary>
    public static (float Low, float High) Part(int row) => (((row + 1) * RowPixels - 1f) / Height, (row * RowPixels + 1f) / Height);

    /// <summary>Scrolls the boards by a share of their picture.</summary>
    public static void Run(float share)
    {
        Material.Value.Set("_MainTex_ST", new Vector4(1, 1, share, 0));
        if (Below.IsValueCreated) Below.Value.Set("_MainTex_ST", new Vector4(1, 1, share, 0));
    }

    private static void Paint(SKCanvas canvas)
    {
        const int Dot = 5;
        canvas.Clear(SKColor.Parse("#0B0E14"));
        using var paint = new SKPaint { IsAntialias = true };
        var step = Pixels / Sponsors.Length;
        for (var i = 0; i < Sponsors.Length; i++)
        {
            var (text, ink, ground) = Sponsors[i];
            paint.Color = SKColor.Parse(ground);
            canvas.DrawRect(i * step, 0, step, RowPixels, paint);
            using var font = new SKFont(Lettering.Slanted, 112);
            font.Size *= Math.Min(1, (step - 50) / font.MeasureText(text));
            paint.Color = SKColor.Parse(ink);
            canvas.DrawText(text, (i + 0.5f) * step, RowPixels / 2 + font.Size * 0.36f, SKTextAlign.Center, font, paint);
        }
        // Arrows run to the left, like the whole picture, each brighter than the one behind it. Each part is a row of arrows and a name.
        const int Arrows = 10, Parts = 4;
        for (var part = 0; part < Parts; part++)
        {
            var left = part * Pixels / Parts;
            for (var i = 0; i < Arrows; i++)
            {
                using var arrow = new SKPath();
                var x = left + 16 + i * 58;
                arrow.AddPoly([new(x + 56, RowPixels + 14), new(x + 30, RowPixels + 14), new(x, RowPixels * 1.5f), new(x + 30, RowPixels * 2 - 14),
                    new(x + 56, RowPixels * 2 - 14), new(x + 26, RowPixels * 1.5f)]);
                paint.Color = SKColors.White.WithAlpha((byte)(255 - 225 * i / Arrows));
                canvas.DrawPath(arrow, paint);
            }
            using var font = new SKFont(Lettering.Slanted, 112);
            paint.Color = SKColors.White;
            canvas.DrawText("ORVO", left + 16 + Arrows * 58 + 200, RowPixels * 1.5f + font.Size * 0.36f, SKTextAlign.Center, font, paint);
        }
        // Dark lines divide the picture into the dots of a display, which are seen from near by.
        paint.Color = SKColors.Black.WithAlpha(70);
        for (var y = 0; y < RowPixels * 2; y += Dot) canvas.DrawRect(0, y, Pixels, 1, paint);
        for (var x = 0; x < Pixels; x += Dot) canvas.DrawRect(x, 0, 1, RowPixels * 2, paint);
        paint.Color = SKColors.White;
        canvas.DrawRect(0, RowPixels * 2 + 2, Pixels, Height, paint);
    }
}
