using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>What the season's event plays, and where.</summary>
public sealed class EventActivitiesConfig
{
    private static readonly Lazy<EventActivitiesConfig> Loaded = new(static () => DataFile.Read<EventActivitiesConfig>("settings/SpecialEventConfig.json"));

    /// <summary>The mode is offered while an event runs.</summary>
    public bool eventModeAvailable;

    /// <summary>Seconds that all players of an event's room wait together, however fast their computers are.</summary>
    public float minLoadingTime = 5;

    /// <summary>The games of each map, by the names under which rooms tell them.</summary>
    public Dictionary<Maps, Dictionary<string, BaseMiniGameConfig>> miniGames = [];

    public static EventActivitiesConfig Instance => Loaded.Value;
}

/// <summary>How a game is played on a map.</summary>
/// <param name="Weight">How often it is drawn beside the others.</param>
public sealed record BaseMiniGameConfig(int Weight, bool Available = true);
