using Orvo.Game.Base;

namespace Orvo.Game.Data;

/// <summary>Distances as the player measures and reads them: "30 m", "98 ft".</summary>
public static class Distances
{
    private const float FeetPerMetre = 3.28084f;

    // Markers write theirs every frame, so each text is made only once.
    private static readonly CacheStrings<(int Number, string Unit), (int Number, string Unit)> Texts =
        new(static distance => distance, static distance => $"{distance.Number} {distance.Unit}");

    public static string Tell(float metres) => Write((int)In(metres));

    /// <summary>A distance that the player has to reach: whoever reads as much as his result has reached it.</summary>
    public static string TellGoal(float metres) => Write((int)MathF.Ceiling(In(metres)));

    /// <summary>How long a road is: "1.5 km", "0.9 mi".</summary>
    public static string TellRoad(float kilometres) =>
        $"{RoadLength(kilometres).ToString("0.#", LocalizationService.Instance.Culture)} {Unit(GameRun.ImperialUnits ? "milesShort" : "km")}".Agree();

    /// <summary>Kilometres in the player's own unit.</summary>
    public static float RoadLength(float kilometres) => GameRun.ImperialUnits ? kilometres * OrvoSettings.Instance.milesRatio : kilometres;

    private static float In(float metres) => GameRun.ImperialUnits ? metres * FeetPerMetre : metres;

    private static string Write(int number) => Texts[(number, Unit(GameRun.ImperialUnits ? "feetShort" : "metresShort"))];

    private static string Unit(string key) => LocalizationService.Instance.GetTextByKey(key);
}
