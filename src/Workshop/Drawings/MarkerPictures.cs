/*
 * Paints small signs as vector shapes that are looked up by name. Make turns a name into a sprite,
 * or null for a name outside the table; PaintInto draws the same picture on a canvas that the
 * caller already has, and throws for an unknown name. Both use one table of painters, which work
 * in fixed coordinates from 0 to 128 and lay their shapes from back to front. A painter may leave
 * the canvas shifted, so whoever goes on drawing after PaintInto has to save and restore it.
 */
using Orvo.Engine.Ui;
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>Small signs over cars, places and things, such as a crown, a coin or a bomb; pickups and trophies show them, too.</summary>
internal static class MarkerPictures
{
    /// <summary>
    /// The painters' coordinates are plain numbers made for this size, and the coin strip in
    /// ScreenPictures counts on it too, so changing it alone would not scale the pictures.
    /// </summary>
    private const int Side = 128;

    /// <summary>
    /// Names must match exactly, upper and lower case included. A new sign needs only an entry here
    /// and a painter that stays within the field.
    /// </summary>
    private static readonly Dictionary<string, Action<SKCanvas>> Pictures = new()
    {
        ["Crown"] = Crown,
        ["Coin"] = Coin,
        ["Bomb"] = Bomb,
        ["Hunt"] = Prey,
        ["Gear"] = Gear,
        ["Gum"] = Gum,
        ["Star"] = Star,
        ["Fist"] = Fist,
        ["Lock"] = Lock,
        ["Custom"] = Pin,
        ["Ball"] = Ball,
        ["Castle"] = static canvas => Outline(canvas, "#EDCB88", "M16 112 V44 H32 V58 H46 V36 H56 V20 H72 V36 H82 V58 H96 V44 H112 V112 H76 V88 A12 12 0 0 0 52 88 V112 Z"),
        ["Ghost"] = static canvas => Outline(canvas, "#D9C6FF", "M24 112 V56 A40 40 0 0 1 104 56 V112 L90 98 L77 112 L64 98 L51 112 L38 98 Z M46 50 A8 10 0 1 0 46.1 50 Z M82 50 A8 10 0 1 0 82.1 50 Z"),
        ["Sand"] = static canvas => Outline(canvas, "#EDCB88", "M10 106 Q34 96 50 56 Q64 22 80 58 Q94 92 118 106 Z"),
    };

    public static Sprite? Make(string name) => Pictures.TryGetValue(name, out var paint) ? Draw(Side, Side, paint) : null;

    /// <summary>Paints a marker's picture into a field of 128 x 128.</summary>
    public static void PaintInto(SKCanvas canvas, string name) => Pictures[name](canvas);

    private static void Crown(SKCanvas canvas)
    {
        using var outline = SKPath.ParseSvgPathData("M14 40 L38 68 L64 24 L90 68 L114 40 L104 98 L24 98 Z");
        using var gold = Fade(new(0, 24), new(0, 98), Color.Lerp(Theme.Gold, Color.White, 0.45f), Theme.Gold, Theme.Gold * 0.75f);
        // The stroke adds 3 on each side of the outline and rounds its tips. The lower edge thus
        // comes to 101, just short of the band that starts at 103.
        gold.StrokeJoin = SKStrokeJoin.Round;
        (gold.Style, gold.StrokeWidth) = (SKPaintStyle.StrokeAndFill, 6);
        canvas.DrawPath(outline, gold);
        using var band = Fill(Theme.Gold * 0.6f);
        canvas.DrawRoundRect(22, 103, 84, 11, 5, 5, band);
        using var ball = Fill(Color.Lerp(Theme.Gold, Color.White, 0.6f));
        foreach (var (x, y) in new[] { (14, 36), (64, 19), (114, 36) }) canvas.DrawCircle(x, y, 8, ball);
        using var ruby = Fill(Theme.Bad);
        canvas.DrawCircle(64, 78, 9, ruby);
    }

    // A plain shape in one colour, with a dark rim that sets it off from the sky.
    private static void Outline(SKCanvas canvas, string color, string path)
    {
        using var shape = SKPath.ParseSvgPathData(path);
        using var rim = Fill(Theme.Ink);
        (rim.Style, rim.StrokeWidth, rim.StrokeJoin) = (SKPaintStyle.Stroke, 12, SKStrokeJoin.Round);
        // The rim is centred on the path, and the face then covers its inner half, so 6 of the 12
        // remain outside and need room in the field. Contours that run against the outer one, such
        // as the ghost's eyes, are holes in the face, where the rim shows.
        canvas.DrawPath(shape, rim);
        using var face = Fill(Color.Hex(color));
        canvas.DrawPath(shape, face);
    }

    private static void Ball(SKCanvas canvas)
    {
        using var skin = Fade(new(24, 16), new(104, 112), Color.White, Color.White, Theme.Silver);
        canvas.DrawCircle(64, 64, 50, skin);
        using var dark = Fill(Theme.Ink);
        canvas.Translate(64, 64);
        // The first round paints the middle patch and does not turn the canvas. The other five
        // paint one patch at the top, each followed by 72 degrees; the turns add up to 360, so
        // only the shift to the middle stays on the canvas.
        for (var i = 0; i < 6; i++)
        {
            using var field = SKPath.ParseSvgPathData(i == 0 ? "M0 -19 L18 -6 L11 15 L-11 15 L-18 -6 Z" : "M-11 -48 L11 -48 L8 -35 L0 -31 L-8 -35 Z");
            canvas.DrawPath(field, dark);
            if (i > 0) canvas.RotateDegrees(72);
        }
    }

    private static void Coin(SKCanvas canvas)
    {
        using var rim = Fill(Theme.Silver * 0.55f);
        canvas.DrawCircle(64, 64, 54, rim);
        using var face = Fade(new(24, 16), new(104, 112), Color.White, Theme.Silver, Theme.Silver * 0.75f);
        canvas.DrawCircle(64, 64, 46, face);
        // The slanted stripes of the game's logo.
        using var stripes = Fill(Theme.Silver * 0.5f);
        for (var i = 0; i < 3; i++)
        {
            using var stripe = new SKPath();
            // The stripes start at 38, 56 and 74. Each leans right by 12 and is 10 wide, so
            // together they span 38 to 96 and stay within the face of radius 46.
            var left = 38 + i * 18;
            stripe.AddPoly([new(left, 86), new(left + 12, 42), new(left + 22, 42), new(left + 10, 86)]);
            canvas.DrawPath(stripe, stripes);
        }
    }

    private static void Lock(SKCanvas canvas)
    {
        using var bow = Fill(Theme.Silver);
        (bow.Style, bow.StrokeWidth) = (SKPaintStyle.Stroke, 13);
        using var curve = SKPath.ParseSvgPathData("M40 64 V44 A24 24 0 0 1 88 44 V64");
        canvas.DrawPath(curve, bow);
        using var body = Fade(new(24, 56), new(104, 116), Theme.Bad, Theme.Bad * 0.7f);
        canvas.DrawRoundRect(24, 56, 80, 60, 12, 12, body);
        using var hole = Fill(Theme.Ink);
        canvas.DrawCircle(64, 80, 9, hole);
        canvas.DrawRect(60, 82, 8, 20, hole);
    }

    private static void Bomb(SKCanvas canvas)
    {
        using var fuse = Fill(Theme.Silver);
        (fuse.Style, fuse.StrokeWidth, fuse.StrokeCap) = (SKPaintStyle.Stroke, 7, SKStrokeCap.Round);
        using var curve = SKPath.ParseSvgPathData("M80 36 C86 14 104 18 106 30");
        canvas.DrawPath(curve, fuse);
        // The light's centre lies up and left of the ball's own centre at 56, 74, so the shade
        // grows towards the lower right.
        using var body = new SKPaint { IsAntialias = true }.Use(SKShader.CreateRadialGradient(new(42, 56), 70,
            [Paint(Color.Lerp(Theme.Bad, Color.White, 0.35f)), Paint(Theme.Bad), Paint(Theme.Bad * 0.45f)], SKShaderTileMode.Clamp));
        canvas.DrawCircle(56, 74, 42, body);
        using var neck = Fill(Theme.Bad * 0.6f);
        canvas.Save();
        // The point 78, 40 is the middle of the neck's rectangle, so the neck tilts in place.
        // Restoring the canvas keeps the spark from being turned as well.
        canvas.RotateDegrees(35, 78, 40);
        canvas.DrawRoundRect(66, 32, 24, 16, 4, 4, neck);
        canvas.Restore();
        using var spark = Fill(Theme.Gold);
        using var star = SKPath.ParseSvgPathData("M108 20 L112 30 L122 32 L113 38 L114 49 L106 41 L96 44 L101 34 L96 25 L106 28 Z");
        canvas.DrawPath(star, spark);
    }

    private static void Pin(SKCanvas canvas)
    {
        using var drop = SKPath.ParseSvgPathData("M64 118 C40 84 26 68 26 48 A38 38 0 0 1 102 48 C102 68 88 84 64 118 Z");
        using var accent = Fade(new(30, 10), new(98, 110), Color.Lerp(Theme.Accent, Color.White, 0.3f), Theme.Accent, Theme.AccentDark);
        canvas.DrawPath(drop, accent);
        using var hole = Fill(Theme.Ink);
        canvas.DrawCircle(64, 48, 15, hole);
    }

    private static void Gear(SKCanvas canvas)
    {
        using var steel = Fade(new(20, 10), new(108, 118), Color.White, Theme.Good, Theme.Good * 0.6f);
        // Even-odd filling makes the circle inside the wheel a hole, whichever way the two
        // outlines run.
        using var wheel = new SKPath { FillType = SKPathFillType.EvenOdd };
        const int Teeth = 8;
        var corners = new SKPoint[Teeth * 4];
        for (var i = 0; i < corners.Length; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / corners.Length);
            // Four corners make one tooth: two at 56, then two at 42. With 32 corners a step is
            // 11.25 degrees, and the added half step puts the first tooth's outer corners at about
            // 5.6 and 16.9 degrees clockwise from the top.
            var radius = i % 4 < 2 ? 56 : 42;
            corners[i] = new SKPoint(64 + sin * radius, 64 - cos * radius);
        }
        wheel.AddPoly(corners);
        wheel.AddCircle(64, 64, 17);
        canvas.DrawPath(wheel, steel);
    }

    private static void Gum(SKCanvas canvas)
    {
        using var pink = Fade(new(30, 16), new(100, 116), Color.Hex("#FFD0EC"), Color.Hex("#FF6FC0"), Color.Hex("#C93A8F"));
        canvas.DrawCircle(64, 64, 46, pink);
        using var ends = SKPath.ParseSvgPathData("M24 46 L4 34 L8 64 L4 94 L24 82 Z M104 46 L124 34 L120 64 L124 94 L104 82 Z");
        canvas.DrawPath(ends, pink);
        using var shine = Fill(Color.White.WithAlpha(0.6f));
        canvas.DrawOval(50, 42, 14, 8, shine);
    }

    private static void Star(SKCanvas canvas)
    {
        using var violet = Fade(new(30, 10), new(100, 116), Color.White, Theme.Premium, Theme.Premium * 0.65f);
        (violet.Style, violet.StrokeWidth, violet.StrokeJoin) = (SKPaintStyle.StrokeAndFill, 10, SKStrokeJoin.Round);
        // The class name is needed here, as this class's own Star hides the one imported from
        // Drawing.
        using var star = Drawing.Star(new SKPoint(64, 68), 50, 24);
        canvas.DrawPath(star, violet);
    }

    private static void Fist(SKCanvas canvas)
    {
        using var skin = Fade(new(0, 16), new(0, 116), Color.Hex("#FFD08A"), Theme.Accent, Theme.AccentDark);
        using var lines = Fill(Theme.AccentDark * 0.5f);
        (lines.Style, lines.StrokeWidth) = (SKPaintStyle.Stroke, 5);
        canvas.DrawRoundRect(36, 84, 56, 38, 10, 10, skin);
        for (var i = 0; i < 4; i++)
        {
            // The fingers stand side by side from 16 to 112, the outer two 6 lower. The thumb has
            // to come after them, as it covers the lower ends of the first three.
            canvas.DrawRoundRect(16 + i * 24, 20 + (i is 0 or 3 ? 6 : 0), 24, 56, 11, 11, skin);
            canvas.DrawRoundRect(16 + i * 24, 20 + (i is 0 or 3 ? 6 : 0), 24, 56, 11, 11, lines);
        }
        canvas.DrawRoundRect(14, 62, 74, 30, 14, 14, skin);
        canvas.DrawRoundRect(14, 62, 74, 30, 14, 14, lines);
    }

    private static void Prey(SKCanvas canvas)
    {
        using var ring = Fill(Color.White);
        (ring.Style, ring.StrokeWidth, ring.StrokeCap) = (SKPaintStyle.Stroke, 10, SKStrokeCap.Round);
        canvas.DrawCircle(64, 64, 38, ring);
        // Each mark runs from 28 to 54 off the middle and so crosses the ring at 38. Its round cap
        // adds 5, which ends at 59 and still fits the field.
        foreach (var (x, y) in new[] { (0, -1), (0, 1), (-1, 0), (1, 0) }) canvas.DrawLine(64 + x * 28, 64 + y * 28, 64 + x * 54, 64 + y * 54, ring);
        using var dot = Fill(Color.White);
        canvas.DrawCircle(64, 64, 9, dot);
    }
}
