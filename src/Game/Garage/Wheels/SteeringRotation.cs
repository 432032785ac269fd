using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Views;

namespace Orvo.Game.Garage.Wheels;

/// <summary>While it is there, the car in the garage turns a front wheel's face to whoever looks.</summary>
public sealed class SteeringRotation : Component
{
    private const float HalfLock = 18;

    private GarageCar? car;

    public void SetWheelAngle()
    {
        car = CarManager.instance?.currentCarInstance;
        var isSeenFromRight = CamGarage.Instance?.TuningCamera?.View.Side > 0;
        car?.Steer(isSeenFromRight ? -HalfLock : HalfLock);
    }

    protected override void OnDisabled() => car.Alive()?.Steer(0);
}
