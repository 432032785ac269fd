/*
 * Supplies street screens and the connection sign with pictures drawn by code. Register gives
 * Assets one function for each of two folders; it picks a painter by the asset's name and passes
 * on the number in that name, if there is one. The painters here keep no state between calls, so a
 * frame depends only on its number. Moving pictures are either separate numbered frames, as for
 * Film and Searching, or one strip with all steps, as for the coin.
 */
using Orvo.Engine.Ui;
using Orvo.Workshop.Carmaking;
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>Pictures for large screens and other lights in the streets, and those of the sign that the game searches for its lost connection.</summary>
internal static class ScreenPictures
{
    private const int Width = 512, Height = 256;

    public static void Register()
    {
        // Hero, Back and Film take exactly one more character, whose distance from '0' is the
        // number: Film3 gives 3, while Film and Film12 give null like other unknown names.
        Assets.AddFolder("Screens", static name => name switch
        {
            "Logo" => Texture(Width, Height, Logo, repeats: false),
            "Coins" => Texture(8 * 128, 128, Coins, repeats: false),
            "Chevrons" => Texture(128, 128, Chevrons),
            ['H', 'e', 'r', 'o', var side] => Texture(ArcadeHero.Width, ArcadeHero.Height, canvas => ArcadeHero.Draw(canvas, side - '0'), repeats: false),
            ['B', 'a', 'c', 'k', var number] => Texture(Width, Height, canvas => Town(canvas, number - '0')),
            ['F', 'i', 'l', 'm', var number] => Texture(Width, Height, canvas => Chase(canvas, number - '0')),
            _ => null,
        });
        // Here the whole name is the step; a name that is not a whole number gives null.
        Assets.AddFolder("Searching", static name => int.TryParse(name, out var step) ? Draw(128, 128, canvas => Search(canvas, step)) : null);
    }

    private static void Logo(SKCanvas canvas)
    {
        using var font = new SKFont(Lettering.Slanted, 190);
        using var white = Fill(Color.White);
        canvas.DrawText("ORVO", 250, 178, SKTextAlign.Center, font, white);
        canvas.DrawRect(48, 206, 404, 12, white);
    }

    /// <summary>A coin that turns round once, in eight steps.</summary>
    private static void Coins(SKCanvas canvas)
    {
        for (var step = 0; step < 8; step++)
        {
            canvas.Save();
            canvas.Translate(128 * step + 64, 0);
            // The width follows the cosine: 1 at step 0, about 0.71 at step 2, and 0.12 at step 4,
            // where the cosine is practically 0 and the coin would vanish. A step 8 would equal
            // step 0, so the strip can run in a loop.
            canvas.Scale(Math.Max(MathF.Abs(MathF.Cos(step * MathF.PI / 8)), 0.12f), 1);
            // Puts the coin's middle at 0 before it is squeezed, so that it stays centred in its
            // cell.
            canvas.Translate(-64, 0);
            MarkerPictures.PaintInto(canvas, "Coin");
            canvas.Restore();
        }
    }

    private static void Chevrons(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Black);
        using var arrow = SKPath.ParseSvgPathData("M8 92 L64 36 L120 92 L120 62 L64 6 L8 62 Z");
        using var light = Fade(new(0, 6), new(0, 92), Color.White, Theme.Accent, Theme.AccentDark * 0.3f);
        canvas.DrawPath(arrow, light);
    }

    /// <summary>A town at night. Its pictures differ only in a few windows, which are lit on one evening and dark on the others.</summary>
    private static void Town(SKCanvas canvas, int evening)
    {
        using var sky = Fade(new(0, 0), new(0, Height), Color.Hex("#0B0824"), Color.Hex("#3A1466"), Color.Hex("#C22E7C"));
        canvas.DrawRect(0, 0, Width, Height, sky);
        using var moon = Fill(Color.Hex("#FFD9A0"));
        canvas.DrawCircle(390, 66, 30, moon);
        // The fixed seed gives each evening the same houses and windows. This holds only as long
        // as the evening does not affect how many numbers are drawn.
        var dice = new Random(4);
        using var wall = Fill(Color.Hex("#120A2C"));
        using var window = new SKPaint();
        for (var left = 0; left < Width; left += 32)
        {
            var top = 60 + dice.Next(90);
            canvas.DrawRect(left, top, 31, Height - top, wall);
            for (var y = top + 8; y < 196; y += 12)
                for (var x = left + 5; x < left + 26; x += 8)
                {
                    // About three in seven windows are lit on all evenings. Each other one draws a
                    // number from 0 to 11 and is bright only on that evening, otherwise faint. The
                    // draw happens whatever the evening is, so later windows keep their values.
                    window.Color = SKColor.Parse(dice.Next(3) == 0 ? "#FFC24A" : "#4FD8FF").WithAlpha((byte)(dice.Next(7) < 3 ? 230 : dice.Next(12) == evening ? 255 : 26));
                    canvas.DrawRect(x, y, 4, 6, window);
                }
        }
        using var road = Fill(Color.Hex("#1A1430"));
        canvas.DrawRect(0, 204, Width, 52, road);
        using var line = Fill(Color.Hex("#F3E9D0"));
        for (var x = 0; x < Width; x += 64) canvas.DrawRect(x, 232, 34, 5, line);
    }

    /// <summary>A car made of light with flames behind it. From step to step its wheels turn and the flames flicker.</summary>
    private static void Chase(SKCanvas canvas, int step)
    {
        // Points are scaled first and then shifted, although the calls stand the other way round:
        // the wheel at 250 lands at 120 + 0.8 * 250 = 320.
        canvas.Translate(120, 152);
        canvas.Scale(0.8f);
        using var body = SKPath.ParseSvgPathData("M6 62 Q4 40 34 36 L92 30 Q120 4 166 4 L196 6 Q226 12 246 34 L296 42 Q316 48 314 66 L312 76 L8 76 Z");
        using var paint = Fade(new(0, 0), new(0, 76), Color.Hex("#FFB46A"), Theme.Accent, Theme.AccentDark);
        canvas.DrawPath(body, paint);
        using var glass = SKPath.ParseSvgPathData("M106 32 Q130 12 164 12 V34 Z M172 12 H194 Q216 16 232 36 L172 34 Z");
        using var dark = Fill(Color.Hex("#140E26"));
        canvas.DrawPath(glass, dark);
        using var lamp = Fill(Color.Hex("#FFF6D8"));
        canvas.DrawRoundRect(290, 48, 22, 9, 4, 4, lamp);
        using var beam = new SKPaint { IsAntialias = true }.Use(SKShader.CreateLinearGradient(new(312, 0), new(410, 0),
            [Paint(Color.Hex("#FFF0B8").WithAlpha(0.75f)), Paint(Color.Hex("#FFF0B8").WithAlpha(0))], SKShaderTileMode.Clamp));
        using var cone = SKPath.ParseSvgPathData("M312 48 L412 24 V92 L312 58 Z");
        canvas.DrawPath(cone, beam);
        using var tail = Fill(Theme.Bad);
        canvas.DrawRoundRect(6, 46, 14, 10, 3, 3, tail);
        using var flame = Fade(new(-60, 0), new(4, 0), Theme.Info.WithAlpha(0), Theme.Info, Color.White);
        using var fire = SKPath.ParseSvgPathData(step % 2 == 0 ? "M6 62 L-62 68 L6 74 Z" : "M6 62 L-36 66 L-26 69 L-48 72 L6 74 Z");
        canvas.DrawPath(fire, flame);
        using var rim = Fill(Theme.Silver);
        (rim.Style, rim.StrokeWidth) = (SKPaintStyle.Stroke, 5);
        foreach (var x in (ReadOnlySpan<int>)[72, 250])
        {
            canvas.DrawCircle(x, 74, 25, dark);
            canvas.DrawCircle(x, 74, 16, rim);
            for (var spoke = 0; spoke < 3; spoke++)
            {
                // Three lines through the hub look the same after 60 degrees, and a step turns
                // them by 15. Step 4 thus looks like step 0, and as the flames alternate between
                // two shapes, four frames make a full loop.
                var (sin, cos) = MathF.SinCos((spoke + step / 4f) * MathF.PI / 3);
                canvas.DrawLine(x - 15 * cos, 74 - 15 * sin, x + 15 * cos, 74 + 15 * sin, rim);
            }
        }
    }

    /// <summary>A router that searches for its connection: one wave after the other.</summary>
    private static void Search(SKCanvas canvas, int step)
    {
        using var box = Fill(Theme.Silver);
        canvas.DrawRoundRect(24, 88, 80, 26, 8, 8, box);
        using var lamp = Fill(step % 2 == 0 ? Theme.Bad : Theme.Ink);
        canvas.DrawCircle(90, 101, 5, lamp);
        using var wave = Fill(Theme.Accent);
        (wave.Style, wave.StrokeWidth, wave.StrokeCap) = (SKPaintStyle.Stroke, 9, SKStrokeCap.Round);
        for (var ring = 0; ring < 3; ring++)
        {
            // Rings below step % 4 are bright: none at step 0, one at step 1, all three at step 3,
            // and then it starts again.
            wave.Color = Paint(Theme.Accent.WithAlpha(ring < step % 4 ? 1 : 0.18f));
            var radius = 18 + ring * 20;
            // Angles run clockwise from the right, so the arc from 225 to 315 is centred on
            // straight up.
            canvas.DrawArc(SKRect.Create(64 - radius, 84 - radius, 2 * radius, 2 * radius), 225, 90, false, wave);
        }
    }
}
