using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>Describes rooms in words.</summary>
internal static class RoomTexts
{
    public static string Of(string key) => LocalizationService.Instance.GetTextByKey(key);

    /// <summary>What is played there.</summary>
    public static string MatchOf(RoomModel room) => GameManager.Modes[room.GameType].NameOf(room.MiniGame);

    /// <summary>The map, and the route where there are several.</summary>
    public static string PlaceOf(RoomModel room) => GameManager.Modes[room.GameType].PlaceOf(room.Map, room.PathId);

    /// <summary>
    /// A room's name without the number at its end, which only made it unlike all others. A room that was given no name keeps its number.
    /// </summary>
    public static string NameOf(string room)
    {
        if (room.StartsWith(QuickRoom.Name, StringComparison.OrdinalIgnoreCase)) return Of("quickGame");
        var blank = room.LastIndexOf(' ');
        return blank < 0 || room.StartsWith("ROOM ", StringComparison.Ordinal) || !room[(blank + 1)..].All(char.IsAsciiDigit) ? Clean(room) : Clean(room[..blank]);

        // A modified client can write anything into the name of its room.
        static string Clean(string name) => ObsceneWordsFilter.GetFilteredString(name).Trim();
    }

    /// <summary>The classes that the room lets in; empty where it lets in all.</summary>
    public static string ClassesOf(RoomModel room) =>
        room.IsForAllClasses ? "" : ClassesOf(room.LowerClass ?? CarClass.D, room.UpperClass ?? CarClass.S);

    public static string ClassesOf(CarClass low, CarClass high) => low == high ? $"{low}" : $"{low} – {high}";

    /// <summary>Tells that a room lets in all classes, and which wait there so far, the strongest first. Empty where cars do not compete.</summary>
    public static string RivalsOf(RoomModel room)
    {
        if (!room.IsForAllClasses || GameManager.Modes[room.GameType] is not { IsEndless: false, LendsCars: false }) return "";
        var present = string.Join(", ", Enum.GetNames<CarClass>().Where(room.CarClasses.Contains).Reverse());
        return present.Length > 0 ? string.Format(Of("allClassesSoFar"), present) : Of("allClasses");
    }

    /// <summary>"1 player", "3 players".</summary>
    public static string PlayersOf(int count) => string.Format(Of("playersCount"), count).Agree();

    public static string LanguageOf(RoomModel room) => Of("spoken_" + OrvoDatabase.Instance.GetLanguageGroupShortNameByCID(room.Country));
}
