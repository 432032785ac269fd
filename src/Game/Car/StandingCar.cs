using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>A parked car, which is plain from afar.</summary>
public sealed class StandingCar : Component
{
    private CarSkin skin = null!;

    public static StandingCar Build(SceneObject parent, string id, Color paint)
    {
        var skin = CarSkin.Show(id, parent, skin => (skin.BodyC, skin.IsMerged) = (paint, true));
        return skin.Object.Add<StandingCar>(car => car.skin = skin);
    }

    public void SwitchLampsOn() => skin.Lamps!.Set("_EmissMask3", 1).Set("_EmissMask2", 0.35f);
}
