using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;
using Collider = Orvo.Engine.Physics.Collider;

namespace Orvo.Game.Match;

/// <summary>Leads a match on its map: chooses the mode, waits until everybody is ready, brings the cars, and holds the connection.</summary>
public sealed partial class GameManager : NetworkComponent, IMatch
{
    /// <summary>Seconds after which the master looks whether everybody is ready, even if no news has made him look.</summary>
    private const float FirstCheck = 15;

    /// <summary>What the game knows of each kind of match.</summary>
    public static readonly ModeCards Modes = new();

    private readonly HashSet<RoomPlayer> playersReady = [];
    private bool playersConnected, isOverdue;

    public static GameManager? Instance { get; private set; }

    public GameMode currentGameMode { get; private set; } = null!;
    public GameType currentGameType { get; private set; }

    /// <summary>What distinguishes this kind of match from others.</summary>
    public ModeCard Card => Modes[currentGameType];
    public GameModeData[] gameModesData { get; private set; } = [];

    GameType IMatch.GameType => currentGameType;
    string IMatch.VoiceChannel => VoiceChanelName;
    Transform? IMatch.Player => People?.Walker ?? People?.Ride?.Transform ?? MatchCarSpawner.Instance?.PlayerCarTransform;
    IEnumerable<Collider?> IMatch.Characters => People?.Walkers ?? [];
    void IMatch.PlayQueued(string clip) => UIObject.instance?.PlayQueued(clip);

    private static RoomClient Client => RoomClient.Current;

    /// <summary>Takes over a map on which a match is to be played; false when the player only wants to look around.</summary>
    public static bool Host(MatchMap map)
    {
        if (!Client.InRoom) return false;
        MatchTemplates.Register();
        map.Object.Add<NetworkView>().Id = SceneViews.Match;
        map.Object.Add<PathManager>();
        UIObject.Create();
        map.Object.Add<ModeController>();
        map.Object.Add<MatchCarSpawner>();
        map.Object.Add<CarsQualityController>();
        map.Object.Add<ClearSight>();
        map.Object.Add<GameManager>();
        return true;
    }

    /// <summary>Tells everybody that the player's car is built and ready to drive.</summary>
    public void CallPlayerReady() => View.Call(To.AllKept, PlayerReady);

    /// <summary>Tells the others that the player leaves, so that they need not wait until the room notices.</summary>
    public void LeaveRoom()
    {
        View.Call(To.Others, OnPhotonPlayerLeaveRoomRPC);
        reconnectAndRejoinRoutine?.Stop();
    }

    public LerpCar? GetPlayerCar(RoomPlayer player) => currentGameMode.listOfCars.Find(car => !car.IsDestroyed && car.Owner == player);
    public bool TryGetPlayerCar(RoomPlayer player, out LerpCar car) => (car = GetPlayerCar(player)!) is not null;
    /// <summary>Nothing in the game asks for it.</summary>
    public LerpCar? GetCarForViewId(int id) => currentGameMode.listOfCars.Find(car => !car.IsDestroyed && car.View.Id == id);

    protected override void OnWake()
    {
        Instance = this;
        Current<IMatch>.It = this;
        Current<IDrivingMatch>.It = this;
        Current<ICarMatch>.It = this;
        gameModesData = MatchMap.Instance!.gameModesData;
        currentGameType = Client.Room?.Properties.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown) ?? GameType.TrainingRace;
        currentGameMode = Card.Begin(Object);
    }

    protected override void OnEnabled()
    {
        Client.MasterChanged += OnMasterChanged;
        Client.PlayerLeft += OnPlayerLeft;
    }

    protected override void OnDisabled()
    {
        Client.MasterChanged -= OnMasterChanged;
        Client.PlayerLeft -= OnPlayerLeft;
    }

    protected override void OnStart()
    {
        currentGameMode.SetCollisions();
        currentGameMode.Init();
        Loop.Delay(FirstCheck, CheckPlayers, this);
        Loop.Delay(currentGameMode.WaitOtherPlayersTime, WaitNoLonger, this);
        StartRoutine(BeginAnyway());
        reconnectAndRejoinRoutine = StartRoutine(WatchConnection());
        JoinVoices();
    }

    protected override void OnDestroyed()
    {
        LeaveVoices();
        if (Instance == this) Instance = null;
    }

    private void OnMasterChanged(RoomPlayer master)
    {
        currentGameMode.OnMasterSwitched(master);
        CheckPlayers();
        // A running match lets nobody in, in whatever state the last master has left the room.
        if (master.IsLocal && !Card.IsEndless && Client.Room is { IsOpen: true } room) room.IsOpen = false;
    }

    // The others may have waited only for the player who has left.
    private void OnPlayerLeft(RoomPlayer player) => CheckPlayers();

    [Remote]
    private void PlayerReady(CallInfo info)
    {
        playersReady.Add(info.Sender);
        CheckPlayers();
    }

    // The player who is master by then begins the match without those who are not ready.
    private void WaitNoLonger()
    {
        isOverdue = true;
        CheckPlayers();
    }

    private void CheckPlayers()
    {
        if (playersConnected || !currentGameMode.IsHere || !Client.LocalPlayer.IsMaster) return;
        if (!isOverdue && !Client.Room!.Players.All(playersReady.Contains)) return;
        if (!Card.IsEndless) Client.Room!.PlayerLifetime = PhotonConnectManager.LifetimeInMatch;
        View.Call(To.AllKept, PlayersConnected);
    }

    [Remote(From = Caller.Master)]
    private void PlayersConnected(CallInfo info)
    {
        if (playersConnected) return;
        playersConnected = true;
        currentGameMode.PlayersConnected(info);
    }

    // A master whose game hangs, or who cheats, could keep the match from beginning.
    // So each client also begins by itself, at a time that is the same for all.
    private IEnumerator BeginAnyway()
    {
        while (Client.ServerTime < currentGameMode.BeginsAt) yield return null;
        PlayersConnected(new CallInfo(Client.LocalPlayer, currentGameMode.BeginsAt, View, FromMaster: true, FromOwner: true));
    }

    // Marked as a question because the master calls the others in his turn: he takes over what the player has put into the world.
    [Remote(IsQuestion = true)]
    private void OnPhotonPlayerLeaveRoomRPC(CallInfo info) => currentGameMode.OnPlayerLeftRoom(info.Sender);
}
