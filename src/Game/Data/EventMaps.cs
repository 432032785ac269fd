using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>Maps and the variants that they have in some seasons.</summary>
public static class EventMaps
{
    /// <summary>All variants that are built, whatever the season.</summary>
    public static IEnumerable<string> Variants => OrvoSettings.Instance.EventMapSettings.SelectMany(static entry => entry.eventMaps)
        .Select(static variant => variant.eventMap.ToString()).Where(Scenes.Exists);

    /// <summary>The variant of a map for the season in force, or the map itself while nobody has built one.</summary>
    public static Maps ConvertFromBaseToEventMap(this Maps value)
    {
        var settings = OrvoSettings.Instance;
        if (settings.currentEvent == GameEventType.None) return value;
        var variants = settings.EventMapSettings.Find(entry => entry.overrideMap == value)?.eventMaps;
        return variants?.Find(variant => variant.eventType == settings.currentEvent && Scenes.Exists(variant.eventMap.ToString()))?.eventMap ?? value;
    }

    /// <summary>The map that a seasonal variant stands for.</summary>
    public static Maps ConvertFromEventToBaseMap(this Maps value) =>
        OrvoSettings.Instance.EventMapSettings.Find(entry => entry.eventMaps.Exists(variant => variant.eventMap == value))?.overrideMap ?? value;

    /// <summary>The season on the map that is open. It is always winter in a winter landscape, even when the event ends while one drives there.</summary>
    public static GameEventType SeasonHere => OrvoSettings.Instance.EventMapSettings.SelectMany(static entry => entry.eventMaps)
        .FirstOrDefault(static variant => variant.eventMap.ToString() == Scenes.Active.Name)?.eventType ?? OrvoSettings.Instance.currentEvent;

    /// <summary>The season to which an event belongs.</summary>
    public static GameEventType SeasonOf(SpecialEvent running) => running switch
    {
        SpecialEvent.Christmas_2020 or SpecialEvent.Christmas_2021 or SpecialEvent.TuningChristmas2026 => GameEventType.Winter,
        SpecialEvent.Halloween_2020 or SpecialEvent.Halloween_2021 or SpecialEvent.Halloween_2022 or SpecialEvent.Halloween2025 => GameEventType.Halloween,
        _ => GameEventType.None,
    };
}
