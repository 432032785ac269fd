using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.Match.Hud;

/// <summary>Tells what the medals of each kind of match ask for.</summary>
internal static class Cups
{
    private static readonly int[] KnockedGears = [20, 15, 10];

    /// <param name="room">Names the map and, for a skills test, the course.</param>
    /// <param name="medal">0 gold, 1 silver, 2 bronze.</param>
    public static string Describe(GameType mode, PropertyTable room, int medal)
    {
        var map = room.Get(RoomPropsKey.MAP_KEY, Maps.Unknown);
        var settings = OrvoSettings.Instance;
        var routes = settings.RoutesOf(map);
        var route = routes.ElementAtOrDefault(PathManager.instance?.selectedConfigId ?? 0);
        switch (mode)
        {
            case GameType.Race: return Time(route is null ? null : [route.goldMedalTime, route.silverMedalTime, route.bronzeMedalTime]);
            // Judged by the map's first route, whichever is open.
            case GameType.RedLightGreenLight:
                return Time(routes is [var first, ..] ? [first.goldMedalTime, first.silverMedalTime, first.bronzeMedalTime] : null);
            case GameType.SkillsTest:
                var course = settings.mapsSettingsForSkillsTest.Find(entry => entry.map == map)?.pathConfigDatas.ElementAtOrDefault(
                    room.Get<int>(RoomPropsKey.PATH_KEY));
                return Time(course is null ? null : [course.goldMedalTime, course.silverMedalTime, course.bronzeMedalTime]);
            case GameType.Drift when route is not null:
                return $"{Say("cupPoints")} {RollingNumber.Grouped(medal switch { 0 => route.goldMedalPoints, 1 => route.silverMedalPoints, _ => route.bronzeMedalPoints })}";
            case GameType.Crown: return Say(medal == 0 ? "neverCrown" : $"cupCrown_{medal}");
            case GameType.Bomb: return Say($"pickedBomb_{medal}");
            case GameType.Hunt: return $"{Say("knockOut")} {KnockedGears[medal]}";
            default: return "";
        }

        // The key's first letter is a Cyrillic one.
        string Time(int[]? seconds) => seconds is null ? "" : $"{Say("сupTime")} {UIObject.NiceTime(seconds[medal], decimals: false)}";

        static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
    }
}
