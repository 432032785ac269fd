namespace Orvo.Game.Data.EventGames;

/// <summary>Makes a car faster for a while, and a little more so with each boost that it gets meanwhile.</summary>
/// <param name="SpeedCoefBooster">What each boost adds to the factor on the car's usual speed.</param>
/// <param name="MaxStackBooster">The most that count.</param>
/// <param name="TimeBooster">Seconds, from the last one on.</param>
/// <param name="DefaultModifierOnStart">The factor to which the boosts are added.</param>
public sealed record SpeedBoostConfig(float SpeedCoefBooster, int MaxStackBooster, float TimeBooster, float DefaultModifierOnStart = 1);
