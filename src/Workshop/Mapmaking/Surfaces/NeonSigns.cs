/*
 * Lays out signs in a square picture of 2048 pixels and cuts meshes that show one sign each.
 * TallPart and WidePart turn a sign's number into its place; both the painting and the boards ask
 * them, so picture and meshes agree as long as nothing else works out a place. Callers choose a
 * number below TallCount, or get one from FindWide, and pass it to TallBoard or WideBoard. Paint
 * must supply the texture on those meshes, and White points a whole mesh at the blank place behind
 * the last wide sign.
 */
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

/// <summary>
/// The neon signs of the night city in one picture: tall ones and wide ones. Most of the tall ones are painted in white and take the colour of their
/// corners, so that one design makes many signs.
/// </summary>
internal static class NeonSigns
{
    // The picture is full: 32 tall signs, 15 wide ones, and a white place after the last wide one.
    private const int Side = 2048;
    /// <summary>
    /// Tall signs fill the upper half, two rows of sixteen, and wide ones the lower half, four rows
    /// of four. A tall sign number 32 would start at y = 1024, on top of the first wide signs.
    /// </summary>
    private const int TallWidth = 128, TallHeight = 512, WideWidth = 512, WideHeight = 256;
    private const int InRow = Side / TallWidth;

    // The small word at the foot of the sign, and how many invented letters stand above it. Signs with a ground keep their own colours.
    private static readonly (string Word, int Letters, string Ink, string Ground)[] Tall =
    [
        ("MOONFISH", 4, "#FFFFFF", ""), ("ZUMIRO", 3, "#FFFFFF", ""), ("SOBA 24", 4, "#FFE9A0", "#B3122E"), ("KARANOKE", 3, "#FFFFFF", ""),
        ("PLUM BAR", 4, "#FFFFFF", ""), ("BATH 7", 2, "#FFFFFF", "#1450C8"), ("NEKKORI", 3, "#FFFFFF", ""), ("TEAPOT", 4, "#FFFFFF", ""),
        ("DUMPLING", 3, "#B3122E", "#FFE25A"), ("8 FLOORS", 4, "#FFFFFF", ""), ("TANUPO", 2, "#FFFFFF", ""), ("LATE CURRY", 4, "#FFF3C4", "#D65A10"),
        ("OWL HOTEL", 3, "#FFFFFF", ""), ("YUMEKA", 4, "#FFFFFF", ""), ("VINYL 33", 3, "#141018", "#5CF0D8"), ("PACHIRO", 4, "#FFFFFF", ""),
        ("SLEEP BOX", 3, "#FFFFFF", "#5A1FA8"), ("KOMETTO", 4, "#FFFFFF", ""), ("EEL & SON", 2, "#FFFFFF", ""), ("GAMES 5F", 3, "#FFFFFF", ""),
        ("SHIRUMO", 4, "#FFFFFF", "#C21872"), ("ICE TOWER", 3, "#FFFFFF", ""), ("DENTIST?", 4, "#1B5E4A", "#F2FFF6"), ("NOODLE 9", 3, "#FFFFFF", ""),
        ("MAHORI", 2, "#FFFFFF", ""), ("JAZZ CELLAR", 4, "#FFFFFF", ""), ("TAMAGO", 3, "#7A1F00", "#FFB62E"), ("ROBOT SPA", 4, "#FFFFFF", ""),
        ("KISSA NINE", 3, "#FFFFFF", ""), ("UMBRELLAS", 4, "#FFFFFF", "#0E7F9C"), ("FORTUNES", 2, "#FFFFFF", ""), ("LOST SHOES", 3, "#FFFFFF", ""),
    ];

    /// <summary>
    /// Has to stand above Brightest, which reads its length: static members are set in the order of
    /// the text. With a sixteenth sign the white place would become number 16, at y = 1024 + 4 *
    /// 256 = 2048, below the picture.
    /// </summary>
    private static readonly (string Word, string Line, string Ink, string Ground, string Shape)[] Wide =
    [
        ("HOSHIRO", "THE SODA OF TOMORROW NIGHT", "#FFFFFF", "#D0103A", "#FF7A5C"), ("MIKKARU", "TYRES THAT DRINK RAIN", "#0B0D12", "#38E0FF", "#B6F6FF"),
        ("NEON KOI", "SWIM IN ANY TIME", "#FFF1C0", "#14124A", "#FF6A3C"), ("SORALUNE", "AIR ABOVE THE AIR", "#FFFFFF", "#7B2BE0", "#FF7AE0"),
        ("KAZEPON", "WIND, NOW IN CANS", "#0F2B1C", "#8CFF9A", "#E8FFE0"), ("CUBE CAT", "ARCADE ON NINE FLOORS", "#FFFFFF", "#16161E", "#FF2E93"),
        ("TOBIRO", "DOORS THAT OPEN", "#FFFFFF", "#F05A14", "#FFC23C"), ("MIDNIGHT PLUM", "OPEN SINCE YESTERDAY", "#FFD9F2", "#4A0C3C", "#E03C9C"),
        ("RAMUNA", "POP THE MARBLE", "#0A3550", "#A6ECFF", "#FFFFFF"), ("KURUMBE 9", "COFFEE LIKE ASPHALT", "#FFC07A", "#1E1410", "#8A4A20"),
        ("SKYWAY", "RING · TOLL PAID BY THE RAIN", "#FFFFFF", "#0C6B4A", "#0F8A5E"), ("HARBOUR TUNNEL", "LIGHTS ON", "#FFFFFF", "#0C6B4A", "#0F8A5E"),
        ("DECK 7", "PARK · SLIDE · REPEAT", "#101018", "#FFD22E", "#FF9A14"), ("FOX SHRINE", "WISHES UNTIL 3 AM", "#FFF3DC", "#C8321E", "#F26A3C"),
        ("LANTERN MILE", "TURN LEFT AT THE NOODLES", "#FFFFFF", "#123C8C", "#2E6AD8"),
    ];

    public static int TallCount => Tall.Length;
    /// <summary>
    /// The white place is not counted; it is the part whose number equals this count.
    /// </summary>
    public static int WideCount => Wide.Length;

    /// <summary>Whether a tall sign is painted in white, so that it can have any colour.</summary>
    public static bool IsWhite(int number) => Tall[number].Ground.Length == 0;

    /// <summary>The number of the wide sign with this word.</summary>
    public static int FindWide(string word)
    {
        // The word must match exactly, capitals and spaces included. FindIndex gives -1 when none
        // does, and the error then lists the words that exist.
        var number = Array.FindIndex(Wide, sign => sign.Word == word);
        return number >= 0 ? number
            : throw new InvalidDataException($"There is no neon sign \"{word}\"; there are {string.Join(", ", Wide.Select(sign => sign.Word))}.");
    }

    /// <summary>Four times as high as it is wide; its front looks along z.</summary>
    public static Mesh TallBoard(int number, float width, float height) => Board(width, height, TallPart(number));

    /// <summary>Twice as wide as it is high.</summary>
    public static Mesh WideBoard(int number, float width, float height) => Board(width, height, WidePart(number));

    /// <summary>Where the picture is white, for lights without a shape of their own.</summary>
    public static Vector2 Brightest { get; } = new Vector2(WidePart(Wide.Length).MidX, WidePart(Wide.Length).MidY) / Side;

    /// <summary>Turns a mesh into a plain tube of light.</summary>
    public static Mesh White(Mesh mesh)
    {
        // Changes the mesh it is given and hands back the same one, so its earlier texture
        // coordinates are lost. The positions must be there already, because each needs one
        // coordinate.
        mesh.Uv = new Vector2[mesh.Positions.Length];
        // With all corners on one point, (0.875, 0.9375), no face stretches over a neighbouring
        // sign, whatever its shape or size.
        Array.Fill(mesh.Uv, Brightest);
        return mesh;
    }

    /// <summary>
    /// The division drops its remainder and so gives the row: number 17 is in column 1 of row 1, at
    /// (128, 512).
    /// </summary>
    private static SKRect TallPart(int number) => SKRect.Create(number % InRow * TallWidth, number / InRow * TallHeight, TallWidth, TallHeight);

    /// <summary>
    /// Number 6 is in column 2 of row 1, at (1024, 1280), counted from the middle of the picture
    /// downwards.
    /// </summary>
    private static SKRect WidePart(int number) => SKRect.Create(number % 4 * WideWidth, Side / 2 + number / 4 * WideHeight, WideWidth, WideHeight);

    /// <summary>
    /// Two pixels are left out at each edge, so that samples blended at the rim do not take in the
    /// neighbouring sign. Tall sign 0 shows from (2, 2) to (126, 510).
    /// </summary>
    private static Mesh Board(float width, float height, SKRect part) =>
        Signs.Face(width, height, new Vector2(part.Left + 2, part.Top + 2) / Side, new Vector2(part.Right - 2, part.Bottom - 2) / Side);

    internal static Texture Paint() => Drawing.Texture(Side, Side, canvas =>
    {
        canvas.Clear(SKColors.Black);
        for (var i = 0; i < Tall.Length; i++) Paint(canvas, i, TallPart(i));
        for (var i = 0; i < Wide.Length; i++) Paint(canvas, Wide[i], WidePart(i), i);
        using var white = new SKPaint { Color = SKColors.White };
        // Brightest is the middle of this same part, so the two must go on using the same number.
        canvas.DrawRect(WidePart(Wide.Length), white);
    });

    private static void Paint(SKCanvas canvas, int number, SKRect place)
    {
        var (word, letters, ink, ground) = Tall[number];
        // A clip can only shrink until it is restored. Without Save and Restore the next sign's
        // place would be cut with this one, and nothing of it would show.
        canvas.Save();
        canvas.ClipRect(place);
        // A sign without a ground gets a grey, which takes on the colour of the corners as a faint
        // glow behind the tubes. Every third number gets the lighter grey.
        using var paint = new SKPaint { Color = SKColor.Parse(ground.Length > 0 ? ground : number % 3 == 1 ? "#3C3C3C" : "#141414"), IsAntialias = true };
        canvas.DrawRect(place, paint);
        var color = SKColor.Parse(ink);
        // Tubes around it, single or double.
        (paint.Color, paint.Style, paint.StrokeWidth) = (color, SKPaintStyle.Stroke, 7);
        canvas.DrawRoundRect(SKRect.Inflate(place, -8, -8), 14, 14, paint);
        paint.StrokeWidth = 3;
        // Only even numbers have the second, thinner tube. Its stroke of 3 stays set for the
        // letters below, so they look like tubes, too.
        if (number % 2 == 0) canvas.DrawRoundRect(SKRect.Inflate(place, -18, -18), 8, 8, paint);
        // Two to four letters all come out at 84 pixels, since 400 / 4 - 10 is 90; five would
        // shrink to 70.
        var size = Math.Min(84, 400f / letters - 10);
        // Four letters stand 101 apart, with their middles from 76.5 to 379.5 below the top, which
        // leaves the foot free for the word.
        var step = 404f / letters;
        for (var i = 0; i < letters; i++)
            Glyphs.Draw(canvas, number * 5 + i, SKRect.Create(place.MidX - size / 2, place.Top + 26 + step * (i + 0.5f) - size / 2, size, size), paint);
        paint.Style = SKPaintStyle.Fill;
        using var font = new SKFont(Lettering.Upright, 40);
        // Only ever shrinks. 92 is the width inside the inner tube, 128 less 18 on both sides.
        font.Size *= Math.Min(1, 92 / font.MeasureText(word));
        canvas.DrawText(word, place.MidX, place.Bottom - 46 + font.Size * 0.36f, SKTextAlign.Center, font, paint);
        canvas.Restore();
    }

    private static void Paint(SKCanvas canvas, (string Word, string Line, string Ink, string Ground, string Shape) sign, SKRect place, int number)
    {
        canvas.Save();
        // Most of the shapes below reach past the edge on purpose; the clip keeps them out of the
        // neighbouring signs.
        canvas.ClipRect(place);
        using var paint = new SKPaint { Color = SKColor.Parse(sign.Ground), IsAntialias = true };
        canvas.DrawRect(place, paint);
        paint.Color = SKColor.Parse(sign.Shape);
        // Each turn adds one piece of the pattern that the sign's number selects, so signs five
        // apart share a pattern.
        for (var i = 0; i < 6; i++)
            switch (number % 5)
            {
                // Rings, bars of sound, rays, a low moon, or scales like those of a fish.
                case 0:
                    (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, 9);
                    canvas.DrawCircle(place.Right - 96, place.Top + 84, 14 + i * 24, paint);
                    break;
                // The remainder is taken after the multiplication, which makes the heights uneven:
                // 0, 41, 82, 123, 34, 75. The bars are long enough to run out at the foot.
                case 1: canvas.DrawRect(place.Right - 40 - i * 34, place.Bottom - 40 - i * 41 % 130, 22, 200, paint); break;
                case 2:
                    paint.StrokeWidth = 12;
                    // Six steps of 1.05 are 6.3, just about a full turn, so the rays stand evenly
                    // around their middle. Lines are stroked even while the style is still fill.
                    var (sin, cos) = MathF.SinCos(i * 1.05f);
                    canvas.DrawLine(place.Right - 70, place.Top + 60, place.Right - 70 + 260 * sin, place.Top + 60 + 260 * cos, paint);
                    break;
                case 3: canvas.DrawCircle(place.Right - 90, place.Top + 96, 76 - i, paint); break;
                default:
                    (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, 6);
                    // Every other row moves by 20, half the distance between columns, so that the
                    // scales interlock.
                    for (var j = 0; j < 4; j++) canvas.DrawCircle(place.Right - 30 - i * 40 + j % 2 * 20, place.Top + 20 + j * 24, 21, paint);
                    break;
            }
        (paint.Color, paint.Style) = (SKColor.Parse(sign.Ink), SKPaintStyle.Fill);
        using var large = new SKFont(Lettering.Slanted, 104);
        // A word that measures 550 is scaled by 0.8 to a size of 83.2; shorter ones than 440 keep
        // 104. From 30 on the left it thus ends by 470 of 512.
        large.Size *= Math.Min(1, 440 / large.MeasureText(sign.Word));
        canvas.DrawText(sign.Word, place.Left + 30, place.Top + 178, SKTextAlign.Left, large, paint);
        using var small = new SKFont(Lettering.Upright, 30);
        small.Size *= Math.Min(1, 440 / small.MeasureText(sign.Line));
        canvas.DrawText(sign.Line, place.Left + 32, place.Top + 222, SKTextAlign.Left, small, paint);
        // Counting from 400, three to a sign, keeps these numbers apart from those of the tall
        // signs, which end at 31 * 5 + 3 = 158.
        for (var i = 0; i < 3; i++) Glyphs.Draw(canvas, 400 + number * 3 + i, SKRect.Create(place.Left + 32 + i * 68, place.Top + 24, 58, 58), paint);
        canvas.Restore();
    }
}
