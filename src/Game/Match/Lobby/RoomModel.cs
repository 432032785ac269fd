using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>A room as its table describes it: one of the lobby's list, or the one that the player is in.</summary>
public sealed record RoomModel(string Name, int PlayersCount, int MaxPlayersCount, bool IsOpen)
{
    public GameType GameType { get; private init; }
    public Maps Map { get; private init; }

    /// <summary>-1 when the room names none.</summary>
    public int PathId { get; private init; }

    /// <summary>What an event room plays, as its creator says; none elsewhere.</summary>
    public string? MiniGame { get; private init; }
    public RoomType Type { get; private init; }
    public string ClanId { get; private init; } = "";

    /// <summary>The clan's leader has opened it.</summary>
    public bool IsOfLeader { get; private init; }

    /// <summary>The creator's country, by its place in the list of countries.</summary>
    public int Country { get; private init; }
    public bool HasPassword { get; private init; }
    /// <summary>Only members of the club may come in.</summary>
    public bool IsPremium { get; private init; }

    /// <summary>Cars pass through each other.</summary>
    public bool IsCollisionOff { get; private init; }

    /// <summary>
    /// In a room for all classes the class of each player who is there, a letter each, with "?" for one that is not known. Other rooms only tell that of
    /// their creator.
    /// </summary>
    public string CarClasses { get; private init; } = "";
    public CarClass? LowerClass { get; private init; }
    public CarClass? UpperClass { get; private init; }
    public bool IsForAllClasses => LowerClass is null or CarClass.D && UpperClass is null or CarClass.S;

    /// <summary>The rooms that the lobby shows now, clans' rooms among them.</summary>
    public static IEnumerable<RoomModel> Listed =>
        RoomClient.Current.Rooms.Where(static room => room.IsVisible).Select(Of).Where(static room => room.IsPlayable);

    /// <summary>This game has the room's map and course, and the map has places for its kind of match.</summary>
    public bool IsPlayable => ModePlaces.Has(Map, GameType)
        && (!GameManager.Modes[GameType].HasCourses || OrvoSettings.Instance.CourseOf(Map, PathId) is not null);

    /// <summary>A room without a limit is never full.</summary>
    public bool IsFull => MaxPlayersCount > 0 && PlayersCount >= MaxPlayersCount;

    public static RoomModel Of(ListedRoom room) => Of(new(room.Name, room.PlayerCount, room.MaxPlayers, room.IsOpen), room.Properties);
    public static RoomModel Of(Room room) => Of(new(room.Name, room.PlayerCount, room.MaxPlayers, room.IsOpen), room.Properties);

    private static RoomModel Of(RoomModel room, PropertyTable table) => room with
    {
        GameType = table.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown),
        Map = table.Get(RoomPropsKey.MAP_KEY, Maps.Unknown),
        PathId = table.Get(RoomPropsKey.PATH_KEY, -1),
        MiniGame = table.Get<string>(RoomPropsKey.MINI_GAME_KEY),
        Type = table.Get<RoomType>(RoomPropsKey.TYPE_KEY),
        ClanId = table.Get(RoomPropsKey.CLAN_ID_KEY, ""),
        IsOfLeader = table.Get<bool>(RoomPropsKey.LEADER_ROOM),
        Country = table.Get<int>(RoomPropsKey.LOCATION_KEY),
        HasPassword = table.Get(RoomPropsKey.PASSWORD_KEY, "").Length > 0,
        IsPremium = table.Get<bool>(RoomPropsKey.PREMIUM_KEY),
        IsCollisionOff = table.Get<bool>(RoomPropsKey.COLLISION_KEY),
        CarClasses = table.Get(RoomPropsKey.CAR_CLASS_KEY, ""),
        LowerClass = ClassOf(table.Get(RoomPropsKey.LOWER_CAR_CLASS_KEY, "")),
        UpperClass = ClassOf(table.Get(RoomPropsKey.UPPER_CAR_CLASS_KEY, "")),
    };

    private static CarClass? ClassOf(string letter) => Enum.TryParse<CarClass>(letter, out var found) && Enum.IsDefined(found) ? found : null;
}
