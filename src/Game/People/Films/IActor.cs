using Orvo.Contract;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.People.Films;

/// <summary>Somebody who can repeat what was recorded of an avatar.</summary>
internal interface IActor
{
    /// <summary>The avatar is dressed and can act.</summary>
    bool IsInitialized { get; }

    /// <summary>Driving, walking or riding along: 1 to 3.</summary>
    int CurrentState { get; }

    void EnterDrivingState();
    void EnterWalkingState(bool forceEnter);
    void EnterPassengerState(LerpCar car, int placeId);
    void PlayJump();
    void PlayAnimation(CharacterAnimationGroup group, int id);
}
