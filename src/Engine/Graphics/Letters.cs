using SkiaSharp;

namespace Orvo.Engine.Graphics;

/// <summary>A typeface for texts in the world, as distances to the edges of its letters: one small picture that is sharp at every size.</summary>
internal sealed class Letters
{
    /// <summary>Pixels of the em square in the picture.</summary>
    private const int Em = 40;
    /// <summary>Pixels of the border round each letter.</summary>
    private const int Border = 6;
    /// <summary>How many times finer letters are painted at first.</summary>
    private const int Fine = 4;
    /// <summary>Width and height of the picture.</summary>
    private const int Side = 1024;
    private static readonly Dictionary<string, Letters> Known = [];
    private readonly Dictionary<int, Letter> letters = [];
    private readonly SKFont font;

    /// <summary>Where the next letter goes in the picture.</summary>
    private int x, y;
    /// <summary>How high the letters of its row are so far.</summary>
    private int row;

    private Letters(string name)
    {
        var file = Path.Combine(AppContext.BaseDirectory, "fonts", name + ".ttf");
        var face = File.Exists(file) ? SKTypeface.FromFile(file) : SKTypeface.Default;
        font = new SKFont(face, Em * Fine) { Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None };
        var metrics = font.Metrics;
        LineHeight = (metrics.Descent - metrics.Ascent + metrics.Leading) / (Em * Fine);
        CapitalHeight = metrics.CapHeight > 0 ? metrics.CapHeight / (Em * Fine) : 0.7f;
    }

    public Texture Picture { get; } = new(Side, Side, new byte[Side * Side * 4]) { Name = "Letters", IsColor = false, Repeats = false, HasMips = false };

    /// <summary>In em, like <see cref="CapitalHeight"/> and the sizes of each <see cref="Letter"/>.</summary>
    public float LineHeight { get; }
    public float CapitalHeight { get; }

    public static Letters Of(string font)
    {
        if (!Known.TryGetValue(font, out var letters)) Known[font] = letters = new Letters(font);
        return letters;
    }

    public Letter Find(int code)
    {
        if (letters.TryGetValue(code, out var letter)) return letter;
        return letters[code] = Make(code);
    }

    private Letter Make(int code)
    {
        var text = char.ConvertFromUtf32(code);
        var advance = font.MeasureText(text, out var box) / (Em * Fine);
        if (box.Width <= 0 || box.Height <= 0) return new Letter(advance, default, default);
        var width = (int)MathF.Ceiling(box.Width / Fine) + Border * 2;
        var height = (int)MathF.Ceiling(box.Height / Fine) + Border * 2;
        if (x + width > Side) (x, y, row) = (0, y + row, 0);
        if (y + height > Side)
        {
            Log.Warn($"The typeface's picture is full; \"{text}\" is left out.");
            return new Letter(advance, default, default);
        }
        Paint(text, box, width, height);
        var uv = new Vector4(x, y, x + width, y + height) / Side;
        var place = new Vector4(box.Left / Fine - Border, -box.Top / Fine + Border, box.Left / Fine - Border + width, -box.Top / Fine + Border - height) / Em;
        x += width;
        row = Math.Max(row, height);
        return new Letter(advance, place, uv);
    }

    private void Paint(string text, SKRect box, int width, int height)
    {
        var info = new SKImageInfo(width * Fine, height * Fine, SKColorType.Gray8, SKAlphaType.Opaque);
        using var bitmap = new SKBitmap(info);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.Clear(SKColors.Black);
        canvas.DrawText(text, Border * Fine - box.Left, Border * Fine - box.Top, font, paint);
        var ink = bitmap.GetPixelSpan();
        var (fineWidth, fineHeight) = (info.Width, info.Height);
        var inside = Distances(ink, fineWidth, fineHeight, bitmap.RowBytes, isInk: true);
        var outside = Distances(ink, fineWidth, fineHeight, bitmap.RowBytes, isInk: false);
        for (var v = 0; v < height; v++)
            for (var u = 0; u < width; u++)
            {
                var at = (v * Fine + Fine / 2) * fineWidth + u * Fine + Fine / 2;
                var distance = (MathF.Sqrt(inside[at]) - MathF.Sqrt(outside[at])) / (Fine * Border);
                var pixel = ((y + v) * Side + x + u) * 4;
                // The opacity tells how far the letter's edge is: half on the edge, more inside the letter.
                Picture.Pixels![pixel] = Picture.Pixels[pixel + 1] = Picture.Pixels[pixel + 2] = 255;
                Picture.Pixels[pixel + 3] = (byte)Math.Clamp(127.5f + distance * 127.5f, 0, 255);
            }
        Picture.Changed(x, y, width, height);
    }

    /// <summary>
    /// For each pixel with ink, or for each without, the squared distance to the nearest one of the other kind; 0 for all others. Exact: first columns,
    /// then rows.
    /// </summary>
    private static float[] Distances(ReadOnlySpan<byte> ink, int width, int height, int stride, bool isInk)
    {
        const float Far = 1e9f;
        var result = new float[width * height];
        for (var v = 0; v < height; v++)
            for (var u = 0; u < width; u++)
                result[v * width + u] = ink[v * stride + u] > 127 == isInk ? Far : 0;
        var line = new float[Math.Max(width, height)];
        var hills = new int[line.Length];
        var borders = new float[line.Length + 1];
        for (var u = 0; u < width; u++) Sweep(result, u, width, height);
        for (var v = 0; v < height; v++) Sweep(result, v * width, 1, width);
        return result;

        // The lower envelope of parabolas that stand on every pixel of a line.
        void Sweep(float[] grid, int start, int step, int count)
        {
            for (var i = 0; i < count; i++) line[i] = grid[start + i * step];
            var last = 0;
            hills[0] = 0;
            borders[0] = float.NegativeInfinity;
            borders[1] = float.PositiveInfinity;
            for (var i = 1; i < count; i++)
            {
                float cross;
                do
                {
                    var hill = hills[last];
                    cross = (line[i] + i * i - line[hill] - hill * hill) / (2f * (i - hill));
                }
                while (cross <= borders[last] && --last >= 0);
                last++;
                hills[last] = i;
                borders[last] = cross;
                borders[last + 1] = float.PositiveInfinity;
            }
            var at = 0;
            for (var i = 0; i < count; i++)
            {
                while (borders[at + 1] < i) at++;
                var distance = i - hills[at];
                grid[start + i * step] = distance * distance + line[hills[at]];
            }
        }
    }
}

/// <summary>How far the next letter stands, and where this one lies around the pen (left, top, right, bottom) and in the picture.</summary>
internal readonly record struct Letter(float Advance, Vector4 Place, Vector4 Uv);
