using Orvo.Contract;

namespace Orvo.Game.People.States;

/// <summary>What an avatar does for a while: it puts him where he belongs, and leaves everything as it found it.</summary>
public abstract class CharacterState(LerpCharacter character)
{
    protected LerpCharacter Character => character;

    /// <summary>Both as it was when it began: who has left the room belongs to nobody any more.</summary>
    protected bool IsPlayer { get; } = character.IsPlayer;
    protected bool HasName { get; } = character is { IsPlayer: false, IsActor: false };

    public abstract void Enter();
    public abstract void Exit();

    /// <summary>Only who stands on his own feet has room for gestures.</summary>
    public virtual void PlayAnimation(CharacterAnimationGroup group, int id) { }
}

/// <summary>Leads an avatar from one state to the next.</summary>
public sealed class CharacterStateMachine
{
    /// <summary>He does something else now; what it is, the avatar tells.</summary>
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
