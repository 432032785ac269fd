using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.People.Walking;

/// <summary>A stick and two buttons on the screen, for those who play by touch or mouse.</summary>
public sealed class WalkingControls : Component
{
    private Component buttons = null!;
    private TouchStick stick = null!;
    // The frame in which the jump was last pressed.
    private long jumpedIn = -1;

    public static WalkingControls? Instance { get; private set; }

    /// <summary>Up to 1 long; forwards is y.</summary>
    public Vector2 Stick => stick.Value;
    public bool IsRunHeld { get; private set; }

    /// <summary>Also true in the frame after the press, as the avatar may have looked before it came.</summary>
    public bool WasJumpPressed => Clock.Frame - jumpedIn <= 1;

    public static WalkingControls Make()
    {
        var made = New<WalkingControls>("Walking controls").Fill();
        return made.Holds(made.buttons = Area(name: "Buttons").Fill().Holds(
            made.stick = TouchStick.Make("Stick").Pin(Place.BottomLeft, 90, 90),
            Key("Jump", Icon.Up, -60, 90, held => made.jumpedIn = held ? Clock.Frame : made.jumpedIn),
            Key("Run", Icon.Bolt, -260, 90, held => made.IsRunHeld = held)).Hidden());
    }

    protected override void OnWake() => Instance = this;

    // The gamepad mode is also the one for keys.
    protected override void OnFrame() => buttons.Object.Active = !InputManager.Game.Car.IsGamepadMode;

    protected override void OnDisabled() => IsRunHeld = false;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    private static Component Key(string name, string sign, float x, float y, Action<bool> held)
    {
        var key = Area(name: name).On(TouchStick.Glass, 80, 3, catches: true).Size(160, 160).Pin(Place.BottomRight, x, y)
            .Holds(Sign(sign, 72, Theme.Text).Pin(Place.Middle));
        key.Object.Add<Touchable>(touch =>
        {
            touch.Pressed.Bind(_ => held(true));
            touch.Released.Bind(_ => held(false));
        });
        return key;
    }
}
