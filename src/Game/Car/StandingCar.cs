using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>Parked cars, which are plain from afar.</summary>
public static class StandingCar
{
    public static CarSkin Build(SceneObject parent, string id, Color paint) =>
        CarSkin.Show(CarLook.Stock(id) with { Paint = new Coat(paint) }, parent, static skin => skin.IsMerged = true);
}
