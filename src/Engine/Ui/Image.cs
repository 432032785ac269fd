using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

public enum FillWay { None, Right, Left, Up, Down, Radial }

/// <summary>A picture or a plain shape. It can be rounded, lean, have a border, be filled in part, or stretch while its corners keep their size.</summary>
public sealed class Image : Graphic, IContent
{
    private Sprite? sprite;
    private float radius;
    private float border;
    private Color edge = Theme.Line;
    private float lean;
    private float soft;
    private float glass;
    private Color? bottom;
    private Gradient? colors;
    private bool sideways;
    private FillWay way;
    private float amount = 1;
    private float start;
    private bool keepsShape;
    private bool covers;

    public Image() => CatchesTouches = true;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (ReferenceEquals(sprite, value)) return;
            sprite = value;
            Redraw();
            if (Object is not null && (Rect.HugsWidth || Rect.HugsHeight)) Rect.Changed();
        }
    }

    public float Radius { get => radius; set => Change(ref radius, value); }
    public float Border { get => border; set => Change(ref border, value); }
    public Color Edge { get => edge; set => Change(ref edge, value); }

    /// <summary>Sideways shift for each unit up; see <see cref="Theme.Lean"/>.</summary>
    public float Lean { get => lean; set => Change(ref lean, value); }

    /// <summary>Width of a blurred edge: makes shadows and glows.</summary>
    public float Soft { get => soft; set => Change(ref soft, value); }

    /// <summary>How much of the blurred picture behind shines through a plain shape, 0 to 1. With a sprite it changes nothing.</summary>
    public float Glass { get => glass; set => Change(ref glass, value); }

    /// <summary>A second colour at the bottom, towards which the first one changes.</summary>
    public Color? Bottom { get => bottom; set => Change(ref bottom, value); }

    /// <summary>More than two colours, tinted by the image's own colour.</summary>
    public Gradient? Colors { get => colors; set => Change(ref colors, value); }

    /// <summary>The colours change from left to right instead of from top to bottom.</summary>
    public bool Sideways { get => sideways; set => Change(ref sideways, value); }

    /// <summary>The direction in which the picture is filled, up to <see cref="Amount"/>.</summary>
    public FillWay Way { get => way; set => Change(ref way, value); }

    /// <summary>0 shows nothing, 1 all.</summary>
    public float Amount { get => amount; set => Change(ref amount, Math.Clamp(value, 0, 1)); }

    /// <summary>Where a radial fill starts, in degrees clockwise from the top.</summary>
    public float Start { get => start; set => Change(ref start, value); }

    /// <summary>Fits the picture into the rectangle without stretching it, and shows nothing while there is none.</summary>
    public bool KeepsShape { get => keepsShape; set => Change(ref keepsShape, value); }

    /// <summary>Fills the rectangle without stretching the picture: what doesn't fit is cut off at two sides.</summary>
    public bool Covers { get => covers; set => Change(ref covers, value); }

    public float? NaturalWidth => sprite?.Width;

    public float? NaturalHeight(float width) => sprite?.Height;

    protected internal override float Overhang => soft;

    protected internal override void Draw(Brush brush)
    {
        var (left, low, width, height) = Rect.Local;
        // A leaning shape stays inside its rectangle.
        var slant = new Vector2(MathF.Abs(lean) * height / 2, 0);
        var min = new Vector2(left, low) + slant;
        var max = new Vector2(left + width, low + height) - slant;
        var fill = new Fill
        {
            Top = Color,
            Bottom = bottom ?? Color,
            Radius = radius,
            Border = border,
            // An image without a colour of its own is only an outline, which keeps its full opacity.
            Edge = Color.A > 0 ? edge.WithAlpha(edge.A * Color.A) : edge,
            Lean = lean,
            Soft = soft,
            Glass = glass,
            Colors = colors,
            Sideways = sideways
        };
        if (amount <= 0 && way != FillWay.None) return;
        if (sprite is null)
        {
            if (keepsShape) return;
            if (way == FillWay.Radial && amount < 1) brush.Sector(null, default, min, max, fill, start, 360 * amount);
            else
            {
                Cut(ref min, ref max);
                brush.Box(min, max, fill);
            }
            return;
        }
        var from = new Vector2(sprite.X, sprite.Y);
        var to = from + new Vector2(sprite.Width, sprite.Height);
        if (covers)
        {
            var shown = new Vector2(width, height) / MathF.Max(width / sprite.Width, height / sprite.Height);
            from += (new Vector2(sprite.Width, sprite.Height) - shown) / 2;
            to = from + shown;
        }
        else if (keepsShape)
        {
            var scale = MathF.Min(width / sprite.Width, height / sprite.Height);
            var room = (new Vector2(width, height) - new Vector2(sprite.Width, sprite.Height) * scale) / 2;
            (min, max) = (min + room, max - room);
        }
        // A picture whose corners keep their size is never cut: any amount above 0 shows it whole. Of all looks it takes only the image's colour.
        if (sprite.Border != Vector4.Zero) DrawNine(brush, min, max, fill);
        else if (way == FillWay.Radial && amount < 1) brush.Sector(sprite.Texture, ToShares(from, to), min, max, fill, start, 360 * amount);
        else
        {
            var (wholeMin, size) = (min, max - min);
            Cut(ref min, ref max);
            var a = (min - wholeMin) / size;
            var b = (max - wholeMin) / size;
            var whole = to - from;
            brush.Picture(sprite.Texture, from + whole * new Vector2(a.X, 1 - b.Y), from + whole * new Vector2(b.X, 1 - a.Y), min, max, fill);
        }
    }

    // From pixels of the texture to shares of its size.
    private Vector4 ToShares(Vector2 from, Vector2 to)
    {
        var texture = sprite!.Texture;
        return new Vector4(from.X / texture.Width, from.Y / texture.Height, to.X / texture.Width, to.Y / texture.Height);
    }

    private void Cut(ref Vector2 min, ref Vector2 max)
    {
        var size = (max - min) * amount;
        switch (way)
        {
            case FillWay.Right:
                max.X = min.X + size.X;
                break;
            case FillWay.Left:
                min.X = max.X - size.X;
                break;
            case FillWay.Up:
                max.Y = min.Y + size.Y;
                break;
            case FillWay.Down:
                min.Y = max.Y - size.Y;
                break;
        }
    }

    // The corners keep their size, the sides stretch one way, the middle both.
    private void DrawNine(Brush brush, Vector2 min, Vector2 max, in Fill fill)
    {
        var edges = sprite!.Border;
        var fit = MathF.Min(1, MathF.Min((max.X - min.X) / Math.Max(1, edges.X + edges.Z), (max.Y - min.Y) / Math.Max(1, edges.Y + edges.W)));
        ReadOnlySpan<float> x = [min.X, min.X + edges.X * fit, max.X - edges.Z * fit, max.X];
        ReadOnlySpan<float> y = [max.Y, max.Y - edges.Y * fit, min.Y + edges.W * fit, min.Y];
        ReadOnlySpan<float> u = [sprite.X, sprite.X + edges.X, sprite.X + sprite.Width - edges.Z, sprite.X + sprite.Width];
        ReadOnlySpan<float> v = [sprite.Y, sprite.Y + edges.Y, sprite.Y + sprite.Height - edges.W, sprite.Y + sprite.Height];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                brush.Piece(sprite.Texture, new(u[column], v[row]), new(u[column + 1], v[row + 1]), new(x[column], y[row + 1]), new(x[column + 1], y[row]),
                    fill.Top);
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Redraw();
    }
}
