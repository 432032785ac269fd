namespace Orvo.Game.Garage.Wheels;

/// <summary>The workshop for rims, tyres, their lettering, paint and smoke. Everything is tried on the car; nothing is kept until it is applied.</summary>
public sealed partial class WheelsManager : Component;
