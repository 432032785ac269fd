using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Bots;

/// <summary>Lets a car repeat a recorded drive, step by step: the car of a bot in the training race, or one in a film.</summary>
public sealed class BotInputPlayer : Component
{
    private Tarvo_CarControllerV3 _carController = null!;
    private Tarvo_AICarController? _aiCarController;
    private Save _save = new();
    private Routine? _replayRoutine;

    /// <summary>The car is led back to the recorded way wherever it strays. Otherwise it only repeats how it was driven, from where it stands.</summary>
    public bool KeepsPath { get; set; }

    /// <summary>The recording has ended or was stopped, and the car's driver has it again. It is not called when another recording takes over.</summary>
    public event Action? ReplayCompleted;

    public void SetInputSave(Save save) => _save = save;

    public void Play()
    {
        _replayRoutine?.Stop();
        _aiCarController?.SetReplayState(true);
        _carController.externalController = true;
        _replayRoutine = StartRoutine(Replay(_save));
    }

    public void Stop()
    {
        if (_replayRoutine is null) return;
        _replayRoutine.Stop();
        _replayRoutine = null;
        _aiCarController?.SetReplayState(false);
        ReplayCompleted?.Invoke();
    }

    protected override void OnWake()
    {
        _carController = Object.Get<Tarvo_CarControllerV3>()!;
        _aiCarController = Object.Get<Tarvo_AICarController>();
    }

    private IEnumerator Replay(Save save)
    {
        for (var i = 0; i < save.Inputs.Count; i++)
        {
            Feed(save.Inputs[i]);
            // The last recorded state is not forced onto the car: from there it goes on by itself.
            if (i < save.RigidBodies.Count - 1)
            {
                var (body, recorded) = (_carController.RigidBody, save.RigidBodies[i]);
                (body.Velocity, body.AngularVelocity) = (recorded.velocity, recorded.angularVelocity);
                if (KeepsPath) Correct(body, save.Transforms[i]);
            }
            yield return Wait.PhysicsStep;
        }
        Stop();
    }

    private static void Correct(Body body, in Save.PlayerTransform recorded)
    {
        // How quickly the car is led back: most of a deviation is gone after a sixth of a second.
        const float Correction = 6;
        var turn = recorded.Rotation * Quaternion.Inverse(body.Rotation);
        body.Velocity += (recorded.Position - body.Position) * Correction;
        // Twice a small turn's vector part is its angle. The sign takes the shorter way round.
        body.AngularVelocity += new Vector3(turn.X, turn.Y, turn.Z) * (2 * Correction * (turn.W < 0 ? -1 : 1));
    }

    private void Feed(in Save.PlayerInput input)
    {
        var car = _carController;
        (car.gasInput, car.brakeInput, car.steerInput) = (input.gasInput, input.brakeInput, input.steerInput);
        (car.handbrakeInput, car.boostInput) = (input.handbrakeInput, input.boostInput);
        (car.gearDirection, car.currentGear, car.changingGear) = (input.direction, Math.Min(input.currentGear, car.totalGears - 1), input.changingGear != 0);
        car.lowBeamHeadLightsOn = input.lowBeamHeadLightsOn != 0;
    }
}

/// <summary>Writes down how a car is driven.</summary>
public sealed class BotInputRecorder : Component
{
    private Tarvo_CarControllerV3 car = null!;

    public Save Recording { get; } = new();

    protected override void OnWake() => car = Object.Get<Tarvo_CarControllerV3>()!;

    protected override void OnPhysicsStep()
    {
        Recording.Inputs.Add(new(car.gasInput, car.brakeInput, car.steerInput, car.handbrakeInput, car.boostInput, (sbyte)car.gearDirection,
            (byte)car.currentGear, car.changingGear ? (byte)1 : (byte)0, car.lowBeamHeadLightsOn ? (byte)1 : (byte)0));
        Recording.Transforms.Add(new(car.RigidBody.Position, car.RigidBody.Rotation));
        Recording.RigidBodies.Add(new(car.RigidBody.Velocity, car.RigidBody.AngularVelocity));
    }
}
