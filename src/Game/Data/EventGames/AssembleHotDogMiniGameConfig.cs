namespace Orvo.Game.Data.EventGames;

/// <summary>Collect what belongs in a hot dog, and grill it.</summary>
/// <param name="PlayTime">Seconds.</param>
/// <param name="StayInGrillZoneTargetTime">Seconds that the car stands at the grill.</param>
/// <param name="Collect">The sound of each step but the grill's.</param>
/// <param name="Sizzle">The sound of the grill.</param>
public sealed record AssembleHotDogMiniGameConfig(float PlayTime, float StayInGrillZoneTargetTime, string Collect, string Sizzle);
