using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.People.Walking;

/// <summary>A stick and two buttons on the screen, for those who play by touch or mouse.</summary>
public sealed class WalkingControls : Component
{
    private const float Reach = 110;
    private static readonly Color Glass = Theme.Ink.WithAlpha(0.45f);

    private Component buttons = null!;
    private Rect ring = null!, knob = null!;
    private long jumpedIn = -1;

    public static WalkingControls? Instance { get; private set; }

    /// <summary>Up to 1 long; forwards is y.</summary>
    public Vector2 Stick { get; private set; }
    public bool IsRunHeld { get; private set; }
    public bool WasJumpPressed => Clock.Frame - jumpedIn <= 1;

    public static WalkingControls Make()
    {
        var made = New<WalkingControls>("Walking controls").Fill();
        made.ring = Shape(Glass, Reach + 40, "Stick").With(static ring => (ring.Border, ring.Edge) = (4, Theme.Text.WithAlpha(0.6f)))
            .Size(2 * Reach + 80, 2 * Reach + 80).Pin(Place.BottomLeft, 90, 90).RectOf();
        made.knob = Shape(Theme.Text.WithAlpha(0.85f), 54, "Knob").Size(108, 108).Pin(Place.Middle).RectOf();
        made.ring.Holds(made.knob);
        made.ring.Object.Add<Touchable>(stick =>
        {
            stick.Pressed.Bind(made.Push);
            stick.Dragged.Bind(made.Push);
            stick.Released.Bind(_ => made.LetGo());
        });
        return made.Holds(made.buttons = Area(name: "Buttons").Fill().Holds(
            made.ring,
            Key("Jump", Icon.Up, -60, 90, held => made.jumpedIn = held ? Clock.Frame : made.jumpedIn),
            Key("Run", Icon.Bolt, -260, 90, held => made.IsRunHeld = held)));
    }

    protected override void OnWake() => Instance = this;

    protected override void OnFrame() => buttons.Object.Active = !InputManager.Game.Car.IsGamepadMode;

    protected override void OnDisabled() => LetGo();

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    private static Component Key(string name, string sign, float x, float y, Action<bool> held)
    {
        var key = Area(name: name).On(Glass, 80, 3, catches: true).Size(160, 160).Pin(Place.BottomRight, x, y)
            .Holds(Sign(sign, 72, Theme.Text).Pin(Place.Middle));
        key.Object.Add<Touchable>(touch =>
        {
            touch.Pressed.Bind(_ => held(true));
            touch.Released.Bind(_ => held(false));
        });
        return key;
    }

    private void Push(Pointer pointer)
    {
        var way = pointer.In(ring) / Reach;
        Stick = way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
        knob.Position = Stick * Reach;
    }

    private void LetGo()
    {
        (Stick, IsRunHeld) = (Vector2.Zero, false);
        knob.Position = Vector2.Zero;
    }
}
