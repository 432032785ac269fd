namespace Orvo.Game.Data.EventGames;

/// <summary>Makes a car faster for a while, and a little more so with each boost that it gets meanwhile.</summary>
/// <param name="SpeedCoefBooster">What each adds to the car's speed, of which 1 is the usual.</param>
/// <param name="MaxStackBooster">The most that count.</param>
/// <param name="TimeBooster">Seconds, from the last one on.</param>
/// <param name="DefaultModifierOnStart">What is left of the usual speed meanwhile.</param>
public sealed record SpeedBoostConfig(float SpeedCoefBooster, int MaxStackBooster, float TimeBooster, float DefaultModifierOnStart = 1);
