using Orvo.Game.Base;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car;

/// <summary>A parked car that gets simpler with distance, with the shade that lies under every car.</summary>
public sealed class StandingCar : Component
{
    private const float Near = 22;
    private SceneObject? full, simple;

    public static StandingCar Build(SceneObject parent, string id, Color paint)
    {
        var car = new SceneObject("Car", parent);
        var dress = new CarDress { Paint = paint };
        var made = car.Add<StandingCar>();
        made.full = ShownCar.Build(id, dress, car).Object;
        made.simple = ShownCar.Build(id, dress with { Low = true }, car).Object;
        // Nothing on a parked car moves.
        StaticBatch.Merge(made.full, 0);
        StaticBatch.Merge(made.simple, 0);
        made.simple.Active = false;
        CarShade.Add(car);
        return made;
    }

    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera) return;
        var isNear = Vector3.DistanceSquared(camera.Transform.Position, Transform.Position) < Near * Near * Quality.DetailDistance * Quality.DetailDistance;
        full!.Active = isNear;
        simple!.Active = !isNear;
    }
}
