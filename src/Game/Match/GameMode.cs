using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.Shell.Training;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

public enum GameState
{
    Connection,
    Started,
    Ended,
    /// <summary>The training race explains itself first.</summary>
    Learning,
}

/// <summary>
/// The rules of one kind of match. It sits on the game manager's object and hears the calls to its view. The match goes from connecting
/// over a countdown to play, and ends when its rules say so.
/// </summary>
public abstract partial class GameMode : NetworkComponent
{
    public delegate void GameStarted();

    /// <summary>Seconds between two updates of places, display and clock.</summary>
    protected const float gameLoopStepValue = 0.1f;

    /// <summary>Seconds from the message that everybody is here until the start.</summary>
    private const float SecondsToStart = 8;
    /// <summary>Seconds between two messages about the match clock.</summary>
    private const float SyncInterval = 5;
    /// <summary>If the last of these messages is fewer seconds old, it is the one that was due now.</summary>
    private const float ShortestSyncInterval = 4;

    /// <summary>Seconds without a message from the room after which places are no longer updated.</summary>
    private const double LongestGlance = 0.5;

    /// <summary>A client that starts at most this many seconds after the others has missed nothing.</summary>
    protected const float Late = 3;

    /// <summary>The slowest pace of the match clock while a game hangs, as a part of real time.</summary>
    public const float SlowestClock = 0.25f;

    /// <summary>Room time of the last clock sent or received.</summary>
    protected double lastUpdateTime;

    /// <summary>Room time at which play began.</summary>
    protected double? startedAt;

    /// <summary>Seconds after the master's call out of the waiting room at which a match begins even if the master doesn't start it.</summary>
    private const double MostPatience = 120;

    /// <summary>The longest time, in seconds, that a call of the master takes to arrive.</summary>
    private const double Underway = 10;

    /// <summary>Room time at which the master called the players out of the waiting room to their next match.</summary>
    private static double? nextCall;

    /// <summary>Room time at which the master called the players to this match; 0 if he didn't.</summary>
    private double calledAt;
    /// <summary>Room time at which this client loaded it.</summary>
    private double loadedAt;

    /// <summary>Room time at which the players who were ready started.</summary>
    private double commonStart = double.PositiveInfinity;

    static GameMode() => Loop.Restarted += static () => nextCall = null;

    /// <summary>Nothing in the game listens.</summary>
    public event Action<LerpCar>? OnLocalCarSet;
    public event GameStarted? OnGameStarted;

    public GameState gameState;
    /// <summary>Seconds since play began. They go on counting after the end.</summary>
    public float gameTime;
    /// <summary>The countdown has gone from the screen. Nothing in the game reads it.</summary>
    public bool gameStarted;

    /// <summary>Nothing in the game reads it.</summary>
    public float GameTime => gameTime;

    /// <summary>On this map the cars' headlamps can light the road. The settings may switch that off.</summary>
    public bool UseRealtimeLights { get; private set; }

    /// <summary>Cars may be turned in the air, and put back on their wheels.</summary>
    public virtual bool HasStunts => false;

    /// <summary>In a skills test, the pack of the car that everybody is lent at first, and its cards; null in all other modes.</summary>
    public virtual string? LentCar => null;
    public virtual IReadOnlyList<ItemSettings>? LentCards => null;

    /// <summary>Seconds after which the match begins without those who are not ready.</summary>
    public virtual float WaitOtherPlayersTime => 45;
    protected virtual bool ControlsActiveFromStart => true;

    protected static RoomClient Client => RoomClient.Current;
    protected static bool IsMaster => Client.LocalPlayer.IsMaster;
    protected static GameManager Manager => GameManager.Instance!;

    /// <summary>Room time at which the match begins at the latest, at the same moment for all.</summary>
    internal double BeginsAt => (calledAt > 0 ? calledAt : loadedAt) + MostPatience;

    /// <summary>The room of this match, remembered when the connection or the room itself has ended: the results and a new match need it.</summary>
    public Room? PlayedRoom { get; protected set; }

    /// <summary>
    /// The player has the only seat, or is the last one in a room that lets nobody in: nobody else plays, so he needs no connection. While he is
    /// disconnected he doesn't hear that others leave, so they count as still playing.
    /// </summary>
    public bool IsAlone => PlayedRoom is { MaxPlayers: 1 } or { IsOpen: false, PlayerCount: 1 };

    /// <summary>What the player does reaches all who play: he is connected to the room, or alone in it.</summary>
    internal bool IsHere => Client.InRoom || IsAlone;

    /// <summary>
    /// This client shows the others where they are now. Without a connection they seem to stand still and the player would overtake them: places then
    /// stay as they were.
    /// </summary>
    public bool SeesOthers => IsAlone || Client.Silence < LongestGlance;

    /// <summary>Whether the room has received the player's message with this number.</summary>
    protected bool IsTaken(uint message) => IsAlone || Client.HasTaken(message);

    /// <summary>They decide which claims of other players count.</summary>
    public Judges Judges => field ??= new Judges(Client, () => startedAt);

    public static GameModeData GetGameModeData() => Manager.gameModesData[(int)Manager.currentGameType];

    /// <summary>Notes when the master called the players of a room to their next match.</summary>
    internal static void Call(in CallInfo info) => nextCall = Math.Max(info.SentAt, Client.ServerTime - Underway);

    /// <summary>Before the first frame of the match.</summary>
    public virtual void Init()
    {
        (PlayedRoom, loadedAt) = (Client.Room, Client.ServerTime);
        StartRoutine(HandBraker());
        if (UIObject.instance is { } hud)
        {
            hud.waitingLabel.Active = PlayedRoom is not { PlayerCount: 1 };
            hud.ShowDashboard(false);
        }
        StartCam.Instance?.VirtualCamON();
    }

    /// <summary>Everybody is here: the countdown begins, shortened by the time that the message took to arrive.</summary>
    public virtual void PlayersConnected(CallInfo info)
    {
        if (gameState != GameState.Connection) return;
        // A client that was connected all the time gets each message soon after it is sent, so an older time stamp can't be true.
        var earliest = Judges.HasSeenAll && Client.ServerTime - loadedAt > Underway ? Client.ServerTime - Underway : 0;
        commonStart = Math.Max(Math.Max(info.SentAt, calledAt), earliest) + SecondsToStart;
        // The others have started already. News of what they have done since arrives next.
        if (Client.ServerTime - commonStart > Late) Judges.StartLate();
        StartRoutine(Timer((float)(Client.ServerTime - info.SentAt)));
    }

    public virtual void StartGame()
    {
        gameState = GameState.Started;
        // A client that was still loading when the others started begins late, but its time counts from their start, too.
        startedAt = Math.Min(Client.ServerTime - gameTime, commonStart);
        if (Judges.Passed > Late) Judges.StartLate();
        HearEarly();
        if (ControlsActiveFromStart && MatchCarSpawner.Instance?.PlayerCarController is { } car)
        {
            car.canControl = true;
            car.HandbrakeDown();
        }
        StartRoutine(GameLoop());
        OnGameStarted?.Invoke();
    }

    /// <summary>Modes in which players chase each other may refuse, so that nobody escapes by being put back.</summary>
    /// <returns>The key of the text that tells why the player is not put back now; none when he is.</returns>
    protected virtual string? RefusalOf(RespawnSystem help) => null;

    /// <summary>The player's car is held in its place until the match begins.</summary>
    protected virtual bool AwaitsStart => gameState == GameState.Connection;

    /// <summary>Puts the player back where he can go on: he asks for it, or has failed at something.</summary>
    public virtual void RespawnPlayer()
    {
        if (AwaitsStart || MatchCarSpawner.Instance?.PlayerCarObj.Alive()?.Get<RespawnSystem>() is not { } help) return;
        if (RefusalOf(help) is { } reason) UIObject.instance?.NotificationPanel.ShowUniqueNotification(LocalizationService.Instance.GetTextByKey(reason), 3);
        else help.Respawn();
    }

    /// <summary>The player drives, or will in a moment.</summary>
    public virtual bool ShowsDriving => gameState != GameState.Ended;

    public virtual bool LocalPlayerCanHandbrakeUp() => gameState == GameState.Started;
    public virtual void OnMasterSwitched(RoomPlayer master) { }
    /// <summary>This client is back in a match that has begun. Comes a moment after <see cref="OnReturn"/>, when the car is free again.</summary>
    public virtual void OnReconnect() { }
    /// <summary>The player's drive ends, and the mode saves what has to be saved then.</summary>
    public virtual void OnEndGame() { }

    /// <summary>Brings the player's car. Modes with cars or places of their own bring them here.</summary>
    public virtual void SpawnCars(MatchCarSpawner spawner, int startPlace) => spawner.SpawnCar(Manager.Card.StartPlace(MatchMap.Instance!, startPlace));

    /// <summary>When a car needs help, and where it goes on; none where it gets none.</summary>
    public virtual RespawnLogic? RespawnOf(Tarvo_CarControllerV3 car) => new FreeRoamRespawn(car);

    /// <summary>A car has crossed the finishing line. Unless the mode deals with it, only the player's own car counts, and his match ends.</summary>
    /// <returns>Whether the mode has dealt with it.</returns>
    public virtual bool TakeFinish(CarTag car) => false;

    protected virtual void OnTimerGo() { }
    protected virtual void SortPlayersList() { }
    protected virtual void UpdateUI() { }

    /// <summary>What a car's row in the list of players shows besides its place.</summary>
    protected virtual void Show(LerpCar car, PlayerLabel label) { }

    /// <summary>Brings the list of players up to date.</summary>
    protected void ShowPlayers(UIObject hud)
    {
        var place = 0;
        foreach (var car in listOfCars)
        {
            if (car is not { IsDestroyed: false, Owner: { } owner }) continue;
            if (!hud.playerLabels.TryGetValue(owner.Number, out var label)) continue;
            label.SetPosition(place++);
            label.connection = !owner.IsInactive;
            label.ShowVoice(owner);
            Show(car, label);
        }
    }

    /// <summary>The master sends out his match clock, and all others follow it.</summary>
    protected virtual void CheckTime()
    {
        if (!IsMaster || (int)gameTime % (int)SyncInterval != 0 || Client.ServerTime - lastUpdateTime <= ShortestSyncInterval) return;
        lastUpdateTime = Client.ServerTime;
        View.Call(To.Others, SyncGameTime, gameTime, lastUpdateTime);
    }

    /// <summary>Takes over the master's match clock. It may lag behind the room's time, if his game hung, but never run ahead of it.</summary>
    [Remote(From = Caller.Master)]
    protected void SyncGameTime(float time, double timeStamp, CallInfo info)
    {
        if (!float.IsFinite(time) || !Judges.IsTimely(timeStamp)) return;
        // A drive without end may have begun long before this player came.
        if (gameState == GameState.Started && !Manager.Card.IsEndless
            && !Judges.IsTime(time, SlowestClock, info)) return;
        (gameTime, lastUpdateTime) = (time, timeStamp);
    }

    protected override void OnWake()
    {
        gameState = GameState.Connection;
        (calledAt, loadedAt, nextCall) = (nextCall ?? 0, Client.ServerTime, null);
        Probes.Add("doubts", () => Judges.Doubts);
        PreparePickups();
        StartRoutine(SpentTimeCheckRoutine());
    }

    protected override void OnEnabled()
    {
        Client.NewcomerWaits += OnPlayerJoinedRoom;
        Client.PlayerLeft += OnPlayerLeftRoom;
        Client.PlayerActivityChanged += Judges.Note;
        Client.RoomJoined += OnReturn;
    }

    protected override void OnDisabled()
    {
        Client.NewcomerWaits -= OnPlayerJoinedRoom;
        Client.PlayerLeft -= OnPlayerLeftRoom;
        Client.PlayerActivityChanged -= Judges.Note;
        Client.RoomJoined -= OnReturn;
    }

    /// <summary>This client is in the room again, and hears next what it has missed.</summary>
    protected virtual void OnReturn()
    {
        Judges.Return();
        AskForPickups();
    }

    protected override void OnStart()
    {
        ShowThingsOf(PathManager.instance?.selectedConfigId ?? 0);
        UseRealtimeLights = Scenes.First<RealtimeLightsFlag>() is not null;
        LearningController.OnMapLoaded();
    }

    /// <summary>Barriers and the like stand only while their route is raced.</summary>
    protected static void ShowThingsOf(int route)
    {
        var data = GetGameModeData();
        Switch(data.objectsToDisable, false);
        Switch(data.objectsToEnable, true);

        void Switch(List<EnabledObjects> lists, bool on)
        {
            foreach (var thing in lists.Find(list => list.ConfigId == route)?.Objects ?? [])
                if (!thing.IsDestroyed) thing.Active = on;
        }
    }

    protected override void OnPhysicsStep()
    {
        if (gameState != GameState.Connection) gameTime += Clock.PhysicsStep;
    }

    /// <summary>Three, two, one, go: the same moment for everybody, however late the message came.</summary>
    protected IEnumerator Timer(float delay)
    {
        var (hud, shots) = (UIObject.instance, StartCam.Instance);
        // All moments are counted from the first one: waits that follow each other would each add what is left of a frame.
        var begin = Clock.RealTime - Math.Clamp(delay, 0, 2);
        yield return At(2);
        hud?.waitingLabel.Active = false;
        shots?.CAMERA_3();
        hud?.ShowTimer(3);
        yield return At(3.5f);
        shots?.CAMERA_2();
        hud?.ShowTimer(2);
        yield return At(5.1f);
        shots?.CAMERA_1();
        hud?.ShowTimer(1);
        yield return At(7.4f);
        hud?.ShowTimer(0);
        OnTimerGo();
        yield return At(SecondsToStart);
        StartGame();
        yield return At(8.6f);
        // The match may be over already, and then the camera shows the finish.
        if (gameState == GameState.Started) shots?.VirtualCamOFF();
        yield return At(10.6f);
        // Hides the "go".
        hud?.ShowTimer(-1);
        gameStarted = true;

        Wait At(float seconds) => Wait.RealSeconds((float)(begin + seconds - Clock.RealTime));
    }

    private IEnumerator GameLoop()
    {
        while (gameState == GameState.Started)
        {
            // A player who has left the room stays on the map for a moment, among cars that no longer have an owner.
            if (Client.Room is not null)
            {
                if (SeesOthers) SortPlayersList();
                UpdateUI();
            }
            CheckTime();
            yield return Wait.Seconds(gameLoopStepValue);
        }
    }

    // Holds the player's car until the start. It comes some frames later than the match.
    private static IEnumerator HandBraker()
    {
        while (Tarvo_SceneManager.Instance.activePlayerVehicle.Alive() is null) yield return Wait.Seconds(0.1f);
        Tarvo_SceneManager.Instance.activePlayerVehicle!.HandbrakeUp();
    }
}
