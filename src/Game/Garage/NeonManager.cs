namespace Orvo.Game.Garage;

/// <summary>The light below the car: its kind and colour.</summary>
public sealed partial class NeonManager : Component;
