using Orvo.Engine.Graphics;
using SkiaSharp;

namespace Orvo.Engine.Ui;

/// <summary>A typeface of the theme. Letters that it lacks are taken from the others and from the system.</summary>
public sealed class Font
{
    public static readonly Font Text = new("OpenSans-SemiBold.ttf");
    public static readonly Font Bold = new("OpenSans-ExtraBold.ttf");
    public static readonly Font Title = new("OpenSans_Condensed-ExtraBoldItalic.ttf");
    public static readonly Font Icons = new("uno-fluentui-assets.ttf");

    // The size at which the widths of letters are measured.
    private const float Em = 1000;
    private readonly Dictionary<int, Letter> letters = [];
    // Latin, Greek and Cyrillic letters, by their code; all others are in the dictionary.
    private readonly Letter?[] common = new Letter?[0x500];
    private readonly Lazy<SKTypeface> face;
    private float digit;
    private float? middle;

    // Loaded when first needed, and only once, though pictures are drawn on many threads.
    private Font(string file) => face = new(() => SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "fonts", file))
        ?? throw new FileNotFoundException($"The typeface {file} is missing beside the program."));

    /// <summary>Height of a capital, as a part of the size.</summary>
    internal const float Capital = 0.714f;

    /// <summary>How high over the base line the eye sees the middle of this font, as a part of the size.</summary>
    internal float Middle => middle ??= this == Icons ? -Outline(Icon.Settings, 1).Bounds.MidY : Capital / 2;

    /// <summary>Width of the widest digit, as a part of the size.</summary>
    internal float Digit
    {
        get
        {
            if (digit > 0) return digit;
            for (var i = '0'; i <= '9'; i++) digit = Math.Max(digit, Find(i).Advance);
            return digit;
        }
    }

    private SKTypeface Face => face.Value;

    internal Letter Find(int code)
    {
        if (code < common.Length) return common[code] ??= Make(code);
        if (!letters.TryGetValue(code, out var letter)) letters[code] = letter = Make(code);
        return letter;
    }

    /// <summary>What a text looks like, for pictures drawn by code.</summary>
    public SKPath Outline(string text, float size)
    {
        using var font = new SKFont(Face, size) { Subpixel = true, Hinting = SKFontHinting.None };
        return font.GetTextPath(text);
    }

    private Letter Make(int code)
    {
        var source = Face;
        if (!source.ContainsGlyph(code))
        {
            source = this != Text && Text.Face.ContainsGlyph(code) ? Text.Face
                : Icons.Face.ContainsGlyph(code) ? Icons.Face
                : SKFontManager.Default.MatchCharacter(code) ?? source;
        }
        using var font = new SKFont(source, Em) { Subpixel = true, Hinting = SKFontHinting.None, LinearMetrics = true };
        var id = source.GetGlyph(code);
        return new FontLetter(source, id, font.GetGlyphWidths([id])[0] / Em);
    }

    private sealed class FontLetter(SKTypeface source, ushort id, float advance) : Letter(advance)
    {
        protected override SKRect Draw(SKCanvas? canvas, float size, float stroke, float blur, float shift)
        {
            using var font = new SKFont(source, size) { Subpixel = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias, LinearMetrics = true };
            using var path = font.GetGlyphPath(id);
            if (path is null || path.IsEmpty) return SKRect.Empty;
            var bounds = path.Bounds;
            bounds.Inflate(stroke / 2 + blur * 2, stroke / 2 + blur * 2);
            bounds.Offset(shift, 0);
            if (canvas is null) return bounds;
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            if (stroke > 0)
            {
                paint.Style = SKPaintStyle.StrokeAndFill;
                paint.StrokeWidth = stroke;
                paint.StrokeJoin = SKStrokeJoin.Round;
            }
            if (blur > 0) paint.Use(SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur));
            canvas.Translate(shift, 0);
            canvas.DrawPath(path, paint);
            return bounds;
        }
    }
}

/// <summary>A letter or inline icon in every size in which it was drawn so far.</summary>
internal abstract class Letter(float advance)
{
    private readonly List<Glyph> sizes = [];

    /// <summary>Width with its space, as a part of the size.</summary>
    public float Advance => advance;

    public Glyph At(float size, float stroke = 0, float blur = 0)
    {
        // Sizes in eighths of a pixel: finer steps cannot be seen.
        size = MathF.Max(1, MathF.Round(size * 8) / 8);
        stroke = MathF.Round(stroke * 4) / 4;
        foreach (var glyph in sizes)
            if (glyph.Size == size && glyph.Stroke == stroke && glyph.Blur == blur) return glyph;
        var made = new Glyph(this, size, stroke, blur);
        sizes.Add(made);
        return made;
    }

    /// <summary>Answers where the ink lies from the start of the base line, in pixels with y down. Draws it too when there is a canvas.</summary>
    /// <param name="shift">The part of a pixel by which the letter stands farther right.</param>
    protected abstract SKRect Draw(SKCanvas? canvas, float size, float stroke, float blur, float shift);

    internal SKRect Draw(SKCanvas? canvas, Glyph glyph, float shift) => Draw(canvas, glyph.Size, glyph.Stroke, glyph.Blur, shift);
}

/// <summary>A letter in one size, with a picture for each quarter of a pixel on which it may stand.</summary>
internal sealed class Glyph(Letter letter, float size, float stroke, float blur)
{
    public const int Shifts = 4;
    private readonly GlyphPicture[] pictures = new GlyphPicture[Shifts];

    public float Size => size;
    public float Stroke => stroke;
    public float Blur => blur;

    public ref readonly GlyphPicture Picture(int shift)
    {
        ref var picture = ref pictures[shift];
        if (picture.Generation != Glyphs.Generation) picture = Glyphs.Draw(letter, this, (float)shift / Shifts);
        return ref picture;
    }
}

/// <summary>Where the picture lies in its page, and where it stands from the base line, y up.</summary>
internal record struct GlyphPicture(GlyphPage Page, int X, int Y, int Width, int Height, int Left, int Top, int Generation);
