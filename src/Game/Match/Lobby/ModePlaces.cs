using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>What can be played where. A mode is offered once its rules are written and one of its maps stands.</summary>
public static class ModePlaces
{
    /// <summary>The modes to choose from, in the order in which they are shown.</summary>
    public static IEnumerable<GameType> Offered => OrvoSettings.Instance.gameTypeSettings.Select(static entry => entry.gameType)
        .Where(static mode => mode != GameType.TrainingRace && GameManager.Modes.ContainsKey(mode) && IsOpen(mode) && MapsOf(mode).Count > 0);

    /// <summary>How many may play; the server can change it from day to day.</summary>
    public static (int Least, int Most) PlayersOf(GameType mode) =>
        (ServerRules.Now.GameTypes.Find(Is(mode)) ?? OrvoSettings.Instance.gameTypeSettings.Find(Is(mode))) is { } rules
            ? (rules.minPlayersCount, rules.maxPlayersCount)
            : (4, 4);

    /// <summary>Maps that are there now: some come only with an event, and a race needs a route.</summary>
    public static IReadOnlyList<Maps> MapsOf(GameType mode) =>
    [
        .. (OrvoSettings.Instance.gameTypeSettings.Find(Is(mode))?.maps ?? [])
            .Where(map => IsOpen(map) && Scenes.Exists(map.ToString()) && (!FollowsRoute(mode) || RoutesOf(map, mode).Count > 0)),
    ];

    /// <summary>The routes of a map on which the mode is played, by their place in the map's whole list.</summary>
    public static IReadOnlyList<int> RoutesOf(Maps map, GameType mode)
    {
        if (!FollowsRoute(mode)) return [];
        if (mode == GameType.SkillsTest)
        {
            var courses = OrvoSettings.Instance.mapsSettingsForSkillsTest.Find(entry => entry.map == map)?.pathConfigDatas ?? [];
            return [.. Enumerable.Range(0, courses.Count).Where(course => !courses[course].test)];
        }
        var routes = OrvoSettings.Instance.RoutesOf(map);
        return [.. Enumerable.Range(0, routes.Count).Where(route => routes[route].availableModes.Contains(mode))];
    }

    public static bool FollowsRoute(GameType mode) => mode is GameType.Race or GameType.Drift or GameType.SkillsTest or GameType.RedLightGreenLight;

    /// <summary>The name of a map's picture.</summary>
    public static string PictureOf(Maps map) => $"PlacePictures/{map}";

    /// <summary>The name of a route's picture.</summary>
    public static string PictureOf(GameType mode, Maps map, int route) =>
        mode == GameType.SkillsTest ? $"PlacePictures/{map}_{route}" : $"RoutePictures/{map}/{route}";

    /// <summary>0 where the map tells nothing about the route.</summary>
    public static int LapsOf(Maps map, int route) =>
        OrvoSettings.Instance.RoutesOf(map).ElementAtOrDefault(route)?.lapCount ?? 0;

    private static bool IsOpen(GameType mode) => mode != GameType.Event || EventActivitiesConfig.Instance.eventModeAvailable && IsEventOn;

    private static bool IsEventOn => Passes.Now.RunningEvent is not null;

    private static bool IsOpen(Maps map)
    {
        var settings = OrvoSettings.Instance;
        if (settings.specialEventMaps.TryGetValue(map, out var special) && special != ServerRules.Now.SpecialEvent) return false;
        return !settings.eventMaps.ContainsKey(map) || IsEventOn;
    }

    private static Predicate<GameTypeSettings> Is(GameType mode) => entry => entry.gameType == mode;
}
