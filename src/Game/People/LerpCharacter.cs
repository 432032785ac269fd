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
    public CharacterComponentHelper ComponentHelper => field ??= Object.Get<CharacterComponentHelper>()!;
    public CharacterStateMachine StateMachine { get; } = new();
    public CharacterUIController CharacterUI => field ??= CharacterUIController.Create(this);

    /// <summary>The car that is his own, wherever he is.</summary>
    public LerpCar OwnerCar { get; private set; } = null!;

    /// <summary>Nobody else in the room knows him: he plays in a film.</summary>
    public bool IsActor => View.Id == 0;

    /// <summary>The player looks through his eyes and has the buttons for him: his own avatar, or the lead of a film.</summary>
    public bool IsPlayer => MatchPeople.Instance?.Lead.Alive() is { } lead ? lead == this : IsLocal;

    /// <summary>Whose car he rides in, and the car itself.</summary>
    public RoomPlayer? PassengerDriver { get; private set; }
    public LerpCar? PassengerDriverCar { get; private set; }

    /// <summary>The passenger's seat that he sits on; -1 for any other place.</summary>
    public int PassengerPlaceId { get; private set; } = -1;

    /// <summary>Driving, walking or riding along: 1 to 3.</summary>
    public int CurrentState => (int)doing;

    public bool IsDriver => doing == Doing.Driving;
    public bool IsWalking => doing == Doing.Walking;
    public bool IsPassenger => doing == Doing.Riding;

    /// <summary>Built and dressed; from now on he does what he is told.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>This client's own player. The avatars of others stay theirs, even after they have left.</summary>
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
        AnimationController.OnCustomAnimationEnded += TellAgain;
        StateMachine.OnStateChanged += ListenToSeats;
    }

    protected override void OnFrame()
    {
        CatchUp();
        Glide();
        if (IsLocal && IsInitialized) Decide();
    }

    protected override void OnDestroyed() => StateMachine.Leave();

    private IEnumerator Begin()
    {
        // The first message of a player may come before he has told his look, but never before he has a car.
        while (!OwnerCar.IsInitialized) yield return null;
        CharacterSkin.Init();
        var dressed = CharacterSkin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
        yield return dressed;
        SetMapBorders();
        IsInitialized = true;
        Current<ICarCommands>.It?.Init(OwnerCar, this);
        if (!IsLocal) yield break;
        ThirdPersonController.Init();
        EnterDrivingState();
    }
}
