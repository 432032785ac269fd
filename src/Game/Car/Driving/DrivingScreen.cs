using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Driving;

/// <summary>The screen of a drive: the dashboard, and the buttons for players who drive by touch or mouse.</summary>
public static class DrivingScreen
{
    private static readonly Color Glass = Theme.Ink.WithAlpha(0.45f);

    /// <summary>Dashboard and buttons on a canvas of their own, for drives without a match.</summary>
    public static Tarvo_MobileButtons Build()
    {
        var canvas = Canvas.Create("Driving screen");
        // Keys drive; they do not walk from button to button.
        canvas.TakesFocus = false;
        var buttons = Controls();
        canvas.Holds(Dashboard(), KeyHints.Make().Pin(Place.BottomLeft, 40, 40), buttons, CameraButton().Pin(Place.TopRight, -40, -40));
        canvas.Object.Add<Tarvo_UIDrag>();
        return buttons;
    }

    /// <summary>Speed, gear, revolutions and nitro: large enough for the corner of an eye.</summary>
    public static Component Dashboard()
    {
        var shown = New<Tarvo_DashboardInputs>("Dashboard").Size(500, 250).Pin(Place.BottomRight, -36, 32);
        Label speed, gear;
        Image gearPlate, nitro, heat;
        shown.Holds(
            // A dark plate behind the speed: shop windows and neon on a wet road are as bright as the letters.
            Shape(Glass, Theme.CardRadius, "Plate").With(plate => plate.Lean = Theme.Lean).Size(452, 158).Pin(Place.BottomRight, -14, 48),
            Bar("Revolutions", Theme.Text, 480, 20, 0, 214, out shown.rpmSlider),
            speed = Text("0", 156, Theme.Text, Align.End).With(label => (label.Font, label.FixedDigits, label.Upright) = (Font.Title, true, Align.Middle))
                .Shadowed().Size(320, 150).Pin(Place.BottomRight, -130, 54),
            gearPlate = Shape(Theme.Accent, Theme.CardRadius, "Gear").With(plate => plate.Lean = Theme.Lean).Size(92, 84).Pin(Place.BottomRight, -22, 112).Holds(
                gear = Text("N", 68, Theme.Ink, Align.Middle).With(label => (label.Font, label.Upright) = (Font.Title, Align.Middle)).Fill()),
            Text("", Theme.Normal, Theme.Text).And<Label, SpeedUnit>().Shadowed().With(static unit => unit.Overflow = Overflow.Shrink).Size(74, 36).Pin(Place.BottomRight, -46, 66),
            Sign(Icon.Bolt, Theme.Caption, Theme.Info).Shadowed().Pin(Place.BottomRight, -444, 8),
            Bar("Nitro", Theme.Info, 430, 22, 8, 16, out nitro),
            Bar("Heat", Theme.Bad, 428, 8, 10, 4, out heat));
        (shown.nitroLineLeft, shown.OverheatSlider) = (nitro, heat);
        shown.And<Tarvo_DashboardInputs, Tarvo_UIDashboardDisplay>(display => (display.KMHLabel, display.GearLabel) = (speed, gear));
        return shown.And<Tarvo_DashboardInputs, ShiftLight>(light => (light.Revolutions, light.Plate) = (shown.rpmSlider!, gearPlate));

        static Component Bar(string name, Color color, float width, float height, float right, float above, out Image filled)
        {
            filled = Shape(color, 0, name).With(bar => (bar.Way, bar.Lean, bar.Amount) = (FillWay.Right, Theme.Lean, 0)).Fill();
            return Shape(Glass, 0, name + " bar").With(bar => bar.Lean = Theme.Lean).Size(width, height).Pin(Place.BottomRight, -right, above).Holds(filled);
        }
    }

    public static Button CameraButton() =>
        IconButton(Icon.Camera, static () => Tarvo_MobileButtons.Instance?.ChangeCamera(), "Camera").With(static button => button.TakesFocus = false).Tells("keyNextView");

    /// <summary>Everything on the screen that drives the car by touch or mouse.</summary>
    public static Tarvo_MobileButtons Controls()
    {
        var buttons = New<Tarvo_MobileButtons>("Driving buttons").Fill();
        var wheel = Shape(Glass, 130, "Wheel").With(ring => (ring.Border, ring.Edge, ring.CatchesTouches) = (14, Theme.Text, false)).Size(260, 260);
        wheel.Holds(Shape(Theme.Accent, 4, "Mark").Size(16, 44).Pin(Place.Top, 0, -4));
        buttons.steeringWheel = New<TouchArea>("Steering wheel").Size(760, 620).Pin(Place.BottomLeft).Holds(wheel).Object.Add<SimpleSteeringWheel>();
        var rim = buttons.steeringWheel.steeringWheel = wheel.Pin(Place.BottomLeft).RectOf();
        // The wheel turns round its middle, which lies under the finger.
        rim.Pivot = new Vector2(0.5f);
        return buttons.Holds(
            buttons.steeringWheel,
            Key(ButtonCustomizator.ButtonType.Left, "Steer left", Icon.Left, 190, 190, Place.BottomLeft, 50, 50, out buttons.leftButton),
            Key(ButtonCustomizator.ButtonType.Right, "Steer right", Icon.Right, 190, 190, Place.BottomLeft, 270, 50, out buttons.rightButton),
            Key(ButtonCustomizator.ButtonType.Gas, "Gas", "buttonGas", 170, 250, Place.BottomRight, -50, 310, out buttons.gasButton),
            Key(ButtonCustomizator.ButtonType.Brake, "Brake", "buttonBrake", 190, 150, Place.BottomRight, -250, 310, out buttons.brakeButton),
            Key(ButtonCustomizator.ButtonType.Handbrake, "Handbrake", "buttonHandbrake", 150, 110, Place.BottomRight, -250, 490, out buttons.handbrakeButton),
            Key(ButtonCustomizator.ButtonType.Nitro, "Nitro", "buttonNitro", 170, 110, Place.BottomRight, -50, 590, out buttons.NOSButton, Theme.Info));
    }

    /// <param name="sign">An icon, or the key of a text.</param>
    private static Component Key(ButtonCustomizator.ButtonType type, string name, string sign, float width, float height, Vector2 place, float x, float y,
        out Tarvo_UIController? control, Color? color = null)
    {
        var isIcon = sign.Length == 1;
        var key = New<DrivingKey>(name).On(Glass, 24, border: 3, catches: true).Size(width, height).Pin(place, x, y);
        var label = Text(sign, isIcon ? 72 : Theme.Caption, color ?? Theme.Text, Align.Middle).Fill();
        (label.Font, label.Upright) = (isIcon ? Font.Icons : Font.Title, Align.Middle);
        key.Holds(isIcon ? label : label.Says(sign));
        control = key.Object.Add<Tarvo_UIController>();
        key.Object.Add<ButtonCustomizationLoader>(stored => stored.Type = type);
        return key;
    }

    /// <summary>Names the unit in which the player reads speeds.</summary>
    private sealed class SpeedUnit : Component
    {
        private (bool IsImperial, string Language)? shown;

        protected override void OnFrame()
        {
            var wanted = (GameRun.ImperialUnits, LocalizationService.Instance.Localization);
            if (shown == wanted) return;
            shown = wanted;
            Object.Get<Label>()!.Text = Speeds.Unit;
        }
    }

    /// <summary>Near the highest revolutions their bar and the gear turn red.</summary>
    private sealed class ShiftLight : Component
    {
        private const float Limit = 0.8f;

        public Image Revolutions { get; set; } = null!;
        public Image Plate { get; set; } = null!;

        protected override void OnLateFrame()
        {
            var isHigh = Revolutions.Amount > Limit;
            (Revolutions.Color, Plate.Color) = isHigh ? (Theme.Bad, Theme.Bad) : (Theme.Text, Theme.Accent);
        }
    }

    /// <summary>Something to hold down while driving; the focus passes it by.</summary>
    private sealed class DrivingKey : Control
    {
        public DrivingKey() => TakesFocus = false;
    }
}
