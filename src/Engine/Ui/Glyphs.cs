using Orvo.Engine.Graphics;
using SkiaSharp;

namespace Orvo.Engine.Ui;

/// <summary>A picture full of glyphs that grows while the game runs.</summary>
internal sealed class GlyphPage() : Texture(Glyphs.PageSize, Glyphs.PageSize, new byte[Glyphs.PageSize * Glyphs.PageSize * 4])
{
    // Glyphs stand side by side on shelves, which fill the page from the top. These are the last shelf's top, its first free column and its height.
    public int Shelf { get; set; }
    public int Left { get; set; }
    public int ShelfHeight { get; set; }
}

/// <summary>Draws letters and inline icons once per size and keeps their pictures together, so that texts are drawn in one go.</summary>
internal static class Glyphs
{
    public const int PageSize = 2048;
    private const int MostPages = 6;
    /// <summary>Free pixels round each glyph, so that it shows nothing of its neighbours.</summary>
    private const int Room = 1;

    private static readonly List<GlyphPage> Pages = [];
    /// <summary>Each glyph is drawn here first, and copied from here into its page.</summary>
    private static SKBitmap? draft;
    private static SKCanvas? canvas;

    /// <summary>Grows when all pictures were thrown away because there were too many.</summary>
    public static int Generation { get; private set; } = 1;

    /// <summary>A white spot for boxes without a picture.</summary>
    public static (GlyphPage Page, float U, float V) White
    {
        get
        {
            if (Pages.Count == 0) AddPage();
            return (Pages[0], 2f / PageSize, 2f / PageSize);
        }
    }

    /// <summary>Throws the pictures away when they fill too many pages, as after many changes of the window's size.</summary>
    public static void Tidy()
    {
        if (Pages.Count <= MostPages) return;
        Pages.Clear();
        Generation++;
    }

    public static GlyphPicture Draw(Letter letter, Glyph glyph, float shift)
    {
        var ink = letter.Draw(null, glyph, shift);
        var (left, top) = ((int)MathF.Floor(ink.Left) - Room, (int)MathF.Floor(ink.Top) - Room);
        var (width, height) = ((int)MathF.Ceiling(ink.Right) + Room - left, (int)MathF.Ceiling(ink.Bottom) + Room - top);
        if (ink.IsEmpty || width >= PageSize || height >= PageSize) return new GlyphPicture(White.Page, 0, 0, 0, 0, 0, 0, Generation);

        if (draft is null || draft.Width < width || draft.Height < height)
        {
            canvas?.Dispose();
            draft?.Dispose();
            draft = new SKBitmap(new SKImageInfo(Math.Max(256, width), Math.Max(256, height), SKColorType.Rgba8888, SKAlphaType.Premul));
            canvas = new SKCanvas(draft);
        }
        canvas!.Clear(SKColors.Transparent);
        canvas.Save();
        canvas.Translate(-left, -top);
        letter.Draw(canvas, glyph, shift);
        canvas.Restore();
        canvas.Flush();

        var (page, x, y) = Place(width, height);
        var from = draft.GetPixelSpan();
        for (var row = 0; row < height; row++)
            from.Slice(row * draft.RowBytes, width * 4).CopyTo(page.Pixels.AsSpan(((y + row) * PageSize + x) * 4));
        page.Changed(x, y, width, height);
        return new GlyphPicture(page, x, y, width, height, left, -top, Generation);
    }

    private static (GlyphPage Page, int X, int Y) Place(int width, int height)
    {
        var page = Pages.Count == 0 ? AddPage() : Pages[^1];
        if (page.Left + width > PageSize)
        {
            page.Shelf += page.ShelfHeight;
            page.Left = page.ShelfHeight = 0;
        }
        if (page.Shelf + height > PageSize) page = AddPage();
        var place = (page, page.Left, page.Shelf);
        page.Left += width;
        page.ShelfHeight = Math.Max(page.ShelfHeight, height);
        return place;
    }

    private static GlyphPage AddPage()
    {
        var page = new GlyphPage { Name = "glyphs", HasMips = false, Repeats = false, Left = 4, ShelfHeight = 4 };
        // The white spot: four by four pixels in the corner.
        for (var y = 0; y < 4; y++) page.Pixels.AsSpan(y * PageSize * 4, 16).Fill(255);
        Pages.Add(page);
        return page;
    }
}
