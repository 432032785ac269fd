using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>Finds a match for a player who does not care which: the first open room of the kind, or one of his own.</summary>
public sealed class QuickPlay : Component
{
    private const float SecondsBetweenTries = 1;
    /// <summary>Seconds for which a player waits alone, and what chance may add.</summary>
    private const float ShortestWait = 6, LongestWait = 12;

    private Routine? search;

    public bool IsSearching => search is { IsDone: false };

    public void Play(GameType mode)
    {
        Stop();
        search = StartRoutine(Search(mode));
    }

    public void Stop()
    {
        search?.Stop();
        if (RoomClient.Current.InRoom) RoomClient.Current.LeaveRoom();
    }

    private static IEnumerator Search(GameType mode)
    {
        var client = RoomClient.Current;
        // A full room, a refusal, a broken line: the search goes on until there is a match.
        while (true)
        {
            if (client.InLobby) yield return Find(client.Rooms, mode) is { } found ? client.JoinRoom(found.Name) : Create(client, mode);
            // Two who searched at once may each wait in a room of his own. Who leaves first finds the other.
            var patience = Clock.RealTime + ShortestWait + Random.Shared.NextSingle() * LongestWait;
            while (client.InRoom && (client.Room!.PlayerCount > 1 || Clock.RealTime < patience)) yield return null;
            if (client.InRoom) client.LeaveRoom();
            yield return Wait.RealSeconds(SecondsBetweenTries);
        }
    }

    /// <summary>The fullest room that lets anybody in: it starts first.</summary>
    internal static ListedRoom? Find(IEnumerable<ListedRoom> rooms, GameType mode) => rooms
        .Where(room => room is { IsOpen: true, IsVisible: true } && room.PlayerCount < room.MaxPlayers && Is(room.Properties, mode))
        .MaxBy(static room => room.PlayerCount);

    private static Task<JoinAnswer> Create(RoomClient client, GameType mode)
    {
        var rules = OrvoSettings.Instance.gameTypeSettings.First(entry => entry.gameType == mode);
        Maps[] maps = [.. rules.maps!.Where(static map => Scenes.Exists(map.ToString()))];
        var properties = new PropertyTable
        {
            [RoomPropsKey.VOICE_KEY] = $"vc.{Guid.NewGuid():N}",
            [RoomPropsKey.GAME_TYPE_KEY] = (int)mode,
            [RoomPropsKey.MAP_KEY] = (int)maps[Random.Shared.Next(maps.Length)],
            [RoomPropsKey.PATH_KEY] = 0,
            [RoomPropsKey.LOCATION_KEY] = Store.Main.GetInt(SettingKeys.Country),
            [RoomPropsKey.PREMIUM_KEY] = false,
            [RoomPropsKey.UPPER_CAR_CLASS_KEY] = "",
            [RoomPropsKey.LOWER_CAR_CLASS_KEY] = "",
            [RoomPropsKey.FROM_SEARCH_KEY] = true,
        };
        return client.CreateRoom($"{mode} {Random.Shared.Next(100_000):00000}", new RoomOptions { MaxPlayers = rules.maxPlayersCount }, properties,
            [.. RoomPropsKey.AllPropsKeysForLobby]);
    }

    private static bool Is(PropertyTable room, GameType mode) => room.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown) == mode
        && room.Get(RoomPropsKey.PASSWORD_KEY, "").Length == 0 && !room.Get<bool>(RoomPropsKey.PREMIUM_KEY);
}
