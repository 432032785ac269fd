using Orvo.Game.Car.Driving;
using Orvo.Game.Match;

namespace Orvo.Places.Roads;

/// <summary>Plays a distance jump for the <see cref="ActivityDriver"/>: drives the player's car straight ahead from its place, as fast as it can.</summary>
public sealed class JumpDriver : Component
{
    /// <summary>Metres to the point of this line that the car is steered for.</summary>
    private const float Ahead = 12;

    private Tarvo_CarControllerV3? car;
    private Vector3 start, direction;

    protected override void OnStart() => StartRoutine(Begin());

    private IEnumerator Begin()
    {
        yield return Wait.Until(static () => GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is { IsInitialized: true });
        yield return Wait.Seconds(3);
        car = MatchCarSpawner.Instance!.PlayerCarController!;
        (start, direction) = (car.RigidBody.Position, Vector3.Normalize(car.Transform.Forward with { Y = 0 }));
        car.externalController = true;
    }

    protected override void OnPhysicsStep()
    {
        if (car is null) return;
        var goal = car.Transform.PointToLocal(start + direction * (Vector3.Dot(car.RigidBody.Position - start, direction) + Ahead));
        car.steerInput = Math.Clamp(MathF.Atan2(goal.X, goal.Z) * 3, -1, 1);
        car.gasInput = 1 - 0.4f * Math.Abs(car.steerInput);
    }
}
