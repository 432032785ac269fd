/*
 * Draws all medals and frames into one atlas, each picture on its own square canvas. MakeAtlas
 * only numbers and names them; Medal and Frame work out metal, stripes, colour, width and rays
 * from that number alone. The constants and the two colour arrays belong together: a higher count
 * of medals or frames needs more colours, or the index runs out of range.
 */
using Orvo.Engine.Ui;
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>The medals of a player's career, and the frames that show how popular he is.</summary>
internal static class CareerPictures
{
    private const int Side = 160, Medals = 10, Frames = 5, StripesOfMetal = 3;

    /// <summary>
    /// One metal for every three ranks: 0 to 2, 3 to 5 and 6 to 8 take the first three, and rank 9
    /// the last.
    /// </summary>
    private static readonly Color[] Metals = [Color.Hex("#C98250"), Color.Hex("#BCC9D8"), Theme.Gold, Theme.Premium];
    private static readonly Color[] FrameColors = [Color.Hex("#7F8DA0"), Theme.Info, Theme.Good, Theme.Gold, Color.Hex("#FF4B9E")];

    public static SpriteAtlas MakeAtlas()
    {
        var sprites = new Dictionary<string, Sprite>();
        // Ranks count from 0 and frames from 1, in their names as well as in the numbers passed
        // on.
        for (var i = 0; i < Medals; i++)
        {
            var rank = i;
            sprites[$"Rank_{i}"] = Draw(Side, Side, canvas => Medal(canvas, rank));
        }
        for (var i = 1; i <= Frames; i++)
        {
            var level = i;
            sprites[$"Frame{i}"] = Draw(Side, Side, canvas => Frame(canvas, level));
        }
        return new SpriteAtlas(sprites);
    }

    // A shield that leans forward. Its metal shows the class, and its stripes the step within it; the highest rank has a star instead.
    private static void Medal(SKCanvas canvas, int rank)
    {
        var metal = Metals[rank / StripesOfMetal];
        using var shield = SKPath.ParseSvgPathData("M34 20 L142 20 L132 92 Q126 122 76 146 Q30 122 26 92 Z");
        using var edge = Fade(new(0, 20), new(0, 146), Color.Lerp(metal, Color.White, 0.55f), metal * 0.6f);
        canvas.DrawPath(shield, edge);
        // The face is the same shield at 84 percent about (80, 78), which leaves the edge visible
        // as a rim. Restore ends both this scale and the clip, so the sign on top is drawn at full
        // size.
        canvas.Save();
        canvas.Translate(80, 78);
        canvas.Scale(0.84f);
        canvas.Translate(-80, -78);
        using var face = Fade(new(30, 20), new(130, 140), Color.Lerp(metal, Color.White, 0.3f), metal, metal * 0.72f);
        canvas.DrawPath(shield, face);
        canvas.ClipPath(shield, antialias: true);
        using var shine = Fill(Color.White.WithAlpha(0.22f));
        using var gleam = SKPath.ParseSvgPathData("M20 10 L96 10 L52 150 L20 150 Z");
        canvas.DrawPath(gleam, shine);
        canvas.Restore();

        using var ink = Fill(metal * 0.34f);
        // Without this case rank 9 would get a single stripe, since 9 % 3 + 1 is 1.
        if (rank == Medals - 1)
        {
            using var star = Star(new SKPoint(81, 74), 34, 15);
            canvas.DrawPath(star, ink);
            return;
        }
        var stripes = rank % StripesOfMetal + 1;
        for (var i = 0; i < stripes; i++)
        {
            // Centres the stripes on 78, 25 apart: two lie at 65.5 and 90.5, three at 53, 78 and
            // 103.
            var y = 78 + (i - (stripes - 1) / 2f) * 25;
            using var chevron = new SKPath();
            chevron.AddPoly([new(46, y + 9), new(80, y - 13), new(114, y + 9), new(114, y + 23), new(80, y + 1), new(46, y + 23)]);
            canvas.DrawPath(chevron, ink);
        }
    }

    // The frames get richer by level, from a plain ring to one with rays.
    private static void Frame(SKCanvas canvas, int level)
    {
        var color = FrameColors[level - 1];
        using var ring = Fade(new(0, 0), new(Side, Side), Color.Lerp(color, Color.White, 0.45f), color, color * 0.65f);
        (ring.Style, ring.StrokeWidth, ring.StrokeCap) = (SKPaintStyle.Stroke, 5 + level, SKStrokeCap.Round);
        using var back = Fill(Color.Hex("#10141B").WithAlpha(0.82f));
        canvas.DrawCircle(80, 80, 62, back);
        canvas.DrawCircle(80, 80, 62, ring);
        // Level 1 has no rays, level 2 has 4, and level 5 has 16.
        var rays = (level - 1) * 4;
        for (var i = 0; i < rays; i++)
        {
            // The angle runs clockwise from the top, and the half step keeps a ray from standing
            // straight up: four rays lie on the diagonals. At level 5 the stroke is 10 wide, so
            // the round ends reach 80 from the middle, just the edge of the picture.
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / rays);
            canvas.DrawLine(80 + sin * 70, 80 - cos * 70, 80 + sin * 75, 80 - cos * 75, ring);
        }
    }
}
