using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>The settings of a new room, and the table and options that tell them to the service.</summary>
/// <param name="countryId">The creator's country.</param>
/// <param name="currentCarClass">The creator's class letter.</param>
public class CreateRoomSettings(int countryId, string currentCarClass)
{
    private const int Numbers = 100_000;

    public string RoomName { get; set; } = "";

    /// <summary>The number at the end of the name; null draws one that hardly any other room has.</summary>
    public long? Number { get; set; }
    public GameType GameType { get; set; }
    public Maps Map { get; set; }
    public int PathId { get; set; }

    /// <summary>0 for the usual number, which the room is given when its creator comes in.</summary>
    public int MaxPlayers { get; set; }

    /// <summary>Empty for a room that lets in anybody.</summary>
    public string Password { get; set; } = "";

    /// <summary>For members of the club alone; only rooms for free roam can be so.</summary>
    public bool IsPremium { get; set; }
    public bool IsCollisionOff { get; set; }

    /// <summary>Two teams play, if the mode can be played so.</summary>
    public bool IsCommandGame { get; set; }
    public (CarClass Lower, CarClass Upper)? CarClass { get; set; }

    /// <summary>The room waits only for a while, then starts with whoever is there.</summary>
    public bool IsFromSearch { get; set; }

    /// <summary>How many players were in the last room when this one was made from it; 0 for an entirely new room.</summary>
    public int Returning { get; set; }

    /// <summary>The mini game of an event room.</summary>
    public string? MiniGame { get; set; }

    private ModeCard Card => GameManager.Modes[GameType];

    /// <summary>The settings that open a room once more. Each of its players works out the same new name, so that they find each other.</summary>
    /// <param name="goesOn">The room may still run with the others in it, so it keeps its name.</param>
    public static CreateRoomSettings Again(Room room, string password, bool goesOn = false)
    {
        var (last, blank) = (RoomModel.Of(room), room.Name.LastIndexOf(' '));
        var isNumbered = long.TryParse(room.Name.AsSpan(blank + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var number);
        var again = last.Type == RoomType.Clan
            ? new CreateClanRoomSettings(last.ClanId, last.IsOfLeader, room.Properties.Get(RoomPropsKey.CLAN_NAME_KEY, ""), last.Country, OwnCar.Class.ToString())
            : new CreateRoomSettings(last.Country, OwnCar.Class.ToString());
        again.RoomName = isNumbered && blank > 0 ? room.Name[..blank] : room.Name;
        again.Number = goesOn ? number : NumberAfter(room);
        again.GameType = last.GameType;
        again.Map = last.Map;
        again.PathId = last.PathId;
        again.MiniGame = last.MiniGame;
        again.MaxPlayers = FewPlayers.SeatsFor(last.GameType, room.MaxPlayers, RoomClient.Current.PlayersOnline);
        again.Password = last.HasPassword ? password : "";
        again.IsPremium = last.IsPremium;
        again.IsCollisionOff = last.IsCollisionOff;
        again.IsCommandGame = room.Properties.Get<bool>(RoomPropsKey.COMMAND_GAME_KEY);
        again.IsFromSearch = room.Properties.ContainsKey(RoomPropsKey.FROM_SEARCH_KEY);
        again.Returning = goesOn ? room.Properties.Get<int>(RoomPropsKey.AGAIN_KEY) : room.PlayerCount;
        again.CarClass = last is { LowerClass: { } low, UpperClass: { } high } ? (low, high) : null;
        return again;
    }

    // The number comes from the last room's voice channel, which only its players know. So nobody who has merely read the list can open the next room
    // before them.
    private static long NumberAfter(Room room) =>
        BitConverter.ToUInt32(SHA256.HashData(Encoding.UTF8.GetBytes(room.Properties.Get(RoomPropsKey.VOICE_KEY, "")))) % Numbers;

    /// <summary>The room's name with its number. Without a set <see cref="Number"/> each call gives another name.</summary>
    public string GetFilteredRoomName()
    {
        var name = ObsceneWordsFilter.GetFilteredString(RoomName).Trim();
        return $"{(name.Length > 0 ? name : "Room")} {Number ?? Random.Shared.Next(Numbers)}".ToUpperInvariant();
    }

    public RoomOptions ToRoomOptions() => new() { MaxPlayers = MaxPlayers };

    public virtual PropertyTable GenerateBaseOptions()
    {
        var table = new PropertyTable
        {
            [RoomPropsKey.MAP_KEY] = (int)Map,
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType,
            [RoomPropsKey.CAR_CLASS_KEY] = currentCarClass,
            [RoomPropsKey.LOCATION_KEY] = countryId,
            [RoomPropsKey.PREMIUM_KEY] = IsPremium && Card.IsEndless,
            [RoomPropsKey.PATH_KEY] = PathId,
            [RoomPropsKey.COMMAND_GAME_KEY] = IsCommandGame && Card.MayHaveTeams,
            [RoomPropsKey.COLLISION_KEY] = IsCollisionOff,
            [RoomPropsKey.LOWER_CAR_CLASS_KEY] = CarClass?.Lower.ToString() ?? "",
            [RoomPropsKey.UPPER_CAR_CLASS_KEY] = CarClass?.Upper.ToString() ?? "",
            [RoomPropsKey.PASSWORD_KEY] = Password,
        };
        if (IsFromSearch) table[RoomPropsKey.FROM_SEARCH_KEY] = true;
        if (Returning > 0) table[RoomPropsKey.AGAIN_KEY] = Returning;
        if (MiniGame is not null) table[RoomPropsKey.MINI_GAME_KEY] = MiniGame;
        return table;
    }
}
