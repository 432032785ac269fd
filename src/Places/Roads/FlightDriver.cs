using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>Flies a car along a line in the air with the keys that a player has: nitro lifts, gas, brake and wheel lean it.</summary>
public sealed class FlightDriver : Component
{
    /// <summary>Metres from a point at which he turns to the next.</summary>
    private const float Ahead = 12;
    /// <summary>Metres a second.</summary>
    private const float Pace = 14;
    /// <summary>The steepest lean, as a slope.</summary>
    private const float Lean = 0.5f;
    /// <summary>Radians that are near enough.</summary>
    private const float Slack = 0.05f;

    /// <summary>Seconds that the car goes on turning when the keys are let go.</summary>
    private const float Rest = 0.45f;

    private Tarvo_CarControllerV3 car = null!;
    /// <summary>Radians by which he still wanted to lean in the last physics step: forwards, and to the right.</summary>
    private Vector2 lastWanted;
    private int nearest;

    public IReadOnlyList<Vector3> Way { get; set; } = [];

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        car.externalController = true;
    }

    protected override void OnPhysicsStep()
    {
        var (place, velocity) = (car.RigidBody.Position, car.RigidBody.Velocity);
        while (nearest < Way.Count - 1 && Vector3.Distance(Way[nearest], place) < Ahead) nearest++;
        var toGoal = Way[nearest] - place;
        var wanted = toGoal / Math.Max(1, toGoal.Length()) * Pace;
        // In metres a second squared: what brings the car to the wanted velocity, and what holds it up against gravity.
        var push = (wanted - velocity) * 1.2f + new Vector3(0, 9.8f, 0);
        // The car stays upright even where it has to sink.
        var (level, lift) = (push with { Y = 0 }, MathF.Max(push.Y, 6));
        if (level.Length() > Lean * lift) level *= Lean * lift / level.Length();
        var up = Vector3.Transform(Vector3.Normalize(level + new Vector3(0, lift, 0)), Quaternion.Inverse(car.RigidBody.Rotation));
        var wantedTurn = new Vector2(MathF.Atan2(up.Z, up.Y), MathF.Atan2(up.X, up.Y));
        // What will still be wanted of it if the keys are let go now.
        var missing = wantedTurn + (wantedTurn - lastWanted) / Clock.PhysicsStep * Rest;
        lastWanted = wantedTurn;
        // The car's nose sinks with gas and rises with the brake.
        (car.gasInput, car.brakeInput) = (missing.X > Slack ? 1 : 0, missing.X < -Slack ? 1 : 0);
        car.steerInput = MathF.Abs(missing.Y) > Slack ? MathF.Sign(missing.Y) : 0;
        // 2 asks for nitro, and 1 for none.
        car.boostInput = push.Y > 7 ? 2 : 1;
    }
}
