using Orvo.Contract;

namespace Orvo.Game.People.States;

/// <summary>What an avatar does for a while, such as driving: puts him where he belongs, and tidies up when he does something else.</summary>
public abstract class CharacterState(LerpCharacter character)
{
    protected LerpCharacter Character => character;

    /// <summary>
    /// Camera and buttons are for this avatar. Noted when the state begins, like <see cref="HasName"/>: at its end the client may have left the room, and
    /// the avatar has no owner.
    /// </summary>
    protected bool IsPlayer { get; } = character.IsPlayer;

    /// <summary>Other players' avatars are named over their heads or cars. Actors in a film are not.</summary>
    protected bool HasName { get; } = character is { IsPlayer: false, IsActor: false };

    public abstract void Enter();
    public abstract void Exit();

    /// <summary>Does nothing in a car: only an avatar on foot has room for gestures.</summary>
    public virtual void PlayAnimation(CharacterAnimationGroup group, int id) { }
}

/// <summary>Leads an avatar from one state to the next.</summary>
public sealed class CharacterStateMachine
{
    /// <summary>The avatar has begun something else: <see cref="LerpCharacter.CurrentState"/> tells what.</summary>
    public event Action? OnStateChanged;

    public CharacterState? ActiveState { get; private set; }

    public void Enter(CharacterState next)
    {
        Leave();
        ActiveState = next;
        next.Enter();
        OnStateChanged?.Invoke();
    }

    public void Leave()
    {
        var last = ActiveState;
        ActiveState = null;
        last?.Exit();
    }

    public void PlayAnimation(CharacterAnimationGroup group, int id) => ActiveState?.PlayAnimation(group, id);
}
