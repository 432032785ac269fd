using Orvo.Contract;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Seats;
using Orvo.Game.People.States;
using Orvo.Online.Rooms;

namespace Orvo.Game.People;

// What an avatar is told to do. States and gestures that come before the avatar is dressed or the car is there wait; a new state drops what still waits.
public sealed partial class LerpCharacter
{
    private readonly Queue<(Func<bool> IsReady, Action Act)> calls = [];

    /// <param name="canReenter">He sits down anew even if he sits there already, as the car's seats have changed.</param>
    [Remote(From = Caller.Owner)]
    private void EnterDriving(bool canReenter) => EnterState(() => HasSeats(OwnerCar), () =>
    {
        if (IsDriver && !canReenter) return;
        Settle(Doing.Driving);
        StateMachine.Enter(new DrivingState(this, OwnerCar));
    });

    [Remote(From = Caller.Owner)]
    private void EnterPassenger(RoomPlayer carOwner, int placeId, bool canReenter) => EnterState(() => HasSeats(People.GetCar(carOwner)), () =>
    {
        if (!IsPassenger || canReenter) Ride(People.GetCar(carOwner)!, carOwner, placeId);
    });

    [Remote(From = Caller.Owner)]
    private void EnterWalking(int exitTRSIndex) => EnterState(() => HasSeats(OwnerCar), () => GetOut(OwnerCar, exitTRSIndex));

    [Remote(From = Caller.Owner)]
    private void EnterWalkingFromOtherCar(int exitTRSIndex) => EnterState(() => HasSeats(OwnerCar), () =>
    {
        // For a client that came later and never saw the avatar ride, he gets out of his own car. If the car is gone, he stands where he sat.
        if (IsPassenger) GetOut(PassengerDriverCar.Alive(), exitTRSIndex);
        else GetOut(OwnerCar, 0);
    });

    [Remote(From = Caller.Owner)]
    private void PlayAnimation(int group, int id) => Then(() => doing != Doing.Nothing, () =>
    {
        if (Enum.IsDefined((CharacterAnimationGroup)group) && id >= 0) StateMachine.PlayAnimation((CharacterAnimationGroup)group, id);
    });

    [Remote(From = Caller.Owner)]
    private void JumpRPC()
    {
        if (IsWalking) AnimationController.PlayJump();
    }

    private static bool HasSeats(LerpCar? car) => car.Alive()?.Object.Get<PassengerPlacement>() is { IsReady: true };

    private void Ride(LerpCar car, RoomPlayer? driver, int placeId)
    {
        if (!car.Object.Get<PassengerPlacement>()!.IsInRange(placeId)) return;
        Settle(Doing.Riding);
        (PassengerDriver, PassengerDriverCar, PassengerPlaceId) = (driver, car, placeId);
        StateMachine.Enter(new PassengerState(this, car, placeId));
    }

    private void GetOut(LerpCar? car, int exit)
    {
        if (IsWalking) return;
        var state = new WalkingState(this, car, exit);
        Settle(Doing.Walking);
        StateMachine.Enter(state);
        StandStill();
    }

    /// <summary>
    /// Notes what the avatar does from now on, without a driver and a seat: these are set afterwards if he rides along. Before the first call he is
    /// hidden.
    /// </summary>
    private void Settle(Doing next)
    {
        (doing, PassengerDriver, PassengerDriverCar, PassengerPlaceId) = (next, null, null, -1);
        PoseConstructor.Player.Object.Active = true;
    }

    /// <summary>Puts the avatar into another state. Calls that still wait were for the one before, and are dropped.</summary>
    private void EnterState(Func<bool> isReady, Action enter)
    {
        calls.Clear();
        Then(isReady, enter);
    }

    /// <summary>Acts as soon as this is possible, and after all calls that came before.</summary>
    private void Then(Func<bool> isReady, Action act)
    {
        calls.Enqueue((isReady, act));
        CarryOutCalls();
    }

    /// <summary>Carries out, in their order, the calls that are possible by now.</summary>
    private void CarryOutCalls()
    {
        while (IsInitialized && calls.TryPeek(out var call) && call.IsReady())
        {
            calls.Dequeue();
            call.Act();
        }
    }
}
