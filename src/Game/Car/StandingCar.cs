using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>Builds parked cars: as their model comes, in any paint.</summary>
public static class StandingCar
{
    public static CarSkin Build(SceneObject parent, string id, Color paint) =>
        CarSkin.Show(CarLook.Stock(id) with { Paint = new Coat(paint) }, parent, static skin => skin.IsMerged = true);
}
