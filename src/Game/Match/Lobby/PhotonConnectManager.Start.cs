using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Training;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

// From the room to the road. The master decides when, and tells everybody his place.
public sealed partial class PhotonConnectManager
{
    private const int LifetimeInMatch = 30_000;
    private const int UsualPlayers = 6, ManyPlayers = 10;

    private bool rpcRecieved;
    private IDisposable? _waitingPush;

    /// <summary>The player sits in a room and waits for others, with the time at which it may begin; none while nobody runs it.</summary>
    public event Action? WaitingChanged;

    /// <summary>Seconds of real time at which the master looks whether enough are there.</summary>
    public double? StartsAt { get; private set; }

    private static GameType Mode => Client.Room?.Properties.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown) ?? GameType.Unknown;

    private void OnJoinedRoom()
    {
        // The training race finds its own way to its map.
        if (GameRun.AgainstBots) return;
        rpcRecieved = false;
        PlayerProperties.UpdatePlayerProps();
        if (Mode == GameType.FreeRoam)
        {
            StartRoutine(LoadLevel(0));
            return;
        }
        if (Mode == GameType.Hunt && Client.Room!.Properties.Get<bool>(RoomPropsKey.COMMAND_GAME_KEY))
            Client.LocalPlayer.SetTeam(Client.LocalPlayer.Number % 2 == 0 ? RoomTeam.red : RoomTeam.blue);
        Consider();
    }

    private void OnPlayerArrived(RoomPlayer player)
    {
        if (Client.LocalPlayer.IsMaster) CapPlayers(Client.Room!);
        Consider();
    }

    private void OnPlayerLeft(RoomPlayer player)
    {
        if (Client.LocalPlayer.IsMaster && !rpcRecieved && Client.Room is { IsOpen: false } room) (room.IsOpen, room.IsVisible) = (true, true);
        Consider();
    }

    // A full room starts; one of quick play also when it has waited long enough. Every arrival begins the wait anew.
    private void Consider()
    {
        _waitingPush?.Dispose();
        StartsAt = null;
        if (Client.Room is { } room && Client.LocalPlayer.IsMaster && !rpcRecieved)
        {
            if (room.MaxPlayers > 0 && room.PlayerCount >= room.MaxPlayers) StartGameForAll();
            else if (room.Properties.ContainsKey(RoomPropsKey.FROM_SEARCH_KEY) && SecondsToWait() is { } seconds)
            {
                StartsAt = Clock.RealTime + seconds;
                _waitingPush = Loop.Delay(seconds, OnTimerWaitingEnds, this);
            }
        }
        WaitingChanged?.Invoke();
    }

    private void OnTimerWaitingEnds()
    {
        if (Client.Room is not { } room || !Client.LocalPlayer.IsMaster) return;
        var least = OrvoSettings.Instance.gameTypeSettings.Find(static entry => entry.gameType == Mode)?.minPlayersCount ?? 1;
        if (room.PlayerCount < least) Consider();
        else StartGameForAll();
    }

    private void StartGameForAll()
    {
        var room = Client.Room!;
        (room.IsOpen, room.IsVisible, room.PlayerLifetime) = (false, false, LifetimeInMatch);
        RoomPlayer[] players = [.. room.Players];
        for (var place = 0; place < players.Length; place++) View.Call(players[place], StartLevel, place);
    }

    [Remote(From = Caller.Master)]
    private void StartLevel(int place)
    {
        if (rpcRecieved) return;
        rpcRecieved = true;
        LearningController.OnRoomStarted();
        Store.Main.Set(MatchCarSpawner.StartPlaceKey, place);
        Client.LocalPlayer.SetProperty("startPlaceSaved", place);
        // The master's messages go out before he leaves the scene.
        StartRoutine(LoadLevel(Client.LocalPlayer.IsMaster ? 0.5f : 0));
    }

    private static IEnumerator LoadLevel(float delay)
    {
        yield return Wait.RealSeconds(delay);
        if (!Client.InRoom) yield break;
        var map = Client.Room!.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Unknown);
        if (!Scenes.Exists(map.ToString()))
        {
            Log.Warn($"There is no map {map}.");
            Client.LeaveRoom();
            yield break;
        }
        // What the others send waits for the map.
        Client.Paused = true;
        SceneLoader.Open(map.ToString());
    }

    private static float? SecondsToWait() =>
        RemoteConfigProvider.GetConfig<SearchGameConfig>()?.gameModes.Find(static entry => entry.gameMode == (int)Mode)?.timer;

    private static void CapPlayers(Room room)
    {
        var most = Mode is GameType.SkillsTest or GameType.RedLightGreenLight ? ManyPlayers : UsualPlayers;
        if (Mode != GameType.FreeRoam && room.MaxPlayers > most) room.MaxPlayers = Math.Max(most, room.PlayerCount + 1);
    }
}
