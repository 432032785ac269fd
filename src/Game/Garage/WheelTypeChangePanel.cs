namespace Orvo.Game.Garage;

/// <summary>Changes which wheels drive the car.</summary>
public sealed partial class WheelTypeChangePanel : Component;
