using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Panels;
using Orvo.Game.People.Seats;
using Orvo.Online.Rooms;

namespace Orvo.Game.People;

/// <summary>Everybody who takes part in a match, each with his car.</summary>
public sealed class MatchPeople : Component, IMatchPeople
{
    private readonly List<LerpCharacter> people = [];

    public static MatchPeople? Instance { get; private set; }

    /// <summary>The actor whom camera and buttons follow in a film, instead of the player's avatar. Set it before he does anything.</summary>
    public LerpCharacter? Lead { get; set; }

    /// <summary>The player's own avatar, or the lead of a film.</summary>
    public LerpCharacter? Player => Lead.Alive() ?? people.Find(static one => one is { IsDestroyed: false, IsLocal: true });

    Transform? IMatchPeople.Walker => Player is { IsWalking: true } player ? player.Transform : null;
    IEnumerable<Collider?> IMatchPeople.Walkers =>
        people.Where(static one => one is { IsDestroyed: false, IsWalking: true }).Select(static one => one.Object.Get<Collider>());
    bool IMatchPeople.IsDriving => Player is not { IsWalking: true } and not { IsPassenger: true };
    bool IMatchPeople.MayGetOut => Player is { MayGetOut: true };
    LerpCar? IMatchPeople.Ride => Player?.PassengerDriverCar.Alive();

    void IMatchPeople.TakeWheel()
    {
        if (Player is { IsDriver: false } player) player.EnterDrivingState();
    }

    public LerpCharacter? Find(RoomPlayer owner) => people.Find(one => !one.IsDestroyed && one.Owner == owner);

    /// <summary>Where a player is, for cameras and whatever happens near him: the car that he drives, or his avatar. Null until the avatar is ready.</summary>
    public Transform? GetFollowed(RoomPlayer player) =>
        Find(player) is not { CurrentState: not 0 } one ? null : one.IsDriver ? one.OwnerCar.Transform : one.ThirdPersonController.CameraTarget;

    /// <summary>The car of a player, also while it is still being built.</summary>
    public LerpCar? GetCar(RoomPlayer owner) => Find(owner)?.OwnerCar.Alive();

    LerpCar? IMatchPeople.GetRide(RoomPlayer player) => Find(player)?.PassengerDriverCar.Alive();

    void IMatchPeople.SetNameVisibility(float alpha)
    {
        // Avatars without an owner are left out: after this client has left the room its own avatar is one, and has no name over its head.
        foreach (var one in people)
            if (one is { IsDestroyed: false, IsWalking: true, Owner.IsLocal: false }) one.CharacterUI.SetCanvasAlpha(alpha);
    }

    void IMatchPeople.AddSeats(SceneObject car) => car.Add<PassengerPlacement>();

    void IMatchPeople.SeatDriver(LerpCar car)
    {
        car.Object.Add<PassengerPlacement>();
        car.Object.Add<BotDriver>();
    }

    SceneObject IMatchPeople.BringGuest(Vector3 place, Quaternion rotation, int number)
    {
        var guest = new SceneObject("Guest");
        guest.Transform.SetPose(place, rotation);
        guest.Add<PartyGuest>(made => made.Number = number);
        return guest;
    }

    void IMatchPeople.Bring(LerpCar car, int viewId)
    {
        people.RemoveAll(static one => one.IsDestroyed);
        var avatar = CharacterFactory.Create(viewId);
        people.Add(avatar);
        avatar.Init(car);
    }

    void IMatchPeople.ShowMood(Mood mood)
    {
        // Only an avatar at the wheel gets out and shows its mood. One that walks or rides along stays as it is.
        if (Player is { IsDriver: true, OwnerCar: { IsDestroyed: false } own } player)
            AfterMatch.Begin(own.Controller, PublishedLook.Read(player.Owner!), player.PoseConstructor.Player.Object, mood);
        else if (Player is null && GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is { } car
            && car.Object.Get<BotDriver>() is { Actor: { IsDestroyed: false } driver } bot)
            AfterMatch.Begin(car.Controller, bot.Look, driver.Object, mood);
    }

    protected override void OnWake()
    {
        Instance = this;
        Current<IMatchPeople>.It = this;
        if (UIObject.instance is { } hud) PeopleHud.Create(hud);
        Films.PuppetMaster.AddCommands();
        Probes.Add("avatar", () => Describe(Player));
        Probes.Add("avatar.x", () => Player?.Transform.Position.X ?? 0);
        Probes.Add("avatar.y", () => Player?.Transform.Position.Y ?? 0);
        Probes.Add("avatar.z", () => Player?.Transform.Position.Z ?? 0);
        Probes.Add("match.people", () => string.Join(", ", people.Where(static one => !one.IsDestroyed).OrderBy(static one => one.View.Id)
            .Select(static one => $"{one.Owner?.Number} {Describe(one)}")));
        Probes.Add("match.locked", () => Cars(static car => car.Object.Get<PassengerPlacement>() is { IsReady: true, IsCarLocked: true }));
        Probes.Add("match.emojis", () => Cars(static car => car is { IsInitialized: true, CarUI.EmojiUIPanel.activeEmojiId: >= 0 }));
        Probes.Add("people", () => people.Count(static one => one is { IsDestroyed: false, IsInitialized: true }));
    }

    /// <summary>The numbers of the players whose cars are as wanted.</summary>
    private string Cars(Predicate<LerpCar> wanted) =>
        string.Join(", ", people.Where(one => one.Alive()?.OwnerCar.Alive() is { } car && wanted(car)).Select(static one => one.Owner?.Number).Order());

    private static string Describe(LerpCharacter? one) => one switch
    {
        { IsDriver: true } => "drives",
        { IsWalking: true } => "walks",
        { IsPassenger: true } => $"rides with {one.PassengerDriver?.Number}",
        _ => "comes",
    };

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
