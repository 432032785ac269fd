/*
 * Draws one picture of 2048 by 1024 pixels with the written signs, the chalked jokes and two bend
 * arrows, and cuts flat boards out of it. Make has the picture painted while the class is
 * initialised and wraps it in the shared Material. Board, Joke and Bend only work out their
 * rectangle of the picture and pass it to Face, which builds the mesh, so a mesh shows its text
 * only with Material on it. Painting and cutting rest on the same constants, which have to change
 * together.
 */
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

/// <summary>The plain written signs of all maps in one picture, with boards outside shops and the arrows at bends. They glow at night.</summary>
internal static class Signs
{
    private const int Columns = 4;
    private const int Rows = 8;
    private const int Width = 512;
    private const int Height = 128;
    // The last two rows of the picture, its lowest quarter, hold jokes, and beside them the arrows for bends.
    private const int JokeWidth = 196;
    /// <summary>
    /// Five jokes of 196 pixels end at 980, so the arrows can begin at 1024. A sixth joke would
    /// reach 1176 and be painted over the first arrow.
    /// </summary>
    private const int BendsFrom = 1024, BendWidth = 256, BendHeight = 148;

    /// <summary>
    /// The place in this list decides the cell, counted row by row from the top left. The 24 texts
    /// fill six rows of four; a 25th would land in the seventh row, where the jokes are painted
    /// over it.
    /// </summary>
    private static readonly (string Text, string Ink, string Ground)[] All =
    [
        ("START", "#FFFFFF", "#161B23"), ("FINISH", "#FFFFFF", "#161B23"), ("RED MESA", "#FFF3DC", "#B4432B"), ("DINER", "#FFE9A8", "#1E5B66"),
        ("FUEL 24H", "#FFFFFF", "#D8472F"), ("HIGH PASS", "#FFFFFF", "#2C6B48"), ("CANYON LOOP", "#FFFFFF", "#2C6B48"), ("ORVO", "#FF7A1A", "#0D1015"),
        ("MOTEL", "#FF9AD0", "#2B1840"), ("TYRES", "#161B23", "#F2B01E"), ("LAST STOP", "#2A211B", "#E8D3A8"), ("GARAGE", "#FFFFFF", "#2F5F8F"),
        ("CINEMA", "#FFE08A", "#7A1630"), ("PARKING", "#FFFFFF", "#2459A8"), ("DRIFT LOT", "#0D1015", "#FF7A1A"), ("HOTEL", "#FFE9C0", "#17324D"),
        ("150", "#161B23", "#F3EFE4"), ("100", "#161B23", "#F3EFE4"), ("50", "#161B23", "#F3EFE4"), ("VANTRO OIL", "#FFE08A", "#1F4D3A"),
        ("PIKKO COLA", "#FFFFFF", "#B3123A"), ("HURTA GRIP", "#161B23", "#35B4FF"), ("OLSK BRAKES", "#FFFFFF", "#2B2F36"), ("MESA FM 98", "#FF7A1A", "#F3EFE4"),
    ];

    /// <summary>
    /// A bar in a text starts a new line. Joke counts on past the end of the list: number 5 shows
    /// the first one again.
    /// </summary>
    private static readonly (string Text, string Ink, string Ground)[] Jokes =
    [
        ("SOUP OF|THE DAY:|COFFEE", "#F3EFE4", "#23302C"), ("FREE ADVICE|INDICATE", "#FFE08A", "#2B2F36"), ("BEWARE|OF THE|PIGEON", "#F3EFE4", "#3A2320"),
        ("TODAY|LIKE|YESTERDAY|BUT FRESH", "#BFE8C8", "#1E2A30"), ("YES, GARY|THIS IS A|BUS LANE", "#FFC9D8", "#2A2438"),
    ];

    /// <summary>
    /// Has to stand below All and Jokes: static fields are set from top to bottom, and the painting
    /// in Make reads both lists, which could still be null further up.
    /// </summary>
    public static Material Material { get; } = Make();

    /// <summary>A board with one of the texts; its front looks along z. In the picture it is four times as wide as it is high.</summary>
    public static Mesh Board(string text, float width, float height)
    {
        // The text must match exactly, capitals included.
        var number = Array.FindIndex(All, sign => sign.Text == text);
        // A misspelt name stops here with the list of valid ones, as -1 would otherwise lead to a
        // place outside the picture.
        if (number < 0) throw new InvalidDataException($"There is no sign \"{text}\"; there are {string.Join(", ", All.Select(sign => sign.Text))}.");
        // Shares of the picture, counted from its top left corner. FUEL 24H is number 4, so column
        // 0 and row 1: left is 0 and top is 0.125.
        var (left, top) = (number % Columns / (float)Columns, number / Columns / (float)Rows);
        var (right, bottom) = (left + 1f / Columns, top + 1f / Rows);
        return Face(width, height, new(left, top), new(right, bottom));
    }

    /// <summary>A joke that a shop has chalked on the board outside its door.</summary>
    public static Mesh Joke(int number) =>
        Face(0.78f, 1.02f, new((number % Jokes.Length * JokeWidth + 2f) / (Width * Columns), 0.75f),
            new(((number % Jokes.Length + 1) * JokeWidth - 2f) / (Width * Columns), 1));

    /// <summary>Black on yellow: the road bends to the right for 1, to the left for -1.</summary>
    public static Mesh Bend(int way, float width, float height)
    {
        // The arrow to the right is painted first, at 1024, the one to the left at 1280. Two
        // pixels are left out at each edge, so that a neighbour's colour does not bleed in; 0
        // counts as left.
        var left = BendsFrom + 2 + (way > 0 ? 0 : BendWidth);
        return Face(width, height, new(left / (float)(Width * Columns), 0.75f + 2f / (Height * Rows)),
            new((left + BendWidth - 4) / (float)(Width * Columns), 0.75f + (BendHeight - 2f) / (Height * Rows)));
    }

    /// <summary>An upright board that shows a part of a picture, from its top left to its bottom right corner; its front looks along z.</summary>
    internal static Mesh Face(float width, float height, Vector2 from, Vector2 to)
    {
        // Half sizes, because the board is centred on its origin. The left edge of the picture
        // goes to positive x; swapping the sides would mirror the writing.
        var (x, y) = (width / 2, height / 2);
        return new Mesh
        {
            Positions = [new(x, -y, 0), new(x, y, 0), new(-x, y, 0), new(-x, -y, 0)],
            Normals = [Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ],
            Uv = [new(from.X, to.Y), from, new(to.X, from.Y), to],
            Triangles = [[0, 1, 2, 0, 2, 3]],
        };
    }

    private static Material Make()
    {
        var picture = Drawing.Texture(Width * Columns, Height * Rows, canvas =>
        {
            for (var i = 0; i < All.Length; i++)
            {
                var (text, ink, ground) = All[i];
                var place = SKRect.Create(i % Columns * Width, i / Columns * Height, Width, Height);
                using var paint = new SKPaint { Color = SKColor.Parse(ground), IsAntialias = true };
                canvas.DrawRect(place, paint);
                (paint.Color, paint.Style, paint.StrokeWidth) = (SKColor.Parse(ink), SKPaintStyle.Stroke, 5);
                // The line is 5 wide and its middle lies 9 pixels inside the cell, so a rim of
                // plain ground colour separates it from the next sign.
                canvas.DrawRoundRect(SKRect.Inflate(place, -9, -9), 10, 10, paint);
                // Back to filling, or the letters would be drawn as outlines.
                paint.Style = SKPaintStyle.Fill;
                using var font = new SKFont(Lettering.Upright, 92);
                var width = font.MeasureText(text);
                // Only ever shrinks. A text 600 pixels wide at size 92 gets 452 / 600 of it, about
                // 69; one that fits in 452 keeps 92.
                font.Size *= Math.Min(1, (Width - 60) / width);
                // Text is placed by its baseline, so it is lowered by about half the height of a
                // capital, 33 pixels at size 92, to look centred.
                canvas.DrawText(text, place.MidX, place.MidY + font.Size * 0.36f, SKTextAlign.Center, font, paint);
            }
            for (var i = 0; i < 2; i++)
            {
                // Six rows down is 768 of 1024 pixels, the 0.75 from which Bend and Joke cut.
                var place = SKRect.Create(BendsFrom + i * BendWidth, Height * 6, BendWidth, BendHeight);
                using var paint = new SKPaint { Color = SKColor.Parse("#F4B81F"), IsAntialias = true };
                canvas.DrawRect(place, paint);
                (paint.Color, paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKColor.Parse("#1D1F22"), SKPaintStyle.Stroke, 34, SKStrokeJoin.Miter);
                var direction = i == 0 ? 1 : -1;
                using var arms = new SKPath();
                // The line runs from the top to the tip and back to the bottom, 14 pixels short of
                // the edges. The tip points to the side of the sign of direction.
                arms.MoveTo(place.MidX - direction * 30, place.Top + 14);
                arms.LineTo(place.MidX + direction * 34, place.MidY);
                arms.LineTo(place.MidX - direction * 30, place.Bottom - 14);
                canvas.DrawPath(arms, paint);
            }
            for (var i = 0; i < Jokes.Length; i++)
            {
                var (text, ink, ground) = Jokes[i];
                using var paint = new SKPaint { Color = SKColor.Parse(ground), IsAntialias = true };
                canvas.DrawRect(i * JokeWidth, Height * 6, JokeWidth, Height * 2, paint);
                paint.Color = SKColor.Parse(ink);
                var lines = text.Split('|');
                for (var line = 0; line < lines.Length; line++)
                {
                    using var font = new SKFont(Lettering.Slanted, 44);
                    // Each line shrinks by itself to at most 172 pixels, so a short line stays
                    // large beside a long one.
                    font.Size *= Math.Min(1, (JokeWidth - 24) / font.MeasureText(lines[line]));
                    // Lines are 54 pixels apart around the middle of the lowest quarter: four
                    // lines lie at -81, -27, 27 and 81.
                    canvas.DrawText(lines[line], (i + 0.5f) * JokeWidth, Height * 7 + (line - (lines.Length - 1) / 2f) * 54 + font.Size * 0.36f,
                        SKTextAlign.Center, font, paint);
                }
            }
        });
        // The same picture gives the colour and the glow, so light letters shine more than their
        // dark ground.
        return new Material("Scenery") { Name = "Signs" }.Set("_MainTex", picture).Set("_EmissionMap", picture).Set("_EmissionColor", Color.White * 0.8f);
    }
}
