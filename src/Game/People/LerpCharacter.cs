using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Films;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Movement;
using Orvo.Game.People.Panels;
using Orvo.Game.People.Seats;
using Orvo.Game.People.States;
using Orvo.Game.People.Walking;
using Orvo.Online.Rooms;

namespace Orvo.Game.People;

/// <summary>
/// A player's avatar as everybody in the room sees it: he drives, rides along or walks about. Its player decides; all others hear of it and follow.
/// </summary>
public sealed partial class LerpCharacter : NetworkComponent, IActor
{
    private enum Doing { Nothing, Driving, Walking, Riding }

    private Doing doing;

    public CharacterSkin CharacterSkin => field ??= Object.Get<CharacterSkin>()!;
    public CharacterAnimationController AnimationController => field ??= Object.Get<CharacterAnimationController>()!;
    public ThirdPersonController ThirdPersonController => field ??= Object.Get<ThirdPersonController>()!;
    public PoseConstructor PoseConstructor => field ??= Object.Get<PoseConstructor>()!;
    /// <summary>Only tests use it: the game asks the object for it.</summary>
    public CharacterComponentHelper ComponentHelper => field ??= Object.Get<CharacterComponentHelper>()!;
    public CharacterStateMachine StateMachine { get; } = new();
    public CharacterUIController CharacterUI => field ??= CharacterUIController.Create(this);

    /// <summary>The car of the avatar's player, also while the avatar walks or rides in another one.</summary>
    public LerpCar OwnerCar { get; private set; } = null!;

    /// <summary>The avatar plays in a film. Only this client has him.</summary>
    public bool IsActor => View.Id == 0;

    /// <summary>Camera and buttons are for this avatar: the player's own, or the lead of a film.</summary>
    public bool IsPlayer => MatchPeople.Instance?.Lead.Alive() is { } lead ? lead == this : IsLocal;

    /// <summary>The player in whose car the avatar rides.</summary>
    public RoomPlayer? PassengerDriver { get; private set; }
    /// <summary>The car in which he rides.</summary>
    public LerpCar? PassengerDriverCar { get; private set; }

    /// <summary>The number of the passenger's seat that the avatar sits on; -1 at the wheel and on foot.</summary>
    public int PassengerPlaceId { get; private set; } = -1;

    /// <summary>Driving, walking or riding along: 1 to 3. Before the first of these, 0.</summary>
    public int CurrentState => (int)doing;

    public bool IsDriver => doing == Doing.Driving;
    public bool IsWalking => doing == Doing.Walking;
    public bool IsPassenger => doing == Doing.Riding;

    /// <summary>The avatar is built and dressed, and carries out calls.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>The avatar of this client's own player. Those of other players never become his, even when these have left.</summary>
    public bool IsLocal => Owner is { IsLocal: true };

    private static MatchPeople People => MatchPeople.Instance!;

    public void Init(LerpCar ownerCar)
    {
        OwnerCar = ownerCar;
        Current<ICarCommands>.It?.Await(ownerCar);
        StartRoutine(Begin());
    }

    /// <summary>Back to where he last stood.</summary>
    public void Respawn() => ThirdPersonController.Respawn();

    protected override void OnWake()
    {
        ThirdPersonController.Jumped += PlayJump;
        AnimationController.OnCustomAnimationEnded += TellStateAgain;
        StateMachine.OnStateChanged += ListenToSeats;
    }

    protected override void OnFrame()
    {
        CarryOutCalls();
        GlideOn();
        if (IsLocal && IsInitialized) GetOutIfDue();
    }

    protected override void OnDestroyed() => StateMachine.Leave();

    private IEnumerator Begin()
    {
        // The player's look may come later than his avatar. It is sent together with that of his car, so it is known when the car is built.
        while (!OwnerCar.IsInitialized) yield return null;
        CharacterSkin.Init();
        yield return CharacterSkin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
        SetMapBorders();
        IsInitialized = true;
        Current<ICarCommands>.It?.Init(OwnerCar, this);
        if (!IsLocal) yield break;
        ThirdPersonController.Init();
        EnterDrivingState();
    }
}
