using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Driving;

/// <summary>Lays out the driving screen: the dashboard, and the buttons for those who drive by touch or mouse.</summary>
public static class DrivingScreen
{
    private static readonly Color Glass = Theme.Ink.WithAlpha(0.45f);

    public static Tarvo_MobileButtons Build()
    {
        var canvas = Canvas.Create("Driving screen");
        // Keys drive; they do not walk from button to button.
        canvas.TakesFocus = false;
        canvas.Holds(Dashboard());
        var buttons = New<Tarvo_MobileButtons>("Driving buttons").Fill();
        canvas.Holds(Controls(buttons));
        canvas.Object.Add<Tarvo_UIDrag>();
        return buttons;
    }

    private static Component Dashboard()
    {
        var shown = New<Tarvo_DashboardInputs>("Dashboard").Size(430, 190).Pin(Place.BottomRight, -40, 36);
        Label speed, gear;
        shown.Holds(
            Bar("Revolutions", Theme.Text, 14, 150, out shown.rpmSlider),
            speed = Text("0", 120, Theme.Text, Align.End).With(label => (label.Font, label.FixedDigits) = (Font.Title, true)).Size(270, 120)
                .Pin(Place.BottomRight, -118, 28),
            Text("", Theme.Small, Theme.Muted).And<Label, SpeedUnit>().Size(90, 30).Pin(Place.BottomRight, -14, 42),
            Shape(Theme.Accent, Theme.CardRadius, "Gear").With(plate => plate.Lean = Theme.Lean).Size(74, 64).Pin(Place.BottomRight, -30, 80).Holds(
                gear = Text("N", Theme.Title, Theme.Ink, Align.Middle).With(label => (label.Font, label.Upright) = (Font.Title, Align.Middle)).Fill()),
            Bar("Nitro", Theme.Info, 10, 14, out shown.nitroLineLeft),
            Bar("Heat", Theme.Bad, 4, 4, out shown.OverheatSlider));
        shown.And<Tarvo_DashboardInputs, Tarvo_UIDashboardDisplay>(display => (display.KMHLabel, display.GearLabel) = (speed, gear));
        return shown;

        static Component Bar(string name, Color color, float height, float above, out Image? filled)
        {
            filled = Shape(color, 0, name).With(bar => (bar.Way, bar.Lean, bar.Amount) = (FillWay.Right, Theme.Lean, 0)).Fill();
            return Shape(Glass, 0, name + " bar").With(bar => bar.Lean = Theme.Lean).Size(400, height).Pin(Place.BottomRight, -10, above).Holds(filled);
        }
    }

    private static Component Controls(Tarvo_MobileButtons buttons)
    {
        var wheel = Shape(Glass, 130, "Wheel").With(ring => (ring.Border, ring.Edge, ring.CatchesTouches) = (14, Theme.Text, false)).Size(260, 260).Hidden();
        wheel.Holds(Shape(Theme.Accent, 4, "Mark").Size(16, 44).Pin(Place.Top, 0, -4));
        buttons.steeringWheel = New<TouchArea>("Steering wheel").Size(760, 620).Pin(Place.BottomLeft).Holds(wheel).Object.Add<SimpleSteeringWheel>();
        buttons.steeringWheel.steeringWheel = wheel.RectOf();
        return buttons.Holds(
            buttons.steeringWheel,
            Key(ButtonCustomizator.ButtonType.Left, "Steer left", Icon.Left, 190, 190, Place.BottomLeft, 50, 50, out buttons.leftButton),
            Key(ButtonCustomizator.ButtonType.Right, "Steer right", Icon.Right, 190, 190, Place.BottomLeft, 270, 50, out buttons.rightButton),
            Key(ButtonCustomizator.ButtonType.Gas, "Gas", "buttonGas", 170, 250, Place.BottomRight, -50, 250, out buttons.gasButton),
            Key(ButtonCustomizator.ButtonType.Brake, "Brake", "buttonBrake", 190, 150, Place.BottomRight, -250, 250, out buttons.brakeButton),
            Key(ButtonCustomizator.ButtonType.Handbrake, "Handbrake", "buttonHandbrake", 150, 110, Place.BottomRight, -250, 430, out buttons.handbrakeButton),
            Key(ButtonCustomizator.ButtonType.Nitro, "Nitro", "buttonNitro", 170, 110, Place.BottomRight, -50, 530, out buttons.NOSButton, Theme.Info),
            IconButton(Icon.Camera, buttons.ChangeCamera, "Camera").With(button => button.TakesFocus = false).Pin(Place.TopRight, -40, -40))
            .With(_ => buttons.NOSButton!.isNosButton = true);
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
            Object.Get<Label>()!.Text = LocalizationService.Instance.GetTextByKey(wanted.ImperialUnits ? "milesAnHour" : "kilometresAnHour");
        }
    }

    /// <summary>Something to hold down while driving; the focus passes it by.</summary>
    private sealed class DrivingKey : Control
    {
        public DrivingKey() => TakesFocus = false;
    }
}
