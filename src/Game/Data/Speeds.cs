using Orvo.Game.Base;

namespace Orvo.Game.Data;

/// <summary>Speeds as the player's own speedometer shows them: "100 km/h", "62 mph". All are given in kilometres an hour.</summary>
public static class Speeds
{
    // For speeds alone: distances are converted by OrvoSettings.milesRatio, which is more exact.
    private const float MilesPerKilometre = 0.62f;

    public static string Unit => LocalizationService.Instance.GetTextByKey(GameRun.ImperialUnits ? "milesAnHour" : "kilometresAnHour");

    public static int Shown(float speed) => (int)In(speed);

    public static string Tell(float speed) => $"{Shown(speed)} {Unit}";

    /// <summary>The first number on the speedometer at which a speed is reached for certain: 80 km/h are 49.6 mph, so 50.</summary>
    public static int ShownGoal(float speed) => (int)MathF.Ceiling(In(speed));

    /// <summary>A speed that the player has to reach.</summary>
    public static string TellGoal(float speed) => $"{ShownGoal(speed)} {Unit}";

    private static float In(float speed) => GameRun.ImperialUnits ? speed * MilesPerKilometre : speed;
}
