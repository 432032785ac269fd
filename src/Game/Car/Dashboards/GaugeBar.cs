using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Dashboards;

/// <summary>A row of lights that shows a share: straight from left to right or upwards, or bent round a dial.</summary>
public sealed class GaugeBar : Graphic
{
    private float amount;

    /// <summary>0 to 1.</summary>
    public float Amount
    {
        get => amount;
        set
        {
            // Finer steps than these cannot be seen.
            value = MathF.Round(Math.Clamp(value, 0, 1) * 400) / 400;
            if (amount == value) return;
            amount = value;
            Redraw();
        }
    }

    /// <summary>Separate lights; 0 for an unbroken bar.</summary>
    public int Steps { get; set; }

    /// <summary>The colour at the far end, where it differs.</summary>
    public Color? End { get; set; }

    /// <summary>How bright the lights are that are off.</summary>
    public float Faint { get; set; } = 0.2f;
    public bool IsUpright { get; set; }
    /// <summary>Sideways shift for each unit up, as in <see cref="Fill.Lean"/>. Only straight bars lean.</summary>
    public float Lean { get; set; }

    /// <summary>For a bar that is bent round a dial: where it starts, in degrees clockwise from the top, and how far it goes.</summary>
    public (float Start, float Sweep)? Bend { get; set; }
    /// <summary>How broad a bent bar is. A straight one fills its rectangle.</summary>
    public float Thickness { get; set; } = 16;

    protected override void Draw(Brush brush)
    {
        if (Bend is { } bend) DrawBent(brush, bend.Start, bend.Sweep);
        else DrawStraight(brush);
    }

    private Color Light(float at)
    {
        var color = End is { } end ? Color.Lerp(Color, end, at) : Color;
        return at < amount ? color : Off(color);
    }

    // Darker instead of transparent: transparent pieces of a bent bar would show where they overlap.
    private Color Off(Color color) => color * Faint;

    private void DrawStraight(Brush brush)
    {
        var (left, low, width, height) = Rect.Local;
        var (corner, right, up) = (new Vector2(left, low), new Vector2(width, 0), new Vector2(0, height));
        var (along, across) = IsUpright ? (up, right) : (right, up);
        if (Steps == 0)
        {
            Box(0, 1, Off(Color));
            if (amount > 0) Box(0, amount, Color.Lerp(Color, End ?? Color, amount));
            return;
        }
        const float Gap = 0.22f;
        for (var i = 0; i < Steps; i++) Box((i + Gap / 2) / Steps, (i + 1 - Gap / 2) / Steps, Light((i + 0.5f) / Steps));

        void Box(float from, float to, Color color) =>
            brush.Box(corner + along * from, corner + along * to + across, new Fill(color) { Radius = Lean == 0 ? 3 : 0, Lean = Lean });
    }

    private void DrawBent(Brush brush, float start, float sweep)
    {
        var radius = Rect.Width / 2 - Thickness / 2;
        var middle = Rect.Middle;
        var pieces = Steps > 0 ? Steps : (int)MathF.Ceiling(MathF.Abs(sweep) / 5);
        // Separate lights have gaps between them.
        var lightShare = Steps > 0 ? 0.72f : 1;
        for (var i = 0; i < pieces; i++)
        {
            var (from, to) = (i / (float)pieces, (i + lightShare) / pieces);
            if (Steps == 0 && from < amount && amount < to)
            {
                // The light ends within this piece.
                Line(from, amount, Light(from));
                Line(amount, to, Light(to));
            }
            else Line(from, to, Light(from));
        }

        void Line(float from, float to, Color color) => brush.Line(At(from), At(to), Thickness, color);

        Vector2 At(float share)
        {
            var (sin, cos) = MathF.SinCos((start + sweep * share) * Maths.ToRadians);
            return middle + new Vector2(sin, cos) * radius;
        }
    }
}

/// <summary>The marks round a dial.</summary>
public sealed class GaugeTicks : Graphic
{
    /// <summary>Degrees clockwise from the top.</summary>
    public float Start { get; set; }
    /// <summary>How many degrees it goes on from there.</summary>
    public float Sweep { get; set; }

    /// <summary>Into how many parts long marks divide the dial.</summary>
    public int Long { get; set; } = 8;
    /// <summary>Into how many parts short marks divide each of those.</summary>
    public int Short { get; set; } = 5;
    public float Length { get; set; } = 22;
    public float Thickness { get; set; } = 5;

    /// <summary>The share of the dial from which on the marks are red; above 1 none are.</summary>
    public float RedFrom { get; set; } = 2;

    protected override void Draw(Brush brush)
    {
        var outer = Rect.Width / 2;
        for (var i = 0; i <= Long * Short; i++)
        {
            var share = i / (float)(Long * Short);
            var (sin, cos) = MathF.SinCos((Start + Sweep * share) * Maths.ToRadians);
            var isLong = i % Short == 0;
            var way = new Vector2(sin, cos);
            brush.Line(Rect.Middle + way * outer, Rect.Middle + way * (outer - Length * (isLong ? 1 : 0.55f)), Thickness * (isLong ? 1 : 0.55f),
                share >= RedFrom ? Theme.Bad : Color);
        }
    }
}

/// <summary>What a value moves: a bar that fills, a needle that turns, or both.</summary>
/// <param name="full">The value at which it can go no further.</param>
public sealed class Gauge(float full = 1)
{
    public GaugeBar? Bar { get; init; }

    /// <summary>How full the bar is at 0 and at the highest value.</summary>
    public (float From, float To) Fill { get; init; } = (0, 1);
    public Transform? Needle { get; init; }

    /// <summary>Degrees anticlockwise from where the needle rests.</summary>
    public (float From, float To) Angle { get; init; }

    public void Show(float value)
    {
        var share = Math.Clamp(value / full, 0, 1);
        if (Bar is not null) Bar.Amount = Maths.Lerp(Fill.From, Fill.To, share);
        if (Needle is not null) Needle.LocalRotation = Maths.AxisAngle(Vector3.UnitZ, Maths.LerpFree(Angle.From, Angle.To, share));
    }
}
