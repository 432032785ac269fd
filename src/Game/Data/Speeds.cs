using Orvo.Game.Base;

namespace Orvo.Game.Data;

/// <summary>Speeds as the player's own speedometer shows them: "100 km/h", "62 mph". All are given in kilometres an hour.</summary>
public static class Speeds
{
    private const float MilesPerKilometre = 0.62f;

    public static string Unit => LocalizationService.Instance.GetTextByKey(GameRun.ImperialUnits ? "milesAnHour" : "kilometresAnHour");

    public static int Shown(float speed) => (int)(GameRun.ImperialUnits ? speed * MilesPerKilometre : speed);

    public static string Tell(float speed) => $"{Shown(speed)} {Unit}";
}
