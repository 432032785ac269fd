using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>What can be played where. A mode is offered if the game has rules for it and one of its maps is open.</summary>
public static class ModePlaces
{
    /// <summary>The modes to choose from, in the order in which they are shown.</summary>
    public static IEnumerable<GameType> Offered => OrvoSettings.Instance.gameTypeSettings.Select(static entry => entry.gameType)
        .Where(static mode => GameManager.Modes[mode].IsOffered && MapsOf(mode).Count > 0);

    /// <summary>How many may play; the server can change it from day to day, but never to more than a match takes in.</summary>
    public static (int Least, int Most) PlayersOf(GameType mode)
    {
        // A kind of match of which no settings tell is for four.
        if ((ServerRules.Now.GameTypes.Find(Is(mode)) ?? OrvoSettings.Instance.gameTypeSettings.Find(Is(mode))) is not { } rules) return (4, 4);
        var most = GameManager.Modes[mode] is { IsEndless: false } card ? Math.Min(rules.maxPlayersCount, card.MostSeats) : rules.maxPlayersCount;
        return (Math.Min(rules.minPlayersCount, most), most);
    }

    /// <summary>Maps that are there now: some come only with an event, and a race needs a route.</summary>
    public static IReadOnlyList<Maps> MapsOf(GameType mode) =>
    [
        .. (OrvoSettings.Instance.gameTypeSettings.Find(Is(mode))?.maps ?? [])
            .Select(map => GameManager.Modes[mode].FollowsSeasons ? map.ConvertFromBaseToEventMap() : map)
            .Where(map => IsOpen(map) && Has(map, mode)),
    ];

    /// <summary>
    /// Whether a kind of match can be played on a map, also while no event offers it. Rooms of others are checked by this, as their tables may say
    /// anything.
    /// </summary>
    public static bool Has(Maps map, GameType mode)
    {
        if (OrvoSettings.Instance.gameTypeSettings.Find(Is(mode))?.maps is not { } maps || !Scenes.Exists(map.ToString())) return false;
        var card = GameManager.Modes[mode];
        return maps.Contains(card.FollowsSeasons ? map.ConvertFromEventToBaseMap() : map) && (!card.HasRoutes || card.RoutesOf(map).Count > 0);
    }

    /// <summary>The name of a map's picture.</summary>
    public static string PictureOf(Maps map) => $"PlacePictures/{map}";

    /// <summary>0 where the map says nothing about the route.</summary>
    public static int LapsOf(Maps map, int route) =>
        OrvoSettings.Instance.RoutesOf(map).ElementAtOrDefault(route)?.lapCount ?? 0;

    private static bool IsOpen(Maps map)
    {
        var settings = OrvoSettings.Instance;
        if (settings.specialEventMaps.TryGetValue(map, out var special) && special != ServerRules.Now.SpecialEvent) return false;
        return !settings.eventMaps.ContainsKey(map) || Passes.Now.RunningEvent is not null;
    }

    private static Predicate<GameTypeSettings> Is(GameType mode) => entry => entry.gameType == mode;
}
