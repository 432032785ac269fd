using Orvo.Contract;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Panels;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Car;

/// <summary>A car of a match, as its effects and panels know it. The component that sends the car to other players is one.</summary>
public interface IRoomCar : ICarNetwork, IMortal
{
    Tarvo_CarControllerV3 Controller { get; }

    /// <summary>The player whose car it is; none for bots.</summary>
    RoomPlayer? Owner { get; }

    /// <summary>The driver made up by the game, if no player drives this car.</summary>
    ICarBot? Bot { get; }

    /// <summary>The car's instance id and its model, as they came with the car.</summary>
    IReadOnlyList<string> InstantiationData => [];

    /// <summary>The object that holds all panels over the car, and sways with the car's body.</summary>
    SceneObject? UIContainer => null;

    /// <summary>The car is built, painted and ready to drive.</summary>
    bool IsInitialized { get; }

    /// <summary>Seconds for which the car is safe from others' pickups, bombs and the like. They can still bump into it.</summary>
    float UntouchableTime { get; }

    CarVFX? CarVFX { get; }

    /// <summary>The host of the panels over the car, made when it is first asked for.</summary>
    CarUIController CarUI { get; }
}

/// <summary>A driver made up by the game.</summary>
public interface ICarBot
{
    string Name { get; }
    int PopularityLv { get; }
    int CareerLevel { get; }
    int CareerMedalLevel { get; }
}

/// <summary>The match's screen, as the effects and panels of cars use it.</summary>
public interface ICarHud
{
    /// <summary>Repeats a clip beside all others, until <see cref="StopLoop"/>.</summary>
    void PlayLoop(string clip);
    void StopLoop();

    /// <summary>Shows what the player has earned so far.</summary>
    void ShowMoney();

    /// <summary>Shows over the player's car what it has picked up, and for how long it works.</summary>
    void ShowBooster(Booster.BoosterType booster, float seconds);
    void HideBooster();

    /// <summary>Tells the player what he has earned.</summary>
    void Notify(Currency currency, int amount);

    /// <summary>The player's engine was too hot.</summary>
    void ShowOverheat();
}

/// <summary>A match in which cars have a role that is shown over them, such as the carrier of the crown or the hunter.</summary>
public interface ITrophyMatch
{
    /// <summary>The picture of <see cref="VFXControllers.GetBomb"/>: a bomb, or the hunter's sign.</summary>
    string Emblem { get; }

    /// <summary>The panel belongs over its car now.</summary>
    bool Shows(CarUIPanel panel);
}
