using Orvo.Contract;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>The room that quick play makes when no other suits.</summary>
internal static class QuickRoom
{
    private const int UsualPlayers = 4;

    public static CreateRoomSettings For(RoomSearch wish, int playersOnline)
    {
        var map = MapFor(wish);
        return new CreateRoomSettings(wish.Country, wish.CarClass.ToString())
        {
            RoomName = "Quick game",
            GameType = wish.Mode,
            Map = map,
            PathId = RouteFor(map, wish.Mode),
            MaxPlayers = PlayersFor(wish.Mode, playersOnline),
            IsPremium = wish.AsMember,
            CarClass = wish.Mode is GameType.FreeRoam or GameType.SkillsTest ? null : (CarClass.D, wish.CarClass),
            IsFromSearch = true,
            MiniGame = wish.Mode == GameType.Event ? MiniGameChoice.GetRandomMiniGame(map) : null,
        };
    }

    private static Maps MapFor(RoomSearch wish)
    {
        if (wish.OnlyOn is { Count: > 0 } wanted) return wanted.First();
        var maps = ModePlaces.MapsOf(wish.Mode);
        var meetingPoint = Maps.Detroit.ConvertFromBaseToEventMap();
        return wish.Mode == GameType.FreeRoam && maps.Contains(meetingPoint) ? meetingPoint : maps[Random.Shared.Next(maps.Count)];
    }

    private static int RouteFor(Maps map, GameType mode)
    {
        var routes = mode == GameType.SkillsTest
            ? [.. Enumerable.Range(0, ServerRules.Now.SkillTestWinRates?.Length ?? 0).Where(RoomSearch.MayPass)]
            : ModePlaces.RoutesOf(map, mode);
        return routes.Count > 0 ? routes[Random.Shared.Next(routes.Count)] : 0;
    }

    // The more players are about, the sooner a large room fills.
    private static int PlayersFor(GameType mode, int playersOnline) => mode switch
    {
        GameType.FreeRoam or GameType.RedLightGreenLight => 10,
        GameType.SkillsTest => 6,
        GameType.Event => ModePlaces.PlayersOf(mode).Most,
        GameType.Bomb when playersOnline > 400 => 6,
        GameType.Bomb when playersOnline > 300 => 5,
        _ => UsualPlayers,
    };
}
