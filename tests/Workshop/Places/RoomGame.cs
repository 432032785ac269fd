using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The game in a room of a real service, with other players whom a test leads.</summary>
public abstract class RoomGame : WholeGame
{
    /// <summary>Given instead of the name of a mini game, it makes the match one of two teams.</summary>
    protected const string InTeams = "teams";

    private readonly PlayedRooms rooms = new();

    /// <summary>
    /// A line as poor as players still put up with; nobody may be doubted because of it. Each datagram has a delay of its own, as if some had been
    /// lost and sent again.
    /// </summary>
    protected static LineQuality PoorLine => new() { Delay = 250, Jitter = 250 };

    public override void Dispose()
    {
        RoomClient.Current.LeaveRoom();
        base.Dispose();
        rooms.Dispose();
    }

    protected RoomClient Enter(string name, RoomClient client)
    {
        client.Door = rooms.DoorOf(name, client.Line);
        client.Connect("eu", "orvo", "1", name);
        Until(() => client.InLobby);
        return client;
    }

    /// <summary>All come into one room for a match. The first of the others is its master.</summary>
    protected static void Gather(GameType mode, Maps map, params Rival[] others) => Gather(mode, map, "", others);

    protected static void Gather(GameType mode, Maps map, string game, params Rival[] others)
    {
        const string Room = "ROOM";
        others[0].Client.CreateRoom(Room, new RoomOptions { MaxPlayers = others.Length + 1, PlayerLifetime = 60_000 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)mode,
            [RoomPropsKey.MAP_KEY] = (int)map,
            [RoomPropsKey.MINI_GAME_KEY] = game,
            [RoomPropsKey.COMMAND_GAME_KEY] = game == InTeams,
        });
        Until(() => others[0].Client.InRoom);
        foreach (var client in (RoomClient[])[.. others.Skip(1).Select(static other => other.Client), RoomClient.Current])
        {
            client.JoinRoom(Room);
            Until(() => client.InRoom);
        }
        CarPark.Now.Lend(CarList.All[0].Id);
    }

    /// <summary>Brings all into one room, and the player to the map.</summary>
    protected static void Load(GameType mode, Maps map, params Rival[] others) => Load(mode, map, "", others);

    private static void Load(GameType mode, Maps map, string game, Rival[] others)
    {
        Gather(mode, map, game, others);
        Scenes.Load(map.ToString());
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
    }

    /// <summary>Begins the match. The player counts as just returned, so he cannot judge what the others say of themselves.</summary>
    protected static void Begin(GameType mode, Maps map, params Rival[] others)
    {
        Begin(mode, map, "", others);
        GameManager.Instance!.currentGameMode.Judges.Return();
    }

    /// <summary>Begins the match. The player sees for himself what the others do.</summary>
    protected static void Begin(GameType mode, Maps map, string game, params Rival[] others)
    {
        Load(mode, map, game, others);
        foreach (var other in others) other.BringCar(new Vector3(8 * other.Client.LocalPlayer.Number, 0.6f, 20));
        others[0].Say(To.AllKept, "PlayersConnected");
        Until(() => GameManager.Instance!.currentGameMode is { gameState: GameState.Started, gameTime: > 0.5f }
            && Array.TrueForAll(others, static other => other.Car is { IsInitialized: true }));
    }

    /// <summary>Begins a match without a service. The player's car stands until the test drives it.</summary>
    internal static T Begin<T>(Maps map, GameType mode, string game = "") where T : GameMode
    {
        LoadAlone(map, mode, game);
        Until(static () => GameManager.Instance?.currentGameMode is { gameState: GameState.Started });
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        car.externalController = true;
        // The player starts from any of many places, and a wall stands before some of them.
        if (mode == GameType.FreeRoam) car.Respawn(new Transformation(MatchMap.Instance!.RespawnPositionArena[0].Transform));
        return (T)GameManager.Instance!.currentGameMode;
    }

    /// <summary>Brings the player to the map without a service. Other modes than free roam begin with their countdown.</summary>
    protected static void LoadAlone(Maps map, GameType mode, string game = "")
    {
        var client = RoomClient.Current;
        client.Offline = true;
        CarPark.Now.Lend(CarList.All[0].Id);
        client.CreateRoom("Alone", new RoomOptions { MaxPlayers = 1 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)mode,
            [RoomPropsKey.MAP_KEY] = (int)map,
            [RoomPropsKey.PATH_KEY] = 0,
            [RoomPropsKey.MINI_GAME_KEY] = game,
        });
        Scenes.Load(map.ToString());
    }
}
