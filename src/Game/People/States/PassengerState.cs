using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Panels;
using Orvo.Online.Rooms;
using StatesType = Orvo.Game.People.Movement.CharacterComponentHelper.StatesType;

namespace Orvo.Game.People.States;

/// <summary>On a passenger's seat, of another car or of his own.</summary>
public sealed class PassengerState(LerpCharacter character, LerpCar car, int place) : SeatedState(character, car)
{
    private readonly RoomPlayer player = character.Owner ?? character.View.Client.LocalPlayer;
    private SceneObject? eye;

    public override void Enter()
    {
        Sit(Seats.GetSortedPositions(Character.CharacterSkin.CurrentSkinType)[place], StatesType.Passenger);
        Seats.SetPlaceBusy(place, player);
        // His own car stands meanwhile, so fewer of its states are sent.
        Character.OwnerCar.SetCarSynchronization(false);
        if (HasName) Character.OwnerCar.CarUI.PlayerNamePanel.SetActive(false);
        if (!IsPlayer) return;
        LookOut(place);
        Car.Skin.ShowAsFineAsOwn();
        Tarvo_Camera.Instance?.PassengerEye = MakeEye();
        PeopleHud.Instance?.Show(Character);
        Car.CarUI.PlayerNamePanel.SetActive(false);
    }

    // The passenger's eye is where the driver's would be if he sat on this seat.
    private Transform MakeEye()
    {
        var (config, skin) = (Seats.CarConfig!, Character.CharacterSkin.CurrentSkinType);
        eye = new SceneObject("Eye", Seats.CharactersParent);
        Vector3 driver = Seats.GetDriverPosition(skin).PointTRS.position, own = Seats.GetSortedPositions(skin)[place].PointTRS.position;
        eye.Transform.LocalPosition = config.FPCameraPoint.position + own - driver;
        return eye.Transform;
    }

    public override void Exit()
    {
        if (Car.Alive() is not null) Seats.SetPlaceFree(place, player);
        eye?.Destroy();
        if (!IsPlayer) return;
        if (Car.Alive() is { IsMine: false, Owner: { } driver }) Car.CarUI.PlayerNamePanel.SetActive(MatchPeople.Instance?.Find(driver) is { IsDriver: true });
    }
}
