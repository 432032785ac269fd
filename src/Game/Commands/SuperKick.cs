using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.Commands;

/// <summary>A car that this one hits at speed flies away. The push is sent to its player, whose game moves it.</summary>
public sealed class SuperKick() : SwitchableCommand(AprilCommandType.SuperKick)
{
    /// <summary>Metres a second that the other car gains.</summary>
    private const float BounceForce = 10;
    /// <summary>Kilometres an hour at which this car has to hit it.</summary>
    private const float SpeedThreshold = 30;
    /// <summary>Kilometres an hour from which the kicking car is put back on the road.</summary>
    private const float RespawnSpeedThreshold = 650;

    /// <summary>The car's usual limit, which it gets back.</summary>
    private float ownThreshold;

    protected override void OnStart()
    {
        if (!Car.IsMine) return;
        Car.Controller.OnTarvoPlayerCollisionNonStatic += Kick;
        if (Car.Object.Get<RespawnSystem>() is { } respawn) (ownThreshold, respawn.upperSpeedThreshold) = (respawn.upperSpeedThreshold, RespawnSpeedThreshold);
    }

    protected override void OnEnd()
    {
        if (Car.IsDestroyed || !Car.IsMine) return;
        Car.Controller.OnTarvoPlayerCollisionNonStatic -= Kick;
        if (Car.Object.Get<RespawnSystem>() is { } respawn) respawn.upperSpeedThreshold = ownThreshold;
    }

    private void Kick(Tarvo_CarControllerV3 car, Contact collision)
    {
        if (car.Speed >= SpeedThreshold && collision.Other.Body?.Object.Get<LerpCar>() is { } other && collision.Normal.Length() > 1e-5f)
            other.Kick(-Vector3.Normalize(collision.Normal) * (BounceForce * other.Rigidbody.Mass));
    }
}
