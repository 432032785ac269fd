using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.People.Seats;

/// <summary>Offers a walking player the free seats beside him and the wheel of his own car, each over its place. A key takes the nearest one.</summary>
public sealed class PassengerButtonShower : Component
{
    private readonly List<PassengerPoint> points = [];
    private readonly HashSet<LerpCar> near = [];
    // Seats have come, gone or been taken: the buttons have to be made anew.
    private bool isChanged;

    public static PassengerButtonShower Make() => New<PassengerButtonShower>("Seats").Fill();

    protected override void OnFrame()
    {
        if (MatchPeople.Instance?.Player is not { IsWalking: true } player || GameManager.Instance is not { } game) return;
        near.RemoveWhere(car => !IsBeside(car, player) && Forget(car));
        foreach (var car in game.currentGameMode.listOfCars)
            if (!near.Contains(car) && IsBeside(car, player)) Meet(car);
        if (isChanged) Offer(player);
        Choose(player);
    }

    protected override void OnDisabled()
    {
        near.RemoveWhere(Forget);
        Clear();
    }

    private static bool IsBeside(LerpCar car, LerpCharacter player) => car.Alive()?.Object.Get<PassengerPlacement>() is { IsReady: true } seats
        && seats.IsBeside(player.Transform.Position);

    private void Meet(LerpCar car)
    {
        near.Add(car);
        car.Object.Get<PassengerPlacement>()!.OnPlacesStatusChanged += Change;
        Change();
    }

    // Always true, which lets the car be removed from the set.
    private bool Forget(LerpCar car)
    {
        car.Object.Get<PassengerPlacement>()?.OnPlacesStatusChanged -= Change;
        Change();
        return true;
    }

    private void Change() => isChanged = true;

    private void Clear()
    {
        foreach (var point in points) point.Object.Destroy();
        points.Clear();
    }

    private void Offer(LerpCharacter player)
    {
        isChanged = false;
        Clear();
        foreach (var car in near)
        {
            var seats = car.Object.Get<PassengerPlacement>()!;
            var skin = player.CharacterSkin.CurrentSkinType;
            if (car.IsMine) Add(car, place: -1, seats.GetDriverPosition(skin).PointTRS.position);
            var positions = seats.GetSortedPositions(skin);
            for (var place = 0; place < positions.Count; place++)
                if (!seats.GetPlaceStatus(place)) Add(car, place, positions[place].PointTRS.position);
        }

        // The place is that of a passenger, or -1 for the wheel.
        void Add(LerpCar car, int place, Vector3 point)
        {
            var made = PassengerPoint.Make(car, place, point);
            points.Add(made);
            this.Holds(made);
        }
    }

    private void Choose(LerpCharacter player)
    {
        // The gamepad mode is also the one for keys.
        var byKeys = InputManager.Game.Car.IsGamepadMode;
        PassengerPoint? nearest = null;
        var least = float.PositiveInfinity;
        foreach (var point in points)
        {
            var distance = Vector3.DistanceSquared(point.PointWorldPosition, player.Transform.Position);
            if (distance < least) (least, nearest) = (distance, point);
        }
        foreach (var point in points) point.IsNearest = byKeys && point == nearest;
        if (byKeys && nearest is not null && InputManager.Game.Actions.EnterCar.WasPressed) nearest.Take();
    }
}
