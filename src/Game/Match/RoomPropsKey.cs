using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>The keys under which a room tells all its players, and partly the lobby, what is played in it.</summary>
public static class RoomPropsKey
{
    public const string VOICE_KEY = "vc";
    public const string MAP_KEY = "map";
    public const string GAME_TYPE_KEY = "mode";
    /// <summary>The creator's class at first, then the classes of all players, a letter each.</summary>
    public const string CAR_CLASS_KEY = "cc";
    /// <summary>The creator's country.</summary>
    public const string LOCATION_KEY = "cid";
    /// <summary>Only members of the club may come in.</summary>
    public const string PREMIUM_KEY = "pr";
    /// <summary>The route, or the course of a skills test.</summary>
    public const string PATH_KEY = "pathId";
    /// <summary>Cars pass through each other in free roam.</summary>
    public const string COLLISION_KEY = "col";
    /// <summary>Only the service knows the password that the creator sends: players and lobby read a mark in its place. Empty without a password.</summary>
    public const string PASSWORD_KEY = "pass";
    public const string UPPER_CAR_CLASS_KEY = "ucl";
    public const string LOWER_CAR_CLASS_KEY = "lcl";
    /// <summary>The hunt is played in two teams.</summary>
    public const string COMMAND_GAME_KEY = "cg";
    public const string CLAN_ID_KEY = "clid";
    public const string CLAN_NAME_KEY = "cln";
    /// <summary>Whose room it is, a <see cref="RoomType"/>; what is played in it stands under <see cref="GAME_TYPE_KEY"/>.</summary>
    public const string TYPE_KEY = "t";
    /// <summary>The clan's leader opened the room.</summary>
    public const string LEADER_ROOM = "isLeaderRoom";

    /// <summary>The class to which a room locks its cars. No room uses it at present.</summary>
    public const string CLASS_LOCK_KEY = "cl";
    /// <summary>What an event room plays.</summary>
    public const string MINI_GAME_KEY = "miniGame";
    /// <summary>
    /// Quick play made the room, or its new master came by quick play: after a while the match begins even if the room isn't full.
    /// </summary>
    public const string FROM_SEARCH_KEY = "fromSearch";
    /// <summary>How many players have just played together and want to again: the match may begin with them in a room that isn't full.</summary>
    public const string AGAIN_KEY = "again";

    public static readonly IReadOnlyList<string> AllPropsKeysForLobby =
    [
        VOICE_KEY, MAP_KEY, GAME_TYPE_KEY, CAR_CLASS_KEY, LOCATION_KEY, PREMIUM_KEY, PATH_KEY, COLLISION_KEY, PASSWORD_KEY,
        UPPER_CAR_CLASS_KEY, LOWER_CAR_CLASS_KEY, COMMAND_GAME_KEY, CLAN_ID_KEY, CLAN_NAME_KEY, TYPE_KEY, LEADER_ROOM, MINI_GAME_KEY,
    ];
}

public enum RoomType
{
    Default = 0,
    Clan = 1,
}
