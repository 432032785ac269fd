using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>Parked cars, which are plain from afar.</summary>
public static class StandingCar
{
    public static CarSkin Build(SceneObject parent, string id, Color paint) =>
        CarSkin.Show(id, parent, skin => (skin.BodyC, skin.IsMerged) = (paint, true));

    public static void SwitchLampsOn(this CarSkin car) => car.Lamps!.Set("_EmissMask3", 1).Set("_EmissMask2", 0.35f);
}
