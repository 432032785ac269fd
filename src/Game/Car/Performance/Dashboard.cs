namespace Orvo.Game.Car.Performance;

/// <summary>The instruments in front of a driver.</summary>
public partial class Dashboard : Component;
