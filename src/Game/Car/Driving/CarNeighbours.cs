using Orvo.Contract;

namespace Orvo.Game.Car.Driving;

/// <summary>Whose car this is. The component that sends the car to other players sits beside the controller.</summary>
public interface ICarNetwork
{
    /// <summary>The car has a network view, by which other players see it.</summary>
    bool HasView { get; }
    bool IsMine { get; }
    /// <summary>The view belongs to the scene and not to a player.</summary>
    bool IsSceneView { get; }
    /// <summary>Near enough to be worked out and drawn in full.</summary>
    bool IsHighQuality { get; }
    /// <summary>The car's model, which names its engine sound.</summary>
    string CarName { get; }
}

/// <summary>The lamps of all cars on a map, which can go out and on together.</summary>
public interface IMapLamps
{
    void Add(Tarvo_LightsController lamps);
    void Remove(Tarvo_LightsController lamps);
}

/// <summary>The match, as its cars know it.</summary>
public interface IDrivingMatch
{
    /// <summary>The driver may turn his car in the air, and put it back on its wheels.</summary>
    bool HasStunts => false;

    /// <summary>Cars set off straight, without the small push to a side that chance gives them elsewhere.</summary>
    bool StartsSteady => false;

    /// <summary>The cards of a lent car; none where everybody drives his own.</summary>
    IReadOnlyList<ItemSettings>? LentCards => null;

    /// <summary>The feat that a second in the air counts for in this match, besides the usual one.</summary>
    Feat? AirSecond => null;

    /// <summary>The players are not connected yet.</summary>
    bool IsConnecting { get; }
    /// <summary>This player has parked his car for others to look at, and does not drive now.</summary>
    bool IsCarOnShow { get; }
    /// <summary>The button that puts an overturned car back on its wheels.</summary>
    bool ShowsFlipButton { get; set; }

    /// <summary>The player sits at this car's wheel, and neither walks nor rides along.</summary>
    bool IsDriver(Tarvo_CarControllerV3 car);

    /// <summary>The player may get out: walking is allowed here, and his car stands still.</summary>
    bool MayGetOut => false;

    /// <summary>Enables a car to respawn: the player's own, or a bot's.</summary>
    void PrepareRespawn(Tarvo_CarControllerV3 car) { }

    // Only matches that score drifts need these two.
    void EndDrift(Tarvo_CarControllerV3 car) { }
    void SetDriftScoring(Tarvo_CarControllerV3 car, bool active) { }

    /// <summary>The player's own car is there. Its stats are worked out only after this.</summary>
    void TakePlayerCar(Tarvo_CarControllerV3 car);

    /// <summary>Counts what a bonus on the road has brought.</summary>
    void AddBonus(Currency currency, int amount);

    /// <summary>The player's drive is over, and all that it has brought is kept.</summary>
    void EndDrive();
}

/// <summary>Scores a car's drifts. It sits beside the controller.</summary>
public interface IDriftCalculator
{
    bool IsDrifting { get; }

    /// <summary>Degrees.</summary>
    float Angle { get; }
    int Multiplier { get; }
    event Action<int>? MultiplierChanged;

    void DriftBoosterV1PickupHandler();
    void DriftBoosterV2PickupHandler();
}
