using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

// From the room to the road. The room's master decides when, and tells each player his place at the start.
public sealed partial class PhotonConnectManager
{
    /// <summary>Milliseconds for which a running match keeps the seat of a player who has dropped out.</summary>
    internal const int LifetimeInMatch = 30_000;
    /// <summary>The same until the match begins: nobody can come back while his map loads, and that may take long.</summary>
    private const int LifetimeOnTheWay = 120_000;

    // For a room that was made without a number of seats.
    private const int PlayersWithoutLimit = 4;
    private const float SecondsToLeave = 2;

    /// <summary>Seconds for which players of a rematch wait for others to join.</summary>
    private const float SecondsAfterLast = 10;
    /// <summary>Seconds for which they wait while one of the last match is still missing.</summary>
    private const float SecondsForMissing = 30;

    /// <summary>Seconds for which a search waits for an overdue start.</summary>
    private const float SecondsOverdue = 20;
    /// <summary>Seconds for which it waits for a start that the room's master has to decide.</summary>
    private const float SecondsToDecide = 60;

    /// <summary>Real time at which the player last came into a room.</summary>
    private static double lastJoinTime = double.NegativeInfinity;

    /// <summary>The longest wait, as a multiple of the planned one, whoever comes and goes.</summary>
    private const int LongestWait = 2;

    /// <summary>The call to the start has come to this player: see <see cref="HasBegun"/>.</summary>
    private bool rpcRecieved;

    // The room has been full, so it should have started. When it fills up once more, searches wait no longer than before.
    private bool wasFull;

    // Real time until which a search waits for this room to start.
    private double hopeEnds;

    // Since when enough players are there, and the longest wait that was planned since.
    private (double At, float Wait) enough;
    /// <summary>Waits for <see cref="StartsAt"/>.</summary>
    private IDisposable? _waitingPush;

    /// <summary>False for a moment after the player has come in, as the service is still telling him of the room.</summary>
    public static bool CanLeaveRoom => Clock.RealTime - lastJoinTime >= SecondsToLeave;

    /// <summary>
    /// Real time at which a room that does not wait until it is full starts, if enough players are there. All clients work it out alike, as all hear
    /// who comes and goes.
    /// </summary>
    public double? StartsAt { get; private set; }

    /// <summary>Real time at which the match begins; null while too few players are there for a start.</summary>
    public double? BeginsAt => !rpcRecieved && Client.Room is { } room && HasEnough(room) ? StartsAt : null;

    /// <summary>All players were called to the start, and are on their way to the map.</summary>
    public bool HasBegun => rpcRecieved;

    /// <summary>Enough players are there, but the start is overdue. A player who searches for a match should try another room.</summary>
    public bool IsInVain => !rpcRecieved && Client is { InRoom: true, Room: { } room } && Clock.RealTime > hopeEnds && HasEnough(room);

    /// <summary>Enough players are there, and this one, as the room's master, may start without waiting for the free seats.</summary>
    public bool MayStart => !rpcRecieved && Client is { InRoom: true, LocalPlayer.IsMaster: true }
        && HasEnough(Client.Room!) && !IsFull(Client.Room!);

    private static ModeCard Card => GameManager.Modes[Mode];
    private static GameType Mode => Client.Room?.Properties.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown) ?? GameType.Unknown;

    public void StartNow()
    {
        if (MayStart) StartGameForAll();
    }

    /// <summary>Goes to the map by way of the loading scene. What the others send meanwhile waits for the map.</summary>
    public static void LoadLevel(string levelName)
    {
        Log.Info($"LoadLevel - {levelName}");
        Client.Paused = true;
        SceneLoader.Open(levelName);
    }

    private void OnJoinedRoom()
    {
        // The training race runs without the service, and starts by itself.
        if (Client.Offline) return;
        rpcRecieved = wasFull = false;
        enough = default;
        lastJoinTime = Clock.RealTime;
        if (RoomListController.IsTurningBack) return;
        if (Client.LocalPlayer.IsMaster && Client.Room!.MaxPlayers == 0) Client.Room.MaxPlayers = PlayersWithoutLimit;
        PlayerProperties.UpdatePlayerProps();
        if (Card.IsEndless)
        {
            LearningController.OnRoomStarted();
            // The match is running already: what its players send must wait until the map is there to receive it.
            Client.Paused = true;
            StartRoutine(LoadLevel(0));
            return;
        }
        if (RoomListController.instance is { search: false }) Current<IGarageScreens>.It?.SwitchScreen(ScreenId.Room);
        ReloadTimer();
    }

    private void OnPlayerArrived(RoomPlayer player)
    {
        if (Client.LocalPlayer.IsMaster)
        {
            // The service let the player in while the others were called to the start.
            if (rpcRecieved) CallToStart(player);
            else CapPlayers(Client.Room!);
        }
        TellClasses();
        ReloadTimer();
    }

    private void OnPlayerLeft(RoomPlayer player)
    {
        if (Client.LocalPlayer.IsMaster && !rpcRecieved && Client.Room is { IsOpen: false } room) (room.IsOpen, room.IsVisible) = (true, true);
        TellClasses();
        // The player may have left because he had waited in vain. That is no reason for a search to wait longer.
        ReloadTimer(isHopeful: false);
    }

    /// <summary>The room's master has gone or hangs, and another player takes his place.</summary>
    private void OnMasterChanged(RoomPlayer master)
    {
        if (!master.IsLocal || rpcRecieved || Client.Room is not { } room || Client.Offline) return;
        if (StartsAt <= Clock.RealTime && HasEnough(room))
        {
            StartGameForAll();
            return;
        }
        // The new master is only searching for a match, and won't wait until the room is full. So the room starts after a while, like any of quick play.
        if (RoomListController.instance is { search: true }) room.SetProperty(RoomPropsKey.FROM_SEARCH_KEY, true);
        ReloadTimer();
    }

    private static void OnPropertiesChanged(RoomPlayer player, PropertyTable changes)
    {
        // The class of his car.
        if (changes.ContainsKey("cc")) TellClasses();
    }

    // Tells the list which classes wait in the room, so that others know against whom they would drive.
    private static void TellClasses()
    {
        if (Client.Room is not { } room || !Client.LocalPlayer.IsMaster || !RoomModel.Of(room).IsForAllClasses) return;
        var classes = string.Concat(room.Players.Select(static player => player.GetCarClass() is { Length: > 0 } letter ? letter : "?"));
        if (room.Properties.Get(RoomPropsKey.CAR_CLASS_KEY, "") != classes) room.SetProperty(RoomPropsKey.CAR_CLASS_KEY, classes);
    }

    /// <summary>
    /// Starts a full room at once, and one of quick play also when it has waited long enough. When somebody comes or goes, the wait begins anew, but
    /// nobody can put off the start for ever.
    /// </summary>
    /// <param name="isHopeful">What has changed may lead to a start, so a search may wait longer.</param>
    private void ReloadTimer(bool isHopeful = true)
    {
        _waitingPush?.Dispose();
        StartsAt = null;
        if (Client.Room is not { } room || rpcRecieved) return;
        if (!HasEnough(room)) enough = default;
        else if (enough.At == 0) enough.At = Clock.RealTime;
        if (isHopeful && !wasFull) hopeEnds = EndOf(SecondsToDecide);
        if (IsFull(room))
        {
            if (!wasFull) hopeEnds = Clock.RealTime + SecondsOverdue;
            wasFull = true;
            if (Client.LocalPlayer.IsMaster) StartGameForAll();
            return;
        }
        if (SecondsToWait(room) is not { } seconds) return;
        enough.Wait = Math.Max(enough.Wait, seconds);
        StartsAt = Math.Min(Clock.RealTime + seconds, EndOf(enough.Wait));
        hopeEnds = StartsAt.Value + SecondsOverdue;
        _waitingPush = Loop.Delay((float)Math.Max(StartsAt.Value - Clock.RealTime, 0), OnTimerWaitingEnds, this);
    }

    /// <summary>Real time at which a wait ends that begins now. Since enough players are there, it can't be put off for ever.</summary>
    private double EndOf(float wait) => enough.At == 0 ? Clock.RealTime + wait : Math.Min(Clock.RealTime + wait, enough.At + LongestWait * wait);

    private void OnTimerWaitingEnds()
    {
        if (Client.Room is not { } room) return;
        if (!HasEnough(room)) ReloadTimer();
        else if (Client.LocalPlayer.IsMaster) StartGameForAll();
    }

    private void StartGameForAll()
    {
        var room = Client.Room!;
        (room.IsOpen, room.IsVisible, room.PlayerLifetime) = (false, false, LifetimeOnTheWay);
        foreach (var player in room.Players.ToArray()) CallToStart(player);
    }

    private void CallToStart(RoomPlayer player)
    {
        var room = Client.Room!;
        var place = Card.DealPlaces(Math.Max(room.MaxPlayers, room.PlayerCount)).ElementAt(room.Players.TakeWhile(other => other != player).Count());
        player.DealPlace(place);
        // Teams go by the places, as these have no gaps where somebody left before the start.
        if (Card.MayHaveTeams && room.Properties.Get<bool>(RoomPropsKey.COMMAND_GAME_KEY)) player.SetTeam(place % 2 == 0 ? RoomTeam.blue : RoomTeam.red);
        View.Call(player, StartLevel, place);
    }

    [Remote(From = Caller.Master)]
    private void StartLevel(int place, CallInfo info)
    {
        if (rpcRecieved) return;
        rpcRecieved = true;
        GameMode.Call(info);
        _waitingPush?.Dispose();
        LearningController.OnRoomStarted();
        // While the player waited, he may have painted his car or changed his clothes.
        PlayerProperties.UpdatePlayerProps();
        Store.Main.Set(MatchCarSpawner.StartPlaceKey, place);
        // The master waits a little, so that his messages are sent before he leaves the scene.
        StartRoutine(LoadLevel(Client.LocalPlayer.IsMaster ? 0.5f : 0));
    }

    private static IEnumerator LoadLevel(float delay)
    {
        yield return Wait.RealSeconds(delay);
        if (Client.Room is not { } room || !Client.InRoom || RoomListController.IsTurningBack)
        {
            Client.Paused = false;
            yield break;
        }
        var map = room.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Unknown);
        if (!ModePlaces.Has(map, Mode))
        {
            Log.Warn($"There is no map {map} for {Mode}.");
            AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("noSuchMap"));
            Client.Paused = false;
            Client.LeaveRoom();
            yield break;
        }
        if (Client.LocalPlayer.IsMaster)
            PlayfabController.ReportAppMetricaEvent($"StartMultiplayerMode{(int)Mode}", "map", map.ToString(), "players", room.MaxPlayers);
        LoadLevel(map.ToString());
    }

    private static bool IsFull(Room room) => room.MaxPlayers > 0 && room.PlayerCount >= room.MaxPlayers;

    /// <summary>What the match waits for, as the key of a text, while nobody can name the second in which it begins.</summary>
    public string WaitsFor => rpcRecieved || Client.Room is not { } room || IsFull(room) ? "getReady"
        : MayStart ? "startOrWait"
        : SoloPlay.IsAlone ? "aloneInRoom"
        : StartsAt is not null ? "startsWithOthers"
        : room.MaxPlayers <= ModePlaces.PlayersOf(Mode).Least ? "startsWhenFull"
        : Client.LocalPlayer.IsMaster ? "startWithOthers" : "startsWhenTold";

    private static bool HasEnough(Room room) => room.PlayerCount >= ModePlaces.PlayersOf(Mode).Least;

    private static float? SecondsToWait(Room room) =>
        room.Properties.ContainsKey(RoomPropsKey.FROM_SEARCH_KEY) ? SecondsOfSearch()
        : room.Properties.Get<int>(RoomPropsKey.AGAIN_KEY) is > 0 and var returning ? room.PlayerCount < returning ? SecondsForMissing : SecondsAfterLast
        : null;

    private static float? SecondsOfSearch() =>
        RemoteConfigProvider.GetConfig<SearchGameConfig>()?.gameModes.Find(static entry => entry.gameMode == (int)Mode)?.timer;

    private static void CapPlayers(Room room)
    {
        var most = Card.MostSeats;
        // Those who are in the room stay. One seat is left free then, as a full room starts at once.
        if (!Card.IsEndless && room.MaxPlayers > most) room.MaxPlayers = Math.Max(most, room.PlayerCount + 1);
    }
}
