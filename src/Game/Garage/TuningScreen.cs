using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

/// <summary>All that can be done with the car in the garage.</summary>
[OnScreens(ScreenId.Tuning)]
public sealed class TuningScreen : Component
{
    protected override void OnWake() => this.Holds(Row(12, name: "tuningPanel").Pin(Place.BottomLeft).Holds(
        Door.To(ScreenId.BodyTuning, Icon.CarSide, "body"),
        Door.To(ScreenId.Paint, Icon.Color, "paint"),
        Door.To(ScreenId.WheelsWorkshop, Icon.Part, "wheels"),
        Door.To(ScreenId.Neon, Icon.Bolt, "neon"),
        Door.To(ScreenId.DriveType, Icon.Layers, "driveType"),
        Door.To(ScreenId.Plate, Icon.Tag, "plate"),
        Door.To(ScreenId.WheelAlignment, Icon.Move, "wheelAlignment"),
        Door.To(ScreenId.Service, Icon.Wrench, "service")));
}
