/*
 * Turns names such as "stripes/stripes_03" into pictures drawn by code. Vinyl and Body each pass
 * their own dictionary to Draw, which finds the drawing method by the first word and gives it the
 * canvas and the number at the end. That method chooses a design by remainder and paints the
 * sides, the top or both through the shared helpers, in metres with x towards the nose. Gloss is
 * asked separately and goes by the name alone, so its rules have to agree with the colours that
 * the drawing methods use.
 */
using Orvo.Game.Car.Looks;
using SkiaSharp;

namespace Orvo.Workshop.Carmaking;

/// <summary>Vinyls and body textures, drawn when they are first asked for: "stripes/stripes_03", "pattern/pattern_00".</summary>
internal static partial class Decals
{
    /// <summary>The only stripes with colours of their own.</summary>
    private const int Sunset = 9;

    /// <summary>The only patterns of the body without colours of their own.</summary>
    private const int Dots = 6, Waves = 8;

    /// <summary>
    /// The stripes that the painter may tint are drawn in this white.
    /// </summary>
    private static readonly SKColor White = SKColors.White, Ink = SKColor.Parse("#15171A");

    /// <summary>
    /// Draw searches only the dictionary it is given: "pattern/pattern_00" is null from Vinyl and a
    /// picture from Body. A new group needs an entry in one of them.
    /// </summary>
    private static readonly Dictionary<string, Action<BodyCanvas, int>> Vinyls = new()
    {
        ["stripes"] = Stripes,
        ["numbers"] = Numbers,
        ["flames"] = Flames,
        ["tokens"] = Tokens,
        ["stickers"] = Stickers,
    };

    private static readonly Dictionary<string, Action<BodyCanvas, int>> Bodies = new()
    {
        ["pattern"] = Patterns,
        ["racing"] = Liveries,
        ["nature"] = Nature,
    };

    public static Texture? Vinyl(string name) => Draw(name, Vinyls);

    /// <summary>
    /// Pictures with colours of their own also have a gloss map, which keeps the car's gloss. The painter tints a picture without one in a single
    /// colour.
    /// </summary>
    public static Texture? Gloss(string name)
    {
        if (!name.EndsWith(CarMaterialsDrawer.GlossEnd, StringComparison.Ordinal)) return null;
        // "_03" among the stripes gives true, so there is no gloss map and the painter tints it;
        // "_09" gives false. Among the patterns it is the other way round: only "_06" and "_08"
        // give true. Names from other groups match neither prefix and get a map.
        var hasOneColor = name.StartsWith("stripes/", StringComparison.Ordinal) ? !name.Contains($"_{Sunset:00}")
            : name.StartsWith("pattern/", StringComparison.Ordinal) && (name.Contains($"_{Dots:00}") || name.Contains($"_{Waves:00}"));
        // A single white pixel is enough, as the map is the same everywhere. It holds values and
        // not a colour, hence IsColor.
        return hasOneColor ? null : new Texture(1, 1, [255, 255, 255, 255]) { Name = name, IsColor = false };
    }

    public static Texture? Body(string name) => Draw(name, Bodies);

    /// <summary>
    /// Gives null for a name without exactly one slash, with an unknown group, or without a number
    /// after its last underscore. Negative numbers are refused because their remainder would be
    /// negative too and could not index the tables. Large ones are fine, since each method wraps
    /// them.
    /// </summary>
    private static Texture? Draw(string name, Dictionary<string, Action<BodyCanvas, int>> groups)
    {
        var words = name.Split('/');
        if (words.Length != 2 || !groups.TryGetValue(words[0], out var draw) || !int.TryParse(words[1].Split('_')[^1], out var number) || number < 0)
            return null;
        return BodyCanvas.Picture(name, body => draw(body, number));
    }

    /// <summary>
    /// The caller owns the paint made here and in Line, and has to dispose of it.
    /// </summary>
    private static SKPaint Fill(SKColor color) => new() { Color = color, IsAntialias = true };

    private static SKPaint Line(SKColor color, float width) => new() { Color = color, IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = width };

    /// <summary>
    /// Points are x and y in turn. At least one pair is needed, and an odd count runs past the end
    /// and throws. The outline closes itself, so the first point isn't repeated.
    /// </summary>
    private static void Shape(SKCanvas canvas, SKColor color, params ReadOnlySpan<float> points)
    {
        using var path = new SKPath();
        path.MoveTo(points[0], points[1]);
        for (var i = 2; i < points.Length; i += 2) path.LineTo(points[i], points[i + 1]);
        path.Close();
        using var paint = Fill(color);
        canvas.DrawPath(path, paint);
    }

    private static void Box(SKCanvas canvas, SKColor color, float left, float low, float right, float high) =>
        Shape(canvas, color, left, low, right, low, right, high, left, high);

    private static void Stripes(BodyCanvas body, int number)
    {
        switch (number % 12)
        {
            case 0: body.Top(c => { Box(c, White, -3, 0.06f, 3, 0.28f); Box(c, White, -3, -0.28f, 3, -0.06f); }); break;
            case 1: body.Top(c => { Box(c, White, -3, -0.24f, 3, 0.24f); Box(c, White, -3, 0.28f, 3, 0.31f); Box(c, White, -3, -0.31f, 3, -0.28f); }); break;
            case 2: body.Top(c => { Box(c, White, -3, 0.2f, 3, 0.38f); Box(c, White, -3, 0.42f, 3, 0.45f); }); break;
            case 3: body.Sides(c => { Box(c, White, -3, 0.28f, 3, 0.40f); Box(c, White, -3, 0.43f, 3, 0.45f); }); break;
            case 4: body.Sides(c => { Box(c, White, -3, 0.72f, 3, 0.735f); Box(c, White, -3, 0.755f, 3, 0.77f); }); break;
            // The hockey stick of the old muscle cars: along the door, then up over the hips.
            case 5:
                // Runs along the upper edge from front to rear, then back along the lower one.
                body.Sides(c => Shape(c, White, 1.6f, 0.72f, -0.9f, 0.72f, -1.25f, 0.95f, -2.6f, 0.95f,
                    -2.6f, 0.83f, -1.2f, 0.83f, -0.85f, 0.62f, 1.75f, 0.68f));
                break;
            case 6:
                body.Sides(c =>
                {
                    for (var i = 0; i < 6; i++)
                    {
                        var x = -0.9f - i * 0.22f;
                        Shape(c, White, x, 0.2f, x + 0.1f, 0.2f, x + 0.5f, 1.1f, x + 0.4f, 1.1f);
                    }
                });
                break;
            case 7: body.Sides(c => Shape(c, White, 2.2f, 0.55f, -1.4f, 0.3f, -2.6f, 0.3f, -2.6f, 0.8f, -1.5f, 0.74f)); break;
            case 8:
                body.Sides(c =>
                {
                    // Two rows of 10 cm squares from -2.8 to 2.8. The remainder of a negative odd
                    // number is -1, so the test compares with 0 and not with 1.
                    for (var i = -28; i < 28; i++)
                        for (var k = 0; k < 2; k++) if ((i + k) % 2 == 0) Box(c, White, i * 0.1f, 0.34f + k * 0.1f, (i + 1) * 0.1f, 0.44f + k * 0.1f);
                });
                break;
            case Sunset:
                SKColor[] sunset = [SKColor.Parse("#F3C623"), SKColor.Parse("#F5811F"), SKColor.Parse("#D7263D")];
                for (var i = 0; i < 3; i++)
                {
                    // These are declared within the loop so that each action captures its own. The
                    // bands start at 0.62, 0.535 and 0.45; at x = 0.4 each is 6 cm thick, which
                    // leaves 2.5 cm between them.
                    var (color, at) = (sunset[i], 0.62f - i * 0.085f);
                    body.Sides(c => Shape(c, color, 2.6f, at - 0.1f, 0.4f, at, -2.6f, at + 0.08f, -2.6f, at + 0.15f, 0.4f, at + 0.06f, 2.6f, at - 0.06f));
                }
                break;
            case 10:
                body.Top(c =>
                {
                    // The sign of y mirrors the shape to the other side of the middle line.
                    foreach (var side in new[] { 1, -1 })
                        Shape(c, White, 2.4f, side * 0.3f, 0.6f, side * 0.62f, 0.6f, side * 0.74f, 2.4f, side * 0.46f);
                });
                break;
            default:
                body.Sides(c => Shape(c, White, 2.4f, 0.62f, 0.9f, 0.5f, 1.0f, 0.66f, -0.6f, 0.46f, -0.45f, 0.64f, -2.6f, 0.42f,
                    -0.85f, 0.78f, -0.9f, 0.62f, 0.6f, 0.84f, 0.55f, 0.66f));
                break;
        }
    }

    private static void Numbers(BodyCanvas body, int number)
    {
        string[] texts = ["07", "13", "21", "34", "46", "58", "63", "77", "88", "99"];
        var text = texts[number % texts.Length];
        body.Sides(c =>
        {
            using var paint = Fill(White);
            c.DrawCircle(0.1f, 0.6f, 0.25f, paint);
            using var ring = Line(Ink, 0.014f);
            c.DrawCircle(0.1f, 0.6f, 0.225f, ring);
        });
        // Comes after the disc, which would otherwise cover the digits.
        body.Words(text, 0.1f, 0.6f, 0.24f, Ink);
        body.Top(c =>
        {
            using var paint = Fill(White);
            c.DrawCircle(1.35f, 0, 0.26f, paint);
            c.Save();
            // The number on the bonnet is read from in front of the car.
            c.Translate(1.35f, 0);
            // The origin already lies in the middle of the disc, so the turn and the mirroring
            // leave the text centred there. Together they make the words run towards negative y.
            c.RotateDegrees(-90);
            c.Scale(1, -1);
            BodyCanvas.Write(c, text, 0, 0, 0.24f, Ink);
            c.Restore();
        });
    }

    private static void Flames(BodyCanvas body, int number)
    {
        (string From, string To)[] colors = [("#FFD34A", "#E5352B"), ("#FFFFFF", "#35B4FF"), ("#E8FFB0", "#35C989"), ("#FFE0FF", "#9B6BFF")];
        var (from, to) = colors[number % 4];
        var dice = new Random(number + 5);
        // Numbers 0 to 3 have five long tongues, and those from 4 have eight shorter ones in the
        // same four pairs of colours.
        var (tongues, length) = (number < 4 ? 5 : 8, number < 4 ? 3.4f : 2.4f);
        void Fire(SKCanvas canvas, float low, float high, float nose)
        {
            using var path = new SKPath();
            var step = (high - low) / tongues;
            path.MoveTo(nose, low);
            for (var i = 0; i < tongues; i++)
            {
                // A tip lies 0.6 to 1.1 lengths behind the nose: for a length of 3.4 and a nose at
                // 2.8, between 0.76 and -0.94. The first curve runs out to it, the second returns
                // to 0.45 behind the nose, where the next tongue starts.
                var (y, tip) = (low + i * step, nose - length * (0.6f + 0.5f * dice.NextSingle()));
                path.CubicTo(nose - 0.5f * length, y - step * 0.4f, tip + 0.4f, y + step * 0.7f, tip, y + step * 0.62f);
                path.CubicTo(tip + 0.35f, y + step * 0.3f, nose - 0.55f, y + step * 1.3f, nose - 0.45f, y + step);
            }
            path.LineTo(nose, high);
            path.Close();
            // The second colour is reached one length behind the nose; tongues that go further
            // keep it.
            using var shader = SKShader.CreateLinearGradient(new SKPoint(nose, 0), new SKPoint(nose - length, 0), [SKColor.Parse(from), SKColor.Parse(to)],
                SKShaderTileMode.Clamp);
            using var paint = new SKPaint { Shader = shader, IsAntialias = true };
            canvas.DrawPath(path, paint);
        }
        body.Sides(c => Fire(c, 0.2f, 0.9f, 2.8f));
        body.Top(c => Fire(c, -0.8f, 0.8f, 2.8f));
    }

    private static void Tokens(BodyCanvas body, int number)
    {
        // Signs are drawn about the origin, roughly from -1 to 1, and Put scales them to metres.
        // The path is disposed of when this method ends, so the actions that use it have to run
        // before that.
        using var sign = new SKPath();
        switch (number % 6)
        {
            case 0: Star(sign, 5, 1, 0.45f); break;
            case 1: Star(sign, 12, 1, 0.6f); break;
            case 2: sign.AddPoly([new(-0.9f, -0.6f), new(-1, 0.5f), new(-0.45f, 0), new(0, 0.8f), new(0.45f, 0), new(1, 0.5f), new(0.9f, -0.6f)]); break;
            case 3: sign.AddPoly([new(0.35f, 1), new(-0.55f, -0.1f), new(-0.05f, -0.05f), new(-0.35f, -1), new(0.55f, 0.15f), new(0.05f, 0.1f)]); break;
            case 4:
                for (var i = 0; i < 5; i++)
                {
                    using var petal = new SKPath();
                    petal.AddOval(new SKRect(-0.28f, 0.15f, 0.28f, 0.98f));
                    // Five turns of 72 degrees about the origin make a full circle.
                    petal.Transform(SKMatrix.CreateRotationDegrees(i * 72));
                    sign.AddPath(petal);
                }
                break;
            default:
                foreach (var side in new[] { 1, -1 })
                    for (var i = 0; i < 5; i++)
                        sign.AddPoly([new(side * 0.1f, 0.5f - i * 0.24f), new(side * (1.5f - i * 0.22f), 0.85f - i * 0.3f),
                            new(side * (1.3f - i * 0.2f), 0.66f - i * 0.3f), new(side * 0.1f, 0.34f - i * 0.24f)]);
                break;
        }
        void Put(SKCanvas canvas, float x, float y, float size, float turn)
        {
            canvas.Save();
            canvas.Translate(x, y);
            canvas.RotateDegrees(turn);
            canvas.Scale(size);
            // The gradient is set in the sign's own units after the transforms, so it shrinks and
            // turns along with it.
            using var gold = SKShader.CreateLinearGradient(new SKPoint(0, 1), new SKPoint(0, -1), [SKColor.Parse("#FFE58A"), SKColor.Parse("#D08A1D")],
                SKShaderTileMode.Clamp);
            using var paint = new SKPaint { Shader = gold, IsAntialias = true };
            canvas.DrawPath(sign, paint);
            canvas.Restore();
        }
        body.Sides(c => Put(c, -1.45f, 0.82f, 0.2f, 0));
        // The turn by -90 degrees points the top of the sign, its positive y, towards the nose.
        body.Top(c => Put(c, 1.4f, 0, 0.42f, -90));
    }

    /// <summary>
    /// Outer and inner corners alternate, beginning with an outer one straight up. Five points make
    /// ten corners, 36 degrees apart.
    /// </summary>
    private static void Star(SKPath path, int points, float outer, float inner) => path.AddPoly([.. Enumerable.Range(0, points * 2).Select(i =>
    {
        var (radius, angle) = (i % 2 == 0 ? outer : inner, i * MathF.PI / points);
        return new SKPoint(radius * MathF.Sin(angle), radius * MathF.Cos(angle));
    })]);

    private static void Stickers(BodyCanvas body, int number)
    {
        (string Text, string Back, string Front)[] names =
        [
            ("ORVO GARAGE", "#FF7A1A", "#FFFFFF"), ("GRIPHAWK", "#15171A", "#F3C623"), ("NITRA FUEL", "#D7263D", "#FFFFFF"),
            ("VOLTZ AUDIO", "#35B4FF", "#15171A"), ("KERB KINGS", "#F4F5F2", "#15171A"), ("LOW & SLOW", "#9B6BFF", "#FFFFFF"),
            ("MIDNIGHT CLUB", "#12182B", "#FF4B9E"), ("TARMACA", "#35C989", "#15171A"), ("BOOST BROS", "#F3C623", "#15171A"),
            ("APEX LAB", "#F4F5F2", "#D7263D"), ("SIDEWAYS", "#15171A", "#35B4FF"), ("TORQ OIL", "#1F5A3A", "#F3C623"),
            ("HANDMADE", "#C8D3E0", "#15171A"), ("DRIFT SCHOOL", "#FF4B5C", "#FFFFFF"), ("OLD BUT GOLD", "#8C6A2F", "#FFF2B0"),
            ("SUNDAY DRIVER", "#7FA3B8", "#FFFFFF"),
        ];
        var (text, back, front) = names[number % names.Length];
        // A large sticker near the middle and two smaller ones towards the ends; z is the place
        // along the car, which is x elsewhere.
        foreach (var (z, y, height) in new[] { (0.25f, 0.36f, 0.075f), (1.75f, 0.46f, 0.045f), (-1.75f, 0.56f, 0.045f) })
        {
            // The width is reckoned from the number of letters, not measured: eight letters at
            // 0.075 give 0.516, and one height more as a margin makes 0.591 m. Another typeface
            // may need another factor.
            var width = text.Length * height * 0.86f + height;
            body.Sides(c => Box(c, SKColor.Parse(back), z - width / 2, y - height * 0.8f, z + width / 2, y + height * 0.8f));
            body.Words(text, z, y, height, SKColor.Parse(front));
        }
    }
}
