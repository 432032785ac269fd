using Orvo.Contract;
using Orvo.Game.Match.Bots;
using Orvo.Game.People.Movement;

namespace Orvo.Game.People.Films;

/// <summary>Records what an avatar of any player does: where it is, how it steps, which seat it takes, and its jumps and gestures.</summary>
public sealed class CharacterRecorder : Component
{
    private LerpCharacter character = null!;
    private bool hasJumped;
    private (CharacterAnimationGroup Group, int Id)? gesture;

    /// <summary>Can be shared with the recorder of the avatar's car, so that both are in one file.</summary>
    public Save Recording { get; set; } = new();

    protected override void OnWake()
    {
        character = Object.Get<LerpCharacter>()!;
        character.AnimationController.Jumped += OnJumped;
        character.AnimationController.Gestured += OnGestured;
    }

    protected override void OnPhysicsStep()
    {
        var stride = character.AnimationController.Stride;
        Recording.CharacterInputs.Add(new((byte)character.CurrentState, character.PassengerDriverCar.Alive()?.View.Id ?? 0, (sbyte)character.PassengerPlaceId,
            stride.Vertical, stride.Horizontal, stride.Magnitude, stride.Speed, ToByte(stride.Sprints), ToByte(hasJumped), ToByte(gesture is not null),
            (byte)(gesture?.Group ?? 0), (ushort)(gesture?.Id ?? 0)));
        Recording.CharacterTransforms.Add(new(Transform.Position, Transform.Rotation));
        (hasJumped, gesture) = (false, null);
    }

    protected override void OnDestroyed()
    {
        character.AnimationController.Jumped -= OnJumped;
        character.AnimationController.Gestured -= OnGestured;
    }

    private void OnJumped() => hasJumped = true;
    private void OnGestured(CharacterAnimationGroup group, int id) => gesture = (group, id);
    private static byte ToByte(bool value) => value ? (byte)1 : (byte)0;
}
