using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>Maps and the variants that they have in some seasons.</summary>
public static class EventMaps
{
    /// <summary>The variant of a map for the season in force, or the map itself.</summary>
    public static Maps ConvertFromBaseToEventMap(this Maps value)
    {
        var settings = OrvoSettings.Instance;
        var variants = settings.EventMapSettings.Find(entry => entry.overrideMap == value)?.eventMaps;
        return variants?.Find(variant => variant.eventType == settings.currentEvent)?.eventMap ?? value;
    }

    /// <summary>The map that a seasonal variant stands for.</summary>
    public static Maps ConvertFromEventToBaseMap(this Maps value) =>
        OrvoSettings.Instance.EventMapSettings.Find(entry => entry.eventMaps.Exists(variant => variant.eventMap == value))?.overrideMap ?? value;
}
