using Orvo.Contract;
using Orvo.Game.Data.EventGames;

namespace Orvo.Game.Data;

/// <summary>What the season's event plays, and where. The values stand in content/settings/SpecialEvent, one file for each game.</summary>
public sealed partial class EventActivitiesConfig
{
    private static readonly Lazy<EventActivitiesConfig> Loaded = new(static () => SettingsFolder.Read<EventActivitiesConfig>("settings/SpecialEvent"));

    /// <summary>Whether the event's games are offered while an event runs.</summary>
    public bool eventModeAvailable;

    /// <summary>Seconds that all players of an event's room wait together, however fast their computers are.</summary>
    public float minLoadingTime = 5;

    /// <summary>The games of each map, by the names under which rooms tell them.</summary>
    public Dictionary<Maps, Dictionary<string, BaseMiniGameConfig>> miniGames = [];

    /// <summary>The sounds of what the event does on the maps of the free ride. Nothing in the game reads it.</summary>
    public required string activitiesBank;

    public required BrownBallMiniGameConfig brownBallMiniGameConfig;
    public required AssembleHotDogMiniGameConfig assembleHotDogMiniGameConfig;
    public required SandyCastleMiniGameConfig sandyCastleMiniGameConfig;
    public required AssembleCocktailMiniGameConfig assembleCocktailMiniGameConfig;
    public required AssembleCocktail2Config assembleCocktail2Config;
    public required ZombieModeConfig zombieModeConfig;
    public required BeachFootballConfig beachFootballConfig;
    public required GhostHuntersConfig ghostHuntersConfig;

    public static EventActivitiesConfig Instance => Loaded.Value;
}

/// <summary>How a game is played on a map.</summary>
/// <param name="Weight">How often it is drawn beside the others.</param>
/// <param name="RespawnAvailable">The player may ask to be put back on the road.</param>
/// <param name="Boosters">The bag from which its pickups are drawn; without it the usual one.</param>
public sealed record BaseMiniGameConfig(int Weight, bool Available = true, bool RespawnAvailable = true, Booster.BoosterType[]? Boosters = null);
