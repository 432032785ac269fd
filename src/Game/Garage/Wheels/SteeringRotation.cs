using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Views;

namespace Orvo.Game.Garage.Wheels;

/// <summary>Turns the front wheels of the car in the garage so that the player sees the face of one, and back when it is disabled.</summary>
public sealed class SteeringRotation : Component
{
    /// <summary>Degrees.</summary>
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
