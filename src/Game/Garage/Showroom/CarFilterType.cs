namespace Orvo.Game.Garage.Showroom;

/// <summary>What the car shop shows.</summary>
public enum CarFilterType
{
    /// <summary>No filter is asked for.</summary>
    Default,
    All,
    Silver,
    Gold,
    /// <summary>Prizes of the race pass.</summary>
    Season,
    /// <summary>Cars that the club, the clan, the daily rewards, the roulette or the purchases give.</summary>
    Unique,
    Collections,
    /// <summary>Cars that are sold with something, or tuned.</summary>
    Bundles,
    Event,
}
