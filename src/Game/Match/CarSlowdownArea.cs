using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match;

/// <summary>Deep sand or snow: the player's car loses its speed in there.</summary>
public sealed class CarSlowdownArea : Component
{
    private CarTag? _currentCar;
    private float _originalCarDrag;

    public float dragAmount { get; set; } = 1;

    protected override void OnTriggerEnter(Collider other)
    {
        if (_currentCar.Alive() is not null || !CarTag.IsLocalPlayerCar(other)) return;
        _currentCar = CarTag.GetCarTagFromCollider(other)!;
        _originalCarDrag = _currentCar.LerpCar.Rigidbody.LinearDamping;
    }

    // Set again at every step, because stopping the car by force changes the damping, too.
    protected override void OnPhysicsStep()
    {
        if (_currentCar.Alive() is { } car) car.LerpCar.Rigidbody.LinearDamping = dragAmount;
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (_currentCar.Alive() is not { } car || CarTag.GetCarTagFromCollider(other) != car) return;
        car.LerpCar.Rigidbody.LinearDamping = _originalCarDrag;
        _currentCar = null;
    }
}
