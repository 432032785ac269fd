using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Panels;
using StatesType = Orvo.Game.People.Movement.CharacterComponentHelper.StatesType;

namespace Orvo.Game.People.States;

/// <summary>At the wheel of his own car.</summary>
public sealed class DrivingState(LerpCharacter character, LerpCar car) : SeatedState(character, car)
{
    public override void Enter()
    {
        Car.Controller.ResetSteerInput();
        Sit(Seats.GetDriverPosition(Character.CharacterSkin.CurrentSkinType), StatesType.Driver);
        Car.SetCarSynchronization(true);
        if (!IsPlayer)
        {
            // Others' cars show their names, but not the one in which this player rides.
            if (HasName) Car.CarUI.PlayerNamePanel.SetActive(MatchPeople.Instance?.Player?.PassengerDriverCar != Car);
            return;
        }
        LookOut(place: -1);
        PeopleHud.Instance?.Show(Character);
        // Before a match begins, and after its end, nobody drives.
        if (GameManager.Instance is not { currentGameMode.gameState: GameState.Started }) return;
        // Before the next line: only a car under control lets go of a handbrake that a touch screen still holds.
        (Car.Controller.canControl, Car.Controller.gearDirection) = (true, 1);
        Car.Controller.SetCharacterControllable(true);
    }

    public override void Exit()
    {
        if (!IsPlayer) return;
        if (Car.Alive() is not null) Car.Controller.SetCharacterControllable(false);
    }
}
