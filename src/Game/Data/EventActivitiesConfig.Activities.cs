using Orvo.Contract;

namespace Orvo.Game.Data;

// What the event does on the maps of the free ride, and in which variants.
public sealed partial class EventActivitiesConfig
{
    /// <summary>The variants of each activity, those to be played first in front.</summary>
    public Dictionary<Maps, Dictionary<EventActivityType, List<BaseActivityConfig>>> availableActivities = [];

    public bool IsMapContainsActivity(Maps map) => availableActivities.ContainsKey(map);

    /// <summary>The variant that is played now.</summary>
    public string GetFirstAvailableActivityNameOfMap(Maps map, EventActivityType activity) =>
        availableActivities[map][activity].First(static variant => variant.Available).Key;

    public bool TryFindMapOfActivity(string activityName, out Maps map)
    {
        foreach (var (found, activities) in availableActivities)
            if (activities.Values.Any(variants => variants.Exists(variant => variant.Key == activityName)))
            {
                map = found;
                return true;
            }
        map = Maps.Detroit;
        return false;
    }
}

/// <summary>One way in which an activity is laid out on its map.</summary>
/// <param name="Key">The name of its object there.</param>
public sealed record BaseActivityConfig(string Key, bool Available = true);

public enum EventActivityType
{
    SnowFall,
    ChristmasTrees,
    Snowmen,
    SantaArrival,
}
