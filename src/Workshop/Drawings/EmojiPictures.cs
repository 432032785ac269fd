/*
 * Draws the faces by number: Make reads the number from the name and hands the matching method in
 * Faces to Draw. Each face paints from back to front on a square canvas with y down, built from
 * shared helpers for head, eyes, strokes and mouths. The head is opaque, so whatever should show
 * on it must follow it, and only what should vanish behind it, like the horns, comes first. The
 * helpers leave position and clip of the canvas as they found them, so they can be called in any
 * number.
 */
using Orvo.Engine.Ui;
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>
/// The faces that drivers show each other over their cars, "emoji1" and on, understood without words at 100 km/h. Some also stand on roofs, as
/// accessories.
/// </summary>
internal static class EmojiPictures
{
    public const int Side = 256;
    private const float Middle = Side / 2f;
    private static readonly Color Ink = Color.Hex("#3A1B0A"), Tongue = Color.Hex("#FF5C6C"), Tear = Color.Hex("#4FC3FF");

    /// <summary>
    /// The order is the numbering: "emoji1" is Smile and "emoji16" is Devil. Inserting or moving a
    /// face changes what the names after it show, while adding at the end leaves them alone.
    /// </summary>
    public static readonly Action<SKCanvas>[] Faces = [Smile, Laugh, Wink, Angry, Cool, Cry, Love, OnFire, Dizzy, Party, Asleep, Proud, Shocked, Champion,
        Cheeky, Devil];

    /// <summary>
    /// Skips the five letters of "emoji" and reads the rest as a number. A missing number, 0 or one
    /// above the count gives null, so the index is always in range.
    /// </summary>
    public static Sprite? Make(string name) =>
        name.StartsWith("emoji") && int.TryParse(name.AsSpan(5), out var number) && number >= 1 && number <= Faces.Length ? Draw(Side, Side, Faces[number - 1])
            : null;

    private static void Smile(SKCanvas canvas)
    {
        Head(canvas);
        Eyes(canvas);
        // As y grows downwards, a middle point below the ends makes a smile. The curve goes only
        // halfway to it: from 156 towards 206, its lowest point is 181.
        Curve(canvas, "M82 156 Q128 206 174 156");
    }

    private static void Laugh(SKCanvas canvas)
    {
        Head(canvas);
        // Here the middle point lies above the ends, so the closed eyes arch upwards; in the
        // sleeping face they sag.
        Curve(canvas, "M70 108 Q88 82 106 108");
        Curve(canvas, "M150 108 Q168 82 186 108");
        Mouth(canvas, "M72 140 Q128 156 184 140 Q176 208 128 210 Q80 208 72 140 Z");
    }

    private static void Wink(SKCanvas canvas)
    {
        Head(canvas);
        // Only the left eye is open; the stroke after it stands for the right one.
        Eye(canvas, 88, 106);
        Curve(canvas, "M148 110 Q168 92 188 110");
        Curve(canvas, "M88 160 Q140 200 176 148");
    }

    private static void Angry(SKCanvas canvas)
    {
        Head(canvas, Color.Hex("#FF7A4A"), Color.Hex("#E22F2F"));
        // The eyes sit lower than usual to make room for the slanted brows.
        Eyes(canvas, 122);
        Curve(canvas, "M62 84 L108 104");
        Curve(canvas, "M194 84 L148 104");
        // A frown: the middle of the curve rises to 167, above its ends at 184.
        Curve(canvas, "M88 184 Q128 150 168 184");
    }

    private static void Cool(SKCanvas canvas)
    {
        Head(canvas);
        using var glass = Fade(new(0, 84), new(0, 132), Color.Hex("#1B2230"), Color.Hex("#05070A"));
        // Lenses and bridge are one outline, so a single gradient covers them. No eyes are drawn,
        // as the glasses take their place.
        using var glasses = SKPath.ParseSvgPathData("M40 86 L216 86 L212 104 Q206 140 174 140 Q146 140 138 108 L118 108 Q110 140 82 140 Q50 140 44 104 Z");
        canvas.DrawPath(glasses, glass);
        using var shine = Fill(Color.White.WithAlpha(0.35f));
        using var gleam = SKPath.ParseSvgPathData("M62 92 L84 92 L66 126 L56 118 Z M158 92 L180 92 L162 126 L152 118 Z");
        canvas.DrawPath(gleam, shine);
        Curve(canvas, "M96 176 Q140 196 170 164");
    }

    private static void Cry(SKCanvas canvas)
    {
        Head(canvas);
        Curve(canvas, "M66 104 Q86 120 106 104");
        Curve(canvas, "M150 104 Q170 120 190 104");
        using var tears = Fill(Tear);
        // The tears start at 116 and cover the lower rim of the closed eyes. They leave 100 to 156
        // free between them, where the mouth fits from 104 to 152.
        canvas.DrawRoundRect(70, 116, 30, 96, 14, 14, tears);
        canvas.DrawRoundRect(156, 116, 30, 96, 14, 14, tears);
        Mouth(canvas, "M104 190 Q128 146 152 190 Q128 200 104 190 Z", tongue: false);
    }

    private static void Love(SKCanvas canvas)
    {
        Head(canvas);
        Heart(canvas, 84, 104);
        Heart(canvas, 172, 104);
        Mouth(canvas, "M84 158 Q128 170 172 158 Q164 204 128 204 Q92 204 84 158 Z");
    }

    private static void OnFire(SKCanvas canvas)
    {
        // The one face without a head: a flame with a brighter core laid over it.
        using var outer = Fade(new(0, 20), new(0, 240), Theme.Bad, Theme.Accent, Theme.Gold);
        using var flame = SKPath.ParseSvgPathData(
            "M132 12 Q150 62 190 96 Q232 138 212 190 Q190 244 128 246 Q64 244 44 190 Q28 138 66 100 Q74 126 94 130 Q84 66 132 12 Z");
        canvas.DrawPath(flame, outer);
        using var inner = Fade(new(0, 120), new(0, 240), Theme.Gold, Color.Hex("#FFF3C4"));
        using var core = SKPath.ParseSvgPathData(
            "M134 116 Q142 150 166 172 Q180 200 160 224 Q128 246 96 224 Q78 200 94 176 Q104 186 112 184 Q108 150 134 116 Z");
        canvas.DrawPath(core, inner);
    }

    private static void Dizzy(SKCanvas canvas)
    {
        Head(canvas, Color.Hex("#D8F07A"), Color.Hex("#86B93A"));
        foreach (var x in (ReadOnlySpan<int>)[84, 172])
        {
            // Two strokes cross at (x, 106), the usual height of the eyes, each spanning 36 both
            // ways.
            Curve(canvas, $"M{x - 18} 88 L{x + 18} 124");
            Curve(canvas, $"M{x + 18} 88 L{x - 18} 124");
        }
        Curve(canvas, "M76 176 Q92 158 108 176 Q124 194 140 176 Q156 158 176 176");
    }

    private static void Party(SKCanvas canvas)
    {
        Head(canvas);
        Eyes(canvas, 118);
        Mouth(canvas, "M80 156 Q128 170 176 156 Q168 208 128 208 Q88 208 80 156 Z");
        // Drawn after the head, so that the brim lies on the forehead; the eyes are lowered to
        // stay clear of it.
        using var hat = Fade(new(90, 0), new(170, 80), Theme.Premium, Theme.Info);
        using var cone = SKPath.ParseSvgPathData("M128 2 L176 78 Q128 56 80 78 Z");
        canvas.DrawPath(cone, hat);
        foreach (var (x, y, color) in new[] { (30, 60, Theme.Good), (222, 44, Theme.Bad), (238, 120, Theme.Gold), (14, 130, Theme.Info), (200, 16, Theme.Gold),
            (52, 22, Theme.Bad) })
        {
            using var paper = Fill(color);
            // Shifts by about half the size, so x and y give the middle of each scrap of paper.
            canvas.DrawRoundRect(x - 8, y - 5, 17, 10, 3, 3, paper);
        }
    }

    private static void Asleep(SKCanvas canvas)
    {
        Head(canvas, Color.Hex("#BFD4F2"), Color.Hex("#7C97C4"));
        Curve(canvas, "M62 118 Q84 134 106 118");
        Curve(canvas, "M150 118 Q172 134 194 118");
        Mouth(canvas, "M112 176 Q128 156 144 176 Q128 200 112 176 Z", tongue: false);
        Curve(canvas, "M182 24 L216 24 L182 62 L216 62");
        // The second Z is smaller and has a thinner stroke, so that its corners stay open.
        Curve(canvas, "M222 74 L242 74 L222 98 L242 98", 9);
    }

    private static void Proud(SKCanvas canvas)
    {
        Head(canvas);
        Curve(canvas, "M64 108 Q86 96 108 108");
        Curve(canvas, "M148 108 Q170 96 192 108");
        Curve(canvas, "M96 168 Q148 190 172 150");
        // The brows are thinner than the lines of the eyes below them, which keeps the two apart.
        Curve(canvas, "M60 78 Q84 58 106 72", 10);
        Curve(canvas, "M150 72 Q172 58 196 78", 10);
    }

    private static void Shocked(SKCanvas canvas)
    {
        Head(canvas);
        using var white = Fill(Color.White);
        // The whites must come before the eyes. With a radius of 29 they leave a wide ring around
        // the small pupils.
        foreach (var x in (ReadOnlySpan<int>)[84, 172]) canvas.DrawCircle(x, 102, 29, white);
        Eyes(canvas, 102, 10);
        Mouth(canvas, "M128 146 Q160 146 160 182 Q160 216 128 216 Q96 216 96 182 Q96 146 128 146 Z", tongue: false);
    }

    private static void Champion(SKCanvas canvas)
    {
        Head(canvas);
        Eyes(canvas, 122);
        Curve(canvas, "M82 164 Q128 212 174 164");
        using var gold = Fade(new(0, 4), new(0, 84), Color.Hex("#FFF0B0"), Theme.Gold, Color.Hex("#B97B10"));
        // Rests on the forehead with its base at 84, above the lowered eyes, and covers the top of
        // the head.
        using var crown = SKPath.ParseSvgPathData("M60 84 L48 20 L92 50 L128 4 L164 50 L208 20 L196 84 Q128 68 60 84 Z");
        canvas.DrawPath(crown, gold);
        using var stone = Fill(Theme.Bad);
        canvas.DrawCircle(128, 54, 10, stone);
    }

    private static void Cheeky(SKCanvas canvas)
    {
        Head(canvas);
        // One eye is larger than usual, and the other is only a slanted stroke.
        Eye(canvas, 88, 100, 20);
        Curve(canvas, "M150 106 L190 98");
        Curve(canvas, "M78 154 Q128 186 178 154");
        using var tongue = Fade(new(0, 166), new(0, 226), Tongue, Color.Hex("#E23B55"));
        using var shape = SKPath.ParseSvgPathData("M116 170 L164 164 Q172 218 144 224 Q118 224 116 170 Z");
        // Comes after the mouth, so that the tongue hangs over its line. It starts near 170, the
        // lowest point of that line.
        canvas.DrawPath(shape, tongue);
    }

    private static void Devil(SKCanvas canvas)
    {
        using var horn = Fade(new(0, 0), new(0, 80), Color.Hex("#FFD9C2"), Color.Hex("#9B2BD8"));
        using var horns = SKPath.ParseSvgPathData("M34 8 Q38 54 86 60 L52 96 Q18 62 34 8 Z M222 8 Q218 54 170 60 L204 96 Q238 62 222 8 Z");
        canvas.DrawPath(horns, horn);
        // Hides the roots of the horns, which reach well inside the circle, so they seem to grow
        // from behind the head.
        Head(canvas, Color.Hex("#D08BFF"), Color.Hex("#7B2FD0"));
        Curve(canvas, "M60 92 L106 112");
        Curve(canvas, "M196 92 L150 112");
        Eyes(canvas, 128, 15);
        Curve(canvas, "M78 160 Q128 216 178 160");
    }

    /// <summary>
    /// Each colour falls back to its yellow or orange default on its own, so a face in another
    /// colour should give both.
    /// </summary>
    private static void Head(SKCanvas canvas, Color? top = null, Color? bottom = null)
    {
        var (light, dark) = (top ?? Color.Hex("#FFDE59"), bottom ?? Color.Hex("#FF9F1C"));
        using var rim = Fill(dark * 0.72f);
        // The same circle, 4 lower and darker: only a thin crescent of it shows, below the face.
        canvas.DrawCircle(Middle, Middle + 4, 112, rim);
        using var skin = Fade(new(70, 20), new(176, 240), Color.Lerp(light, Color.White, 0.25f), light, dark);
        canvas.DrawCircle(Middle, Middle, 112, skin);
        using var shine = Fill(Color.White.WithAlpha(0.3f));
        canvas.DrawOval(92, 48, 38, 14, shine);
    }

    /// <summary>
    /// The eyes stand at 84 and 172, both 44 from the middle. Only their height and size vary.
    /// </summary>
    private static void Eyes(SKCanvas canvas, float y = 106, float size = 17)
    {
        Eye(canvas, 84, y, size);
        Eye(canvas, 172, y, size);
    }

    private static void Eye(SKCanvas canvas, float x, float y, float size = 17)
    {
        using var ink = Fill(Ink);
        canvas.DrawOval(x, y, size, size * 1.25f, ink);
        using var light = Fill(Color.White);
        // The light sits up and to the right and grows with the eye: at size 17 it is about 5
        // right, 8 up and 5 in radius.
        canvas.DrawCircle(x + size * 0.3f, y - size * 0.45f, size * 0.32f, light);
    }

    private static void Curve(SKCanvas canvas, string pathData, float width = 14)
    {
        using var ink = Fill(Ink);
        (ink.Style, ink.StrokeWidth, ink.StrokeCap, ink.StrokeJoin) = (SKPaintStyle.Stroke, width, SKStrokeCap.Round, SKStrokeJoin.Round);
        using var path = SKPath.ParseSvgPathData(pathData);
        canvas.DrawPath(path, ink);
    }

    private static void Mouth(SKCanvas canvas, string outline, bool tongue = true)
    {
        using var ink = Fill(Ink);
        using var path = SKPath.ParseSvgPathData(outline);
        canvas.DrawPath(path, ink);
        // Small or round mouths stay plain dark openings.
        if (!tongue) return;
        canvas.Save();
        canvas.ClipPath(path, antialias: true);
        using var teeth = Fill(Color.White);
        // Teeth and tongue have fixed places, and the clip cuts them to the mouth. Teeth end at
        // 166 and the tongue begins at 186, so an outline must span both heights to show the two
        // with a dark gap between. For Love, from 158 to 204, that leaves 8 of teeth.
        canvas.DrawRect(60, 130, 140, 36, teeth);
        using var red = Fill(Tongue);
        canvas.DrawOval(Middle, 212, 38, 26, red);
        canvas.Restore();
    }

    private static void Heart(SKCanvas canvas, float x, float y)
    {
        using var heart = SKPath.ParseSvgPathData("M0 34 L-32 0 Q-42 -26 -18 -32 Q-4 -32 0 -16 Q4 -32 18 -32 Q42 -26 32 0 Z");
        canvas.Save();
        // The outline is drawn around (0, 0), and the gradient is set in the same moved
        // coordinates, so both hearts are shaded alike wherever they stand.
        canvas.Translate(x, y);
        using var own = Fade(new(0, -32), new(0, 34), Color.Hex("#FF6B7C"), Theme.Bad);
        canvas.DrawPath(heart, own);
        canvas.Restore();
    }
}
