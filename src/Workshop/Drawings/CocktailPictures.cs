/*
 * Draws one picture for each name that Make knows, and gives null for others. The three drinks
 * share one glass and differ in colours, filling and decoration; the shaker has a drawing of its
 * own. Order is depth here: what stands in the glass is drawn before Drink, so that liquid and
 * glass cover its lower end, and what sits on the glass or floats in it comes after.
 */
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>
/// The possible results of mixing five ingredients: an excellent drink, a good one, and one to pour away. And the shaker that is shown before.
/// </summary>
internal static class CocktailPictures
{
    private const int Width = 256, Height = 320;
    private const string Bowl = "M70 112 Q62 186 102 230 Q116 246 116 266 H140 Q140 246 154 230 Q194 186 186 112 Z";
    private const string Foot = "M116 264 H140 V288 Q176 292 176 306 H80 Q80 292 116 288 Z";

    private static readonly Color Glass = Color.Hex("#DDF3FF");

    public static Sprite? Make(string name) => name switch
    {
        "Ideal" => Draw(Width, Height, static canvas =>
        {
            Shine(canvas);
            Straw(canvas, 186, Color.Hex("#FF4B9E"));
            Umbrella(canvas);
            // A smaller number means a fuller glass: 128 here, 146 for the good drink and 178 for
            // the bad one.
            Drink(canvas, 128, Color.Hex("#FFE45C"), Color.Hex("#FF9A2E"), Color.Hex("#FF3D77"));
            Slice(canvas);
        }),
        "Good" => Draw(Width, Height, static canvas =>
        {
            Straw(canvas, 178, Color.Hex("#35B4FF"));
            Drink(canvas, 146, Color.Hex("#9BE36A"), Color.Hex("#35C989"));
        }),
        "Bad" => Draw(Width, Height, static canvas =>
        {
            Straw(canvas, 210, Color.Hex("#8A8F7A"));
            Drink(canvas, 178, Color.Hex("#7C7A3E"), Color.Hex("#4A3A26"));
            foreach (var (x, y, size) in (ReadOnlySpan<(int, int, int)>)[(104, 176, 11), (132, 170, 15), (158, 178, 9)]) canvas.DrawCircle(x, y, size, Fill(Color.Hex("#A3A05C")));
        }),
        "Mixing" => Draw(Width, Height, Shaker),
        _ => null,
    };

    /// <param name="surface">How far below the picture's upper edge the drink begins.</param>
    private static void Drink(SKCanvas canvas, float surface, params Color[] colors)
    {
        using var bowl = SKPath.ParseSvgPathData(Bowl);
        using var foot = SKPath.ParseSvgPathData(Foot);
        canvas.DrawPath(bowl, Fill(Glass.WithAlpha(0.3f)));
        canvas.DrawPath(foot, Fade(new(80, 0), new(176, 0), Glass, Glass * 0.75f, Glass));
        canvas.Save();
        // The drink is a plain rectangle with an oval on top; the clip gives both the form of the
        // bowl.
        canvas.ClipPath(bowl, antialias: true);
        // The gradient ends at 250 whatever the surface, so a lower filling passes through its
        // colours faster.
        using var drink = Fade(new(0, surface), new(0, 250), colors);
        canvas.DrawRect(0, surface, Width, 130, drink);
        canvas.DrawOval(128, surface, 66, 7, Fill(Color.Lerp(colors[0], Color.White, 0.5f)));
        canvas.Restore();
        Line(canvas, "M88 132 Q84 182 112 220", Color.White.WithAlpha(0.7f), 8);
        // Comes last and outside the clip: it hides the cut edge of the drink, and the clip would
        // have taken away its outer half.
        Line(canvas, Bowl, Glass, 5);
    }

    /// <param name="bendX">Where its upper end bends aside.</param>
    private static void Straw(SKCanvas canvas, float bendX, Color color)
    {
        // The callers pass whole numbers, so the text has no decimal mark and reads the same in
        // every culture.
        Line(canvas, $"M136 214 L{bendX} 34 L{bendX + 34} 24", color, 13);
        // The highlight lies 3 to the right of the straw's middle and stops before the bend.
        Line(canvas, $"M139 206 L{bendX + 3} 40", Color.White.WithAlpha(0.45f), 4);
    }

    private static void Umbrella(SKCanvas canvas)
    {
        Line(canvas, "M112 190 L74 30", Color.Hex("#C98B5E"), 6);
        // The three panels meet at the tip (74, 30), and neighbours share a lower corner, (54, 96)
        // or (98, 86), so no gap opens between them.
        foreach (var (part, color) in (ReadOnlySpan<(string, string)>)
            [("M74 30 Q16 44 14 104 Q34 88 54 96 Z", "#35B4FF"), ("M74 30 Q50 58 54 96 Q74 78 98 86 Z", "#FFFFFF"), ("M74 30 Q100 46 98 86 Q118 70 138 78 Q126 32 74 30 Z", "#35B4FF")])
        {
            using var panel = SKPath.ParseSvgPathData(part);
            canvas.DrawPath(panel, Fill(Color.Hex(color)));
        }
    }

    private static void Slice(SKCanvas canvas)
    {
        canvas.DrawCircle(190, 118, 34, Fill(Color.Hex("#FF8A1A")));
        canvas.DrawCircle(190, 118, 27, Fill(Color.Hex("#FFC35A")));
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 3);
            // Each line is a whole diameter, so three of them, 60 degrees apart, cut six segments.
            // The first runs from (164, 118) to (216, 118). Invariant keeps the decimal point: a
            // decimal comma would be read as a break between two numbers.
            Line(canvas, FormattableString.Invariant($"M{190 - 26 * cos} {118 - 26 * sin} L{190 + 26 * cos} {118 + 26 * sin}"), Color.Hex("#FF8A1A"), 4);
        }
    }

    private static void Shine(SKCanvas canvas)
    {
        foreach (var (x, y, size) in (ReadOnlySpan<(int, int, int)>)[(34, 176, 20), (222, 208, 16), (224, 74, 14)])
        {
            using var star = Star(new(x, y), size, size * 0.4f);
            canvas.DrawPath(star, Fill(Color.Hex("#FFE9A8")));
        }
    }

    private static void Shaker(SKCanvas canvas)
    {
        // Body, shoulder and cap, from the bottom up. Each gets the same gradient from 74 to 182,
        // so the bands of light line up across all three.
        foreach (var part in (ReadOnlySpan<string>)["M74 128 H182 L168 292 Q166 304 152 304 H104 Q90 304 88 292 Z", "M80 118 Q86 70 106 64 H150 Q170 70 176 118 Z", "M108 56 Q108 22 128 22 Q148 22 148 56 Z"])
        {
            using var body = SKPath.ParseSvgPathData(part);
            using var steel = Fade(new(74, 0), new(182, 0), Color.Hex("#7D8896"), Color.Hex("#F3F6FA"), Color.Hex("#A9B4C2"), Color.Hex("#5B6878"));
            canvas.DrawPath(body, steel);
        }
        Line(canvas, "M30 120 Q10 180 34 236 M226 120 Q246 180 222 236", Color.White.WithAlpha(0.8f), 9);
    }

    /// <summary>
    /// Strokes the path without filling it. One text may hold several separate lines, each begun
    /// with M, as the shaker's two signs of motion do.
    /// </summary>
    private static void Line(SKCanvas canvas, string pathData, Color color, float width)
    {
        using var paint = Fill(color);
        (paint.Style, paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (SKPaintStyle.Stroke, width, SKStrokeCap.Round, SKStrokeJoin.Round);
        using var path = SKPath.ParseSvgPathData(pathData);
        canvas.DrawPath(path, paint);
    }
}
