namespace Orvo.Engine.Ui;

/// <summary>Something drawn inside the rectangle of its object: a picture, a text, a chart of one's own.</summary>
public abstract class Graphic : Component
{
    private Rect? rect;
    private Color color = Color.White;

    public Rect Rect => rect ??= Object.GetOrAdd<Rect>();

    public Color Color
    {
        get => color;
        set
        {
            if (color == value) return;
            color = value;
            Redraw();
        }
    }

    /// <summary>Whether a press here goes to this object or one of its parents, and not to what is drawn behind it.</summary>
    public bool CatchesTouches { get; set; }

    /// <summary>How far the drawing reaches over the rectangle, in units.</summary>
    protected internal virtual float Overhang => 0;

    /// <summary>Grows whenever the graphic has to be drawn anew.</summary>
    internal int Version { get; private set; }
    /// <summary>What it last drew; only the first <see cref="RunCount"/> count.</summary>
    internal Run[] Runs = new Run[1];
    internal int RunCount;

    /// <summary>Its place in the canvas's list.</summary>
    internal int Slot;

    /// <summary>Asks to be drawn anew.</summary>
    protected void Redraw() => Version++;

    protected internal abstract void Draw(Brush brush);

    protected override void OnEnabled() => Canvas.TreeChanged(Rect);
    protected override void OnDisabled() => Canvas.TreeChanged(Rect);
}

/// <summary>Draws nothing, but catches touches over the whole rectangle.</summary>
public sealed class TouchArea : Graphic
{
    public TouchArea() => CatchesTouches = true;

    protected internal override void Draw(Brush brush) { }
}

/// <summary>How everything below an object looks and whether it can be used; handed down from parent to child.</summary>
/// <remarks>Light, Dark and Grey change the colours. Sink moves everything down by so many units, as a pressed button does.</remarks>
internal record struct Shade(float Alpha, float Light, float Dark, float Grey, float Sink, bool Usable, bool Catches)
{
    public static readonly Shade Plain = new(1, 0, 0, 0, 0, true, true);
}

/// <summary>A component that changes the <see cref="Shade"/> of its object and of everything below.</summary>
internal interface IShades
{
    Shade Apply(in Shade above);
}

/// <summary>Fades, disables or lets touches through for an object and everything below it.</summary>
public sealed class Group : Component, IShades
{
    public float Alpha { get; set; } = 1;

    /// <summary>False greys out all controls below.</summary>
    public bool Usable { get; set; } = true;

    /// <summary>False lets touches pass through to what lies behind.</summary>
    public bool CatchesTouches { get; set; } = true;

    /// <summary>Takes nothing over from the groups above.</summary>
    public bool IgnoresParents { get; set; }

    protected override void OnEnabled() => Canvas.TreeChanged(Object.GetOrAdd<Rect>());
    protected override void OnDisabled() => Canvas.TreeChanged(Object.GetOrAdd<Rect>());

    Shade IShades.Apply(in Shade above)
    {
        var start = IgnoresParents ? Shade.Plain : above;
        return start with
        {
            Alpha = start.Alpha * Math.Clamp(Alpha, 0, 1),
            Usable = start.Usable && Usable,
            Catches = start.Catches && CatchesTouches,
        };
    }
}

/// <summary>Cuts off what the children draw outside this rectangle.</summary>
public sealed class Mask : Component
{
    /// <summary>Rounds the corners; half the size makes a circle.</summary>
    public float Radius { get; set; }

    /// <summary>How far from each side the content fades out, in units.</summary>
    public Edges Fade { get; set; }

    protected override void OnEnabled() => Canvas.TreeChanged(Object.GetOrAdd<Rect>());
    protected override void OnDisabled() => Canvas.TreeChanged(Object.GetOrAdd<Rect>());
}
