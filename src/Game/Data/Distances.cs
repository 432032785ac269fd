using Orvo.Game.Base;

namespace Orvo.Game.Data;

/// <summary>Distances as the player measures and reads them: "30 m", "98 ft".</summary>
public static class Distances
{
    private const float FeetPerMetre = 3.28084f;

    // Markers write theirs every frame.
    private static readonly CacheStrings<(int, string), (int Number, string Unit)> Texts = new(static key => key, static key => $"{key.Number} {key.Unit}", 2000);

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
