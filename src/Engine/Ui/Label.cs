namespace Orvo.Engine.Ui;

/// <summary>What happens to a text that is larger than its rectangle.</summary>
public enum Overflow { Show, Dots, Shrink }

/// <summary>A text in one colour or with tags and inline icons; <see cref="Plain"/> for what players typed.</summary>
public sealed partial class Label : Graphic, IContent
{
    private string text = "";
    private bool plain;
    private Font font = Font.Text;
    private float size = 28;
    private Align align;
    private Align upright = Align.Middle;
    private bool wraps;
    private Overflow overflow;
    private float lineHeight = 1.25f;
    private bool fixedDigits;
    private Color outline = Color.Clear;
    private float outlineWidth;
    private Color shadow = Color.Clear;
    private float spacing;
    private IconSheet icons = IconSheet.Standard;

    public string Text { get => text; set => Change(ref text, value ?? ""); }

    /// <summary>Shows tags as ordinary letters.</summary>
    public bool Plain { get => plain; set => Change(ref plain, value); }
    public Font Font { get => font; set => Change(ref font, value); }
    public float Size { get => size; set => Change(ref size, value); }
    public Align Align { get => align; set => Change(ref align, value); }

    /// <summary>Where the text stands between the top (Start) and the bottom (End) of its rectangle.</summary>
    public Align Upright { get => upright; set => Change(ref upright, value); }
    public bool Wraps { get => wraps; set => Change(ref wraps, value); }
    public Overflow Overflow { get => overflow; set => Change(ref overflow, value); }

    /// <summary>Distance between lines, as a part of the size.</summary>
    public float LineHeight { get => lineHeight; set => Change(ref lineHeight, value); }

    /// <summary>Space added after each letter, as a part of the size.</summary>
    public float Spacing { get => spacing; set => Change(ref spacing, value); }

    /// <summary>All digits take the same width, so that a changing number stands still.</summary>
    public bool FixedDigits { get => fixedDigits; set => Change(ref fixedDigits, value); }
    public Color Outline { get => outline; set => Change(ref outline, value); }
    public float OutlineWidth { get => outlineWidth; set => Change(ref outlineWidth, value); }
    public Color Shadow { get => shadow; set => Change(ref shadow, value); }

    /// <summary>The icons that sprite tags name.</summary>
    public IconSheet Icons { get => icons; set => Change(ref icons, value); }

    /// <summary>The text without its tags, as it is read.</summary>
    public string Read => plain ? text : RichText.Strip(text);

    /// <summary>Width of the longest line when nothing is wrapped.</summary>
    public float? NaturalWidth
    {
        get
        {
            Compose(float.PositiveInfinity);
            return MathF.Ceiling(widest);
        }
    }

    public int LineCount
    {
        get
        {
            Compose(wraps ? Rect.Width : float.PositiveInfinity);
            return lines.Count;
        }
    }

    public float? NaturalHeight(float width)
    {
        Compose(wraps ? width : float.PositiveInfinity);
        return tallness;
    }

    protected internal override float Overhang => MathF.Max(0, widest - Rect.Width) + size;

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        composedFor = float.NaN;
        Redraw();
        if (Object is not null && (Rect.HugsWidth || Rect.HugsHeight)) Rect.Changed();
    }
}
