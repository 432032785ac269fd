using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Doll;

namespace Orvo.Places.Roads;

/// <summary>Drives the player's car by itself in the match with the doll: towards it while it sings. Before it looks, the car stands like a stone.</summary>
public sealed class PatientDriver : Component
{
    /// <summary>Metres a second at which the car can still stop in time.</summary>
    private const float TopSpeed = 13;
    private Tarvo_CarControllerV3 car = null!;
    /// <summary>The X at which the car began, and to which it keeps: the doll stands ahead along Z.</summary>
    private float lane;

    public RedLightGreenLight Match { get; set; } = null!;

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        car.externalController = true;
        lane = car.RigidBody.Position.X;
    }

    protected override void OnPhysicsStep()
    {
        if (Match.gameState != GameState.Started) return;
        var (place, speed) = (car.RigidBody.Position, car.RigidBody.Velocity.Length());
        var aside = Maths.DeltaAngle(Maths.ToAngles(car.RigidBody.Rotation).Y, (lane - place.X) * 2);
        car.steerInput = Math.Clamp(aside / 20, -1, 1);
        if (Match.IsGreen)
        {
            // Releases the car.
            car.HandbrakeDown();
            (car.gasInput, car.brakeInput) = (speed < TopSpeed ? 1 : 0, 0);
        }
        // The pedal would become reverse gear once the car stands.
        else if (speed < 1) car.HandbrakeUp();
        else (car.gasInput, car.brakeInput) = (0, 1);
    }
}
