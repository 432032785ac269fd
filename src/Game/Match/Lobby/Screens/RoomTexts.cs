using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>How rooms are told of in words.</summary>
internal static class RoomTexts
{
    public static string Of(string key) => LocalizationService.Instance.GetTextByKey(key);

    /// <summary>What is played there.</summary>
    public static string MatchOf(RoomModel room) => GameManager.Modes[room.GameType].NameOf(room.MiniGame);

    /// <summary>The map, and the route where there are several.</summary>
    public static string PlaceOf(RoomModel room) => GameManager.Modes[room.GameType].PlaceOf(room.Map, room.PathId);

    /// <summary>Without the number that made the name unlike all others; a room that was given no name keeps it.</summary>
    public static string NameOf(string room)
    {
        if (room.StartsWith(QuickRoom.Name, StringComparison.OrdinalIgnoreCase)) return Of("quickGame");
        var blank = room.LastIndexOf(' ');
        return blank < 0 || room.StartsWith("ROOM ", StringComparison.Ordinal) || !room[(blank + 1)..].All(char.IsAsciiDigit) ? room : room[..blank];
    }

    /// <summary>The classes that the room lets in, and none where it lets in all.</summary>
    public static string ClassesOf(RoomModel room) => room switch
    {
        { LowerClass: null, UpperClass: null } => "",
        { LowerClass: { } low, UpperClass: { } high } when low != high => $"{low} – {high}",
        _ => $"{room.UpperClass ?? room.LowerClass}",
    };

    /// <summary>The classes that wait in a room for all, the strongest first; none where cars do not compete.</summary>
    public static string RivalsOf(RoomModel room) =>
        room is { LowerClass: null, UpperClass: null } && GameManager.Modes[room.GameType] is { IsEndless: false, LendsCars: false }
            ? string.Join(", ", Enum.GetNames<CarClass>().Where(room.CarClasses.Contains).Reverse())
            : "";

    /// <summary>"1 player", "3 players".</summary>
    public static string PlayersOf(int count) => string.Format(Of("playersCount"), count).Agree();

    public static string LanguageOf(RoomModel room) => Of("spoken_" + OrvoDatabase.Instance.GetLanguageGroupShortNameByCID(room.Country));
}
