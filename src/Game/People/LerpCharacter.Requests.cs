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

// What the player wants of his avatar. The room keeps one call that says what he does, and the gestures since.
public sealed partial class LerpCharacter
{
    private const float GroundBelowCar = 2, GroundBelowExit = 2;
    /// <summary>Kilometres an hour.</summary>
    private const float Standing = 10;

    private static readonly List<Collider> Touched = [];

    private PassengerPlacement? heard;

    /// <summary>The car that he sits in stands, where people may walk.</summary>
    public bool MayGetOut => !IsWalking && PeopleHud.MayWalk && CarBelow is { } car && IsStanding(car);

    private LerpCar? CarBelow => IsPassenger ? PassengerDriverCar.Alive() : OwnerCar.Alive();

    /// <summary>Takes the wheel of his own car.</summary>
    public void EnterDrivingState() => TellAll(EnterDriving, false);

    /// <summary>Sits down beside or behind a driver.</summary>
    public void EnterPassengerState(RoomPlayer carOwner, int placeId) => Afresh().Call(To.AllKept, EnterPassenger, carOwner, placeId, false);

    /// <summary>Sits down in a car of which others need not know.</summary>
    public void EnterPassengerState(LerpCar car, int placeId)
    {
        if (IsActor) EnterState(() => HasSeats(car), () => Ride(car, car.Owner, placeId));
        else if (car.Owner is { } driver) EnterPassengerState(driver, placeId);
    }

    /// <summary>Gets out of a car that stands, on the side where there is room.</summary>
    /// <param name="forceEnter">If need be also while it rolls, and where there is none.</param>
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
        else Afresh().Call(To.AllKept, call, value);
    }

    /// <summary>Whoever comes later is told only what the avatar did last.</summary>
    private NetworkView Afresh()
    {
        View.Client.ForgetCallsOf(View);
        return View;
    }

    // A gesture that is over need not greet those who come later.
    private void TellAgain()
    {
        if (!IsLocal) return;
        if (IsWalking) EnterWalkingState(forceEnter: true);
        else if (IsDriver) EnterDrivingState();
        else if (IsPassenger) EnterPassengerState(PassengerDriver!, PassengerPlaceId);
    }

    /// <summary>What happens to him without his doing.</summary>
    private void Decide()
    {
        // The driver has left with his car, or somebody else was quicker.
        if (IsPassenger && heard.Alive()?.GetPassenger(PassengerPlaceId) != Owner) EnterWalkingState(forceEnter: true);
        var actions = InputManager.Game.Actions;
        // Who drives on with the same key only says where he turns.
        var turns = IsDriver && !MayGetOut && actions.LeftIndicator.WasPressed;
        if (!IsWalking && PeopleHud.MayWalk && actions.EnterWalk.WasPressed && !turns) EnterWalkingState(forceEnter: false);
    }

    private static bool IsStanding(LerpCar car) => car.Controller.Speed <= Standing;

    /// <summary>When the seats below him change, he has to find his place again.</summary>
    private void ListenToSeats()
    {
        heard?.OnConfigChanged -= OnSeatsChanged;
        heard = !IsLocal ? null : (IsDriver ? OwnerCar : PassengerDriverCar).Alive()?.Object.Get<PassengerPlacement>();
        heard?.OnConfigChanged += OnSeatsChanged;
    }

    // Whose car it is may change them as often as he likes.
    private void OnSeatsChanged() => View.Client.Answer(heard!.Owner ?? View.Client.LocalPlayer, (View.Id, nameof(SitAgain)), SitAgain);

    private void SitAgain()
    {
        if (IsWalking || heard.Alive() is not { } seats) return;
        if (IsDriver) Afresh().Call(To.AllKept, EnterDriving, true);
        else if (seats.GetPlaceStatus(PassengerPlaceId)) EnterWalkingState(forceEnter: true);
        else Afresh().Call(To.AllKept, EnterPassenger, PassengerDriver!, PassengerPlaceId, true);
    }

    /// <summary>Finds a way out of a car: his own door if he can, else any other.</summary>
    private bool TryGetExit(LerpCar car, out int exit)
    {
        const int Others = 1 << GameLayers.CarCollider | 1 << GameLayers.CarOtherCollider | 1 << GameLayers.Character;
        exit = 0;
        PhysicsWorld.InSphere(car.Transform.Position, GroundBelowCar, Touched, ~Others);
        if (Touched.Count == 0) return false;
        var exits = car.Object.Get<PassengerPlacement>()?.CarConfig?.AllExitPoints ?? [];
        var own = PassengerPlaceId + 1;
        if (own < exits.Count && IsFree(own))
        {
            exit = own;
            return true;
        }
        exit = exits.FindIndex(point => IsFree(exits.IndexOf(point)));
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
