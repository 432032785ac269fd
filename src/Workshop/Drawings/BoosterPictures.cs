using Orvo.Engine.Ui;
using Orvo.Game.Match.Pickups;
using SkiaSharp;
using static Orvo.Game.Data.Booster;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>The badge of each kind of pickup: a sign on a dark disc with a rim in the colour of its light, read at 100 km/h.</summary>
internal static class BoosterPictures
{
    private const int Side = 128;

    private static readonly Dictionary<BoosterType, string> Signs = new()
    {
        [BoosterType.Untouchable] = Icon.Shield,
        [BoosterType.UntouchableTires] = Icon.Shield,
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
    };

    /// <summary>None for kinds that a match does not know.</summary>
    public static Sprite? Make(string name)
    {
        if (!Enum.TryParse(name, out BoosterType kind) || kind.ToString() != name) return null;
        Action<SKCanvas, Color>? sign = kind switch
        {
            BoosterType.Nitro => static (canvas, color) => Arrows(canvas, color, 2),
            BoosterType.Nitro50 => static (canvas, color) => Arrows(canvas, color, 1),
            BoosterType.SlowdownKing => static (canvas, color) =>
            {
                canvas.RotateDegrees(180, Side / 2, Side / 2);
                Arrows(canvas, color, 2);
            },
            BoosterType.Freezing => Flake,
            BoosterType.SilverBonus => static (canvas, _) => Marker(canvas, "Coin"),
            BoosterType.Special => static (canvas, _) => Marker(canvas, "Star"),
            BoosterType.Fist => static (canvas, _) => Marker(canvas, "Fist"),
            BoosterType.Bombardment => static (canvas, _) => Marker(canvas, "Bomb"),
            BoosterType.CrownSteal => static (canvas, _) => Marker(canvas, "Crown"),
            BoosterType.CrownDrop => static (canvas, _) =>
            {
                canvas.RotateDegrees(180, Side / 2, Side / 2);
                Marker(canvas, "Crown");
            },
            _ => Signs.TryGetValue(kind, out var letter) ? (canvas, color) => Letter(canvas, color, letter) : null,
        };
        if (sign is null) return null;
        var light = PickupLooks.ColorOf(kind);
        return Draw(Side, Side, canvas =>
        {
            Badge(canvas, light);
            sign(canvas, Color.Lerp(light, Color.White, 0.75f));
        });
    }

    private static void Badge(SKCanvas canvas, Color light)
    {
        const float Middle = Side / 2f;
        using var rim = Fade(new(20, 8), new(108, 120), Color.Lerp(light, Color.White, 0.5f), light, light * 0.6f);
        canvas.DrawCircle(Middle, Middle, 62, rim);
        using var disc = Fade(new(0, 12), new(0, 116), Color.Lerp(Theme.Ink, light, 0.35f), Theme.Ink);
        canvas.DrawCircle(Middle, Middle, 52, disc);
    }

    private static void Letter(SKCanvas canvas, Color color, string letter)
    {
        using var outline = Font.Icons.Outline(letter, 66);
        using var paint = Fill(color);
        var bounds = outline.Bounds;
        canvas.Translate(Side / 2f - bounds.MidX, Side / 2f - bounds.MidY);
        canvas.DrawPath(outline, paint);
    }

    private static void Marker(SKCanvas canvas, string name)
    {
        const float Share = 0.58f;
        canvas.Translate(Side * (1 - Share) / 2, Side * (1 - Share) / 2);
        canvas.Scale(Share);
        MarkerPictures.PaintInto(canvas, name);
    }

    // Forward: one for half a tank, two for a full one.
    private static void Arrows(SKCanvas canvas, Color color, int count)
    {
        using var paint = Fill(color);
        (paint.Style, paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (SKPaintStyle.Stroke, 13, SKStrokeCap.Round, SKStrokeJoin.Round);
        for (var i = 0; i < count; i++)
        {
            var y = Side / 2f + (i - (count - 1) / 2f) * 26;
            using var arrow = new SKPath();
            arrow.AddPoly([new(38, y + 13), new(64, y - 13), new(90, y + 13)], close: false);
            canvas.DrawPath(arrow, paint);
        }
    }

    private static void Flake(SKCanvas canvas, Color color)
    {
        using var paint = Fill(color);
        (paint.Style, paint.StrokeWidth, paint.StrokeCap) = (SKPaintStyle.Stroke, 7, SKStrokeCap.Round);
        canvas.Translate(Side / 2f, Side / 2f);
        for (var arm = 0; arm < 6; arm++)
        {
            canvas.DrawLine(0, 0, 0, -36, paint);
            canvas.DrawLine(0, -22, -10, -32, paint);
            canvas.DrawLine(0, -22, 10, -32, paint);
            canvas.RotateDegrees(60);
        }
    }
}
