using Orvo.Contract;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>What the ways into a match ask of the car that the player would drive.</summary>
public static class OwnCar
{
    public static CarClass Class => CarPark.Now.Current is { } car ? CarClasses.Of(Tacom.CalculateRateStatic(car.carInstalledCards.Values)) : CarClass.D;

    /// <summary>It cannot slide by its engine.</summary>
    public static bool IsFrontDriven => CarPark.Now is { Current: { } car } park && park.DriveOf(car) == WheelType.FWD;
}
