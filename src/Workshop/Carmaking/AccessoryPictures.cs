/*
 * Draws the picture sets of four roof accessories and registers them as assets. Each set passes
 * its own drawing method to the constructor, and DrawCell calls it both for the single sprites and
 * for the atlas behind the material. The drawing methods work in a area with the proportions of
 * the real surface, and DrawCell centres or stretches the result in a square cell. Picture indexes
 * start at zero and mean the same picture in both uses.
 */
using Orvo.Engine.Ui;
using Orvo.Workshop.Drawings;
using SkiaSharp;
using static Orvo.Workshop.Drawings.Drawing;

namespace Orvo.Workshop.Carmaking;

/// <summary>The pictures that one kind of roof accessory can wear: single ones to choose from, and all of them in one atlas for the thing itself.</summary>
/// <param name="number">The accessory's; the game finds the pictures by it.</param>
/// <param name="shape">Width divided by height of the surface that a picture is stretched over.</param>
/// <param name="draw">Draws the picture of an index into a width and height.</param>
internal sealed class AccessoryPictures(int number, float shape, int count, Action<SKCanvas, float, float, int> draw)
{
    private const int Columns = 7, Side = 160;

    /// <summary>
    /// Must stand above Signs, whose initializer reads the length: static fields are set in the
    /// order of the text.
    /// </summary>
    private static readonly string[] Words = ["ORVO", "DRIFT", "GO!", "PIZZA", "TURBO", "LOW", "VIP", "BOO!", "404", "GG", "LOL", "1ST", "HELP", "ZZZ"];
    private static readonly Color[] Colors = [Theme.Accent, Theme.Info, Theme.Good, Theme.Gold, Theme.Premium, Theme.Bad, Color.Hex("#FF7AC8"),
        Color.Hex("#F4F6FA"), Color.Hex("#10141B"), Color.Hex("#29D3C2")];

    /// <summary>
    /// The first number is the one under which AccessoryAssets registers the thing. The second
    /// follows the measures there: a board of 0.5 by 1.9 has a shape of about 0.27.
    /// </summary>
    public static readonly AccessoryPictures Signs = new(1, 3, Words.Length, Word);
    public static readonly AccessoryPictures Boards = new(2, 0.27f, 14, Pattern);
    public static readonly AccessoryPictures Faces = new(3, 1, 14, Face);
    public static readonly AccessoryPictures Boxes = new(4, 0.6f, 14, Pattern);

    /// <summary>Shared by all cars; each shifts its own copy to the picture that its player chose.</summary>
    public Material Material => field ??= new Material("Lit") { Name = "Accessory" }.Set("_MainTex", Drawing.Texture(Columns * Side, Columns * Side, DrawAtlas))
        .Set("_Smoothness", 0.62f)
        // Only the sign glows.
        .Set("_EmissionColor", number == 1 ? new Color(0.35f, 0.35f, 0.35f) : Color.Black);

    public static void Register()
    {
        foreach (var set in (AccessoryPictures[])[Signs, Boards, Faces, Boxes])
        {
            // The material is passed as a function, so registering doesn't draw the atlas; the
            // first use of the property does, and later ones get the same material.
            Assets.Add($"CommonParts/Accesories/{set.Number}/Material", () => set.Material);
            Assets.AddFolder($"Textures/PaintAtlases/Accessory{set.Number}",
                name => int.TryParse(name, out var index) && index >= 0 && index < set.Count ? set.Picture(index) : null,
                () => Enumerable.Range(0, set.Count).Select(static index => index.ToString("D2")));
        }
    }

    /// <summary>
    /// Register reads these from other instances, which constructor parameters don't allow.
    /// </summary>
    private int Number => number;
    private int Count => count;

    private Sprite Picture(int index) => Draw(Side, Side, canvas => DrawCell(canvas, index, keepsShape: true));

    // TexturedPart steps through the atlas from right to left.
    private void DrawAtlas(SKCanvas canvas)
    {
        for (var i = 0; i < count; i++)
        {
            canvas.Save();
            // Picture 0 lies in the left column, 1 in the rightmost at 6 * 160 = 960, and 6 at
            // 160; picture 7 begins the next row at the left. The first cell must hold picture 0,
            // because AccessoryAssets.Wrap lays the mesh over that cell. Seven rows of seven leave
            // room for 49 pictures.
            canvas.Translate((Columns - i % Columns) % Columns * Side, i / Columns * Side);
            canvas.ClipRect(new SKRect(0, 0, Side, Side));
            DrawCell(canvas, i, keepsShape: false);
            canvas.Restore();
        }
    }

    /// <param name="keepsShape">Whether the picture is as wide and high as on the thing itself. Otherwise it fills the whole cell.</param>
    private void DrawCell(SKCanvas canvas, int index, bool keepsShape)
    {
        // The longer side fills the cell. A shape of 3 gives 160 by 53.3, and one of 0.27 gives
        // 43.2 by 160.
        var (width, height) = (Side * Math.Min(shape, 1), Side / Math.Max(shape, 1));
        canvas.Save();
        // For a shape of 3, centring moves the picture down by 53.3, while the atlas stretches it
        // threefold in height. The thing's surface undoes that distortion, as the mesh spreads the
        // square cell over it.
        if (keepsShape) canvas.Translate((Side - width) / 2, (Side - height) / 2);
        else canvas.Scale(Side / width, Side / height);
        // Set after the move or scaling, so it is in the picture's own units. Patterns rely on it
        // to cut off what they draw beyond the edges.
        canvas.ClipRect(new SKRect(0, 0, width, height));
        draw(canvas, width, height, index);
        canvas.Restore();
    }

    /// <summary>A colour for the ground, and one that can be read on it.</summary>
    private static (Color Ground, Color Sign) Pair(int index)
    {
        var ground = Colors[index % Colors.Length];
        // Grounds brighter than half get dark writing and the others white, except Premium, which
        // gets white whatever its brightness.
        return (ground, ground.ToHsv().Value > 0.5f && ground != Theme.Premium ? Color.Hex("#10141B") : Color.White);
    }

    private static void Word(SKCanvas canvas, float width, float height, int index)
    {
        var (ground, sign) = Pair(index);
        using var back = Fade(new(0, 0), new(0, height), Color.Lerp(ground, Color.White, 0.25f), ground);
        canvas.DrawRect(0, 0, width, height, back);
        using var ink = Fill(sign);
        using var font = new SKFont(Lettering.Slanted, height * 0.92f);
        var length = font.MeasureText(Words[index]);
        // Long words are squeezed in width only, so all signs keep the same letter height. On a
        // sign 160 wide the limit is 137.6; a word measuring 172 would be scaled to 0.8.
        if (length > width * 0.86f) font.ScaleX = width * 0.86f / length;
        canvas.DrawText(Words[index], width / 2, height * 0.82f, SKTextAlign.Center, font, ink);
    }

    private static void Face(SKCanvas canvas, float width, float height, int index)
    {
        // The skin goes on behind the face's rim, so that the ball is whole.
        using var skin = Fill(Color.Hex("#FFB52E"));
        canvas.DrawRect(0, 0, width, height, skin);
        // One scale for both directions is enough because the shape of Faces is 1. The moves
        // around the next scaling keep the face centred while it shrinks to 94%, which leaves 3%
        // of skin on each side. DrawCell's Restore undoes all of this.
        canvas.Scale(width / EmojiPictures.Side);
        canvas.Translate(EmojiPictures.Side / 2f, EmojiPictures.Side / 2f);
        canvas.Scale(0.94f);
        canvas.Translate(-EmojiPictures.Side / 2f, -EmojiPictures.Side / 2f);
        EmojiPictures.Faces[index](canvas);
    }

    private static void Pattern(SKCanvas canvas, float width, float height, int index)
    {
        var (ground, _) = Pair(index);
        // Steps of 3 and 7 among ten colours pick three different entries for any index. Fourteen
        // pictures go twice through the seven patterns, and the second round has other colours:
        // pattern 0 has ground 0 at first and ground 7 at index 7.
        var (second, third) = (Colors[(index + 3) % Colors.Length], Colors[(index + 7) % Colors.Length]);
        using var back = Fade(new(0, 0), new(width, height), Color.Lerp(ground, Color.White, 0.2f), ground);
        canvas.DrawRect(0, 0, width, height, back);
        using var one = Fill(second);
        using var other = Fill(third);
        switch (index % 7)
        {
            case 0:
                canvas.DrawRect(width * 0.36f, 0, width * 0.1f, height, one);
                canvas.DrawRect(width * 0.54f, 0, width * 0.1f, height, one);
                break;
            case 1:
                // Bands fall by 18% of the height towards the right, so the one at -1 starts above
                // the left edge but still shows at the right, from about 3.7% to 10.7%. The loop
                // therefore begins before zero.
                for (var i = -2; i < 9; i++)
                {
                    using var band = new SKPath();
                    var top = i * height / 7;
                    band.AddPoly([new(0, top), new(width, top + height * 0.18f), new(width, top + height * 0.25f), new(0, top + height * 0.07f)]);
                    canvas.DrawPath(band, i % 2 == 0 ? one : other);
                }
                break;
            case 2:
                // On a board a field is 10.8 by 10, nearly square; on a box, 96 wide, it is 24 by
                // 10.
                for (var row = 0; row < 16; row++)
                    for (var column = 0; column < 4; column++)
                        if ((row + column) % 2 == 0) canvas.DrawRect(column * width / 4, row * height / 16, width / 4, height / 16, one);
                break;
            case 3:
                for (var i = 0; i < 3; i++)
                {
                    using var star = Star(new SKPoint(width / 2, height * (0.2f + 0.3f * i)), width * 0.3f, width * 0.13f);
                    canvas.DrawPath(star, i == 1 ? other : one);
                }
                break;
            case 4:
                // From the largest to the smallest, since each oval covers the middle of the one
                // before and leaves a ring. Their centre is on the lower edge, so only upper
                // halves show.
                for (var i = 5; i > 0; i--) canvas.DrawOval(width / 2, height, width * 0.2f * i, height * 0.15f * i, i % 2 == 0 ? one : other);
                break;
            case 5:
                using (var bolt = SKPath.ParseSvgPathData("M60 4 L22 54 L48 54 L34 96 L80 40 L52 40 L70 4 Z"))
                {
                    // The bolt is drawn in a square of 100 and stretched to the picture.
                    bolt.Transform(SKMatrix.CreateScale(width / 100, height / 100));
                    canvas.DrawPath(bolt, one);
                }
                break;
            default:
                // Remainders of fixed steps scatter the dots without chance, so a picture comes
                // out the same in the atlas and as a sprite. Dot 3 lies at 0.11 of the width and
                // 0.83 of the height; radii go through 7%, 12% and 17% of the width.
                for (var i = 0; i < 26; i++)
                    canvas.DrawCircle(width * (i * 0.37f % 1), height * (i * 0.61f % 1), width * (0.07f + 0.05f * (i % 3)), i % 2 == 0 ? one : other);
                break;
        }
    }
}
