using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Commands;

/// <summary>A car that this one hits at speed flies away. The push is sent to its player, whose game moves it.</summary>
public sealed class SuperKick() : SwitchableCommand(AprilCommandType.SuperKick)
{
    /// <summary>Metres a second that the other car gains.</summary>
    private const float BounceForce = 10;
    /// <summary>Kilometres an hour at which this car has to hit it.</summary>
    private const float SpeedThreshold = 30;

    protected override void OnStart()
    {
        if (!Car.IsMine) return;
        Car.Controller.OnTarvoPlayerCollisionNonStatic += Kick;
        SharedTricks.LetDriveFast(Car, true);
    }

    protected override void OnEnd()
    {
        if (Car.IsDestroyed || !Car.IsMine) return;
        Car.Controller.OnTarvoPlayerCollisionNonStatic -= Kick;
        SharedTricks.LetDriveFast(Car, false);
    }

    private void Kick(Tarvo_CarControllerV3 car, Contact collision)
    {
        if (car.Speed >= SpeedThreshold && collision.Other.Body?.Object.Get<LerpCar>() is { } other && collision.Normal.Length() > 1e-5f)
            other.Kick(-Vector3.Normalize(collision.Normal) * (BounceForce * other.Rigidbody.Mass));
    }
}
