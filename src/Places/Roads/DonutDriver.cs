using Orvo.Game.Car.Driving;
using Orvo.Game.Match;

namespace Orvo.Places.Roads;

/// <summary>
/// Plays the activity of drifting in a ring when the game drives by itself (--watch). He slides around a place to his right as a practised player does: the
/// tail out, gas held, the wheel turned against the slide.
/// </summary>
public sealed class DonutDriver : Component
{
    /// <summary>Degrees of slide.</summary>
    private const float Slide = 30;
    /// <summary>The circle's radius in metres.</summary>
    private const float Radius = 9;

    /// <summary>Metres a second at which the tyres still hold the circle, and the gas that keeps the tail out without driving the car out of the ring.</summary>
    private static (float Pace, float Gas) Feel => MatchMap.Instance is { IsSnowy: true } ? (7, 0.25f) : (8.2f, 0.4f);

    private Tarvo_CarControllerV3? car;
    private Vector3 middle;

    protected override void OnStart() => StartRoutine(Begin());

    private IEnumerator Begin()
    {
        yield return Wait.Until(static () => GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is { IsInitialized: true });
        yield return Wait.Seconds(3);
        var spawner = MatchCarSpawner.Instance!;
        spawner.SwitchTCS(false);
        // The circle's radius to his right, so that he meets the circle as he drives straight on.
        middle = spawner.PlayerCarObj!.Transform.PointToWorld(new Vector3(Radius, 0, 8));
        car = spawner.PlayerCarController!;
        car.externalController = true;
    }

    protected override void OnPhysicsStep()
    {
        if (car is null) return;
        var (place, velocity) = (car.RigidBody.Position, car.RigidBody.Velocity);
        var speed = velocity.Length();
        var slide = speed > 2 ? Turn(velocity, car.Transform.Forward) : 0;
        var away = Vector3.Normalize((place - middle) with { Y = 0 });
        var wide = Vector3.Distance(place, middle) - Radius;
        var goal = new Vector3(away.Z, 0, -away.X) - away * Math.Clamp(wide / 6, -0.7f, 0.9f);
        var wanted = Math.Clamp(Slide + 1.2f * Turn(velocity, goal), 14, 55);
        car.steerInput = Math.Clamp((wanted - slide) / 20, -1, 1);
        var (pace, gas) = Feel;
        car.gasInput = Math.Clamp((pace - speed) / 2, wide > 2 ? gas / 2 : gas, 1);
        car.handbrakeInput = speed > pace - 1 && slide < 14 ? 1 : 0;
    }

    private static float Turn(Vector3 from, Vector3 to) =>
        Maths.DeltaAngle(MathF.Atan2(from.X, from.Z) * Maths.ToDegrees, MathF.Atan2(to.X, to.Z) * Maths.ToDegrees);
}
