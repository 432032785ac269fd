/*
 * Draws fourteen pictures, numbered 0 to 13, from vector shapes and text. Paint holds the
 * drawings, in units of a field of 100 by 100, and two paths lead to it: Sheet lays them all as
 * square cells into one texture, made at first use and then kept, while the folder that Register
 * adds gives single ones, which Round cuts to a circle. Paint leaves its scale on the canvas, so a
 * caller that goes on drawing must save and restore around it.
 */
using Orvo.Engine.Ui;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>Round pictures for the chest: single ones to choose from, and a sheet of all for the cloth itself.</summary>
internal static class ShirtPrints
{
    public const string Atlas = "Prints";

    /// <summary>
    /// The cells of the sheet stand in rows of this many. Clothes look for the second row above the first one, which is at the top. As the sheet repeats,
    /// they find there what is drawn at its bottom.
    /// </summary>
    public const int Columns = 7;

    /// <summary>
    /// Side is the width in pixels of a cell and of a single picture. The sheet has as many rows as
    /// columns, so it measures 7 * 192 = 1344 pixels each way, and the pictures fill two of its
    /// seven rows.
    /// </summary>
    private const int Side = 192, Count = 14;

    /// <summary>
    /// The first byte is the opacity, full for each colour, so a shape hides what was drawn before
    /// it: the order of the calls in Paint matters.
    /// </summary>
    private static readonly SKColor Cream = new(0xFFF2E6D0), Ink = new(0xFF1B2230), Orange = new(0xFFFF7A1A), Red = new(0xFFD8432E), Gold = new(0xFFE9B724),
        Teal = new(0xFF1F8A86), Sky = new(0xFF5FB4D8), Plum = new(0xFF5A2A5E);

    public static Texture Sheet => field ??= Texture(Columns * Side, Columns * Side, static canvas =>
    {
        for (var i = 0; i < Count; i++)
        {
            canvas.Save();
            // Number 3 goes to the top row, as the remainder turns row 7 into 0. Number 9 goes to
            // column 2 of row (7 - 1) % 7 = 6, the bottom one: x = 384, y = 1152.
            canvas.Translate(i % Columns * Side, (Columns - i / Columns) % Columns * Side);
            // Some drawings run past their field, such as the mountains, from -6 to 110, and would
            // spill into the next cell. The clip is in pixels, so it must come before Paint scales
            // the canvas.
            canvas.ClipRect(new SKRect(0, 0, Side, Side));
            Paint(canvas, i);
            canvas.Restore();
        }
    });

    /// <summary>
    /// The first function draws the picture for a name, or gives null if the name is no number from
    /// 0 to 13; the second lists the names, 00 to 13.
    /// </summary>
    public static void Register() => Assets.AddFolder("Textures/PaintAtlases/" + Atlas,
        static name => int.TryParse(name, out var number) && number is >= 0 and < Count ? Draw(Side, Side, canvas => Round(canvas, number)) : null,
        static () => Enumerable.Range(0, Count).Select(static number => number.ToString("D2")));

    private static void Round(SKCanvas canvas, int number)
    {
        using var round = new SKPath();
        round.AddCircle(Side / 2f, Side / 2f, Side / 2f);
        canvas.ClipPath(round, antialias: true);
        Paint(canvas, number);
    }

    // On a field of 100 by 100.
    private static void Paint(SKCanvas canvas, int number)
    {
        canvas.Scale(Side / 100f);
        switch (number)
        {
            case 0: // a road into the evening
                Ground(canvas, Plum);
                Disc(canvas, 50, 50, 30, Gold);
                // Bars in the colour of the ground cut the sun into slices; each is 0.7 thicker
                // than the one above it.
                for (var i = 0; i < 4; i++) Box(canvas, 0, 46 + i * 6, 100, 1.2f + i * 0.7f, Plum);
                Shape(canvas, Ink, "M0 62 H100 V100 H0 Z");
                Shape(canvas, Cream, "M49.3 62 H50.7 L52 74 H48 Z M47.6 79 H52.4 L54 100 H46 Z");
                Shape(canvas, Orange, "M46 62 L20 100 H24 L47 62 Z M54 62 L80 100 H76 L53 62 Z");
                break;
            case 1: // mountains
                Ground(canvas, Sky);
                Disc(canvas, 68, 32, 11, Cream);
                Shape(canvas, Teal, "M-6 84 L32 30 L66 84 Z");
                Shape(canvas, Ink, "M30 88 L66 42 L110 92 Z");
                Shape(canvas, Cream, "M32 30 L42 46 L35 44 L30 50 L25 45 L21 46 Z M66 42 L76 54 L69 53 L64 59 L57 53.5 Z");
                Box(canvas, 0, 80, 100, 20, Ink);
                break;
            case 2: // the flag at the finish
                Ground(canvas, Cream);
                canvas.Save();
                canvas.RotateDegrees(-12, 50, 50);
                // Only every second square is drawn; the ground shows as the others. They reach
                // from -20 to 120 across and from -6 to 106 down, so the tilted board still fills
                // the round picture.
                for (var row = 0; row < 8; row++)
                    for (var column = 0; column < 10; column++)
                        if ((row + column) % 2 == 0) Box(canvas, -20 + column * 14, -6 + row * 14, 14, 14, Ink);
                canvas.Restore();
                Ring(canvas, 45, 10, Red);
                break;
            case 3: Number(canvas, "7", Red, Cream, Ink); break;
            case 4: // lightning
                Ground(canvas, Ink);
                Ring(canvas, 44, 3, Gold);
                Shape(canvas, Gold, "M60 8 L26 55 H46 L38 92 L76 42 H55 Z");
                break;
            case 5: // a wave
                Ground(canvas, Cream);
                Disc(canvas, 62, 36, 19, Orange);
                Shape(canvas, Teal, "M0 66 C18 30 52 24 66 48 C56 42 46 48 48 60 C52 76 78 74 100 62 V100 H0 Z");
                Shape(canvas, Sky, "M0 82 C24 68 44 92 66 82 S92 76 100 82 V100 H0 Z");
                break;
            case 6: // palms
                Ground(canvas, Orange);
                Disc(canvas, 50, 58, 27, Gold);
                Shape(canvas, Plum, "M48 100 C46 76 50 56 58 38 L61 39 C54 58 52 78 54 100 Z");
                // Degrees clockwise from pointing right, as y grows downwards: the negative ones
                // rise, 5 and 40 droop.
                foreach (var turn in new[] { -160, -120, -75, -35, 5, 40 }) Leaf(canvas, 59, 38, turn, Plum);
                Box(canvas, 0, 86, 100, 14, Plum);
                break;
            case 7: // a wheel
                Ground(canvas, Gold);
                Disc(canvas, 50, 50, 38, Ink);
                Disc(canvas, 50, 50, 25, Cream);
                for (var i = 0; i < 5; i++)
                {
                    // Without saving and restoring, the angles would add up: 0, 72, 216 and so on.
                    canvas.Save();
                    canvas.RotateDegrees(i * 72, 50, 50);
                    Shape(canvas, Ink, "M47 48 L42 27 A24 24 0 0 1 58 27 L53 48 Z");
                    canvas.Restore();
                }
                Disc(canvas, 50, 50, 5, Red);
                break;
            case 8: Word(canvas, "ORVO", Teal, Cream, Gold); break;
            case 9: // a star with a tail
                Ground(canvas, Teal);
                Shape(canvas, Cream, "M-4 92 L52 36 L60 44 L8 104 Z");
                Shape(canvas, Orange, "M-12 84 L46 30 L52 36 L-4 92 Z");
                using (var star = Star(new SKPoint(63, 36), 27, 11.5f)) Fill(canvas, star, Gold);
                break;
            case 10: // fire
                Ground(canvas, Cream);
                Shape(canvas, Red, "M50 96 C18 92 16 58 34 42 C34 54 40 56 42 52 C38 32 50 18 62 6 C58 28 84 40 82 66 C81 84 68 95 50 96 Z");
                Shape(canvas, Gold, "M51 92 C32 90 32 70 44 60 C46 68 50 66 52 58 C62 66 70 74 66 83 C63 89 58 92 51 92 Z");
                break;
            case 11: Word(canvas, "DRIFT", Ink, Orange, Cream); break;
            case 12: Number(canvas, "23", Teal, Cream, Ink); break;
            // Takes number 13 and any other without a case, so raising Count alone would only
            // repeat these stripes.
            default: // stripes of an old racer
                Ground(canvas, Sky);
                // Stripes 13 wide start 15 apart, which leaves 2 of the ground between them.
                foreach (var (x, color) in new[] { (20f, Cream), (35f, Orange), (50f, Red), (65f, Plum) }) Box(canvas, x, 0, 13, 100, color);
                break;
        }
    }

    private static void Number(SKCanvas canvas, string text, SKColor ground, SKColor field, SKColor ink)
    {
        Ground(canvas, ground);
        Disc(canvas, 50, 50, 37, field);
        Write(canvas, text, 50, 70, 58, ink);
    }

    /// <summary>
    /// The stripes, at 24 to 29 and 71 to 76, lie equally far from the middle; 63 is the baseline
    /// of the text.
    /// </summary>
    private static void Word(SKCanvas canvas, string text, SKColor ground, SKColor ink, SKColor stripe)
    {
        Ground(canvas, ground);
        Box(canvas, 0, 24, 100, 5, stripe);
        Box(canvas, 0, 71, 100, 5, stripe);
        Write(canvas, text, 50, 63, 37, ink);
    }

    private static void Write(SKCanvas canvas, string text, float x, float y, float size, SKColor color)
    {
        using var font = new SKFont(Lettering.Slanted, size);
        var length = font.MeasureText(text);
        // Squeezes long text in width only, to leave 8 free at each side: a length of 105 gives 84
        // / 105 = 0.8.
        if (length > 84) font.ScaleX = 84 / length;
        using var ink = new SKPaint { Color = color, IsAntialias = true };
        canvas.DrawText(text, x, y, SKTextAlign.Center, font, ink);
    }

    private static void Leaf(SKCanvas canvas, float x, float y, float turn, SKColor color)
    {
        canvas.Save();
        // Moving first and turning second makes the leaf's stem, at 0, 0 in its outline, the
        // pivot. The other way round, its place would swing about the field's corner.
        canvas.Translate(x, y);
        canvas.RotateDegrees(turn);
        Shape(canvas, color, "M0 -2 C10 -10 22 -8 30 6 C20 0 10 0 0 2 Z");
        canvas.Restore();
    }

    private static void Ground(SKCanvas canvas, SKColor color) => Box(canvas, 0, 0, 100, 100, color);

    private static void Box(SKCanvas canvas, float x, float y, float width, float height, SKColor color)
    {
        using var paint = new SKPaint { Color = color, IsAntialias = true };
        canvas.DrawRect(x, y, width, height, paint);
    }

    private static void Disc(SKCanvas canvas, float x, float y, float radius, SKColor color)
    {
        using var paint = new SKPaint { Color = color, IsAntialias = true };
        canvas.DrawCircle(x, y, radius, paint);
    }

    /// <summary>
    /// The stroke lies half on each side of the radius: 45 with a width of 10 covers 40 to 50, just
    /// up to the edge of the round picture.
    /// </summary>
    private static void Ring(SKCanvas canvas, float radius, float wide, SKColor color)
    {
        using var paint = new SKPaint { Color = color, IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = wide };
        canvas.DrawCircle(50, 50, radius, paint);
    }

    /// <summary>
    /// The outline is SVG path data in units of the field.
    /// </summary>
    private static void Shape(SKCanvas canvas, SKColor color, string outline)
    {
        using var path = SKPath.ParseSvgPathData(outline);
        Fill(canvas, path, color);
    }

    /// <summary>
    /// Only borrows the path: whoever made it disposes of it, as Shape and the case with the star
    /// do.
    /// </summary>
    private static void Fill(SKCanvas canvas, SKPath path, SKColor color)
    {
        using var paint = new SKPaint { Color = color, IsAntialias = true };
        canvas.DrawPath(path, paint);
    }
}
