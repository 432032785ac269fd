using Orvo.Contract;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// What a car's cards, perks, boosters and wear make of it. The component that works them out sits beside the controller;
/// a car without one drives like a plain new car.
/// </summary>
public interface ICarPerformance
{
    public static readonly ICarPerformance Plain = new ClassPerformance();

    /// <summary>The sum of the car's nitro cards.</summary>
    float sumN { get; }
    float nitroPowerCoefPerk { get; }

    /// <summary>0 to 1.</summary>
    float accelerationCoef { get; }
    float massCoef { get; }
    float rpmCoef { get; }
    float rpmStaticCoef { get; }
    float addToRpm { get; }

    /// <summary>Extra damping of turns in the air.</summary>
    float perk210Value { get; }
    /// <summary>The driver may turn the car in the air.</summary>
    bool perk211Value { get; }
    /// <summary>A booster holds the car.</summary>
    bool freezingBooster { get; }

    /// <summary>0 to 100.</summary>
    float Overheat { get; }
    /// <summary>1 is new, 0 is worn out.</summary>
    float tiresCondition { get; }
}

/// <summary>Whose car this is. The component that sends the car to other players sits beside the controller.</summary>
public interface ICarNetwork
{
    /// <summary>The car has a view in the room.</summary>
    bool HasView { get; }
    bool IsMine { get; }
    /// <summary>The view belongs to the scene and not to a player.</summary>
    bool IsSceneView { get; }
    /// <summary>Near enough to be worked out and drawn in full.</summary>
    bool IsHighQuality { get; }
    /// <summary>The car's model, which names its engine sound.</summary>
    string CarName { get; }
}

/// <summary>All lamps of a match, which can go out and on together.</summary>
public interface IMapLamps
{
    void Add(Tarvo_LightsController lamps);
    void Remove(Tarvo_LightsController lamps);
}

/// <summary>The match, as its cars know it.</summary>
public interface IDrivingMatch
{
    GameType GameType { get; }
    /// <summary>The players are not connected yet.</summary>
    bool IsConnecting { get; }
    /// <summary>The players show their cars to each other and do not drive.</summary>
    bool IsCarMeet { get; }
    /// <summary>The button that puts an overturned car back on its wheels.</summary>
    bool ShowsFlipButton { get; set; }

    /// <summary>The player sits at this car's wheel, and neither walks nor rides along.</summary>
    bool IsDriver(Tarvo_CarControllerV3 car);

    /// <summary>The player's car may respawn.</summary>
    void PrepareRespawn(Tarvo_CarControllerV3 car);
    void EndDrift(Tarvo_CarControllerV3 car);
    void SetDriftScoring(Tarvo_CarControllerV3 car, bool active);
}

/// <summary>The contests between clans that driving counts for.</summary>
public interface IDrivingVersus
{
    /// <summary>The speed in km/h that has to be held, while there is such a task.</summary>
    float? TimeOnSpeedTarget { get; }
    /// <summary>The player's best speed so far, while there is a contest for it.</summary>
    int? SpeedRecord { get; }

    void AddTimeOnSpeed(int seconds);
    void AddSpeedRecord(int gain);
}
