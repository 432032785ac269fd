using Orvo.Contract;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>What decides whether the player's current car may drive in a match.</summary>
public static class OwnCar
{
    public static CarClass Class => CarPark.Now.Current is { } car ? CarClasses.Of(Tacom.CalculateRateStatic(car.carInstalledCards.Values)) : CarClass.D;

    /// <summary>With front wheel drive the engine can't make a car slide.</summary>
    public static bool IsFrontDriven => CarPark.Now is { Current: { } car } park && park.DriveOf(car) == WheelType.FWD;
}
