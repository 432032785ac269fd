/*
 * Draws a round badge for a pickup, given the name of its kind. Make parses the name, chooses a
 * drawing method for the sign, and then paints the badge with the sign over it. The signs come
 * from four sources: strokes and shapes drawn here, pictures borrowed from MarkerPictures,
 * ingredient outlines, and letters of the icon font. They are laid out for a square canvas of 128
 * pixels, and many move, scale or turn it without restoring it, so a sign must be the last thing
 * drawn.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Match.Pickups;
using SkiaSharp;
using static Orvo.Game.Data.Booster;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>The badge of each kind of pickup: a sign on a dark disc with a coloured rim, readable at 100 km/h.</summary>
internal static class BoosterPictures
{
    private const int Side = 128;

    /// <summary>Signs that are letters of the icon font.</summary>
    private static readonly Dictionary<BoosterType, string> Signs = new()
    {
        [BoosterType.Untouchable] = Icon.Shield,
        [BoosterType.UntouchableTires] = Icon.Shield,
        // A thermometer.
        [BoosterType.AntiOverheat] = "\uE9CA",
        [BoosterType.NitroCooldown] = Icon.Fire,
        [BoosterType.DriftPoint] = Icon.Star,
        [BoosterType.DriftPointV2] = Icon.Bolt,
        [BoosterType.FixEngine] = Icon.Wrench,
        [BoosterType.OilChange] = Icon.Tools,
        [BoosterType.Fuel] = Icon.Fuel,
        [BoosterType.TireSpikes] = Icon.Warning,
        [BoosterType.Block] = Icon.Cone,
        [BoosterType.KickBall] = Icon.Globe,
        [BoosterType.BrownBallBonusBalls] = Icon.Plus,
    };

    /// <summary>Null for names that are no kind of pickup.</summary>
    public static Sprite? Make(string name)
    {
        // TryParse also accepts numbers, such as "3", and names with spaces around them. Comparing
        // the text of the parsed kind with the name turns these away, so that a kind answers to
        // its exact name alone.
        if (!Enum.TryParse(name, out BoosterType kind) || kind.ToString() != name) return null;
        // The order matters: kinds with a drawing of their own come first, then ingredients, then
        // letters. A kind found in both IngredientLooks and Signs would get the ingredient. Signs
        // that ignore the colour they are handed bring their own.
        Action<SKCanvas, Color>? sign = kind switch
        {
            BoosterType.Nitro => static (canvas, color) => Arrows(canvas, color, 2),
            BoosterType.Nitro50 => static (canvas, color) => Arrows(canvas, color, 1),
            BoosterType.SlowdownKing => UpsideDown(static (canvas, color) => Arrows(canvas, color, 2)),
            BoosterType.Freezing => Flake,
            BoosterType.SilverBonus => static (canvas, _) => Marker(canvas, "Coin"),
            BoosterType.Special => static (canvas, _) => Marker(canvas, "Star"),
            BoosterType.Fist => static (canvas, _) => Marker(canvas, "Fist"),
            BoosterType.Bombardment => static (canvas, _) => Marker(canvas, "Bomb"),
            BoosterType.CrownSteal => static (canvas, _) => Marker(canvas, "Crown"),
            BoosterType.CrownDrop => UpsideDown(static (canvas, _) => Marker(canvas, "Crown")),
            BoosterType.ChristmasTree => static (canvas, _) => Tree(canvas),
            BoosterType.SpeedUp => static (canvas, color) => Arrows(canvas, color, 3),
            _ when IngredientLooks.All.TryGetValue(kind, out var look) => (canvas, _) => Ingredient(canvas, look.Shape, look.Color),
            _ => Signs.TryGetValue(kind, out var letter) ? (canvas, color) => Letter(canvas, color, letter) : null,
        };
        // A real kind without a sign ends like an unknown name: with null, and not with an empty
        // badge.
        if (sign is null) return null;
        var light = PickupLooks.ColorOf(kind);
        return Draw(Side, Side, canvas =>
        {
            Badge(canvas, light);
            // The sign takes the kind's colour three quarters of the way to white, to stand out
            // from the dark disc: a channel at 0.2 becomes 0.8.
            sign(canvas, Color.Lerp(light, Color.White, 0.75f));
        });
    }

    /// <summary>
    /// Wraps a sign so that it is drawn after a half turn about the middle of the canvas. The
    /// sign's own moves then happen within the turned canvas, so a centred sign stays centred.
    /// </summary>
    private static Action<SKCanvas, Color> UpsideDown(Action<SKCanvas, Color> sign) => (canvas, color) =>
    {
        canvas.RotateDegrees(180, Side / 2, Side / 2);
        sign(canvas, color);
    };

    // An ingredient: an outline for each shape, filled with the kind's colour, and a light stroke for depth.
    private static void Ingredient(SKCanvas canvas, IngredientShape shape, Color color)
    {
        // Coordinates are those of the full 128-pixel square; the scaling below fits them to the
        // disc. The cookie's circles end 0.1 beside their start, because an arc whose two ends
        // coincide is not drawn at all.
        var (outline, light) = shape switch
        {
            IngredientShape.Bottle => ("M56 22 H72 V42 Q88 50 88 66 V100 Q88 106 82 106 H46 Q40 106 40 100 V66 Q40 50 56 42 Z", "M50 66 V96"),
            IngredientShape.Glass => ("M34 30 H94 L84 106 H44 Z", "M48 42 L54 94"),
            IngredientShape.Cubes => ("M28 62 L58 52 L70 80 L40 92 Z M66 34 L96 42 L90 70 L62 60 Z M72 78 L98 76 L98 102 L72 102 Z", "M38 66 L54 60"),
            IngredientShape.Cream => ("M26 100 Q16 76 38 72 Q30 50 52 48 Q50 24 68 20 Q68 38 80 48 Q98 52 90 72 Q112 76 102 100 Z", "M44 82 Q64 92 84 80"),
            IngredientShape.Cookie => ("M64 24 A40 40 0 1 0 64.1 24 Z M50 50 A6 6 0 1 0 50.1 50 Z M78 60 A6 6 0 1 0 78.1 60 Z M58 80 A6 6 0 1 0 58.1 80 Z", ""),
            IngredientShape.Straw => ("M78 18 L102 26 L98 38 L82 33 L58 108 L46 104 L72 22 Z", "M70 52 L60 84"),
            IngredientShape.Umbrella => ("M20 66 Q26 24 64 22 Q102 24 108 66 Q94 56 79 66 Q64 56 49 66 Q34 56 20 66 Z M61 62 H67 V106 H61 Z", "M40 48 Q48 34 62 32"),
            IngredientShape.Fruit => ("M64 40 Q96 26 100 60 Q98 96 64 108 Q30 96 28 60 Q32 26 64 40 Z M62 38 Q64 20 84 18 Q82 34 66 38 Z", "M42 58 Q44 48 54 48"),
            IngredientShape.Slice => ("M18 56 H110 Q108 104 64 106 Q20 104 18 56 Z", "M64 64 V94 M44 64 L52 90 M84 64 L76 90"),
            IngredientShape.Leaf => ("M26 100 Q20 40 102 24 Q104 96 44 94 L32 108 Z", "M40 88 L84 44"),
            IngredientShape.Sausage => ("M24 78 Q18 58 38 52 Q66 50 86 30 Q104 24 106 42 Q98 74 50 88 Q30 92 24 78 Z", "M44 64 L52 74 M62 56 L70 66 M80 44 L88 54"),
            IngredientShape.Bun => ("M18 74 Q22 32 64 32 Q106 32 110 74 Z M20 80 H108 Q108 100 92 100 H36 Q20 100 20 80 Z", "M46 52 L54 48 M66 46 L76 50 M84 60 L90 64"),
            _ => ("M58 16 H70 L74 38 H54 Z M46 42 H82 Q88 42 88 50 V102 Q88 108 82 108 H46 Q40 108 40 102 V50 Q40 42 46 42 Z", "M52 56 V96"),
        };
        // Shrinks about the middle: 128 pixels become 89.6, with 19.2 free on either side, and the
        // point 64 stays at 19.2 + 44.8 = 64. The move must precede the scaling, or it would be
        // shrunk as well.
        canvas.Translate(Side * 0.15f, Side * 0.15f);
        canvas.Scale(0.7f);
        using var path = SKPath.ParseSvgPathData(outline);
        // With this rule the cookie's three small circles, which lie inside the big one, become
        // holes through which the disc shows.
        path.FillType = SKPathFillType.EvenOdd;
        using var body = Fade(new(20, 16), new(108, 112), Color.Lerp(color, Color.White, 0.35f), color, color * 0.8f);
        canvas.DrawPath(path, body);
        // The cookie has no light stroke, so its drawing ends with the body.
        if (light.Length == 0) return;
        using var gleam = Fill(Color.White.WithAlpha(0.75f));
        (gleam.Style, gleam.StrokeWidth, gleam.StrokeCap) = (SKPaintStyle.Stroke, 7, SKStrokeCap.Round);
        using var stroke = SKPath.ParseSvgPathData(light);
        canvas.DrawPath(stroke, gleam);
    }

    private static void Badge(SKCanvas canvas, Color light)
    {
        const float Middle = Side / 2f;
        using var rim = Fade(new(20, 8), new(108, 120), Color.Lerp(light, Color.White, 0.5f), light, light * 0.6f);
        // The rim reaches to 2 pixels from the canvas's edge. The disc of radius 52 drawn over it
        // leaves a coloured ring 10 pixels wide.
        canvas.DrawCircle(Middle, Middle, 62, rim);
        using var disc = Fade(new(0, 12), new(0, 116), Color.Lerp(Theme.Ink, light, 0.35f), Theme.Ink);
        canvas.DrawCircle(Middle, Middle, 52, disc);
    }

    private static void Letter(SKCanvas canvas, Color color, string letter)
    {
        using var outline = Font.Icons.Outline(letter, 66);
        using var paint = Fill(color);
        var bounds = outline.Bounds;
        // Centres the letter by the box around its outline, since letters sit differently about
        // their origin. A box from 4 to 60 has its middle at 32 and is moved by 64 - 32 = 32.
        canvas.Translate(Side / 2f - bounds.MidX, Side / 2f - bounds.MidY);
        canvas.DrawPath(outline, paint);
    }

    private static void Marker(SKCanvas canvas, string name)
    {
        const float Share = 0.58f;
        // Leaves 26.88 pixels on either side, so that a picture of 128 pixels, scaled to 74.24,
        // sits in the middle of the disc.
        canvas.Translate(Side * (1 - Share) / 2, Side * (1 - Share) / 2);
        canvas.Scale(Share);
        MarkerPictures.PaintInto(canvas, name);
    }

    // Arrows that point forward: one for half a tank of nitro, two for a full one, three for more speed. Upside down they stand for less.
    private static void Arrows(SKCanvas canvas, Color color, int count)
    {
        using var paint = Fill(color);
        (paint.Style, paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (SKPaintStyle.Stroke, 13, SKStrokeCap.Round, SKStrokeJoin.Round);
        for (var i = 0; i < count; i++)
        {
            // Spreads the arrows evenly about the middle, 26 pixels apart, which is also the
            // height of one: a single arrow lies at 64, two at 51 and 77, three at 38, 64 and 90.
            // Dividing by 2f keeps the half that an even count needs.
            var y = Side / 2f + (i - (count - 1) / 2f) * 26;
            using var arrow = new SKPath();
            arrow.AddPoly([new(38, y + 13), new(64, y - 13), new(90, y + 13)], close: false);
            canvas.DrawPath(arrow, paint);
        }
    }

    private static void Tree(SKCanvas canvas)
    {
        using var green = Fade(new(40, 24), new(88, 100), Color.Hex("#63E08A"), Color.Hex("#2FB45A"), Color.Hex("#1C8A44"));
        using var tree = SKPath.ParseSvgPathData("M64 26 L82 50 H74 L90 70 H80 L98 92 H70 V102 H58 V92 H30 L48 70 H38 L54 50 H46 Z");
        canvas.DrawPath(tree, green);
        using var gold = Fill(Color.Hex("#FFD34D"));
        canvas.DrawCircle(64, 25, 7, gold);
        // The balls come after the tree, or its green would cover them.
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(62, 50), (74, 66), (52, 72), (66, 84), (82, 86), (44, 88)]) canvas.DrawCircle(x, y, 3.5f, gold);
    }

    private static void Flake(SKCanvas canvas, Color color)
    {
        using var paint = Fill(color);
        (paint.Style, paint.StrokeWidth, paint.StrokeCap) = (SKPaintStyle.Stroke, 7, SKStrokeCap.Round);
        // Makes the middle the origin, so that each arm can be drawn straight up from it and the
        // turns pivot there.
        canvas.Translate(Side / 2f, Side / 2f);
        for (var arm = 0; arm < 6; arm++)
        {
            canvas.DrawLine(0, 0, 0, -36, paint);
            canvas.DrawLine(0, -22, -10, -32, paint);
            canvas.DrawLine(0, -22, 10, -32, paint);
            // The turns add up, so the same three lines give arms at 0, 60, 120, 180, 240 and 300
            // degrees.
            canvas.RotateDegrees(60);
        }
    }
}
