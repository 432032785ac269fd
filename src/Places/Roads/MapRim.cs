using Orvo.Workshop.Mapmaking;

namespace Orvo.Places.Roads;

/// <summary>Where a map ends for cars.</summary>
internal static class MapRim
{
    private const float Lowest = -60, BelowIslands = -40, Beyond = 35, Splash = 0.2f;

    /// <summary>In the water or off the map.</summary>
    public static bool IsLost(MapDesign design, Vector3 place)
    {
        var flat = new Vector2(place.X, place.Z);
        if (design.Land.Kind == Skyland.Kind && place.Y < BelowIslands) return true;
        if (place.Y < Lowest || Math.Max(MathF.Abs(flat.X), MathF.Abs(flat.Y)) > design.Reach + Beyond) return true;
        foreach (var area in design.Land.Areas)
            if (area.Kind == "water" && place.Y < area.Height + Splash && Areas.Distance(area.Points, flat) < 0) return true;
        return false;
    }
}
