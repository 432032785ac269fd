using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>A parked car, which is plain from afar.</summary>
public sealed class StandingCar : Component
{
    public static StandingCar Build(SceneObject parent, string id, Color paint) =>
        CarSkin.Show(id, parent, skin => (skin.BodyC, skin.IsMerged) = (paint, true)).Object.Add<StandingCar>();
}
