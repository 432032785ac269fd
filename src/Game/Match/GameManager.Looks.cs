using Orvo.Contract;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match;

// What the looks of cars ask of their match.
public sealed partial class GameManager : ICarMatch
{
    bool ICarMatch.UseRealtimeLights => currentGameMode.UseRealtimeLights;

    void ICarMatch.RegisterCar(CarSkin car)
    {
        if (OrvoSettings.Instance.useOponentsPhysicDisable) Object.Get<CarsQualityController>()!.RegisterCar(car.Object.Get<LerpCar>()!);
    }

    // Front-wheel drive can't slide, so such a car gets traction control even if the player has switched it off.
    void ICarMatch.FitControls(CarSkin car)
    {
        if (car.WheelType == WheelType.FWD && !Store.Main.GetBool(MatchCarSpawner.TractionKey)) MatchCarSpawner.Instance?.SwitchTCS(true);
        UIObject.instance?.ShowTraction();
    }
}
