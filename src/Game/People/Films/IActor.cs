using Orvo.Contract;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.People.Films;

/// <summary>Somebody who can repeat what was recorded of an avatar.</summary>
internal interface IActor
{
    /// <summary>The values of <see cref="CurrentState"/>, as recordings keep them.</summary>
    const int Driving = 1, Walking = 2, Riding = 3;

    /// <summary>The avatar is dressed and can act.</summary>
    bool IsInitialized { get; }

    /// <summary>0 until he has been told what to do.</summary>
    int CurrentState { get; }

    void EnterDrivingState();
    void EnterWalkingState(bool forceEnter);
    void EnterPassengerState(LerpCar car, int placeId);
    void PlayJump();
    void PlayAnimation(CharacterAnimationGroup group, int id);
}
