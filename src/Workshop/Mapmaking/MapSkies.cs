namespace Orvo.Workshop.Mapmaking;

/// <summary>The light over a map by time of the day.</summary>
internal static class MapSkies
{
    public static readonly string[] Times = ["noon", "dusk", "night"];

    public static SkyLook Of(MapDesign design, string time) =>
        design.Skies.TryGetValue(time, out var sky) ? sky : time switch { "noon" => SkyLook.Day, "night" => SkyLook.AtNight, _ => SkyLook.Evening };

    /// <summary>The number of a time of the day; an unknown one counts as dusk.</summary>
    public static int Find(string time) => Array.IndexOf(Times, time) is >= 0 and var found ? found : 1;
}
