/*
 * Paints all posters into one picture when the class is initialised, wraps it in a single
 * material, and cuts boards that show one poster each. WidePart and NarrowPart decide where a
 * poster lies, both for Make, which paints it, and for Board, which turns the place into texture
 * coordinates. Wide posters are asked for by their text and narrow ones by number. The boards show
 * the right thing only with Material on them.
 */
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

/// <summary>The city's posters in one picture: wide ones for roofs and walls, narrow ones that stand out over the pavement. They glow at night.</summary>
internal static class Posters
{
    /// <summary>
    /// The left half holds two columns of four wide posters, the right half two rows of eight
    /// narrow ones. Both lists fill their half, so another poster needs a larger picture and new
    /// places.
    /// </summary>
    private const int Width = 2048;
    private const int Height = 1024;

    /// <summary>
    /// This list and the next must stay above Names and Material, whose initialisers read them;
    /// static members are set in the order of the text.
    /// </summary>
    private static readonly (string Text, string Line, string Ink, string Ground, string Shape)[] WidePosters =
    [
        ("NOVA", "COLD SINCE SUNRISE", "#FFFFFF", "#D92E4A", "#FF8A5C"), ("KESTREL", "TYRES THAT BITE", "#0D1015", "#F2B01E", "#FFD873"),
        ("BLUE HOUR", "RADIO 98.4", "#DDF3FF", "#14306B", "#3F8FE0"), ("ORVO", "DRIVE IT HOME", "#FF7A1A", "#10151D", "#FF7A1A"),
        ("LOST A HUBCAP?", "WE HAVE 412 OF THEM", "#FFFFFF", "#2F7F78", "#8FD0B8"),
        ("AUNT MOLLY'S", "EAT FIRST. DRIFT LATER.", "#FFF3D6", "#A8341F", "#F2B01E"),
        ("GRAVITY", "STILL FREE DOWNTOWN", "#FFB3EE", "#35185C", "#8D4FD0"), ("SLOW LANE", "INSURANCE FOR OPTIMISTS", "#1B2A20", "#C8DE9A", "#F3EFE4"),
    ];

    private static readonly (string Text, string Ink, string Ground)[] NarrowPosters =
    [
        ("HOTEL", "#FFE9C0", "#8E1F2F"), ("JAZZ", "#9FE8FF", "#1B1F4A"), ("PIZZA", "#FFF0C0", "#1F6B43"), ("ARCADE", "#FFB3EE", "#35185C"),
        ("BAKERY", "#4A2A18", "#F2C879"), ("CINEMA", "#FFE08A", "#7A1630"), ("RECORDS", "#1A1A1A", "#F0562A"), ("NOODLES", "#FFFFFF", "#C92B2B"),
        ("DONUTS", "#FFFFFF", "#E0628E"), ("BOWLING", "#FFD34A", "#123A5C"), ("NAP BAR", "#D9CCFF", "#2C2458"), ("SOCKS", "#FFFFFF", "#2F8F5B"),
        ("KARAOKE", "#6FF5E0", "#12262E"), ("TACOS", "#FFE23A", "#B8321C"), ("LEFT HATS", "#FFE9C0", "#3A2A22"), ("CLUB 88", "#FF6AA8", "#140F22"),
    ];

    /// <summary>
    /// Numbers for Narrow run from 0 to one less than this.
    /// </summary>
    public static int NarrowCount => NarrowPosters.Length;
    public static IReadOnlyList<string> Names { get; } = [.. WidePosters.Select(poster => poster.Text)];
    public static Material Material { get; } = Make();

    /// <summary>Twice as wide as it is high; its front looks along z.</summary>
    public static Mesh Wide(string text, float width, float height)
    {
        // Text is compared exactly, punctuation included; the error names every text that would
        // have matched.
        var number = Array.FindIndex(WidePosters, poster => poster.Text == text);
        if (number < 0) throw new InvalidDataException($"There is no poster \"{text}\"; there are {string.Join(", ", Names)}.");
        return Board(width, height, WidePart(number));
    }

    /// <summary>Four times as high as it is wide.</summary>
    public static Mesh Narrow(int number, float width, float height) => Board(width, height, NarrowPart(number));

    /// <summary>
    /// Runs down a column before it starts the next: number 5 lies at (512, 256).
    /// </summary>
    private static SKRect WidePart(int number) => SKRect.Create(number / 4 * 512, number % 4 * 256, 512, 256);

    /// <summary>
    /// Runs along a row, from the middle of the picture to the right: number 9 lies at (1152, 512).
    /// </summary>
    private static SKRect NarrowPart(int number) => SKRect.Create(1024 + number % 8 * 128, number / 8 * 512, 128, 512);

    /// <summary>
    /// One pixel is left out at each edge to keep neighbours from bleeding in. The picture is not
    /// square, so x and y are divided by different sides.
    /// </summary>
    private static Mesh Board(float width, float height, SKRect part) =>
        Signs.Face(width, height, new Vector2((part.Left + 1) / Width, (part.Top + 1) / Height),
            new Vector2((part.Right - 1) / Width, (part.Bottom - 1) / Height));

    private static Material Make()
    {
        var picture = Drawing.Texture(Width, Height, canvas =>
        {
            for (var i = 0; i < WidePosters.Length; i++) Paint(canvas, WidePosters[i], WidePart(i), i);
            for (var i = 0; i < NarrowPosters.Length; i++) Paint(canvas, NarrowPosters[i], NarrowPart(i));
        });
        // The same picture gives colour and glow, so bright letters shine strongly and dark
        // grounds hardly at all.
        return new Material("Scenery") { Name = "Posters" }.Set("_MainTex", picture).Set("_EmissionMap", picture).Set("_EmissionColor", Color.White * 1.15f);
    }

    private static void Paint(SKCanvas canvas, (string Text, string Line, string Ink, string Ground, string Shape) poster, SKRect place, int number)
    {
        canvas.Save();
        // The sun, the road and the waves all run over the edge of the poster; the clip cuts them
        // off there, and Restore lifts it for the next one.
        canvas.ClipRect(place);
        using var paint = new SKPaint { Color = SKColor.Parse(poster.Ground), IsAntialias = true };
        canvas.DrawRect(place, paint);
        // The shape lets some of the ground through. Setting the ink later replaces this alpha as
        // well, so the lettering is solid.
        paint.Color = SKColor.Parse(poster.Shape).WithAlpha(150);
        // A sun, a slanted road, or waves.
        if (number % 4 == 0) canvas.DrawCircle(place.Right - 90, place.Bottom - 10, 150, paint);
        // The remainder by four selects the shape: 0 has only the sun above, 1 and 3 have the
        // road's five bands, and 2 has five rings, 22 to 126 in radius.
        for (var i = 0; i < 5; i++)
        {
            using var band = new SKPath();
            // Bands start 46 apart, are 22 wide and lean 70 to the right on their way up.
            var x = place.Left + 300 + i * 46;
            band.MoveTo(x, place.Bottom);
            band.LineTo(x + 70, place.Top);
            band.LineTo(x + 92, place.Top);
            band.LineTo(x + 22, place.Bottom);
            band.Close();
            if (number % 2 == 1) canvas.DrawPath(band, paint);
            if (number % 4 != 2) continue;
            using var wave = new SKPaint { Color = paint.Color, Style = SKPaintStyle.Stroke, StrokeWidth = 7, IsAntialias = true };
            canvas.DrawCircle(place.Right - 80, place.MidY, 22 + i * 26, wave);
        }
        paint.Color = SKColor.Parse(poster.Ink);
        using var large = new SKFont(Lettering.Slanted, 130);
        // Long texts shrink to 430 and short ones keep their size: one that measures 860 is drawn
        // at 65.
        large.Size *= Math.Min(1, 430 / large.MeasureText(poster.Text));
        canvas.DrawText(poster.Text, place.Left + 34, place.Top + 150, SKTextAlign.Left, large, paint);
        using var small = new SKFont(Lettering.Upright, 40);
        small.Size *= Math.Min(1, 436 / small.MeasureText(poster.Line));
        canvas.DrawText(poster.Line, place.Left + 38, place.Top + 208, SKTextAlign.Left, small, paint);
        canvas.Restore();
    }

    /// <summary>
    /// Draws without a clip, so everything here has to stay inside the 128 by 512 pixels by itself.
    /// </summary>
    private static void Paint(SKCanvas canvas, (string Text, string Ink, string Ground) sign, SKRect place)
    {
        using var paint = new SKPaint { Color = SKColor.Parse(sign.Ground), IsAntialias = true };
        canvas.DrawRect(place, paint);
        (paint.Color, paint.Style, paint.StrokeWidth) = (SKColor.Parse(sign.Ink), SKPaintStyle.Stroke, 6);
        canvas.DrawRoundRect(SKRect.Inflate(place, -11, -11), 16, 16, paint);
        paint.Style = SKPaintStyle.Fill;
        // The letters share 450 pixels, and a space takes a full step, too. Five letters get 90
        // each and the largest size, 96; nine get 50 each and a size of 56.
        var step = 450f / sign.Text.Length;
        using var font = new SKFont(Lettering.Upright, Math.Min(96, step * 1.12f));
        // Each letter is centred in its step, with its baseline about half a capital lower. The
        // column begins 31 below the top and ends 31 above the foot, clear of the frame.
        for (var i = 0; i < sign.Text.Length; i++)
            canvas.DrawText(sign.Text[i].ToString(), place.MidX, place.Top + 31 + step * (i + 0.5f) + font.Size * 0.36f, SKTextAlign.Center, font, paint);
    }
}
