using Orvo.Contract;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Movement;
using Orvo.Game.People.Walking;
using Orvo.Online.Rooms;

namespace Orvo.Game.People.Films;

/// <summary>Lets an avatar repeat a recording, of itself or of another one. Until it ends, the player can't control the avatar.</summary>
public sealed class CharacterReplay : Component
{
    private IActor character = null!;
    private Save? save;
    private int step;
    private bool hadControl;

    private CharacterAnimationController Moves => field ??= Object.Get<CharacterAnimationController>()!;

    /// <summary>Null for a <see cref="DriverActor"/>, whom no player controls.</summary>
    private ThirdPersonController? Walking => Object.Get<ThirdPersonController>();

    /// <summary>The recording has come to its end. A replay that is stopped earlier does not raise this.</summary>
    public event Action? ReplayCompleted;

    public void Play(Save recording)
    {
        Stop();
        if (recording.CharacterInputs.Count == 0) return;
        (save, step) = (recording, -1);
        hadControl = Walking is { CanControl: true };
        Walking?.CanControl = false;
    }

    public void Stop()
    {
        if (save is null) return;
        save = null;
        Walking?.CanControl = hadControl;
        Moves.StopWalking();
    }

    protected override void OnWake() => character = Object.Get<IActor>()!;

    protected override void OnPhysicsStep()
    {
        if (save is null || !character.IsInitialized) return;
        if (step == save.CharacterInputs.Count - 1)
        {
            Stop();
            ReplayCompleted?.Invoke();
            return;
        }
        var last = step < 0 ? default : save.CharacterInputs[step];
        var input = save.CharacterInputs[++step];
        if ((input.state, input.carViewId, input.placeId) != (last.state, last.carViewId, last.placeId)) ChangeState(input);
        if (input.jump != 0) character.PlayJump();
        if (input.playAnimation != 0) character.PlayAnimation((CharacterAnimationGroup)input.animationGroup, input.animationId);
        Walk(1);
    }

    protected override void OnFrame() => Walk(Clock.PhysicsBlend);

    /// <param name="share">How far the avatar is from the last recorded step to this one, 0 to 1.</param>
    private void Walk(float share)
    {
        if (save is null || step < 0 || character.CurrentState != IActor.Walking) return;
        var (input, to) = (save.CharacterInputs[step], save.CharacterTransforms[step]);
        // In the step before the avatar may have sat in a car.
        var from = step > 0 && save.CharacterInputs[step - 1].state == input.state ? save.CharacterTransforms[step - 1] : to;
        Transform.SetPose(Vector3.Lerp(from.Position, to.Position, share), Quaternion.Slerp(from.Rotation, to.Rotation, share));
        Moves.Stride = new Stride(input.animY, input.animX, input.animMagnitude, input.animSpeed, input.sprint != 0);
    }

    private void ChangeState(in Save.CharacterInput input)
    {
        if (input.state == character.CurrentState && input.carViewId == 0) return;
        switch (input.state)
        {
            case IActor.Driving:
                character.EnterDrivingState();
                break;
            case IActor.Walking:
                character.EnterWalkingState(forceEnter: true);
                break;
            case IActor.Riding when RoomClient.Current.FindView(input.carViewId)?.Object.Get<LerpCar>() is { } car:
                character.EnterPassengerState(car, input.placeId);
                break;
        }
    }
}
