using Orvo.Contract;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Movement;
using Orvo.Game.People.Seats;
using StatesType = Orvo.Game.People.Movement.CharacterComponentHelper.StatesType;

namespace Orvo.Game.People.Films;

/// <summary>The driver of a car that only this client has. If the recording that he repeats says so, he gets out, walks and comes back.</summary>
internal sealed class DriverActor : Component, IActor
{
    private Tarvo_CarControllerV3 ownCar = null!;

    private CharacterSkin Skin => field ??= Object.Get<CharacterSkin>()!;
    private CharacterAnimationController Moves => field ??= Object.Get<CharacterAnimationController>()!;

    public bool IsInitialized => CurrentState > 0;
    public int CurrentState { get; private set; }

    /// <summary>Seats the driver at the wheel. He has to be dressed already.</summary>
    public void Begin(Tarvo_CarControllerV3 car)
    {
        ownCar = car;
        EnterDrivingState();
    }

    public void EnterDrivingState()
    {
        var seats = ownCar.Object.Get<PassengerPlacement>()!;
        Sit(ownCar, seats, seats.GetDriverPosition(Skin.CurrentSkinType), StatesType.Driver);
        CurrentState = IActor.Driving;
    }

    public void EnterWalkingState(bool forceEnter)
    {
        CharacterFactory.Stand(Object, Transform.Position, Transform.Rotation);
        CurrentState = IActor.Walking;
    }

    public void EnterPassengerState(LerpCar car, int placeId)
    {
        if (car.Object.Get<PassengerPlacement>() is not { } seats || !seats.IsInRange(placeId)) return;
        Sit(car.Controller, seats, seats.GetSortedPositions(Skin.CurrentSkinType)[placeId], StatesType.Passenger);
        CurrentState = IActor.Riding;
    }

    public void PlayJump() => Moves.PlayJump();
    public void PlayAnimation(CharacterAnimationGroup group, int id) => Moves.PlayAnimation(group, id);

    private void Sit(Tarvo_CarControllerV3 car, PassengerPlacement seats, DriverPosition pose, StatesType type)
    {
        CharacterFactory.Seat(Object, pose, type, seats.CharactersParent.Transform, car);
        seats.ReplaceBlockedPart(Skin, type);
    }
}
