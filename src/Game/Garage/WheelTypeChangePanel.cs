using Orvo.Game.Base;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

/// <summary>Changes which wheels drive the car.</summary>
[OnScreens(ScreenId.DriveType)]
public sealed partial class WheelTypeChangePanel : Component
{
}
