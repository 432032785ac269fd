/*
 * Draws the designs that cover a whole body: patterns, racing colours and scenes from nature. Draw
 * picks one of the three groups by name and calls it with a canvas and a number; the group takes
 * the remainder of the number to choose a design, and hands the canvas an action for the sides,
 * the top or all of it. The helpers below then fill an SKCanvas in metres, with x growing towards
 * the nose. Later shapes cover earlier ones, so grounds come first. Scattered designs roll dice
 * seeded from the number, which makes the order of rolls part of the design.
 */
using SkiaSharp;

namespace Orvo.Workshop.Carmaking;

internal static partial class Decals
{
    /// <summary>Metres from the car's middle to beyond either end.</summary>
    private const float Reach = 3;

    // Patterns over the whole body. The player can tint those that have no colours of their own: see Gloss.
    private static void Patterns(BodyCanvas body, int number)
    {
        // Number 10 takes the same case as 0 but the seed 317 instead of 7, so its blobs lie
        // elsewhere. Cases that roll no dice repeat exactly: 12 looks like 2.
        var dice = new Random(number * 31 + 7);
        var (light, dark) = (new SKColor(255, 255, 255, 235), new SKColor(60, 62, 66, 235));
        switch (number % 10)
        {
            case 0: body.All(c => Blobs(c, dice, [SKColor.Parse("#8A8F7A"), SKColor.Parse("#5C6350"), SKColor.Parse("#2F3429")], 0.34f, round: true)); break;
            case 1: body.All(c => Pixels(c, dice, [SKColor.Parse("#C9CED6"), SKColor.Parse("#8D95A1"), SKColor.Parse("#4C535E")], 0.09f)); break;
            case 2: body.All(c => Weave(c, dark, SKColor.Parse("#232529"), 0.045f)); break;
            case 3: body.All(c => Hexagons(c, dark, 0.11f)); break;
            case 4: body.All(c => Triangles(c, dice, 0.26f)); break;
            case 5:
                body.All(c =>
                {
                    // Each band leans 1.5 m forward over the 3 m from bottom to top. The row
                    // therefore has to begin far behind the tail, at x = -6, or the upper rear
                    // corner would stay empty.
                    for (var i = -20; i < 20; i++)
                    {
                        var x = i * 0.3f;
                        Shape(c, i % 2 == 0 ? light : dark, x, -1, x + 0.3f, -1, x + 1.8f, 2, x + 1.5f, 2);
                    }
                });
                break;
            case Dots:
                body.All(c =>
                {
                    using var paint = Fill(light);
                    // Odd rows move by 0.07, half of the distance between dots, so that the dots
                    // stand in gaps of the row below. The bit test also works for negative rows:
                    // -1 & 1 is 1.
                    for (var i = -24; i < 24; i++)
                        for (var k = -8; k < 16; k++) c.DrawCircle(i * 0.14f + (k & 1) * 0.07f, k * 0.12f, 0.036f, paint);
                });
                break;
            case 7: body.All(c => Tartan(c)); break;
            case Waves: body.All(c => { using var paint = Line(light, 0.035f); for (var k = -10; k < 22; k++) Wave(c, k * 0.1f, paint); }); break;
            default: body.All(c => Blobs(c, dice, [SKColor.Parse("#D9DDE3"), SKColor.Parse("#35393F"), SKColor.Parse("#8A93A0")], 0.42f, round: false)); break;
        }
    }

    // Two or three large areas, as teams paint their cars.
    private static void Liveries(BodyCanvas body, int number)
    {
        (string A, string B)[] pairs =
        [
            ("#F4F5F2", "#D7263D"), ("#12182B", "#F5811F"), ("#35B4FF", "#F4F5F2"), ("#F3C623", "#15171A"), ("#1F5A3A", "#F3C623"),
            ("#F4F5F2", "#1F58B5"), ("#15171A", "#35C989"), ("#7FC4E8", "#F5811F"), ("#9B6BFF", "#F4F5F2"), ("#D7263D", "#15171A"),
        ];
        // Five divides ten, so a pair of colours always meets the same layout: 3 and 8 share the
        // layout of case 3 in different colours, and 13 is the same as 3. Another count of pairs
        // would mix them differently.
        var (a, b) = (SKColor.Parse(pairs[number % 10].A), SKColor.Parse(pairs[number % 10].B));
        switch (number % 5)
        {
            case 0:
                body.Sides(c =>
                {
                    Ground(c, a);
                    Shape(c, b, -Reach, 0, 1.2f, 0, -0.6f, 2, -Reach, 2);
                    // Drawn last and in the colour of the ground, this cuts a slanted gap through
                    // the rear field.
                    Shape(c, a, -1.9f, 0, -1.6f, 0, -2.6f, 2, -2.9f, 2);
                });
                body.Top(c => { Box(c, a, -Reach, -1, Reach, 1); Box(c, b, -Reach, -1, -0.5f, 1); });
                break;
            case 1:
                // The stripe climbs from 0.18–0.3 m at the nose to 0.62–0.9 m at the tail, with
                // its bend at x = -1.
                body.Sides(c => { Ground(c, a); Shape(c, b, Reach, 0.3f, -1, 0.52f, -Reach, 0.9f, -Reach, 0.62f, -1, 0.34f, Reach, 0.18f); });
                body.Top(c => { Box(c, a, -Reach, -1, Reach, 1); Box(c, b, -Reach, -0.2f, Reach, 0.2f); });
                break;
            case 2:
                body.Sides(c =>
                {
                    Box(c, a, -Reach, 0.5f, Reach, 2);
                    Box(c, b, -Reach, -1, Reach, 0.5f);
                    // Laid over the border at 0.5 after both fields, so that it hides where they
                    // meet.
                    Box(c, SKColors.White, -Reach, 0.49f, Reach, 0.52f);
                });
                body.Top(c => Box(c, a, -Reach, -1, Reach, 1));
                break;
            case 3:
                body.Sides(c =>
                {
                    Ground(c, a);
                    for (var i = 0; i < 5; i++)
                    {
                        var x = 0.4f - i * 0.5f;
                        Shape(c, b, x, 0, x + 0.3f, 0, x + 0.9f, 1.3f, x + 0.6f, 1.3f);
                    }
                });
                body.Top(c =>
                {
                    Box(c, a, -Reach, -1, Reach, 1);
                    // Arrows towards the nose.
                    for (var i = 0; i < 4; i++)
                    {
                        var x = 1.8f - i * 0.3f;
                        Shape(c, b, x + 0.6f, 0, x, 1, x - 0.15f, 1, x + 0.45f, 0, x - 0.15f, -1, x, -1);
                    }
                });
                break;
            default:
                body.All(c =>
                {
                    // The blend ends 2.2 m from the middle, and clamping carries the pure colours
                    // on to both ends of the canvas.
                    using var shader = SKShader.CreateLinearGradient(new SKPoint(2.2f, 0), new SKPoint(-2.2f, 0.3f), [a, b], SKShaderTileMode.Clamp);
                    using var paint = new SKPaint { Shader = shader };
                    c.DrawRect(-Reach, -1, 2 * Reach, 3, paint);
                });
                break;
        }
    }

    private static void Nature(BodyCanvas body, int number)
    {
        var dice = new Random(number + 90);
        switch (number % 6)
        {
            case 0: body.All(c => { Ground(c, SKColor.Parse("#24472F")); Leaves(c, dice, ["#3F7A4B", "#6FA35A", "#1B3524"], 0.3f, 0.1f, 220); }); break;
            // The only design of this group without a ground: nothing is painted between the
            // petals.
            case 1: body.All(c => Leaves(c, dice, ["#F7B7CC", "#F48FB1", "#FFE3EC"], 0.09f, 0.05f, 260)); break;
            case 2:
                body.All(c =>
                {
                    Ground(c, SKColor.Parse("#F2EFE6"));
                    using var paint = Line(Ink, 0.07f);
                    for (var i = -22; i < 22; i++) Stripe(c, i * 0.17f, dice, paint);
                });
                break;
            // Blobs lays no ground when it gets a single colour, so the ground is laid here.
            case 3: body.All(c => { Ground(c, SKColor.Parse("#D99A3D")); Blobs(c, dice, [SKColor.Parse("#6B3E1C")], 0.2f, round: true); }); break;
            case 4:
                body.All(c =>
                {
                    Ground(c, SKColor.Parse("#1B4F8A"));
                    using var paint = Line(new SKColor(190, 225, 250, 150), 0.02f);
                    // The shift of up to 0.03 is less than the 0.08 between lines, so the waves
                    // look uneven but keep their order.
                    for (var k = -12; k < 26; k++) Wave(c, k * 0.08f + 0.03f * dice.NextSingle(), paint);
                });
                break;
            default:
                body.All(c =>
                {
                    Ground(c, SKColor.Parse("#0C1020"));
                    for (var i = 0; i < 420; i++)
                    {
                        // Alpha runs from 60 to 254, as Next leaves out its upper bound; the sum
                        // therefore fits a byte. Each star needs a paint of its own for it.
                        using var paint = Fill(new SKColor(255, 255, 255, (byte)(60 + dice.Next(195))));
                        c.DrawCircle(Spot(dice), 0.004f + 0.009f * dice.NextSingle(), paint);
                    }
                });
                break;
        }
    }

    /// <summary>
    /// One rectangle serves both views: drawings for the top use y from -1 to 1, those for the
    /// sides go up to 2.
    /// </summary>
    private static void Ground(SKCanvas canvas, SKColor color) => Box(canvas, color, -Reach, -1, Reach, 2);

    /// <summary>
    /// Spreads points evenly over the area that Ground fills. Rolls of 0.75 and 0.5 give x = 1.5
    /// and y = 0.5. Each call takes two rolls.
    /// </summary>
    private static SKPoint Spot(Random dice) => new((dice.NextSingle() - 0.5f) * 2 * Reach, dice.NextSingle() * 3 - 1);

    /// <summary>
    /// Scatters 170 uneven polygons, with seven softened corners or five sharp ones. With several
    /// colours the first is also the ground, and blobs in that colour cut into those beneath them.
    /// </summary>
    private static void Blobs(SKCanvas canvas, Random dice, SKColor[] colors, float size, bool round)
    {
        if (colors.Length > 1) Ground(canvas, colors[0]);
        for (var i = 0; i < 170; i++)
        {
            var at = Spot(dice);
            using var path = new SKPath();
            var corners = round ? 7 : 5;
            var points = Enumerable.Range(0, corners).Select(k =>
            {
                // A corner strays by at most 0.6 of a step from its place, so the next one is
                // always at least 0.4 of a step further round and the outline doesn't cross
                // itself. At size 0.34 the radius lies between 0.12 and 0.32, before it is
                // stretched along the car and flattened in height.
                var (angle, radius) = ((k + 0.6f * dice.NextSingle()) * MathF.Tau / corners, size * (0.35f + 0.6f * dice.NextSingle()));
                return new SKPoint(at.X + radius * 1.5f * MathF.Cos(angle), at.Y + radius * 0.7f * MathF.Sin(angle));
            }).ToArray();
            path.AddPoly(points);
            using var soft = round ? SKPathEffect.CreateCorner(size * 0.4f) : null;
            using var paint = new SKPaint { Color = colors[i % colors.Length], IsAntialias = true, PathEffect = soft };
            canvas.DrawPath(path, paint);
        }
    }

    private static void Pixels(SKCanvas canvas, Random dice, SKColor[] colors, float size)
    {
        // The array is needed: a lazy sequence would roll the dice again for every square, and no
        // patches would form.
        var patches = Enumerable.Range(0, 260).Select(_ => (At: Spot(dice), Color: colors[dice.Next(colors.Length)])).ToArray();
        for (var x = -Reach; x < Reach; x += size)
            for (var y = -1f; y < 2; y += size)
                Box(canvas, patches.MinBy(patch => MathF.Abs(patch.At.X - x) * 0.6f + MathF.Abs(patch.At.Y - y)).Color, x, y, x + size + 0.002f,
                    y + size + 0.002f);
    }

    /// <summary>
    /// Two cells of one colour follow two of the other, and each row starts one cell later in that
    /// sequence, which gives the diagonal of a twill. Row 0 begins first, first, second, second;
    /// row 1 begins first, second, second, first.
    /// </summary>
    private static void Weave(SKCanvas canvas, SKColor first, SKColor second, float size)
    {
        for (var i = 0; i * size < 2 * Reach; i++)
            for (var k = 0; k * size < 3; k++)
                Box(canvas, (i + k) % 4 < 2 ? first : second, i * size - Reach, k * size - 1, (i + 1) * size - Reach, (k + 1) * size - 1);
    }

    /// <summary>
    /// Size is the distance from the middle of a cell to its corner. Columns stand 1.5 sizes apart
    /// and rows 1.732, the square root of 3; odd columns move up by half a row to interlock.
    /// </summary>
    private static void Hexagons(SKCanvas canvas, SKColor color, float size)
    {
        using var paint = Line(color, 0.016f);
        for (var i = 0; i * size * 1.5f < 2 * Reach; i++)
        {
            for (var k = 0; k * size * 1.732f < 3.2f; k++)
            {
                using var path = new SKPath();
                var (x, y) = (i * size * 1.5f - Reach, k * size * 1.732f - 1 + (i & 1) * size * 0.866f);
                // The outlines shrink to 0.94. At size 0.11 neighbouring ones run 11 mm apart,
                // less than the 16 mm of the stroke, so they merge into a single line of about 27
                // mm.
                path.AddPoly([.. Enumerable.Range(0, 6)
                    .Select(corner => new SKPoint(x + size * 0.94f * MathF.Cos(corner * MathF.PI / 3), y + size * 0.94f * MathF.Sin(corner * MathF.PI / 3)))]);
                canvas.DrawPath(path, paint);
            }
        }
    }

    private static void Triangles(SKCanvas canvas, Random dice, float size)
    {
        for (var x = -Reach; x < Reach; x += size)
        {
            for (var y = -1f; y < 2; y += size)
            {
                foreach (var upper in new[] { true, false })
                {
                    // Shades run from 90 to 249. Blue gets 8 more, and the limit matters at the
                    // top: 249 + 8 is 257, which would wrap to 1 in a byte.
                    var shade = (byte)(90 + dice.Next(160));
                    var color = new SKColor(shade, shade, (byte)Math.Min(255, shade + 8));
                    if (upper) Shape(canvas, color, x, y + size, x + size, y + size, x, y);
                    else Shape(canvas, color, x + size, y, x + size, y + size, x, y);
                }
            }
        }
    }

    private static void Tartan(SKCanvas canvas)
    {
        Ground(canvas, SKColor.Parse("#A32431"));
        // Three sets of bands repeat every 0.4 m in both directions. The pale one runs from 0.06
        // to 0.08, within the blue one from 0 to 0.12, so it has to come after it. As the bands
        // are translucent, crossings look denser.
        foreach (var (offset, width, color) in new[] { (0f, 0.12f, "#1B2B4B"), (0.2f, 0.03f, "#F3C623"), (0.06f, 0.02f, "#F4F5F2") })
        {
            for (var at = -3f + offset; at < 3; at += 0.4f)
            {
                var tint = SKColor.Parse(color).WithAlpha(170);
                Box(canvas, tint, at, -1, at + width, 2);
                Box(canvas, tint, -Reach, at, Reach, at + width);
            }
        }
    }

    /// <summary>
    /// One wave is 0.5 m long. A quadratic curve reaches only half the height of its control point,
    /// so the line swings 5 cm up and down, not 10. Control points on opposite sides keep the
    /// joints smooth.
    /// </summary>
    private static void Wave(SKCanvas canvas, float y, SKPaint paint)
    {
        using var path = new SKPath();
        path.MoveTo(-Reach, y);
        for (var x = -Reach; x < Reach; x += 0.5f)
        {
            path.QuadTo(x + 0.125f, y + 0.1f, x + 0.25f, y);
            path.QuadTo(x + 0.375f, y - 0.1f, x + 0.5f, y);
        }
        canvas.DrawPath(path, paint);
    }

    private static void Stripe(SKCanvas canvas, float x, Random dice, SKPaint paint)
    {
        using var path = new SKPath();
        path.MoveTo(x, -1);
        for (var y = -1f; y < 2; y += 0.3f) path.QuadTo(x + 0.1f * (dice.NextSingle() - 0.5f), y + 0.15f, x + 0.09f * (dice.NextSingle() - 0.5f), y + 0.3f);
        canvas.DrawPath(path, paint);
    }

    /// <summary>
    /// The curves reach half the height of their control points on either side, so a leaf is as
    /// wide as the width given.
    /// </summary>
    private static void Leaves(SKCanvas canvas, Random dice, string[] colors, float length, float width, int count)
    {
        for (var i = 0; i < count; i++)
        {
            canvas.Save();
            // X and Y come from two separate spots, which takes four rolls. A single call would
            // spread leaves just as evenly, but would change every existing picture.
            canvas.Translate(Spot(dice).X, Spot(dice).Y);
            canvas.RotateDegrees(dice.Next(360));
            using var path = new SKPath();
            path.MoveTo(0, 0);
            path.QuadTo(length / 2, width, length, 0);
            path.QuadTo(length / 2, -width, 0, 0);
            using var paint = Fill(SKColor.Parse(colors[i % colors.Length]));
            canvas.DrawPath(path, paint);
            canvas.Restore();
        }
    }
}
