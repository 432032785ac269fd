using Orvo.Game.Car.Driving;

namespace Orvo.Tests.Game.Match;

/// <summary>Pulls a car north at the speed, slip angle and height that a test sets.</summary>
internal sealed class Sled : Component
{
    private Tarvo_CarControllerV3 car = null!;
    private Vector3 place;

    /// <summary>Metres a second towards the north.</summary>
    public float Speed { get; set; }
    /// <summary>Degrees; above 0 the nose points to the right.</summary>
    public float Angle { get; set; }
    public float Height { get; set; }

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        place = car.RigidBody.Position;
    }

    protected override void OnPhysicsStep()
    {
        place.Z += Speed * Clock.PhysicsStep;
        car.RigidBody.Place(place + Vector3.UnitY * Height, Maths.FromAngles(0, Angle, 0));
        (car.RigidBody.Velocity, car.RigidBody.AngularVelocity) = (new Vector3(0, 0, Speed), Vector3.Zero);
    }
}
