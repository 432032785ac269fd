using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>Parked cars, which are plain from afar.</summary>
public static class StandingCar
{
    public static CarSkin Build(SceneObject parent, string id, Color paint) =>
        CarSkin.Show(id, parent, skin => (skin.BodyC, skin.IsMerged) = (paint, true));
}
