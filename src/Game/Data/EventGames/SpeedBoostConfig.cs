namespace Orvo.Game.Data.EventGames;

/// <summary>Makes a car faster for a while, and a little more so with each boost that it gets meanwhile.</summary>
/// <param name="SpeedCoefBooster">What each adds to the car's speed, of which 1 is the usual.</param>
/// <param name="MaxStackBooster">The most that count.</param>
/// <param name="TimeBooster">Seconds, from the last one on.</param>
/// <param name="DefaultModifierOnStart">The speed to which the boosts are added, of which 1 is the usual.</param>
public sealed record SpeedBoostConfig(float SpeedCoefBooster, int MaxStackBooster, float TimeBooster, float DefaultModifierOnStart = 1);
