using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Seats;
using StatesType = Orvo.Game.People.Movement.CharacterComponentHelper.StatesType;

namespace Orvo.Game.People.States;

/// <summary>An avatar in a car. Its player looks out of it.</summary>
public abstract class SeatedState(LerpCharacter character, LerpCar car) : CharacterState(character)
{
    protected LerpCar Car => car;
    protected PassengerPlacement Seats { get; } = car.Object.Get<PassengerPlacement>()!;

    protected void Sit(DriverPosition pose, StatesType type)
    {
        CharacterFactory.Seat(Character.Object, pose, type, Seats.CharactersParent.Transform, car.Controller);
        Seats.ReplaceBlockedPart(Character.CharacterSkin, type);
    }

    /// <param name="place">The passenger's seat, or -1 for the wheel.</param>
    protected void LookOut(int place) => Tarvo_Camera.Instance?.SetTarget(car.Object, place);
}
