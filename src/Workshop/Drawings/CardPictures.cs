/*
 * Builds an atlas of card pictures for each name that Make knows. Grounds and marks are drawn anew
 * on each call, from the colour of a rarity, while the sculpted parts come from Pictures, which is
 * filled once on first use and then shared by the atlas of parts and the atlas of shadows. A
 * shadow is made from the finished picture of its part, so asking for the shadows alone also makes
 * the parts.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Drawings;

/// <summary>The atlases of the detail cards: grounds and marks by rarity, the parts themselves, and their shadows.</summary>
internal static class CardPictures
{
    private const int Width = 300;
    private const int Height = 400;
    private const int PartSide = 224;

    /// <summary>The parts on the cards, and by how many degrees each is tilted and turned for its picture.</summary>
    private static readonly Dictionary<string, (Func<Vector3, Sculpted> Shape, float Tilt, float Turn)> Parts = new()
    {
        ["Camshaft"] = (EngineParts.Camshaft, 24, 32),
        ["Suspension"] = (EngineParts.Suspension, 14, 20),
        ["Exhaust"] = (EngineParts.Exhaust, 24, 140),
        ["Piston"] = (EngineParts.Piston, 20, 32),
        ["Crankshaft"] = (EngineParts.Crankshaft, 22, 30),
        ["Flywheel"] = (EngineParts.Flywheel, 48, 0),
        ["Turbine"] = (EngineParts.Turbine, 44, 20),
        ["Ecu"] = (EngineParts.Ecu, 38, 28),
        ["GearOfCamshaft"] = (EngineParts.GearOfCamshaft, 50, 12),
    };

    /// <summary>
    /// Lazy runs this once. If a part fails, the exception is kept and thrown again on later use.
    /// </summary>
    private static readonly Lazy<Dictionary<string, Sprite>> Pictures = new(() =>
        Parts.ToDictionary(part => part.Key, part => KeptPictures.Get(part.Key + ".png",
            () => Sculptor.Picture(PartSide, part.Value.Shape, part.Value.Tilt, part.Value.Turn))));

    /// <summary>
    /// The place of a name in a database list is taken as its rarity, so the order of those lists
    /// decides the colours. An unknown name gives null.
    /// </summary>
    public static SpriteAtlas? Make(string name)
    {
        var database = OrvoDatabase.Instance;
        return name switch
        {
            "UI_1" => Atlas([.. database.cardsBgSprite.Select((card, rarity) => (card, Ground(Theme.Rarity(rarity)))),
                .. database.cardsInstalledSprite.Select((mark, rarity) => (mark, Mark(Theme.Rarity(rarity))))]),
            "UI_2" => Atlas([.. Pictures.Value.Select(part => (part.Key, part.Value))]),
            "UI_3" => Atlas([.. Pictures.Value.Select(part => (part.Key + "_shadow", Sculptor.Shadow(part.Value)))]),
            _ => null,
        };
    }

    /// <summary>
    /// Names must be unique within an atlas, as ToDictionary throws on a duplicate.
    /// </summary>
    private static SpriteAtlas Atlas((string Name, Sprite Sprite)[] sprites) => new(sprites.ToDictionary(entry => entry.Name, entry => entry.Sprite));

    private static Sprite Ground(Color color) => Draw(Width, Height, canvas =>
    {
        using var card = new SKRoundRect(new SKRect(3, 3, Width - 3, Height - 3), 16);
        // This clip holds to the end of the picture, so all layers below may run past the rounded
        // corners.
        canvas.ClipRoundRect(card, antialias: true);
        using (var back = Fade(new(0, 0), new(Width * 0.3f, Height),
            Color.Lerp(Theme.Raised, color, 0.62f), Color.Lerp(Theme.Panel, color, 0.2f).WithAlpha(1), Theme.Ink))
            canvas.DrawPaint(back);
        // Slanted stripes, the game's sign of speed.
        for (var i = 0; i < 5; i++)
        {
            // Each stripe is fainter than the one before: the opacity falls from 0.11 to 0.038 at
            // the fifth.
            using var stripe = Fill(color.WithAlpha(0.11f - i * 0.018f));
            using var path = new SKPath();
            var left = 150 + i * 44;
            path.AddPoly([new(left, Height), new(left + 26, Height), new(left + 26 + Height * Theme.Lean * 2, 0), new(left + Height * Theme.Lean * 2, 0)]);
            canvas.DrawPath(path, stripe);
        }
        // The outer colour is the same hue at zero opacity, so beyond the radius of 170 the
        // clamped gradient leaves the ground as it is.
        SKColor[] glows = [Paint(Color.Lerp(color, Color.White, 0.35f).WithAlpha(0.55f)), Paint(color.WithAlpha(0))];
        using (var glow = new SKPaint().Use(SKShader.CreateRadialGradient(new(Width / 2f, Height * 0.42f), 170, glows, SKShaderTileMode.Clamp)))
            canvas.DrawPaint(glow);
        using (var foot = Fade(new(0, Height - 92), new(0, Height), Theme.Ink.WithAlpha(0), Theme.Ink.WithAlpha(0.8f)))
            canvas.DrawRect(0, Height - 92, Width, 92, foot);
        using var line = Fill(color);
        // Drawn after the dark foot to stay bright. It spans 391 to 397, right down to the lower
        // edge of the card.
        canvas.DrawRect(0, Height - 9, Width, 6, line);
        using var edge = Fill(Color.Lerp(color, Color.White, 0.2f).WithAlpha(0.9f));
        (edge.Style, edge.StrokeWidth) = (SKPaintStyle.Stroke, 5);
        // The stroke is centred on the clipped outline, so only its inner half, 2.5 wide, is seen.
        canvas.DrawRoundRect(card, edge);
    });

    // A tag with a tick: the part on the card is fitted to the car.
    private static Sprite Mark(Color color) => Draw(96, 96, canvas =>
    {
        using var tag = SKPath.ParseSvgPathData("M14 8 L92 8 L92 66 L62 92 L14 66 Z");
        using (var ground = Fade(new(0, 0), new(96, 96), Color.Lerp(color, Color.White, 0.3f), color, color * 0.75f)) canvas.DrawPath(tag, ground);
        using var check = Fill(Theme.Ink);
        (check.Style, check.StrokeWidth, check.StrokeCap, check.StrokeJoin) = (SKPaintStyle.Stroke, 9, SKStrokeCap.Round, SKStrokeJoin.Round);
        using var tick = SKPath.ParseSvgPathData("M34 44 L50 60 L76 28");
        canvas.DrawPath(tick, check);
    });
}
