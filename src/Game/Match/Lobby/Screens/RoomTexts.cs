using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.SkillsTests;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>How rooms are told of in words.</summary>
internal static class RoomTexts
{
    public static string Of(string key) => LocalizationService.Instance.GetTextByKey(key);

    /// <summary>The map, and the route where there are several.</summary>
    public static string PlaceOf(RoomModel room) => PlaceOf(room.GameType, room.Map, room.PathId);

    public static string PlaceOf(GameType mode, Maps map, int route) => mode switch
    {
        GameType.SkillsTest => Of($"SkillsTest_{route}"),
        GameType.Event => Of(nameof(GameType.Event)),
        _ => ModePlaces.RoutesOf(map, mode).Count > 1 ? $"{Of(map.ToString())} · {RouteOf(route)}" : Of(map.ToString()),
    };

    /// <summary>The player's best time on a course, and how many of those who try it pass.</summary>
    public static string RecordOf(Maps map, int course)
    {
        var best = Store.Main.GetFloat(SkillsTest.BestTimeKey(map.ToString(), course));
        var own = best > 0 ? $"{Of("myRecord")}: {UIObject.NiceTime(best, true)}" : Of("didNotPlay");
        return ServerRules.Now.SkillTestWinRates is { } rates && course >= 0 && course < rates.Length
            ? $"{own}\n{Of("SkillTestWinRate")}: {rates[course]:P0}"
            : own;
    }

    public static string RouteOf(int route) => $"{Of("route")} {route + 1}";

    /// <summary>Without the number that made the name unlike all others; a room that was given no name keeps it.</summary>
    public static string NameOf(RoomModel room) =>
        room.Name.StartsWith("ROOM ", StringComparison.Ordinal) ? room.Name : room.Name.TrimEnd("0123456789 ".ToCharArray());

    /// <summary>The classes that the room lets in, and none where it lets in all.</summary>
    public static string ClassesOf(RoomModel room) => room switch
    {
        { LowerClass: null, UpperClass: null } => "",
        { LowerClass: { } low, UpperClass: { } high } when low != high => $"{low} – {high}",
        _ => $"{room.UpperClass ?? room.LowerClass}",
    };

    /// <summary>"1 player", "3 players".</summary>
    public static string PlayersOf(int count) => $"{count} {Of(PlayersKeyOf(count))}";

    public static string LanguageOf(RoomModel room) => OrvoDatabase.Instance.GetLanguageGroupShortNameByCID(room.Country);

    // Russian has a form of its own for two to four.
    private static string PlayersKeyOf(int count) => count switch
    {
        1 => "player",
        >= 2 and <= 4 => "playersFew",
        _ => "players",
    };
}
