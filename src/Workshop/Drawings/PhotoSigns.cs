/*
 * Draws the name over a slanted underline, anew at each call, so a caller that needs it often
 * should keep the sprite.
 */
using Orvo.Workshop.Carmaking;
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>The game's name, as it stands in the corner of photographs.</summary>
internal static class PhotoSigns
{
    public static Sprite Make(Color ink) => Draw(460, 150, canvas =>
    {
        using var font = new SKFont(Lettering.Slanted, 132);
        // Only the lettering follows the ink; the underline keeps its fixed orange.
        using var pen = Fill(ink.WithAlpha(0.85f));
        canvas.DrawText("ORVO", 6, 112, SKTextAlign.Left, font, pen);
        using var line = Fill(Color.Hex("#FF7A1A"));
        using var stroke = SKPath.ParseSvgPathData("M14 130 H320 L314 142 H10 Z");
        canvas.DrawPath(stroke, line);
    });
}
