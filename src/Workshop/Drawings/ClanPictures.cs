/*
 * Turns a name into an emblem shape, a logo or a medal, or into null when the name fits nothing.
 * Each public method looks its entry up first, and then a private overload of the same name draws
 * it on a fresh canvas. The drawings are laid out in a field of 100 by 100, which Scale enlarges
 * to the picture. They work from back to front, laying smaller copies of one outline over each
 * other to get rims.
 */
using Orvo.Contract.Social;
using Orvo.Game.Clans;
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>Emblems and medals of clans. The shapes below the logos are grey: each clan gives them its own colour.</summary>
internal static class ClanPictures
{
    private const int Side = 256;
    private const float Scale = Side / 100f;

    // The pieces of a medal. It gets richer from rank to rank, from a plain plate to one with wings and a crown.
    private const string Plate = "M50 16 L78 28 V52 Q78 74 50 88 Q22 74 22 52 V28 Z";
    private const string Wings = "M20 34 L4 28 Q6 52 22 62 Z M80 34 L96 28 Q94 52 78 62 Z";
    private const string LongWings = "M22 66 L8 60 Q14 78 32 78 Z M78 66 L92 60 Q86 78 68 78 Z";
    private const string Crown = "M34 16 L30 1 L42 9 L50 -2 L58 9 L70 1 L66 16 Q50 11 34 16 Z";

    public static Sprite? Shape(string name) => Part(ClanViewConfig.Emblems.Backgrounds, name) is { } shape ? Draw(Side, Side, canvas => Shape(canvas, shape)) : null;

    public static Sprite? Logo(string name) => Part(ClanViewConfig.Emblems.Logos, name) is { } logo ? Draw(Side, Side, canvas => Logo(canvas, logo)) : null;

    /// <summary>
    /// TryParse also takes numbers that no rank has, such as "999"; IsDefined turns those away.
    /// </summary>
    public static Sprite? Rank(string name) => Enum.TryParse<RankRarity>(name, out var rarity) && Enum.IsDefined(rarity) ? Draw(Side, Side, canvas => Rank(canvas, rarity)) : null;

    /// <summary>
    /// The name is an index into the array. Text that is no number, a negative index and one past
    /// the end all give null.
    /// </summary>
    private static T? Part<T>(T[] parts, string number) where T : class => int.TryParse(number, out var id) ? parts.ElementAtOrDefault(id) : null;

    private static void Shape(SKCanvas canvas, EmblemShape shape)
    {
        canvas.Scale(Scale);
        using var outline = SKPath.ParseSvgPathData(shape.Path);
        using var rim = Fade(new(0, 0), new(0, 100), Grey(1), Grey(0.62f));
        canvas.DrawPath(outline, rim);
        using var gap = Fill(Grey(0.2f));
        // The dark copy at 92 percent stays visible only around the field at 87 percent, as a thin
        // groove inside the rim.
        DrawInside(canvas, outline, 0.92f, gap);
        using var field = Fade(new(20, 0), new(70, 100), Grey(0.98f), Grey(0.72f), Grey(0.5f));
        DrawInside(canvas, outline, 0.87f, field);
        canvas.Save();
        // Shrinks before clipping, so that pattern and gleam end exactly where the field does.
        Shrink(canvas, 0.87f);
        canvas.ClipPath(outline, antialias: true);
        if (shape.Pattern is not null)
        {
            using var pattern = SKPath.ParseSvgPathData(shape.Pattern);
            using var dark = Fill(Grey(0).WithAlpha(0.42f));
            canvas.DrawPath(pattern, dark);
        }
        using var gleam = SKPath.ParseSvgPathData("M0 0 H58 L24 100 H0 Z");
        using var shine = Fill(Color.White.WithAlpha(0.13f));
        canvas.DrawPath(gleam, shine);
        canvas.Restore();
    }

    private static void Logo(SKCanvas canvas, EmblemLogo logo)
    {
        canvas.Scale(Scale);
        // Leaves room for the edge, which reaches 4.5 beyond the outline. A logo that fills 0 to
        // 100 shrinks to 5 to 95, and with its edge takes about 1 to 99.
        Shrink(canvas, 0.9f);
        using var outline = SKPath.ParseSvgPathData(logo.Path);
        // A dark edge keeps it readable on every colour.
        using var edge = Fill(Color.Hex("#0D1015").WithAlpha(0.62f));
        (edge.Style, edge.StrokeWidth, edge.StrokeJoin) = (SKPaintStyle.StrokeAndFill, 9, SKStrokeJoin.Round);
        canvas.DrawPath(outline, edge);
        using var face = Fade(new(0, 8), new(0, 94), Color.White, Color.Hex("#D5DEE9"));
        canvas.DrawPath(outline, face);
    }

    private static void Rank(SKCanvas canvas, RankRarity rarity)
    {
        var metal = ClanViewConfig.Instance.GetMainColorRarity(rarity);
        canvas.Scale(Scale);
        Shrink(canvas, 0.96f);
        // The crown's tip lies at -2, above the field. This moves it to 0, and the shrinking then
        // brings it to 2, inside the picture.
        canvas.Translate(0, 2);
        using var back = Fade(new(0, 20), new(0, 90), Color.Lerp(metal, Color.White, 0.2f), metal * 0.55f);
        // The pieces add up, so this relies on the ranks being numbered in rising order: Platinum
        // gets all three.
        if (rarity >= RankRarity.Silver) Add(Wings);
        if (rarity >= RankRarity.Gold) Add(LongWings);
        if (rarity >= RankRarity.Platinum) Add(Crown);
        using var plate = SKPath.ParseSvgPathData(Plate);
        using var edge = Fade(new(0, 16), new(0, 88), Color.Lerp(metal, Color.White, 0.6f), metal * 0.6f);
        canvas.DrawPath(plate, edge);
        using var face = Fade(new(30, 16), new(70, 88), Color.Lerp(metal, Color.White, 0.25f), metal, metal * 0.6f);
        DrawInside(canvas, plate, 0.84f, face);
        canvas.Save();
        Shrink(canvas, 0.84f);
        canvas.ClipPath(plate, antialias: true);
        using var gleam = SKPath.ParseSvgPathData("M0 0 H60 L30 100 H0 Z");
        using var shine = Fill(Color.White.WithAlpha(0.2f));
        canvas.DrawPath(gleam, shine);
        canvas.Restore();

        // Paints with the gradient made above, so all pieces behind the plate share one shading.
        void Add(string part)
        {
            using var shape = SKPath.ParseSvgPathData(part);
            canvas.DrawPath(shape, back);
        }
    }

    private static void DrawInside(SKCanvas canvas, SKPath shape, float size, SKPaint paint)
    {
        canvas.Save();
        Shrink(canvas, size);
        canvas.DrawPath(shape, paint);
        canvas.Restore();
    }

    /// <summary>
    /// Keeps (50, 50) in place, which is the middle only once the canvas has been scaled to the
    /// field of 100. The change stays until the caller restores the canvas.
    /// </summary>
    private static void Shrink(SKCanvas canvas, float size) => canvas.Scale(size, size, 50, 50);

    private static Color Grey(float light) => new(light, light, light);
}
