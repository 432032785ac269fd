using Orvo.Game.Base;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

/// <summary>The light below the car: its kind and colour.</summary>
[OnScreens(ScreenId.Neon)]
public sealed partial class NeonManager : Component
{
}
