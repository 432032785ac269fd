using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>A parked car that gets simpler with distance.</summary>
public sealed class StandingCar : Component
{
    private const float Near = 22;
    private SceneObject? full, simple;
    private Material[] lamps = [];

    public static StandingCar Build(SceneObject parent, string id, Color paint)
    {
        var car = new SceneObject("Car", parent);
        var made = car.Add<StandingCar>();
        var near = CarSkin.Show(id, car, skin => skin.BodyC = paint);
        var far = CarSkin.Show(id, car, skin => (skin.BodyC, skin.IsSimple, skin.HasShade) = (paint, true, false));
        (made.full, made.simple, made.lamps) = (near.Object, far.Object, [near.Lamps!, far.Lamps!]);
        // Nothing on a parked car moves.
        StaticBatch.Merge(made.full, 0);
        StaticBatch.Merge(made.simple, 0);
        made.simple.Active = false;
        near.Shade!.SetParent(car.Transform);
        return made;
    }

    public void SwitchLampsOn()
    {
        foreach (var lamp in lamps) lamp.Set("_EmissMask3", 1).Set("_EmissMask2", 0.35f);
    }

    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera) return;
        var isNear = Vector3.DistanceSquared(camera.Transform.Position, Transform.Position) < Near * Near * Quality.DetailDistance * Quality.DetailDistance;
        full!.Active = isNear;
        simple!.Active = !isNear;
    }
}
