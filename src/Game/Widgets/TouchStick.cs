/*
 * Turns the pointer's place on a ring into a direction that others read from Value. Pressing and
 * dragging both go through Push, which sets Value and the knob together; letting go and being
 * disabled go through LetGo, which brings both back to zero.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>A stick on the screen, for those who play by touch or mouse.</summary>
public sealed class TouchStick : Component
{
    /// <summary>
    /// The knob's way from the middle to full deflection, and so the divisor that makes Value.
    /// </summary>
    private const float Reach = 110;

    private Rect ring = null!, knob = null!;

    public static Color Glass { get; } = Theme.Ink.WithAlpha(0.45f);

    /// <summary>Up to 1 long; forwards is y.</summary>
    public Vector2 Value { get; private set; }

    public static TouchStick Make(string name)
    {
        var ring = Shape(Glass, Reach + 40, name).With(static ring => (ring.Border, ring.Edge) = (4, Theme.Text.WithAlpha(0.6f))).Size(2 * Reach + 80, 2 * Reach + 80);
        var made = ring.Object.Add<TouchStick>();
        made.ring = ring.RectOf();
        made.knob = Shape(Theme.Text.WithAlpha(0.85f), 54, "Knob").Size(108, 108).Pin(Place.Middle).RectOf();
        ring.Object.Add<Touchable>(touch =>
        {
            touch.Pressed.Bind(made.Push);
            touch.Dragged.Bind(made.Push);
            touch.Released.Bind(_ => made.LetGo());
        });
        return made.Holds(made.knob);
    }

    /// <summary>
    /// Without this a stick that is hidden while held could keep its last direction.
    /// </summary>
    protected override void OnDisabled() => LetGo();

    private void Push(Pointer pointer)
    {
        // With a reach of 110, a pointer 55 to the right gives 0.5. One 220 away gives 2, which is
        // shortened to 1, so the knob stops at the reach and keeps its direction.
        var way = pointer.In(ring) / Reach;
        Value = way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
        knob.Position = Value * Reach;
    }

    private void LetGo()
    {
        Value = Vector2.Zero;
        knob.Position = Vector2.Zero;
    }
}
