using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Lands;

namespace Orvo.Places.Roads;

/// <summary>Where a map ends for cars.</summary>
internal sealed class MapRim(MapDesign design, ShadeGrid land)
{
    /// <summary>The heights below which a car is lost: on any map, and on islands in the sky.</summary>
    private const float Lowest = -60, BelowIslands = -40;

    /// <summary>Metres past the map's edge at which a car is lost.</summary>
    private const float Beyond = 35;
    /// <summary>Metres above the water at which a car counts as in it.</summary>
    private const float Splash = 0.2f;
    /// <summary>A car that is less than this above the bed of a gorge is lost. Bridges are higher.</summary>
    private const float InBed = 3;

    private readonly Workshop.Mapmaking.Lands.Streams streams = new(design);

    /// <summary>In the water, down in a gorge or off the map.</summary>
    public bool IsLost(Vector3 place)
    {
        var flat = new Vector2(place.X, place.Z);
        if (design.Land.Kind == Skyland.Kind && place.Y < BelowIslands) return true;
        if (place.Y < Lowest || Math.Max(MathF.Abs(flat.X), MathF.Abs(flat.Y)) > design.Reach + Beyond) return true;
        foreach (var area in design.Land.Areas)
            if (area.Kind == "water" && place.Y < area.Height + Splash && Areas.Distance(area.Points, flat) < 0) return true;
        return streams.IsInGorge(flat) && place.Y < land.At(flat.X, flat.Y) + InBed;
    }
}
