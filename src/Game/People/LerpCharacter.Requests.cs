using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Panels;
using Orvo.Game.People.Seats;
using Orvo.Online.Rooms;

namespace Orvo.Game.People;

// What the player lets his avatar do. For newcomers the room keeps the last call that changed the avatar's state, and the gestures since.
public sealed partial class LerpCharacter
{
    /// <summary>Metres within which there must be ground, or nobody gets out.</summary>
    private const float GroundBelowCar = 2, GroundBelowExit = 2;
    /// <summary>Kilometres an hour up to which a car counts as standing.</summary>
    private const float Standing = 10;

    private static readonly List<Collider> Touched = [];

    private PassengerPlacement? watchedSeats;

    /// <summary>The avatar sits in a car that stands, and walking is allowed in this match.</summary>
    public bool MayGetOut => !IsWalking && PeopleHud.MayWalk && CarBelow is { } car && IsStanding(car);

    /// <summary>The car in which an avatar sits that does not walk.</summary>
    private LerpCar? CarBelow => IsPassenger ? PassengerDriverCar.Alive() : OwnerCar.Alive();

    // The last value that EnterDriving and EnterPassenger take tells whether he sits down anew if he sits there already.

    /// <summary>Takes the wheel of his own car.</summary>
    public void EnterDrivingState() => TellAll(EnterDriving, false);

    /// <summary>Sits down beside or behind a driver.</summary>
    public void EnterPassengerState(RoomPlayer carOwner, int placeId) => OnlyLatest().Call(To.AllKept, EnterPassenger, carOwner, placeId, false);

    /// <summary>Sits down in a car. For an actor it may be one that other clients do not have: nothing is sent.</summary>
    public void EnterPassengerState(LerpCar car, int placeId)
    {
        if (IsActor) EnterState(() => HasSeats(car), () => Ride(car, car.Owner, placeId));
        else if (car.Owner is { } driver) EnterPassengerState(driver, placeId);
    }

    /// <summary>Gets out of a car that stands, on the side where there is room.</summary>
    /// <param name="forceEnter">Gets out even if the car rolls. Where no exit has room, he takes the driver's.</param>
    public void EnterWalkingState(bool forceEnter)
    {
        var exit = 0;
        if (!IsWalking && CarBelow is { } car && (!TryGetExit(car, out exit) || !IsStanding(car)) && !forceEnter)
        {
            PeopleHud.Instance?.OnWrongExitAnimation(IsPassenger);
            return;
        }
        TellAll(IsPassenger ? EnterWalkingFromOtherCar : EnterWalking, exit);
    }

    public void PlayAnimation(CharacterAnimationGroup group, int id)
    {
        if (IsActor) PlayAnimation((int)group, id);
        else View.Call(To.AllKept, PlayAnimation, (int)group, id);
    }

    public void PlayJump()
    {
        if (IsActor) JumpRPC();
        else if (IsLocal) View.Call(To.All, JumpRPC);
    }

    private void TellAll<T>(Action<T> call, T value)
    {
        if (IsActor) call(value);
        else OnlyLatest().Call(To.AllKept, call, value);
    }

    /// <summary>Forgets the avatar's earlier calls, so that players who come later are told only what it did last.</summary>
    private NetworkView OnlyLatest()
    {
        View.Client.ForgetCallsOf(View);
        return View;
    }

    // Repeats the avatar's state after a gesture, so that the room forgets the gesture and newcomers do not see it.
    private void TellStateAgain()
    {
        if (!IsLocal) return;
        if (IsWalking) EnterWalkingState(forceEnter: true);
        else if (IsDriver) EnterDrivingState();
        else if (IsPassenger) EnterPassengerState(PassengerDriver!, PassengerPlaceId);
    }

    /// <summary>Lets the avatar get out when he has lost his seat, or when the player presses the key for it.</summary>
    private void GetOutIfDue()
    {
        // The car has left with its driver, or another player got this seat first.
        if (IsPassenger && watchedSeats.Alive()?.GetPassenger(PassengerPlaceId) != Owner) EnterWalkingState(forceEnter: true);
        var actions = InputManager.Game.Actions;
        // The key to get out is also that of the left indicator: while the car drives, it means only that.
        var turns = IsDriver && !MayGetOut && actions.LeftIndicator.WasPressed;
        if (!IsWalking && PeopleHud.MayWalk && actions.EnterWalk.WasPressed && !turns) EnterWalkingState(forceEnter: false);
    }

    private static bool IsStanding(LerpCar car) => car.Controller.Speed <= Standing;

    /// <summary>Follows the seats of the car that the avatar sits in now: when they change, he has to sit down again.</summary>
    private void ListenToSeats()
    {
        watchedSeats?.OnConfigChanged -= OnSeatsChanged;
        watchedSeats = !IsLocal ? null : (IsDriver ? OwnerCar : PassengerDriverCar).Alive()?.Object.Get<PassengerPlacement>();
        watchedSeats?.OnConfigChanged += OnSeatsChanged;
    }

    // However often the car's owner changes its seats, this client answers him at most once a second.
    private void OnSeatsChanged() => View.Client.Answer(watchedSeats!.Owner ?? View.Client.LocalPlayer, (View.Id, nameof(SitAgain)), SitAgain);

    private void SitAgain()
    {
        if (IsWalking || watchedSeats.Alive() is not { } seats) return;
        if (IsDriver) OnlyLatest().Call(To.AllKept, EnterDriving, true);
        // The car no longer has this seat, or another rider was quicker.
        else if (seats.GetPlaceStatus(PassengerPlaceId)) EnterWalkingState(forceEnter: true);
        else OnlyLatest().Call(To.AllKept, EnterPassenger, PassengerDriver!, PassengerPlaceId, true);
    }

    /// <summary>Finds a free exit of a car: the one at the avatar's own seat, else any other.</summary>
    private bool TryGetExit(LerpCar car, out int exit)
    {
        const int Others = 1 << GameLayers.CarCollider | 1 << GameLayers.CarOtherCollider | 1 << GameLayers.Character;
        exit = 0;
        PhysicsWorld.InSphere(car.Transform.Position, GroundBelowCar, Touched, ~Others);
        if (Touched.Count == 0) return false;
        var exits = car.Object.Get<PassengerPlacement>()?.CarConfig?.AllExitPoints ?? [];
        // The first exit is the driver's, whose seat has the number -1, and the passengers' exits follow.
        var own = PassengerPlaceId + 1;
        if (own < exits.Count && IsFree(own))
        {
            exit = own;
            return true;
        }
        exit = Enumerable.Range(0, exits.Count).FirstOrDefault(IsFree, -1);
        return exit >= 0;

        bool IsFree(int index)
        {
            var (radius, height) = (Walker.Radius, Walker.Height);
            var lifted = Vector3.UnitY * (height / 2 + Walker.StepHeight);
            var (from, to) = (car.Transform.Position + lifted, car.Transform.PointToWorld(exits[index].position) + lifted);
            if (!PhysicsWorld.Ray(to, -Vector3.UnitY, lifted.Y + GroundBelowExit, out _, ~Others)) return false;
            if (PhysicsWorld.Ray(from, to - from, Vector3.Distance(from, to), out _, ~Others)) return false;
            PhysicsWorld.InCapsule(to, radius, height, Touched);
            return Touched.TrueForAll(found => found.Body == car.Rigidbody);
        }
    }

    private Walker Walker => field ??= Object.Get<Walker>()!;
}
