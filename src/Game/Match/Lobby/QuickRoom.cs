using Orvo.Game.Car.Performance;

namespace Orvo.Game.Match.Lobby;

/// <summary>The room that quick play makes when no other suits.</summary>
internal static class QuickRoom
{
    /// <summary>Each player reads it in his own language.</summary>
    public const string Name = "Quick game";

    public static CreateRoomSettings For(RoomSearch wish, int playersOnline)
    {
        var card = GameManager.Modes[wish.Mode];
        var map = wish.ChooseMap();
        var routes = card.QuickRoutes(map);
        return new CreateRoomSettings(wish.Country, wish.CarClass.ToString())
        {
            RoomName = Name,
            GameType = wish.Mode,
            Map = map,
            PathId = routes.Count > 0 ? Draw.Of(routes) : 0,
            MaxPlayers = card.QuickSeats(playersOnline),
            IsPremium = wish.AsMember,
            CarClass = card.IsEndless || card.LendsCars ? null : (CarClass.D, wish.CarClass),
            IsFromSearch = true,
            MiniGame = card.GameOn(map),
        };
    }
}
