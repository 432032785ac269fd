using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.People.Seats;

/// <summary>A button over a free seat, or over the wheel of the player's own car. It hides while something stands before it.</summary>
public sealed class PassengerPoint : Component
{
    private LerpCar car = null!;
    private Vector3 offset;
    private int placeId;
    private Button button = null!;
    private Component key = null!;
    private Group group = null!;

    /// <summary>This is the seat that the player takes by key or gamepad.</summary>
    public bool IsNearest { get; set; }

    public Vector3 PointWorldPosition => car.Transform.PointToWorld(offset);

    /// <param name="place">The passenger's seat, or -1 for the wheel.</param>
    /// <param name="offset">The point of the seat, as seen from the car.</param>
    public static PassengerPoint Make(LerpCar car, int place, Vector3 offset)
    {
        var made = New<PassengerPoint>(place < 0 ? "Wheel" : $"Seat {place + 1}").Size(Theme.Touch, Theme.Touch);
        (made.car, made.placeId, made.offset) = (car, place, offset);
        made.button = IconButton(place < 0 ? Icon.Car : Icon.AddPerson, made.Take, place < 0 ? "Take the wheel" : "Sit down").Fill();
        made.button.TakesFocus = false;
        made.key = KeyCaps.AtHand(InputManager.Game.Actions.EnterCar).Pin(Place.Top, 0, 46).Hidden();
        made.group = made.Object.Add<Group>();
        made.Object.Add<Marker>(marker => (marker.Target, marker.Point) = (car.Transform, offset));
        return made.Holds(made.button, made.key);
    }

    public void Take()
    {
        if (MatchPeople.Instance?.Player is not { } player || car.Alive() is null) return;
        if (placeId < 0) player.EnterDrivingState();
        else if (car.IsMine || !car.Object.Get<PassengerPlacement>()!.IsPlaceLocked(placeId)) player.EnterPassengerState(car.Owner!, placeId);
        else UIObject.instance?.NotificationPanel.ShowNotification(LocalizationService.Instance.GetTextByKey("carIsLocked"), duration: 1, Icon.Lock);
    }

    protected override void OnFrame()
    {
        if (car.Alive() is null || Camera.Main is not { } camera) return;
        var way = PointWorldPosition - camera.Transform.Position;
        // What is right beside the seat does not hide it.
        var isSeen = !PhysicsWorld.Ray(camera.Transform.Position, way, 0.9f * way.Length(), out _, without: car.Rigidbody);
        (group.Alpha, group.CatchesTouches) = (isSeen ? 1 : 0, isSeen);
        button.Label!.Color = IsNearest ? Theme.Accent : Theme.Text;
        key.Object.Active = IsNearest;
    }
}
