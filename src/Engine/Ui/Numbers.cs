using System.Globalization;
using Orvo.Engine.Animation;

namespace Orvo.Engine.Ui;

/// <summary>A whole number whose digits roll to their new values, the last one first.</summary>
public sealed class RollingNumber : Graphic, IContent
{
    // How long each digit rolls, and how much later than its right neighbour it begins, in seconds.
    private const float Seconds = 0.35f;
    private const float Delay = 0.04f;
    private const float LineHeight = 1.1f;

    private static readonly NumberFormatInfo Groups = new() { NumberGroupSeparator = " ", NumberGroupSizes = [3] };

    private long value;
    private string from = "0";
    private string to = "0";
    private double start = double.NegativeInfinity;
    private int direction = 1;
    private bool rolls;

    public float Size { get; set; } = Theme.Big;
    public Font Font { get; set; } = Font.Title;
    public Align Align { get; set; }

    /// <summary>How the number is written; by default in groups of three digits.</summary>
    public Func<long, string> Write { get; set; } = Grouped;

    public long Value
    {
        get => value;
        set
        {
            if (this.value == value) return;
            direction = value > this.value ? 1 : -1;
            from = to;
            Show(value);
            rolls = Running;
            start = Clock.RealTime;
        }
    }

    /// <summary>"12 500".</summary>
    public static string Grouped(long number) => number.ToString("N0", Groups);

    public float? NaturalWidth => WidthOf(to);

    /// <summary>Shows a number at once, without rolling.</summary>
    public void Jump(long value)
    {
        Show(value);
        rolls = false;
    }

    public float? NaturalHeight(float width) => MathF.Ceiling(Size * LineHeight);

    protected override void OnStart() => Show(value);

    protected override void OnFrame()
    {
        if (!rolls) return;
        rolls = Clock.RealTime - start < Seconds + Delay * Math.Max(from.Length, to.Length);
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        var (left, low, width, height) = Rect.Local;
        var x = left + (width - WidthOf(to)) * (Align switch { Align.Middle => 0.5f, Align.End => 1, _ => 0 }) + WidthOf(to);
        var y = low + height / 2 - Size * Font.Middle;
        // From the last digit to the first.
        for (var i = 0; i < Math.Max(from.Length, to.Length); i++)
        {
            var next = i < to.Length ? to[^(i + 1)] : ' ';
            var old = !rolls ? next : i < from.Length ? from[^(i + 1)] : ' ';
            // A digit that the new number no longer has keeps its width while it disappears.
            x -= AdvanceOf(i >= to.Length && old != ' ' ? old : next);
            var done = old == next ? 1 : Math.Clamp((float)(Clock.RealTime - start - i * Delay) / Seconds, 0, 1);
            done = Ease.OutCubic(done);
            Letter(next, (done - 1) * direction, done);
            if (done < 1) Letter(old, done * direction, 1 - done);
        }

        // The shift goes from -1 (half a line lower) over 0 (in place) to 1.
        void Letter(char letter, float shift, float alpha)
        {
            if (letter == ' ') return;
            brush.Glyph(Font.Find(letter).At(Size * brush.TextScale), new Vector2(x, y + shift * Size * 0.55f), Color.WithAlpha(Color.A * alpha), isPicture: false);
        }
    }

    private void Show(long number)
    {
        value = number;
        to = Write(number);
        Redraw();
        if (Object is not null) Rect.Changed();
    }

    private float WidthOf(string text)
    {
        var width = 0f;
        foreach (var letter in text) width += AdvanceOf(letter);
        return width;
    }

    private float AdvanceOf(char letter) => (char.IsDigit(letter) ? Font.Digit : Font.Find(letter).Advance) * Size;
}

/// <summary>Writes the time that is left into the label of its object, second by second.</summary>
public sealed class Countdown : Component
{
    private double end;
    private long written = -1;

    public Signal<Countdown> Ended { get; } = new();
    public bool IsCounting { get; private set; }
    public double Left => Math.Max(0, end - Clock.RealTime);

    /// <summary>Put before the time, as in "Starts in ".</summary>
    public string Prefix { get; set; } = "";

    public void Start(double seconds)
    {
        end = Clock.RealTime + seconds;
        IsCounting = true;
        written = -1;
        ShowLeft();
    }

    /// <summary>"2:05", "1:02:05" or "3d 01:02:05".</summary>
    public static string Write(long seconds) => seconds switch
    {
        < 3600 => string.Create(CultureInfo.InvariantCulture, $"{seconds / 60}:{seconds % 60:00}"),
        < 86400 => string.Create(CultureInfo.InvariantCulture, $"{seconds / 3600}:{seconds / 60 % 60:00}:{seconds % 60:00}"),
        _ => string.Create(CultureInfo.InvariantCulture, $"{seconds / 86400}d {seconds / 3600 % 24:00}:{seconds / 60 % 60:00}:{seconds % 60:00}"),
    };

    protected override void OnFrame()
    {
        if (!IsCounting) return;
        ShowLeft();
        if (Left > 0) return;
        IsCounting = false;
        Ended.Raise(this);
    }

    private void ShowLeft()
    {
        var seconds = (long)Math.Ceiling(Left);
        if (seconds == written) return;
        written = seconds;
        if (Object.Get<Label>() is { } label) label.Text = Prefix + Write(seconds);
    }
}

/// <summary>A bar filled up to a value from 0 to 1.</summary>
public sealed class Progress : Component
{
    private Tween? tween;

    internal Image Bar { get; set; } = null!;

    public float Value { get => Bar.Amount; set => Bar.Amount = value; }

    /// <summary>Moves the bar smoothly to a value.</summary>
    public Tween RunTo(float value, float seconds = Theme.Calm)
    {
        tween?.Stop();
        return tween = Tween.To(() => Value, now => Value = now, value, seconds, this).With(Ease.OutCubic).InRealTime();
    }

    public Color Color { get => Bar.Color; set => Bar.Color = value; }
}

/// <summary>How many things wait behind a button; hidden while there are none.</summary>
public sealed class Badge : Component
{
    private int count = -1;

    internal Label Label { get; set; } = null!;

    public int Count
    {
        get => count;
        set
        {
            if (count == value) return;
            count = value;
            Label.Text = value > 99 ? "99+" : value.ToString(CultureInfo.InvariantCulture);
            Object.Active = value > 0;
        }
    }
}
